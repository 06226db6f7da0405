/*
 * Plays the board of daily quests against a scripted server. A test tells the quests with their
 * counts, opens the board, taps a chest, a quest or an action, and checks the request or what is
 * shown. A later tell replaces the counts while the board is open, and the board has to follow.
 * Whether a message answers a request or comes by itself matters, because a chest waits for its
 * own answer.
 */
#include <gmock/gmock.h>

#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "game/welfare/DailyModel.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

struct Quest {
  int id;
  std::vector<std::array<int, 3>> actions;  // id, times done, times needed
  bool isTaken = false;
};

class DailyQuests : public PlayedScreen {
 protected:
  // answered says which request the message answers: the latest one, or none with BY_ITSELF.
  // before goes out in the same packet, ahead of the quests. What has been sent up to then is
  // dropped.
  void tell(const std::vector<Quest>& quests, int32_t answered = LATEST, const std::string& before = "") {
    msg::DailyQuestResMsg message;
    for (const Quest& quest : quests) {
      msg::DailyQuest& told = *message.add_quests();
      told.set_questid(quest.id);
      told.set_isfinish(quest.isTaken);
      for (const auto& [id, now, need] : quest.actions) {
        msg::DailyAction& action = *told.add_actions();
        action.set_actionid(id);
        action.set_nowcount(now);
        action.set_needcount(need);
      }
    }
    server.say(before + frame(message, answered));
    sent();
  }
  void openBoard() {
    open(DAILY);
    ASSERT_TRUE(comes("img_lingqubx"));
    stage.pass(500ms);
  }
  static int shown() { return model<DailyModel>().nowQuestId; }
};

}  // namespace

TEST_F(DailyQuests, theBoardBeginsWithTheQuestThatIsNearestToItsEnd) {
  // before is the quest chosen when the board opens, 0 for none; shown is the one it must then
  // begin with.
  struct Case {
    std::vector<Quest> quests;
    int before, shown;
  };
  const std::array none{1, 0, 5}, some{2, 2, 5}, more{3, 3, 5}, all{4, 1, 1};
  // In the first row quest 3 wins with 3 of 5 against 2 and 0. In the second both stand at 3 of 5,
  // and quest 1 wins though it is told later. Taken quests are passed over unless all are taken,
  // when the last is shown. A quest chosen before stays, even if another is nearer its end.
  for (const Case& each :
       std::vector<Case>{{{{1, {none}}, {2, {some}}, {3, {more}}}, 0, 3},
                         {{{2, {more}}, {1, {{5, 3, 5}}}}, 0, 1},  // the first of two alike
                         {{{1, {none}}, {2, {none}}}, 0, 1},
                         {{{1, {all}, true}, {2, {none}}}, 0, 2},
                         {{{1, {all}, true}, {2, {all}, true}}, 0, 2},
                         {{{1, {all}, true}, {2, {all}, true}}, 1, 1},
                         {{{1, {none}}, {3, {more}}}, 1, 1}}) {
    // The model outlives a round, so the quests of the round before have to go.
    model<DailyModel>().questV = {};
    model<DailyModel>().actionV.clear();
    tell(each.quests);
    model<DailyModel>().nowQuestId = each.before;
    openBoard();
    EXPECT_EQ(shown(), each.shown);
    close(DAILY);
    stage.step();
  }
}

TEST_F(DailyQuests, theChestOpensOnceAndTheRowsFollow) {
  tell({{1, {{2, 1, 1}, {3, 2, 3}}}});
  openBoard();
  EXPECT_FALSE(sees("img_lingqu"));
  tell({{1, {{2, 1, 1}, {3, 3, 3}}}});
  stage.step();
  EXPECT_TRUE(sees("img_lingqu"));
  EXPECT_TRUE(sees("img_jiang"));
  sent();
  tapOn("img_lingqubx");
  tapOn("img_lingqubx");
  EXPECT_THAT(sent(), ElementsAre("3 08 25 10 01"));
  // The chest is still full and not taken here, but this is no answer to the request, so a tap
  // must not send a second one.
  tell({{1, {{2, 1, 1}, {3, 3, 3}}}, {2, {{5, 1, 1}}}}, BY_ITSELF);  // only another action that counts
  tapOn("img_lingqubx");
  EXPECT_THAT(sent(), IsEmpty());
  tell({{1, {{2, 1, 1}, {3, 3, 3}}, true}});
  stage.step();
  EXPECT_TRUE(sees("img_yilingqubx"));
  EXPECT_FALSE(sees("img_lingqubx"));
  EXPECT_FALSE(sees("img_jiang"));
}

