/*
 * Plays the adviser screen against a scripted server: a test taps or drags, checks which request
 * went out, then delivers the answer and reads labels, stars and bar from the stage. openAdviser
 * has to come first, because the other helpers look for nodes of the open screen. The counts of
 * pages, gold and studies do not follow from a tap; the test plays that news itself through has
 * and used. Reading sent() also empties it, so each check covers what was sent since the last one.
 */
#include "engine/scene/Clip.h"
#include "game/adviser/ArmyAdviserModel.h"
#include "game/guide/GuideModel.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/ExpBar.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "proto/connection.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

struct Told {
  int level, exp = 0;
  std::vector<int> skills = {1};
};

// 10 pages, and no VIP: 6 studies for pages and 2 for gold.
class AdviserScreen : public PlayedScreen {
 protected:
  static msg::CommanderResMsg adviser(const Told& told) {
    msg::CommanderResMsg message;
    message.set_level(told.level);
    message.set_exp(told.exp);
    message.mutable_skillseq()->Add(told.skills.begin(), told.skills.end());
    return message;
  }
  // The event is what tells an open screen of the change; writing to userVo alone announces
  // nothing.
  static void has(const std::function<void(UserVo&)>& change) {
    change(model<UserModel>().userVo);
    emit(UserBaseDataChange{});
  }
  static void used(int function, int times) {
    model<VipModel>().addVipFunc(function, times);
    emit(VipCountUpData{});
  }
  // The adviser's state is handled before the screen opens, so it has something to show from the
  // start. The second that passes lets the opening finish, and sent() drops the requests made by
  // then.
  void openAdviser(const Told& told) {
    handle(adviser(told));
    has([](UserVo& user) { user.peach = 10, user.goldCoin = 100; });
    open(ARMY_ADVISER);
    ASSERT_TRUE(comes("con_exp"));
    stage.pass(1s);
    sent();
  }
  // What a study brings, in the server's order.
  void learns(int exp, int crit, const Told& told) {
    msg::CommanderOfferResMsg offer;
    offer.set_exp(exp);
    offer.set_crit(crit);
    answer(offer);
    answer(adviser(told));
  }
  void refuse() {
    msg::ErrorResMsg no;
    no.set_errorcode(0);
    answer(no);
  }
  static int stars() {
    Node& row = *find("con_xingxing");
    return row.children() - static_cast<int>(all<Clip>(row).size());  // without the flash of a new one
  }
  // Valid only while a gain is on show: once it has faded, find gives null, and the tests check
  // for that before they call this again.
  static Node& gain() { return *find("iconType")->parent(); }
  static std::string bar() { return all<Label>(*find("con_exp")).front()->text(); }
  static float filled() {
    const Node& fill = find("con_exp")->child(0).child(1);
    return fill.visible() ? fill.width() : 0;
  }
  // Slots count from 1. The finger first moves 12 aside and a frame passes, so that the drag is
  // under way before the jump to the target. Each stage gets its own step, as the screen would see
  // it from a real finger.
  void carrySkill(int from, int to) {
    const auto middle = [](int round) {
      return find("con_skill" + std::to_string(round))->bounds(::stage()).center();
    };
    press(middle(from));
    move(middle(from) + Point{12, 0});
    stage.step();
    move(middle(to));
    stage.step();
    lift(middle(to));
    stage.step();
  }
};

}  // namespace

TEST_F(AdviserScreen, aPageBringsExperience) {
  openAdviser({.level = 1});
  EXPECT_EQ(textOf("lb_canjuan"), "10");
  EXPECT_EQ(textOf("commonCount"), "10");
  EXPECT_EQ(textOf("goldCount"), "2");
  EXPECT_EQ(bar(), "0/90");
  EXPECT_EQ(filled(), 0);
  EXPECT_EQ(stars(), 1);

  tapOn("btn_yueducjbutton");
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::OfferToAdviser, {1})));
  has([](UserVo& user) { user.peach = 9; });
  used(VipFunc::OfferPeaches, 1);
  learns(40, 1, {.level = 1, .exp = 40});
  EXPECT_EQ(textOf("lb_canjuan"), "9");
  EXPECT_EQ(textOf("commonCount"), "9");
  EXPECT_EQ(bar(), "40/90");
  EXPECT_NEAR(filled(), 161.5, 0.5);
  EXPECT_EQ(gain().children(), 2) << "an icon and +40, without a mark";
  stage.pass(1s);
  EXPECT_FALSE(find("iconType"));

  learns(400, ArmyAdviserOfferVo::CRITICAL, {.level = 1, .exp = 41});
  EXPECT_EQ(gain().children(), 3);
  stage.pass(1s);
  // A state without an offer before it brings no gain, even though the experience went from 41 to
  // 42.
  answer(adviser({.level = 1, .exp = 42}));
  EXPECT_FALSE(find("iconType")) << "each result is shown once";
}

