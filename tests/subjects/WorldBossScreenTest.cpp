/*
 * Plays the world boss screen with made-up server messages and checks what it shows, asks and
 * sends. SetUp opens the room and gives it a living boss and an untouched player; from there
 * tellBoss() and tellOwn() change the state, while askedFor(), agree() and pressOk() work the
 * buttons and alerts. sent() hands over the messages since its last call, so a check sees just
 * what came after the one before. Gold is changed directly in the user model that the screen
 * reads.
 */
#include <gmock/gmock.h>

#include "game/battle/BattleReader.h"
#include "game/battle/FightModel.h"
#include "game/core/Countdowns.h"
#include "game/formation/FormationModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/training/WorldBossModel.h"
#include "game/ui/Alert.h"
#include "game/ui/CallOutMobile.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Modules.h"
#include "proto/Battle.h"
#include "proto/VipFunc.h"
#include "proto/contest.pb.h"
#include "proto/player.pb.h"
#include "tests/subjects/BelowTask.h"
#include "tests/subjects/PlayedScreen.h"
#include "tests/subjects/TenActions.h"

using namespace testing;

namespace {

// Requests in the form in which sent() reports them, for comparison as plain text.
constexpr auto ENTERS = "3 08 3D", LEAVES = "3 08 3E";

class WorldBossScreen : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    user.goldCoin = 100;
    user.name = "刘备";
    open(WORLD_BOSS);
    ASSERT_TRUE(comes("btn_kstzbutton"));
    // Entering is sent twice. Reading it here also empties the list, so the tests start with
    // nothing sent.
    EXPECT_THAT(sent(), ElementsAre(ENTERS, ENTERS));
    tellBoss(2'000'000);
    tellOwn({});
  }

  void tellBoss(int soldiers, int all = 2'500'000, int64_t next = 0) {
    msg::WorldBossHpResMsg state;
    state.set_bossmaxhp(all);
    state.set_bossnowhp(soldiers);
    state.set_level(25);
    // Without a next time the field stays unset, as for a boss who is still there.
    if (next) state.set_next(next);
    answer(state);
  }
  // The defaults describe a player who has not fought yet: three attempts and no pause.
  struct Own {
    int damage = 0, cheers = 0, attempts = 3;
    int64_t pause = 0;
  };
  void tellOwn(const Own& own) {
    msg::WorldBossUserResMsg standing;
    standing.set_damage(own.damage);
    standing.set_goldbuffcount(own.cheers);
    standing.set_times(own.attempts);
    // The message carries the moment when the pause ends, not its length; 0 stands for no pause.
    standing.set_cd(own.pause ? serverTime() + own.pause : 0);
    answer(standing);
  }
  // Taps a button and returns the question or notice that it raises, or "nothing" if no alert is
  // open. The alert stays open, so the caller can answer it with agree() or pressOk().
  std::string askedFor(std::string_view button) {
    tapOn(button);
    stage.pass(100ms);
    return isAlertOpen() ? textOf("lb_infomation") : "nothing";
  }
  void agree() {
    tapOn("btn_quedingtwobutton");
    stage.pass(100ms);
  }
  void pressOk() {
    tapOn("btn_quedingbutton");
    stage.pass(100ms);
  }

  // A reference into the model, so a new amount of gold counts at the next tap without any
  // message.
  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(WorldBossScreen, tellsTheServerTwiceThatThePlayerGoes) {
  open(WORLD_BOSS);
  stage.pass(100ms);
  EXPECT_THAT(sent(), IsEmpty()) << "he is here already";
  close(WORLD_BOSS);
  stage.pass(100ms);
  EXPECT_THAT(sent(), ElementsAre(LEAVES, LEAVES));
}

// Or nobody would tell the player there of any blow.
TEST_F(WorldBossScreen, isTheLastRoomThatALoginNames) {
  // Logging in again names several rooms to the server. This one must come last, so the test looks
  // at the end of the list and leaves the rest open.
  mainView().on<UserLoginDataOk>([](auto&) { enterAgain(); });
  handle(msg::PlayerInfoResMsg());
  const std::vector<std::string> all = sent();
  ASSERT_GT(all.size(), 1u);
  EXPECT_EQ(all.back(), ENTERS);
}

TEST_F(WorldBossScreen, hisLastSoldiersGlow) {
  // Exactly a tenth does not glow yet: 10 of 100 still shows its figures, while 5 of 100 swaps
  // them for the glow.
  tellBoss(10, 100);
  EXPECT_TRUE(reads("10/100"));
  EXPECT_FALSE(sees("img_lbguang"));
  tellBoss(5, 100);
  EXPECT_FALSE(reads("5/100"));
  EXPECT_TRUE(sees("img_lbguang"));
  stage.pass(20s);
  EXPECT_TRUE(sees("img_lbguang")) << "as long as he has less than a tenth";
  tellBoss(100, 100);
  stage.pass(2s);
  EXPECT_FALSE(sees("img_lbguang"));

  // A boss without soldiers gives way to a countdown to his return: 185 minutes are 3 hours and 5
  // minutes, hence 03:05:00. The fight button then answers with a notice.
  tellBoss(0, 100, serverTime() + 185 * MINUTE);
  EXPECT_FALSE(sees("img_lb"));
  EXPECT_TRUE(sees("lb_textEnd"));
  EXPECT_THAT(textOf("lb_textEnd"), HasSubstr("03:05:00"));
  EXPECT_EQ(askedFor("btn_kstzbutton"), lang("worldBoss_bossEndTip"));
}

