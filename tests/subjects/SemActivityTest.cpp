/*
 * Plays the activity screen against two servers: the game's, whose messages are fed in with
 * answer() and whose requests are read back with sent(), and a local one for pictures. Tests of a
 * filled screen begin with enter(), which opens it, checks its one request and lists the
 * activities. What is answered shows only as the stage moves on, so results are awaited with
 * soon() or after a pass(). For a picture, asked() has to take the connection before give() can
 * reply on it and hang up.
 */
#include <gmock/gmock.h>

#include "game/activity/SemActivityHelp.h"
#include "game/award/AwardStep.h"
#include "game/net/GameSocket.h"
#include "game/ui/Modules.h"
#include "proto/connection.pb.h"
#include "proto/welfare.pb.h"
#include "tests/engine/Folder.h"
#include "tests/engine/Loopback.h"
#include "tests/subjects/Completed.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr auto ASKS_FOR_THEM = "3 08 5F";

// The server of the game thinks activities up, and another one has their pictures.
class SemActivity : public PlayedScreen {
 protected:
  struct Made {
    int64_t number = 7;
    std::string icon = {}, title = {}, name = "活动", text = {};
    std::vector<std::string> bonuses = {};
    // Given to each bonus of the activity: 1 shows the button, 2 the taken mark in its place, and
    // 0 no button.
    int state = 1;
  };
  static msg::NewActive activity(const Made& made) {
    msg::NewActive activity;
    activity.set_no(made.number);
    activity.set_name(made.name);
    activity.set_activeiconurl(made.icon);
    activity.set_titleiconurl(made.title);
    activity.set_activedesc(made.text);
    for (const std::string& bonus : made.bonuses) {
      msg::Bonus& row = *activity.add_bonus();
      row.set_bonusids(bonus);
      row.set_bonusdesc("满两天");
      row.set_state(made.state);
    }
    return activity;
  }
  void list(const std::vector<Made>& all) {
    msg::NewActiveListResMsg list;
    for (const Made& made : all) *list.add_activeinfo() = activity(made);
    answer(completed(list));
  }
  // Reads sent() once, so that a later sent() holds only what the test itself has caused.
  void enter(const std::vector<Made>& all) {
    open(SEM_ACTIVITY);
    EXPECT_THAT(sent(), ElementsAre(ASKS_FOR_THEM));
    list(all);
    ASSERT_TRUE(comes("con_titles"));
    stage.pass(300ms);
  }

  // ---- The pictures' server
  std::string asked() {  // "/a.png"; "" nothing
    // Accepting doesn't wait here: while no one connects, the error lands in this variable instead
    // of being thrown.
    asio::error_code nobody;
    pictures.listening().non_blocking(true);
    // The stage has to step between the tries, since the game connects from the same thread. A
    // peer that is still open ends the loop at once, so a new connection is taken only after the
    // last one was hung up.
    for (int i = 0; i < 50 && !pictures.peer().is_open(); ++i) {
      stage.step();
      pictures.listening().accept(pictures.peer(), nobody);
      std::this_thread::sleep_for(1ms);
    }
    if (!pictures.peer().is_open()) return "";
    soon([&] { return pictures.peer().available() > 0; });
    const std::string request = pictures.read(pictures.peer().available());
    // Cuts the path out of the first line: in "GET /a.png HTTP/1.1" it starts at 4 and the next
    // space is at 10, which leaves 6 characters.
    return request.substr(4, request.find(' ', 4) - 4);
  }
  // Draws a white picture, four bytes to a pixel, and sends it as a PNG file whose length in bytes
  // is told beforehand.
  void give(int width, int height) {
    const std::vector<uint8_t> pixels(static_cast<size_t>(width * height) * 4, 255);
    Screenshot{width, height, pixels}.write(folder / "picture.png");
    const std::string file = readWhole(folder / "picture.png").value();
    pictures.write("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(file.size()) + "\r\n\r\n" + file);
    pictures.hangUp();
  }
  // Searches the global stage, as a static method has no fixture. It throws if there are fewer
  // such places, and gives null if the first child is no Image.
  static Image* pictureIn(std::string_view place, int which = 0) {
    const auto places = named(::stage(), place);
    return dynamic_cast<Image*>(&places.at(static_cast<size_t>(which))->child(0));
  }
  static std::vector<Node*> named(Node& within, std::string_view name) {
    std::vector<Node*> found = all<Node>(within);
    std::erase_if(found, [&](const Node* node) { return node->name() != name; });
    return found;
  }

  Folder folder;
  Loopback pictures;
};

}  // namespace

