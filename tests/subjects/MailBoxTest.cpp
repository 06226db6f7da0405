/*
 * Plays the mail panel by taps and server messages, and compares what it shows and what it sends.
 * open() hands over a list and opens the panel, which shows the newest letter, the one with the
 * highest id. wish() builds the text of an expected request and done() plays the server's answer
 * to it. sent() gives what has gone out since it was last asked, so the order of taps, answers and
 * calls to sent() matters throughout.
 */
#include "game/social/MailBoxModel.h"

#include "engine/controls/AnyList.h"
#include "engine/scene/TapGuard.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Mails.h"
#include "proto/social.pb.h"
#include "tests/subjects/Completed.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

// By default a letter has been read, so showing it sends no request and a test sees just the
// wishes it is about.
struct Letter {
  int64_t id;
  std::string attachment;
  bool isRead = true, isTaken = false;
};

class MailBox : public PlayedScreen {
 protected:
  static msg::MailInfoResMsg message(const Letter& letter) {
    msg::MailInfoResMsg mail;
    mail.set_id(letter.id);
    mail.set_type(1);
    mail.set_title("第" + std::to_string(letter.id) + "封");
    mail.set_content("北上的粮草已经入仓");
    mail.set_attachment(letter.attachment);
    mail.set_attachmentstatus(letter.isTaken);
    mail.set_isread(letter.isRead);
    return mail;
  }
  void open(const std::vector<Letter>& letters) {
    model<UserModel>().userVo.userId = 10001;
    msg::MailListResMsg list;
    for (const Letter& letter : letters) *list.add_mail() = message(letter);
    handle(list);
    ::open(MAIL_BOX);
    ASSERT_TRUE(comes("lb_theme"));
    stage.pass(500ms);
  }
  // The receiver must be the userId that open() sets. For action 1 and letter 100 this gives 17 08
  // 01 10 64 18 91 4E: 64 is 100 in hex, and 91 4E is 10001 as a varint.
  static std::string wish(int action, int64_t mail) {
    msg::MailActionReqMsg wish;
    wish.set_actionid(action);
    wish.set_id(mail);
    wish.set_receiverid(10001);
    return "17 " + hex(encode(wish));
  }
  void done(int action, int64_t mail) {
    msg::MailActionResMsg done;
    done.set_actionid(action);
    done.set_id(mail);
    answer(completed(done));
  }
  // Leaves with the first visible label of that title; the failure below is reached when there is
  // none.
  void choose(const std::string& title) {
    for (const Label* label : all<Label>(stage))
      if (label->shown() && label->text() == title) return tap(*label);
    FAIL() << title;
  }
  // Looks for the tip in the last child of the stage, one step after the tap, and joins its labels
  // without a separator. The other tap comes after the text has been read.
  std::string tipOn(Point at) {
    tap(at);
    stage.step();
    std::string text;
    for (const Label* label : all<Label>(stage.child(stage.children() - 1))) text += label->text();
    tap(Point{700, 440});
    return text;
  }
};

// Type 1 appears in the tips as 钱币 and type 4 as 粮草.
constexpr auto FOOD = R"({"1":{"id":"0","num":20000},"4":{"id":"0","num":300}})";

}  // namespace

TEST_F(MailBox, theNewestLetterIsReadOnce) {
  open({{99, "", false}, {100, "", false}});
  EXPECT_THAT(sent(), ElementsAre("17 08 01 10 64 18 91 4E"));
  choose("第99封");
  // Letter 100 asked to be read when the panel opened. Choosing it again must not ask twice,
  // though no answer has come yet.
  choose("第100封");
  EXPECT_THAT(sent(), ElementsAre(wish(MailAction::Read, 99)));
  done(MailAction::Read, 100);
  done(MailAction::Read, 99);
  EXPECT_EQ(model<MailBoxModel>().canIsRead(), 0);
}

TEST_F(MailBox, aLetterThatWasEmptiedBehindABrokenLineSaysSo) {
  open({{100, FOOD}});
  EXPECT_TRUE(sees("btn_lqwjbutton"));
  msg::MailListResMsg list;
  *list.add_mail() = message({100, FOOD, true, true});
  handle(list);
  EXPECT_FALSE(sees("btn_lqwjbutton"));
  EXPECT_TRUE(sees("img_yilingqu"));
}

TEST_F(MailBox, aClaimMarksItsOwnLetterOnly) {
  open({{99, FOOD}, {100, FOOD}});
  const Point claim = middle(*find("btn_lqwjbutton"));
  tap(claim);
  tap(claim);
  EXPECT_THAT(sent(), ElementsAre(wish(MailAction::TakeAttachment, 100)));
  choose("第99封");
  // The answer concerns letter 100 while 99 is on show, so 99 keeps its claim button. An
  // attachment that is still there also keeps the delete button away.
  done(MailAction::TakeAttachment, 100);
  EXPECT_TRUE(sees("btn_lqwjbutton"));
  EXPECT_FALSE(sees("btn_scbutton"));
  choose("第100封");
  EXPECT_TRUE(sees("img_yilingqu"));
  tapOn("btn_scbutton");
  EXPECT_THAT(sent(), ElementsAre(wish(MailAction::Delete, 100)));
  done(MailAction::Delete, 100);
  EXPECT_EQ(textOf("lb_theme"), "第99封");
}