TEST_F(WorldBossScreen, tellsHowThePlayerStands) {
  EXPECT_EQ(textOf("lb_text3"), lang("worldBoss_unrank"));
  // Up to 99'999 the damage is written out. From 100'000 on it is counted in 万, ten thousands,
  // with one decimal that is cut and not rounded: 234'567 is 23.4567万 and shows as 23.4万.
  for (const auto& [damage, told] : {std::pair(99'999, "99999"), std::pair(100'000, "10万"),
                                     std::pair(234'567, "23.4万"), std::pair(2'345'678, "234.5万")}) {
    tellOwn({.damage = damage});
    EXPECT_EQ(textOf("lb_text2"), told);
  }
  msg::WorldBossRankResMsg ranking;
  // The places arrive from last to first, so the screen must go by the id of a row and not by its
  // position. The player is recognised by his name in row 7.
  for (int place = 10; place > 0; --place) {
    msg::WorldBossPlayerRankItem& row = *ranking.add_players();
    row.set_id(place);
    row.set_name(place == 7 ? user.name : "某人");
    row.set_damage(place == 1 ? 234'567 : 99'999);
  }
  answer(ranking);
  EXPECT_EQ(textOf("lb_text3"), "7");
  // The ranking drops the decimal that the player's own damage keeps, so 234'567 reads 23万 here.
  // Its list reaches place 6 but not 7, and the player still learns his own place from lb_text3.
  EXPECT_TRUE(reads("23万"));
  EXPECT_TRUE(reads("6."));
  EXPECT_FALSE(reads("7."));
  answer(msg::WorldBossRankResMsg());
  EXPECT_EQ(textOf("lb_text3"), lang("worldBoss_unrank"));
  EXPECT_FALSE(reads("23万")) << "that was against the one who has gone";
}

TEST_F(WorldBossScreen, aBlowIsSeenBeforeWhatItHasDone) {
  BattleResList fight = readReport(TEN_ACTIONS);
  // Marks the recorded fight as one being fought now against the boss, not a report played back.
  fight.isReport = false;
  fight.battleType = BattleType::WorldBoss;
  model<FightModel>().enter(fight);
  ASSERT_TRUE(comes("btn_jieguobutton"));
  // Both messages arrive while the battle is open. The screen holds them back, so the damage stays
  // 0 and the boss stays visible until the battle closes; otherwise the result would show before
  // the blow.
  tellOwn({.damage = 2'000'000});
  tellBoss(0);
  EXPECT_EQ(textOf("lb_text2"), "0");
  EXPECT_TRUE(find("img_lb")->visible());
  close(BATTLE);
  stage.pass(100ms);
  EXPECT_EQ(textOf("lb_text2"), "200万");
  EXPECT_FALSE(find("img_lb")->visible());
  const auto signs = all<Image>(stage);
  // The sign is found by its picture: the same texture and the same area within it as
  // img_jianhaoxh.
  EXPECT_TRUE(std::ranges::any_of(signs, [minus = partOf("img_jianhaoxh", "UIResCommon")](const Image* sign) {
    return sign->picture().texture == minus.texture && sign->picture().area == minus.area;
  })) << "and it rises from him";
}

TEST_F(WorldBossScreen, theTaskLiesOverNothing) { EXPECT_EQ(belowTask(), ""); }

TEST_F(WorldBossScreen, fiveCheersAreForSale) {
  EXPECT_EQ(askedFor("btn_ybgwbutton"), "是否花费20元宝鼓舞全军？");
  agree();
  EXPECT_THAT(sent(), ElementsAre("3 08 3F"));
  // Five cheers are the limit. A further tap opens no question about gold and shows a message
  // instead.
  tellOwn({.cheers = 5});
  EXPECT_EQ(textOf("lb_text10"), "100%");
  tap(*find("btn_ybgwbutton"));
  stage.pass(100ms);
  EXPECT_FALSE(isAlertOpen());
  EXPECT_TRUE(reads(lang("worldBoss_tips_goldEncourage")));
}

TEST_F(WorldBossScreen, thePauseEndsForGold) {
  tellOwn({.attempts = 2, .pause = 5 * MINUTE});
  EXPECT_EQ(textOf("lb_text111"), "05:00");
  EXPECT_EQ(askedFor("btn_kstzbutton"), "大军正在休整，是否花费20元宝立即出战？");
  agree();
  EXPECT_THAT(sent(), ElementsAre("3 08 42"));
  // Tells the same pause again, so that the button has to ask once more.
  tellOwn({.attempts = 2, .pause = 5 * MINUTE});
  // One short of the price of 20. The question still comes first, and the lack of gold is told
  // only after the player agrees.
  user.goldCoin = 19;
  EXPECT_NE(askedFor("btn_kstzbutton"), lang("goldBuyNotice"));
  agree();
  EXPECT_EQ(textOf("lb_infomation"), lang("goldBuyNotice"));
  tapOn("btn_quxiaobutton");

  EXPECT_THAT(askedFor("btn_kstzbutton"), HasSubstr("休整"));
  // The question about ending the pause is open when the boss falls, and it must close by itself:
  // agreeing would pay for a fight against nobody.
  tellBoss(0);
  stage.pass(100ms);
  EXPECT_FALSE(isAlertOpen()) << "there is nobody left to fight";
  tellBoss(100);

  // No attempts and a running pause at once: the missing attempts are told first, since gold for
  // the pause would gain nothing. Nothing was sent since the purchase above, not even for the one
  // without enough gold.
  tellOwn({.attempts = 0, .pause = 5 * MINUTE});
  EXPECT_EQ(askedFor("btn_kstzbutton"), lang("worldBoss_battleTimeLate"));
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(WorldBossScreen, attemptsAreForSaleAsOftenAsHisLevelAllows) {
  EXPECT_EQ(askedFor("btn_goumaibutton"), "是否花费20元宝购买一次挑战？");
  agree();
  EXPECT_THAT(sent(), ElementsAre("3 08 40"));
  tellOwn({.attempts = 4});
  // With this one purchase counted, the player's level allows no more, so the button refuses
  // instead of asking.
  model<VipModel>().addVipFunc(VipFunc::BuyWorldBossAttempt, 1);
  EXPECT_EQ(askedFor("btn_goumaibutton"), lang("worldBoss_buytimelate"));
  pressOk();
  // The allowance is still used up here, yet the notice is about gold: the gold is looked at
  // before the allowance.
  user.goldCoin = 0;
  EXPECT_EQ(askedFor("btn_goumaibutton"), lang("goldBuyNotice"));
}

TEST_F(WorldBossScreen, whoeverLinesUpHearsThatHeHasGone) {
  tapOn("btn_kstzbutton");
  ASSERT_TRUE(comes("btn_kaishizdbutton"));
  const Fight& fight = model<FormationModel>().fight;
  EXPECT_EQ(fight.type, BattleType::WorldBoss);
  ASSERT_EQ(fight.enemies.size(), 1);
  // The line-up gets the boss at his full 2'500'000, not the 2'000'000 he has left from SetUp.
  EXPECT_EQ(fight.enemies[0].hp, 2'500'000);
  tapOn("btn_kaishizdbutton");
  // The boss falls after the fight was asked for, and the refusal arrives behind that news. The
  // player is told once that the boss is gone, the line-up closes, and the refusal adds no second
  // message.
  tellBoss(0);
  msg::ErrorResMsg late;
  late.set_errorcode(0);
  answer(late);
  stage.pass(100ms);
  EXPECT_FALSE(reads(lang("battleRefused"))) << "once is enough";
  EXPECT_FALSE(isOpen(ZHENGFA));
  EXPECT_EQ(textOf("lb_infomation"), lang("worldBoss_bossEndTip"));
  EXPECT_TRUE(sees("btn_kstzbutton"));
}

TEST_F(WorldBossScreen, aFightIsBegunFromTheLineUp) {
  tapOn("btn_kstzbutton");
  ASSERT_TRUE(comes("btn_kaishizdbutton"));
  stage.pass(1s);
  tapOn("btn_kaishizdbutton");
  const auto messages = sent();
  ASSERT_FALSE(messages.empty());
  EXPECT_THAT(messages.front(), StartsWith("2 08 0F 10 01"));
}

TEST_F(WorldBossScreen, whoeverGoesTakesHisLineUpAlong) {
  tapOn("btn_kstzbutton");
  // Closes the room without waiting for the line-up to come, so one that is still on its way must
  // not open afterwards either.
  close(WORLD_BOSS);
  stage.pass(2s);
  EXPECT_FALSE(isOpen(ZHENGFA));
}

TEST_F(WorldBossScreen, aSwipeFoldsTheRanking) {
  const Node& board = *find("img_shanghaidk1");
  const float open = board.height();
  // Presses the title, moves and lets go with no step of the stage in between, which makes a quick
  // swipe. The title is looked up each time, because it may have moved with the board.
  const auto swipe = [&](float by) {
    const Point at = middle(*find("img_shpm"));
    press(at);
    move(at + Point{0, by / 2});
    lift(at + Point{0, by});
    stage.pass(1s);
  };
  swipe(30);
  EXPECT_EQ(board.height(), 30);
  swipe(-30);
  EXPECT_EQ(board.height(), open);
  const Point at = middle(*find("img_shpm"));
  press(at);
  // Goes twice as far as the swipe, but one unit per step. The board stays open, so speed decides
  // and not distance.
  for (float by = 1; by <= 60; ++by) {
    move(at + Point{0, by});
    stage.step();
  }
  lift(at + Point{0, 60});
  stage.pass(1s);
  EXPECT_EQ(board.height(), open);
}