TEST_F(SemActivity, claimsARowByItsPlaceAmongThoseThatBringSomething) {
  enter({{.bonuses = {"3:5000,1:1:20", "", "2:12345"}}});
  const auto rows = all<AwardStepRow>(stage);
  ASSERT_EQ(rows.size(), 2);
  EXPECT_TRUE(reads("5000"));
  EXPECT_TRUE(reads("1万"));
  // The first bonus holds two awards parted by a comma, so its row has two icons, and a tap on
  // each shows its name.
  const Node& icons = rows[0]->find("con_awards")->child(0);
  for (const auto& [icon, name] : {std::pair{0, "钱币"}, {1, "青铜札甲 +20"}}) {
    tap(icons.child(icon));
    EXPECT_TRUE(soon([&] { return reads(name); })) << name;
  }
  tap(*rows[1]->find("btn_lqbutton"));
  tap(*rows[1]->find("btn_lqbutton"));
  // After the activity's number 7 comes the row's place, counted from 0. The empty bonus makes no
  // row, so the third bonus is claimed as 1, not as 2.
  EXPECT_THAT(sent(), ElementsAre("3 08 60 10 07 10 01")) << "once";

  answer(completed(activity({.bonuses = {"3:5000,1:1:20", "", "2:12345"}, .state = 2})));
  ASSERT_TRUE(soon([&] { return !sees("btn_lqbutton"); }));
  EXPECT_TRUE(sees("img_yilingquzi"));
}

TEST_F(SemActivity, aTapCountsWhateverIsToldMeanwhile) {
  enter({{.bonuses = {"3:5000", "2:12345"}}});
  // Taken before anything changes, because the finger has to go down and come up at the same
  // point.
  const Point button = middle(*all<AwardStepRow>(stage)[1]->find("btn_lqbutton"));
  OnStage::press(button);
  msg::NewActive first = activity({.bonuses = {"3:5000", "2:12345"}});
  first.mutable_bonus(0)->set_state(2);
  answer(completed(first));
  answer(completed(activity({.number = 8})));
  const auto isTaken = [](const AwardStepRow* row) { return row->find("img_yilingquzi")->shown(); };
  // Waits for the taken mark of the first row, which proves that the news has reached the screen
  // while the finger is still down.
  ASSERT_TRUE(soon([&] { return std::ranges::any_of(all<AwardStepRow>(stage), isTaken); }));
  lift(button);
  EXPECT_THAT(sent(), ElementsAre("3 08 60 10 07 10 01"));
}

TEST_F(SemActivity, whatHasJustEndedIsRefusedWithAWord) {
  enter({{.bonuses = {"3:5000"}}});
  tapOn("btn_lqbutton");
  // Takes the claim away, so that the error is the answer to a request already sent.
  sent();
  answer(msg::ErrorResMsg());
  EXPECT_TRUE(soon([this] { return reads(lang("semActivity_isOver")); }));
}

TEST_F(SemActivity, hasNoButtonWhereTheClaimCannotCarryTheNumber) {
  // This number is 4294967303, whose lower 32 bits are 7: cut down to them, a claim would go to
  // activity 7.
  enter({{.number = 1LL << 32 | 7, .bonuses = {"3:5000"}}});
  // The button must exist, or the next line would pass for want of a row.
  ASSERT_TRUE(find("btn_lqbutton"));
  EXPECT_FALSE(sees("btn_lqbutton"));
}