TEST_F(AdviserScreen, aNewTitleBeginsWithOneStar) {
  openAdviser({.level = 19});
  EXPECT_EQ(stars(), 9);
  // A title spans ten levels with one star for each: 19 shows 9 stars, 20 shows 10, and 21 starts
  // again with 1 under the next title.
  learns(40, 1, {.level = 20, .exp = 1000});
  EXPECT_EQ(stars(), 10);
  stage.pass(2s);
  // Counts the raw children, unlike stars(), so a flash left behind would make it 11.
  EXPECT_EQ(find("con_xingxing")->children(), 10) << "its flash is over";

  handle(adviser({.level = 21, .exp = 30}));
  ASSERT_EQ(stars(), 1);
  const Node& star = find("con_xingxing")->child(0);
  // A new star starts at about twice its size and shrinks into its place, here within 420 ms to a
  // width of 41.
  EXPECT_GT(star.width(), 80);
  stage.pass(420ms);
  EXPECT_EQ(star.position(), Point());
  EXPECT_NEAR(star.width(), 41, 0.1);
  EXPECT_EQ(titleImage(20), "JS_CanJun.png");
  EXPECT_EQ(titleImage(21), "JS_JiJiu.png");
}

TEST_F(AdviserScreen, whoCannotStudyIsToldWhy) {
  openAdviser({.level = 1});
  // Looks for the text first and clears up afterwards. Without removing the alert and letting 500
  // ms pass, a message from one case could be taken for that of the next.
  const auto isTold = [this](const char* text) {
    const auto labels = all<Label>(stage);
    const bool told = std::ranges::any_of(
        labels, [&](const Label* each) { return each->shown() && each->text() == lang(text); });
    removeAlert();
    stage.pass(500ms);
    return told;
  };
  has([](UserVo& user) { user.peach = 0, user.goldCoin = 0; });
  EXPECT_TRUE(sees("canjuanLab"));
  EXPECT_FALSE(sees("commonCount"));
  tapOn("btn_yueducjbutton");
  EXPECT_TRUE(isTold("home_3"));
  tapOn("btn_gaojiydbutton");
  EXPECT_TRUE(isTold("home_2"));

  // Page and gold are back, so the top level is the one reason left to refuse.
  has([](UserVo& user) { user.peach = 1, user.goldCoin = 100; });
  answer(adviser({.level = 100}));
  EXPECT_TRUE(sees("lb_top"));
  tapOn("btn_yueducjbutton");
  EXPECT_TRUE(isTold("armyAdviser_7"));

  // Away from the top level again, so that now the used-up studies are what stops the tap. The
  // sent() below covers the whole test since the opening: none of these taps asked the server for
  // anything.
  answer(adviser({.level = 5}));
  used(VipFunc::OfferPeaches, 11);
  EXPECT_TRUE(sees("img_jrsycszi"));
  tapOn("btn_yueducjbutton");
  EXPECT_FALSE(isAlertOpen());
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(AdviserScreen, goldIsSpentOnceThePlayerAgrees) {
  openAdviser({.level = 1});
  // The player gets exactly the price, the least that must be enough.
  const int price = *model<VipModel>().calcGoldCoin(VipFunc::OfferGold);
  has([price](UserVo& user) { user.goldCoin = price; });
  tapOn("btn_gaojiydbutton");
  ASSERT_TRUE(isAlertOpen());
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::OfferToAdviser, {2})));
}

TEST_F(AdviserScreen, skillsAreDraggedOntoEachOther) {
  openAdviser({.level = 24, .skills = {3, 99, 2}});
  carrySkill(1, 3);
  // After the leading 3 come protobuf fields: 08 0F is field 1 with 15, and 10 00 10 02 is field 2
  // twice, with 0 and 2. Slots 1 and 3 on the screen are places 0 and 2 for the server.
  EXPECT_THAT(sent(), ElementsAre("3 08 0F 10 00 10 02")) << "an unknown one between them keeps its place";
  carrySkill(3, 1);
  EXPECT_THAT(sent(), IsEmpty()) << "the places are about to change";
  // Any answer has to end the wait for the swap, a refusal too; otherwise the last drag below
  // would send nothing.
  refuse();
  // Three skills were told, so 4 and 5 are locked. Slot 2 holds the unknown 99, and dropping a
  // skill on its own slot changes nothing.
  for (const auto& [from, to] : {std::pair{1, 2}, {1, 5}, {1, 1}, {4, 1}}) carrySkill(from, to);
  EXPECT_THAT(sent(), IsEmpty()) << "not onto a lock, nor from one";
  carrySkill(3, 1);
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::SwapAdviserSkills, {2, 0})));
}

TEST_F(AdviserScreen, theLessonEndsWithTheTask) {
  model<GuideModel>().setGuidArr({{.questId = 1, .actionId = GuidActionId::StudyWithAdviser}});
  openAdviser({.level = 1});
  ASSERT_TRUE(comes("img_ydkuang"));
  model<GuideModel>().setGuidArr({});
  EXPECT_FALSE(find("img_ydkuang"));
}

TEST_F(AdviserScreen, theBarShowsHowMuchIsThere) {
  ExpBar& bar = stage.add<ExpBar>();
  const Node& fill = bar.child(1);
  const Label& text = *all<Label>(bar).front();
  struct Case {
    int current, maximum;
    float width;  // 0: hidden
  };
  // The widths fit 377 times the share, less 6: a full bar gives 371, 53 of 377 gives 47, and 40
  // of 90 gives the 161.5 or so seen on the screen above. At 52 it would be 46, and the fill is
  // hidden. A maximum of 0 counts as full and shows no text, unless the current value is negative.
  for (const Case& each : {Case{5000, 5000, 371}, {52, 377, 0}, {53, 377, 47}, {0, 0, 371}, {-1, 0, 0}}) {
    bar.setExp(each.current, each.maximum);
    EXPECT_EQ(fill.visible() ? fill.width() : 0, each.width) << each.current;
    EXPECT_EQ(text.visible(), each.maximum > 0);
  }
}