TEST_F(MailBox, whoeverDeletesALetterTwiceKeepsTheNext) {
  open({{99, ""}, {100, ""}});
  const Point trash = middle(*find("btn_scbutton"));
  TapGuard fingers;
  // Goes through the guard instead of straight to the stage. The point is measured once, because
  // after a deletion the next letter's button lies under the same finger.
  const auto tap = [&] {
    fingers.touch(0, Phase::Began, trash);
    fingers.touch(0, Phase::Ended, trash);
  };
  tap();
  EXPECT_THAT(sent(), ElementsAre(wish(MailAction::Delete, 100)));
  done(MailAction::Delete, 100);
  fingers.drawn();
  stage.pass(100ms);
  // 100 ms after the next letter appeared the tap is swallowed; 300 ms later the same tap deletes
  // letter 99.
  tap();
  EXPECT_THAT(sent(), IsEmpty());
  stage.pass(300ms);
  tap();
  EXPECT_THAT(sent(), ElementsAre(wish(MailAction::Delete, 99)));
}

TEST_F(MailBox, afterALetterHasGoneTheNewestIsReadAndInSight) {
  std::vector<Letter> letters;
  for (int64_t id = 100; id < 120; ++id) letters.push_back({id, ""});
  open(letters);
  // Letter 119 is on show after opening, so its node leads to the parent that also holds the list.
  AnyList& list = *all<AnyList>(*find("#119")->parent()).at(0);  // beside the letter that is read
  list.scrollTo(list.farthest());
  stage.step();
  const Point end = list.scrolled();
  choose("第100封");
  answer(completed(message({120, "", false})));
  EXPECT_EQ(list.scrolled(), end) << "what comes above lets him read on";
  tapOn("btn_scbutton");
  done(MailAction::Delete, 100);
  EXPECT_EQ(textOf("lb_theme"), "第120封");
  // The letter that was read is gone, so the panel turns to 120 and the list returns to its top.
  // The arrival of 120 alone had moved neither.
  EXPECT_EQ(list.scrolled(), Point{});
}

TEST_F(MailBox, aLetterThatComesWaitsAboveTheOneThatIsRead) {
  open({{99, ""}});
  answer(completed(message({100, "", false})));
  EXPECT_EQ(textOf("lb_theme"), "第99封");
  EXPECT_THAT(sent(), IsEmpty());
  choose("第100封");
  EXPECT_THAT(sent(), ElementsAre(wish(MailAction::Read, 100)));
}

TEST_F(MailBox, tipsNameTheAmounts) {
  open({{1, FOOD}});
  const Node& panel = *find("btn_lqwjbutton")->parent();
  // The slots begin at 9 and 83, 74 apart; adding 37 touches the middle of one.
  const auto slot = [&](float x) { return panel.toStage({x + 37, 28 + 37}); };
  EXPECT_EQ(tipOn(slot(9)), "钱币 × 20000  ");
  EXPECT_EQ(tipOn(slot(83)), "粮草 × 300  ");
}

TEST_F(MailBox, aThingWaitsUntilItsBagHasRoom) {
  std::vector<Owned> things;
  // One weapon in each cell leaves no room. Item 7, reported gone further down, frees one cell,
  // which is enough for the single thing in the letter.
  for (int cell = 0; cell < BagSize::Equip; ++cell)
    things.push_back({cell + 1, ItemType::Weapon, 1, Bag::Equip, cell});
  own(things);
  open({{1, R"({"23":{"id":"2","num":1}})"}});
  tapOn("btn_lqwjbutton");
  stage.pass(300ms);
  EXPECT_TRUE(reads("装备背包已满。"));
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("btn_quedingbutton");
  msg::ItemInfoResMsg sold;
  sold.set_signalid(7);
  sold.set_itemid(ITEM_GONE);
  handle(sold);
  stage.pass(500ms);
  tapOn("btn_lqwjbutton");
  EXPECT_THAT(sent(), ElementsAre(wish(MailAction::TakeAttachment, 1)));
}

TEST_F(MailBox, provisionsWaitForRoomUnlessHeLetsThemGo) {
  // Leaves room for 299 while the letter brings 300, the smallest surplus that has to raise the
  // question. Declining must leave the letter claimable, since the second tap asks again.
  model<UserModel>().userVo.anima = UserVo::MAX_ANIMA - 299;
  open({{1, FOOD}});
  tapOn("btn_lqwjbutton");
  EXPECT_EQ(question(), "粮仓只放得下299粮草，多出的会浪费。现在就领取吗？");
  press("btn_quxiaobutton");
  EXPECT_THAT(sent(), IsEmpty());
  stage.pass(500ms);
  tapOn("btn_lqwjbutton");
  EXPECT_NE(question(), "");
  press("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre(wish(MailAction::TakeAttachment, 1)));
}