// Ours tells what he gains, however long before it says that the chest is open. Of somebody else's some do,
// too, and others only say that it is open.
TEST_F(DailyQuests, whatIsInTheChestIsHisOnce) {
  const struct { bool isOurs, isTold; } servers[] = {{true, false}, {false, true}, {false, false}};
  // With our rules a gain counts for the chest even two seconds ahead of it. With somebody else's
  // it has to come right before the quests, as it does in the second round. So REWARD opens in the
  // third round alone, where nothing has told him what he gained.
  for (const auto& [isOurs, isTold] : servers) {
    server.say(playerInfo(0, isOurs));
    ASSERT_TRUE(soon([&] { return hasOurRules() == isOurs; }));
    tell({{1, {{2, 1, 1}}}});
    openBoard();
    tapOn("img_lingqubx");
    msg::PropertiesResMsg gain;
    gain.set_type(AwardShowType::None);
    if (!isTold) {  // at that moment
      answer(gain);
      stage.pass(2s);
    }
    tell({{1, {{2, 1, 1}}, true}}, LATEST, isTold ? frame(gain) : "");
    stage.pass(600ms);
    EXPECT_EQ(isOpen(REWARD), !isOurs && !isTold);
    close(DAILY);
  }
}

TEST_F(DailyQuests, aShutChestSaysSoBesideItself) {
  tell({{1, {{2, 0, 1}}}});
  openBoard();
  tapOn("img_lingqubx");
  msg::ErrorResMsg no;
  no.set_errorcode(0);
  server.say(frame(no));
  const std::string word = lang("daily_notDone");
  ASSERT_TRUE(soon([&] { return reads(word); }));
  const auto labels = all<Label>(stage);
  const Rect words =
      (*std::ranges::find_if(labels, [&](const Label* each) { return each->text() == word; }))->bounds(stage);
  const Rect chest = find("img_lingqubx")->bounds(stage);
  // The words end to the left of the chest with a gap below 40, and lie within its height.
  EXPECT_LT(chest.x - words.right(), 40);
  EXPECT_TRUE(words.y > chest.y && words.bottom() < chest.bottom());
}

// The refusal belongs to quest 1, but quest 2 is chosen by the time it arrives, so the words would
// stand beside the wrong chest.
TEST_F(DailyQuests, aShutChestSaysNothingBesideAnother) {
  tell({{1, {{2, 0, 1}}}, {2, {{5, 1, 1}}}});
  openBoard();
  tap(*find("#1"));
  tapOn("img_lingqubx");
  tap(*find("#2"));
  answer(msg::ErrorResMsg());
  EXPECT_EQ(shown(), 2);
  EXPECT_FALSE(reads(lang("daily_notDone")));
}

// The way to the money tree appears once its button is among the open ones. Taking it closes the
// board.
TEST_F(DailyQuests, anActionLeadsToItsPlaceOnceThatIsOpen) {
  constexpr int MONEY_TREE_BUTTON = 31;
  tell({{1, {{2, 0, 1}}}});
  openBoard();
  EXPECT_FALSE(sees("btn_canyu1button"));
  close(DAILY);
  model<UserModel>().userVo.openMainIconButtonIds = {MONEY_TREE_BUTTON};
  openBoard();
  tapOn("btn_canyu1button");
  EXPECT_FALSE(isOpen(DAILY));
  EXPECT_TRUE(isOpen(MONEY_TREE));
  close(MONEY_TREE);
}

// The action chosen is the first of quest 1. After the change to quest 2 its light must not stay
// on the row in the same place.
TEST_F(DailyQuests, aChosenActionLightsInItsOwnQuestOnly) {
  tell({{1, {{3, 0, 1}, {4, 0, 1}}}, {2, {{5, 0, 1}, {6, 0, 1}}}});
  openBoard();
  const auto lit = [this] {
    const auto nodes = all<Node>(stage);
    return std::ranges::count_if(
        nodes, [](const Node* each) { return each->name() == "img_hongsejb" && each->shown(); });
  };
  tap(*find("#3"));
  stage.step();
  EXPECT_EQ(lit(), 1);
  tap(*find("#2"));
  stage.step();
  ASSERT_EQ(shown(), 2);
  EXPECT_EQ(lit(), 0);
}

// An open button is not enough here: the tap is answered with a notice.
TEST_F(DailyQuests, theTournamentIsClosedUntilItBegins) {
  model<UserModel>().userVo.openMainIconButtonIds = {42};
  tell({{3, {{19, 0, 1}}}});
  openBoard();
  tapOn("btn_canyu1button");
  EXPECT_TRUE(reads(lang("gongfu_match_txt11")));
}

// The board is opened before any quest is known. When they come, it fills without being reopened
// and begins with quest 2, at 1 of 2 against 0 of 1.
TEST_F(DailyQuests, theBoardFillsWhenTheFirstQuestsCome) {
  open(DAILY);
  ASSERT_TRUE(comes("con_words"));
  EXPECT_FALSE(sees("img_lingqubx"));
  tell({{1, {{1, 0, 1}}}, {2, {{5, 1, 2}}}});
  stage.pass(500ms);
  EXPECT_EQ(shown(), 2);
  EXPECT_TRUE(sees("img_lingqubx"));
  EXPECT_TRUE(reads("1/2"));
}