TEST_F(SemActivity, whatIsOverWhenTheLineIsWholeAgainIsGone) {
  enter({{.number = 7, .name = "旧周", .bonuses = {"3:5000"}}});
  EXPECT_TRUE(sees("btn_lqbutton"));
  list({{.number = 8, .name = "新周", .bonuses = {"3:5000"}, .state = 0}});
  EXPECT_TRUE(soon([&] { return reads("新周"); }));
  EXPECT_FALSE(reads("旧周"));
  EXPECT_FALSE(sees("btn_lqbutton"));
}

TEST_F(SemActivity, aServerThatNeverAnswersEndsTheOpeningWithAWord) {
  open(SEM_ACTIVITY);
  msg::PingResMsg ping;
  ping.set_time(1);
  // The pings come after 6, 12 and 18 seconds and don't count as the answer, nor do they start the
  // wait anew: 2 seconds later, at 20, the screen is closed.
  for (int i = 0; i < 3; ++i) {
    stage.pass(6s);
    EXPECT_TRUE(isOpen(SEM_ACTIVITY));
    answer(ping, BY_ITSELF);
  }
  stage.pass(2s);
  EXPECT_FALSE(isOpen(SEM_ACTIVITY));
  EXPECT_TRUE(reads(lang("moduleError")));
}

TEST_F(SemActivity, picturesComeWhenTheyComeAndStay) {
  const std::vector<Made> all = {
      {.number = 1, .icon = pictures.url("/a.png")},
      {.number = 2, .icon = pictures.url("/b.png"), .title = pictures.url("/a.png")}};
  enter(all);
  EXPECT_EQ(asked(), "/a.png");
  EXPECT_FALSE(pictureIn("con_icon")->picture());
  give(66, 66);
  ASSERT_TRUE(soon([] { return bool(pictureIn("con_icon")->picture()); }));
  // Pictures are shown at half their size, 66 as 33.
  EXPECT_EQ(pictureIn("con_icon")->width(), 33);
  EXPECT_EQ(asked(), "/b.png") << "it never comes";

  close(SEM_ACTIVITY);
  stage.pass(300ms);
  // Nobody replies to a request this time, so the first picture can only have been kept from
  // before.
  enter(all);
  EXPECT_TRUE(pictureIn("con_icon")->picture());
  EXPECT_FALSE(pictureIn("con_icon", 1)->picture());
}

TEST_F(SemActivity, aHighTitleIsPressedFlat) {
  enter({{.title = pictures.url("/title.png")}});
  // The path doesn't matter here, but without this call give() would have no connection to write
  // to.
  asked();
  give(500, 110);
  ASSERT_TRUE(soon([] { return bool(pictureIn("con_title")->picture()); }));
  // The width stays 500 while the height of 110 is halved to 55.
  EXPECT_EQ(pictureIn("con_title")->bounds(), (Rect{12, 0, 500, 55}));
}

TEST_F(SemActivity, onlyTheWebHasPictures) {
  for (const char* address : {"", "ui/UIVip.xml", "file:///etc/hostname", "uiRes/UIResCommon.png"}) {
    const auto image = getImage(address, [](Image&) {});
    stage.pass(300ms);
    EXPECT_FALSE(image->picture()) << address;
  }
}

TEST_F(SemActivity, periodsMayHaveNoLimit) {
  const int64_t start = sinceEpoch({.year = 2026, .month = 3, .day = 1, .hour = 8, .minute = 30});
  EXPECT_EQ(getTimeArea(0, start), "无限期");
  // A start of 0 leaves the whole period open, whatever the end, while an end of 0 opens only the
  // end. The minutes of 8:30 aren't shown.
  EXPECT_EQ(getTimeArea(start, 0), "3月1日8时 至 无限期");
}
