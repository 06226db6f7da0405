/*
 * Plays battles on a stage with a test server at the other end, and checks what the player sees,
 * what the server is told and when the coins are his. A usual course is to enter a recorded fight
 * with watch, skip it with btn_jieguobutton or let time pass, answer its report with award or
 * takeNote, and leave by a button of the panel. The fixture gathers what was sent and which
 * battles were left; both grow during a test, so a loop over cases has to clear what it counts
 * anew.
 */
#include "game/arena/ArenaModel.h"
#include "game/award/AwardPopup.h"
#include "game/award/RewardVo.h"
#include "game/award/SpecialAward.h"
#include "game/battle/BattleAttributeManager.h"
#include "game/battle/BattlePosition.h"
#include "game/battle/BattleReader.h"
#include "game/battle/FightModel.h"
#include "game/battle/GlobalBattleInfo.h"
#include "game/battle/SkillEffect.h"
#include "game/formation/FormationModel.h"
#include "game/hero/HeroModel.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/social/ChatModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "proto/contest.pb.h"
#include "tests/TestFolder.h"
#include "tests/subjects/PlayedScreen.h"
#include "tests/subjects/TenActions.h"

namespace {

constexpr int POINT = 20002;
constexpr auto RIVAL = "云长";

// What only one panel has.
constexpr auto VICTORY = "img_guang", DEFEAT = "btn_woyaobianq", REPEAT = "lb_jinggongzhe",
               ORDINARY = "img_gxhdjl";

// The player watches a battle.
class BattleTest : public PlayedScreen {
 protected:
  // Listens from the start, so that left holds the battles in the order in which they were left.
  void SetUp() override {
    PlayedScreen::SetUp();
    model<UserModel>().userVo.name = "玄德";
    on<BattleLeft>(listener, [this](const BattleLeft& battle) { left.push_back(battle); });
  }

  // Turns the recorded fight into one of the player's own. Without isReport = false it would count
  // as somebody's report, and its end would not be told to the server. The recorded course stays
  // the same whatever winner is set.
  static void enter(int battleType, int winner, int enable = FightEnable::Attack) {
    BattleResList battle = readReport(TEN_ACTIONS);
    battle.isReport = false;
    battle.place = {.type = battleType, .stronghold = POINT, .enable = enable};
    battle.battleType = battleType;
    battle.whoIsWin = winner;
    battle.enemy.name = RIVAL;
    model<FightModel>().enter(battle);
  }
  // Returns once the skip button is there. A failed ASSERT in here ends only this helper, not the
  // test that called it.
  void watch(int battleType = BattleType::Storyline, int winner = BattleResList::Mine,
             int enable = FightEnable::Attack) {
    enter(battleType, winner, enable);
    ASSERT_TRUE(comes("btn_jieguobutton"));
  }

  // A small answer from the server with one course. Only the outer type follows the argument; the
  // course itself stays an arena fight.
  static msg::BattleResMsg duel(int battleType) {
    msg::BattleResMsg battle;
    battle.set_type(battleType);
    msg::OnceBattleRes& course = *battle.add_list();
    course.set_bt(BattleType::Arena);
    course.set_mn("玄德,m,10");
    course.set_en("云长,m,12");
    course.set_fv("12,34");
    course.set_cl("0:0");
    course.add_ehre()->set_id(2);
    return battle;
  }

  static int32_t latest() { return model<GameSocket>().latest(); }
  // Brings a gain in two steps: handle takes it as news, then the question numbered answered hears
  // it as its answer. The default is evaluated at each call, so it means the latest message at
  // that moment; a test passes a number to answer an older one.
  static void award(int showType, int coins, int32_t answered = latest()) {
    msg::PropertiesResMsg gain;
    gain.set_type(showType);
    gain.set_coin(coins);
    handle(gain);
    model<Questions>().hear(&gain, answered);
  }
  // Answers a report with an empty note, for battles whose end brings nothing.
  static void takeNote(int32_t answered = latest()) {
    const msg::BattleOverResMsg over;
    model<Questions>().hear(&over, answered);
  }
  static int64_t coins() { return model<UserModel>().userVo.coin; }

  // Counts how often this very request has been sent since heard was last cleared. New traffic is
  // appended first, so asking twice does not lose anything. Type and point are part of the bytes
  // searched for: a report with another point does not count.
  int told(int what, int battleType, int point = POINT) {
    heard += silence();
    const std::string question = encode(request(what, {battleType, point}));
    int times = 0;
    for (size_t at = 0; (at = heard.find(question, at)) != heard.npos; ++at) ++times;
    return times;
  }

  std::string heard;
  std::vector<BattleLeft> left;
  // Declared after left and so destroyed before it, since the callback that hangs on it writes
  // there.
  Owner listener;
};

// Follows one battle through skipping, award, a second showing and leaving. The coins are his only
// when he confirms the panel, and the second showing sends no second report.
TEST_F(BattleTest, isSkippedReportedOnceSeenAgainAndLeft) {
  watch();
  tapOn("btn_jieguobutton");
  tapOn("btn_jieguobutton");  // it acts only while the fight plays
  EXPECT_EQ(told(Ask::EndBattle, BattleType::Storyline), 1);
  EXPECT_EQ(find(VICTORY), nullptr);
  // A second reward under the same show type. It must not join the battle's panel but come up by
  // itself after the battle, which the last line checks.
  model<RewardPool>().keep(AwardShowType::Campaign, ordinaryReward({}));
  award(AwardShowType::Campaign, 500);
  ASSERT_TRUE(comes(VICTORY));

  // Shows the fight again: the panel goes, and after skipping, the panel now has its REPEAT part.
  tapOn("btn_shuaxinbutton");
  EXPECT_EQ(find(VICTORY), nullptr);
  tapOn("btn_jieguobutton");
  ASSERT_TRUE(comes(REPEAT));
  EXPECT_EQ(coins(), 0);
  tapOn("btn_quedingbutton");
  EXPECT_EQ(coins(), 500);
  EXPECT_FALSE(isOpen(BATTLE));
  ASSERT_EQ(left.size(), 1u);
  EXPECT_TRUE(left[0].isWin);
  EXPECT_EQ(told(Ask::EndBattle, BattleType::Storyline), 1);
  EXPECT_TRUE(comes(ORDINARY)) << "what else was won waits until the player is back";
}

TEST_F(BattleTest, nothingThatFallsOntoItsPanelStopsATap) {
  watch();
  tapOn("btn_jieguobutton");
  award(AwardShowType::Campaign, 500);
  ASSERT_TRUE(comes(VICTORY));
  stage.step();
  // Three seconds on the stage's clock, checked at every step: an animation that covers a button
  // for only a moment would fail here too.
  for (const auto end = stage.clock().now() + 3000; stage.clock().now() < end; stage.step())
    for (const char* button : {"btn_quedingbutton", "btn_shuaxinbutton"})
      ASSERT_TRUE(isInReach(*find(button))) << button;
}

// The heroes arrive while the fight still plays. Neither the victory panel nor the first 400 ms
// after leaving may show them; then they come one after the other, in the order 2, 3.
TEST_F(BattleTest, heroesWonInItAreAnnouncedAfterIt) {
  announceWhatIsNew();
  watch();
  msg::StorylineAwardResMsg award;
  for (const int hero : {2, 3}) award.add_heros(hero);
  handle(award);
  tapOn("btn_jieguobutton");
  ASSERT_TRUE(comes(VICTORY));
  EXPECT_FALSE(isOpen(SPECIAL_AWARD));
  tapOn("btn_quedingbutton");
  stage.pass(400ms);
  EXPECT_FALSE(isOpen(SPECIAL_AWARD));
  for (const int hero : {2, 3}) {
    ASSERT_TRUE(comes("lb_green"));
    EXPECT_THAT(textOf("lb_green"), testing::HasSubstr(getHeroInfo(hero)->heroName));
    tapOn("btn_chabutton");
  }
  EXPECT_FALSE(isOpen(SPECIAL_AWARD));
}

// A reward panel that is already open holds the battle back. In 90 seconds the fight would
// otherwise have ended and been reported; it goes on once the panel is confirmed.
TEST_F(BattleTest, waitsUntilHeHasSeenWhatHeWasGivenBefore) {
  award(AwardShowType::Panel, 500);
  ASSERT_TRUE(comes(ORDINARY));
  watch();
  stage.pass(90s);
  EXPECT_EQ(told(Ask::EndBattle, BattleType::Storyline), 0);
  tapOn("btn_quedingbutton");
  EXPECT_EQ(coins(), 500);
  EXPECT_TRUE(soon([this] { return told(Ask::EndBattle, BattleType::Storyline) == 1; }));
}

// The same wait, but for the salary's popup instead of the reward panel.
TEST_F(BattleTest, waitsWhileHisSalaryLiesOverIt) {
  open(AWARD_POPUP, {AwardNotice::Kind::Salary, EasyGet::analysisAwards({.coin = 500})});
  ASSERT_TRUE(comes("btn_lqflbutton"));
  watch();
  stage.pass(90s);
  EXPECT_EQ(told(Ask::EndBattle, BattleType::Storyline), 0);
  tapOn("btn_lqflbutton");
  EXPECT_TRUE(soon([this] { return told(Ask::EndBattle, BattleType::Storyline) == 1; }));
}

// Two gains with different fates: the 500 belong to the battle and are his on leaving it, the 700
// wait for a panel of their own. 500 + 700 make the 1200 at the end.
TEST_F(BattleTest, whatHeIsGivenMeanwhileWaitsUntilHeIsBack) {
  watch();
  award(AwardShowType::Panel, 700);
  stage.pass(1s);
  EXPECT_FALSE(isOpen(REWARD));
  tapOn("btn_jieguobutton");
  award(AwardShowType::Campaign, 500);
  ASSERT_TRUE(comes(VICTORY));
  tapOn("btn_quedingbutton");
  EXPECT_EQ(coins(), 500);
  ASSERT_TRUE(comes(ORDINARY));
  stage.pass(500ms);
  tapOn("btn_quedingbutton");
  EXPECT_EQ(coins(), 1200);
}

TEST_F(BattleTest, theFirstOneIsWonByTheLastSoldier) {
  model<UserModel>().userStorylineVo.storylineMapId = 303;
  constexpr auto FIELD = "BJ_ZD_TaoFaLvBu.jpg";
  registerOnceBattle(FIELD);
  // Must not queue a second battle: BATTLE would otherwise be open again at the end of the test.
  registerOnceBattle(FIELD);  // by a second tap
  ASSERT_TRUE(comes("btn_jieguobutton"));
  const Fight& place = model<FightModel>().battleResList().place;
  EXPECT_EQ(place.pointLevel, 1);
  EXPECT_EQ(place.battleMapUrl, FIELD);
  // lb_txtz1 shows the player's side and lb_txty1 the enemy's. Here they start at 46430 and 10000
  // and end at 11750 and 0.
  EXPECT_EQ(textOf("lb_txtz1"), "46430");
  EXPECT_EQ(textOf("lb_txty1"), "10000");
  EXPECT_FALSE(find("btn_fangqibutton")->visible());
  // The report names point 20001, not the fixture's POINT, so it is passed here.
  ASSERT_TRUE(soon([this] { return told(Ask::EndBattle, BattleType::Storyline, 20001) == 1; }));
  EXPECT_EQ(textOf("lb_txtz1"), "11750");
  EXPECT_EQ(textOf("lb_txty1"), "0");
  award(AwardShowType::Campaign, 500);
  ASSERT_TRUE(comes(VICTORY));
  tapOn("btn_quedingbutton");
  EXPECT_FALSE(isOpen(BATTLE));
}

// Nobody skips, so the fight reports its end by itself. Without an answer the panel is still
// missing after five seconds, but comes later all the same.
TEST_F(BattleTest, endsAsItIsFoughtOut) {
  watch();
  ASSERT_TRUE(soon([this] { return told(Ask::EndBattle, BattleType::Storyline) == 1; }));
  EXPECT_EQ(textOf("lb_txtz1"), "1200");
  EXPECT_EQ(find("img_xthong")->width(), 136);
  EXPECT_EQ(textOf("lb_txty1"), "0");
  // The award never comes, and the player goes on all the same.
  stage.pass(5s);
  EXPECT_EQ(find(VICTORY), nullptr);
  ASSERT_TRUE(comes(VICTORY));
}

TEST_F(BattleTest, itsReportAlsoFollowsALoginThatIsOnItsWay) {
  watch();
  server.hangUp();
  // Sending fails only once the client has noticed that the line is gone; logging in earlier would
  // test nothing.
  ASSERT_TRUE(soon([] { return !send(msg::PingReqMsg()); }));
  logInAgain();
  // Waits for the login to reach the server, so that the player's data answer it.
  ASSERT_NE(hear(), "");
  server.say(playerInfo(0));
  std::this_thread::sleep_for(20ms);  // it is there, and the next step reads it
  tapOn("btn_jieguobutton");
  EXPECT_EQ(told(Ask::EndBattle, BattleType::Storyline), 1);
}

// The place of a fight is the one that held when it was asked for, not what the formation holds
// when the answer comes. The report entered in between is shown first, and the duel follows when
// that is closed.
TEST_F(BattleTest, isFoughtForWhatItWasAskedFor) {
  constexpr int RIVAL_ID = 77;
  // A reference into the model: the second assignment changes the formation after sendBattle has
  // gone out.
  Fight& next = model<FormationModel>().fight;
  next = {.type = BattleType::Arena, .stronghold = RIVAL_ID, .battleMapUrl = ARENA_FIELD};
  sendBattle(BattleType::Arena, {12}, RIVAL_ID);
  next = {.type = BattleType::Storyline, .stronghold = POINT};  // he lines up elsewhere meanwhile
  model<FightModel>().enter(readReport(TEN_ACTIONS));
  server.say(frame(duel(BattleType::Arena)));
  ASSERT_TRUE(soon([] { return !waiting<BattleRequest>(); }));

  const FightModel& fights = model<FightModel>();
  EXPECT_EQ(enemyName(fights.battleResList()), "波才") << "a report tells where it was";
  EXPECT_NE(fights.battleResList().place.battleMapUrl, ARENA_FIELD);
  ASSERT_TRUE(comes("btn_jieguobutton"));
  close(BATTLE);
  EXPECT_EQ(fights.battleResList().place.battleMapUrl, ARENA_FIELD);
  // RIVAL_ID as the point proves that the stronghold asked for has survived, too.
  ASSERT_TRUE(soon([this] { return told(Ask::EndBattle, BattleType::Arena, RIVAL_ID) == 1; }));
}

// Somebody's report is shown first, and the player's own battle waits behind it with its award.
// Closing the report must lead to that battle, not to the award's panel.
TEST_F(BattleTest, itsAwardWaitsUntilItIsSeen) {
  model<FightModel>().enter(readReport(TEN_ACTIONS));
  enter(BattleType::GoldMine, BattleResList::Mine);
  award(AwardShowType::GoldMine, 500);
  ASSERT_TRUE(comes("btn_jieguobutton"));
  close(BATTLE);
  ASSERT_TRUE(comes("btn_jieguobutton"));
  EXPECT_FALSE(isOpen(REWARD));
  tapOn("btn_jieguobutton");
  ASSERT_TRUE(comes(VICTORY));
  tapOn("btn_quedingbutton");
  EXPECT_EQ(coins(), 500);
}

// The first battle's award arrives late, while the second one waits for its own. It must neither
// open the second's panel nor be added to it: leaving brings 300, and the 500 come afterwards in
// an ordinary panel.
TEST_F(BattleTest, whatTheLastOneBringsLateIsNoneOfItsAward) {
  model<UserModel>().userVo.vipLevel = 3;
  watch();
  enter(BattleType::Merit, BattleResList::Mine);
  tapOn("btn_jieguobutton");
  // Number of the message that reported the first battle's end, kept so that it can be answered
  // later.
  const int32_t first = latest();
  ASSERT_TRUE(comes(VICTORY));
  const int32_t again = latest();
  EXPECT_NE(first, again);
  tapOn("btn_quedingbutton");
  ASSERT_TRUE(comes("btn_jieguobutton"));
  tapOn("btn_jieguobutton");
  award(AwardShowType::Campaign, 500, first);
  // A note for the other older question must not end the wait for the second battle, either.
  takeNote(again);
  EXPECT_EQ(find(VICTORY), nullptr);
  award(AwardShowType::Merit, 300);
  ASSERT_TRUE(comes(VICTORY));
  tapOn("btn_quedingbutton");
  EXPECT_EQ(coins(), 300);
  ASSERT_TRUE(comes(ORDINARY));
  EXPECT_TRUE(reads("+500"));
}

// After a reconnection the note itself says what the battle brought. The panel shows those 500,
// but leaving adds nothing, since the coins are already part of what the login told.
TEST_F(BattleTest, whatItHasBroughtIsAlsoReadWhenTheLineBrokeBeforeTheAnswer) {
  watch();
  tapOn("btn_jieguobutton");
  reconnect();
  msg::BattleOverResMsg over;
  over.mutable_brought()->set_coin(500);
  server.say(frame(over, model<GameSocket>().latest()));
  ASSERT_TRUE(comes(VICTORY));
  EXPECT_TRUE(reads("+500"));
  tapOn("btn_quedingbutton");
  EXPECT_EQ(coins(), 0) << "the login has told them";
}

// The counterpart of the test before: the line has held, so the coins named in the note must not
// appear in the panel.
TEST_F(BattleTest, whoeverFightsThereOnceMoreReadsNothingOfWhatTheFirstOneBrought) {
  watch();
  tapOn("btn_jieguobutton");
  msg::BattleOverResMsg over;
  over.mutable_brought()->set_coin(500);
  server.say(frame(over));
  ASSERT_TRUE(comes(VICTORY));
  EXPECT_FALSE(reads("+500"));
}

TEST_F(BattleTest, aServerThatSaysNothingOfItsEndIsToldOnce) {
  server.hangUp();
  ASSERT_TRUE(soon([] { return !send(msg::PingReqMsg()); }));
  logInAgain();
  ASSERT_NE(hear(), "");
  // Filled by hand with just these five fields instead of taken from playerInfo, so the client
  // learns no more about this server.
  msg::PlayerInfoResMsg player;
  player.set_name("玄德");
  player.set_sex("m");
  player.set_zzcurrentlyids("");
  player.set_userid(1);
  player.set_servertime(1);
  server.say(frame(player));
  // Sending works again only when the login is through; the battle must not start before.
  ASSERT_TRUE(soon([] { return send(msg::PingReqMsg()); }));
  watch(BattleType::Storyline, BattleResList::Enemy);
  tapOn("btn_jieguobutton");
  ASSERT_TRUE(comes(DEFEAT));
  stage.pass(30s);
  EXPECT_EQ(told(Ask::EndBattle, BattleType::Storyline), 1);
}

// News that would give away the result are held back while the battle is open, and reach the chat
// once it is closed.
TEST_F(BattleTest, noNewsTellHowItEnds) {
  watch();
  msg::NoticeResMsg news;
  news.add_list()->set_content("您战胜了云长");
  handle(news);
  EXPECT_FALSE(reads("您战胜了云长"));
  close(BATTLE);
  EXPECT_EQ(model<ChatModel>().filterData().back().tidings, "您战胜了云长");
}

// The formation names 77 as the stronghold, yet the end of this kind of duel is reported with
// point 0.
TEST_F(BattleTest, aDuelIsFoughtAtNoPoint) {
  model<FormationModel>().fight = {.type = BattleType::BoardRival, .stronghold = 77};
  handle(duel(BattleType::BoardRival));
  ASSERT_TRUE(soon([this] { return told(Ask::EndBattle, BattleType::BoardRival, 0) == 1; }));
}

// Files in the test folder come before the game's, so both packs are unreadable here. The fight
// must still run to its end with the same figure of 1200.
TEST_F(BattleTest, needsNeitherEveryFigureNorEveryEffect) {
  const TestFolder files;
  for (const char* pack : {"avatar/URMaChao.xml", "battle/SKTTieJi.xml"}) files.write(pack, "torn");
  watch();
  ASSERT_TRUE(soon([this] { return told(Ask::EndBattle, BattleType::Storyline) == 1; }));
  EXPECT_EQ(textOf("lb_txtz1"), "1200");
}

// With the panel's picture unusable, no button can be tapped: the battle has to close by itself
// and still hand over the 500.
TEST_F(BattleTest, theRewardNeedsNoPanel) {
  const TestFolder files;
  files.write("uiRes/UIResReward.png", "no picture, but whole: IEND");
  // A picture that is still loaded would be used again, and the file written above would never be
  // read.
  release({"UIResReward"});  // of an earlier test
  watch();
  tapOn("btn_jieguobutton");
  award(AwardShowType::Campaign, 500);
  ASSERT_TRUE(soon([] { return !isOpen(BATTLE); }));
  EXPECT_EQ(coins(), 500);
}

// Without the battle's pictures no fight can be shown, but its result, report and award must come
// as usual. The cases cover an award that is already there, one that answers the report, and a
// defeat.
TEST_F(BattleTest, whatCantBeSeenIsToldAllTheSame) {
  const TestFolder files;
  files.write("uiRes/battleCommUI.png", "no picture, but whole: IEND");
  release({"battleCommUI"});  // of an earlier test
  const struct {
    int type, winner, waiting;  // AwardShowType::…, 0 comes as the answer to the report
    const char *panel, *way;
  } cases[] = {{BattleType::Palace, BattleResList::Mine, AwardShowType::Palace, VICTORY, "btn_quedingbutton"},
               {BattleType::Merit, BattleResList::Mine, 0, VICTORY, "btn_quedingbutton"},
               {BattleType::Palace, BattleResList::Enemy, 0, DEFEAT, DEFEAT}};
  for (const auto& [type, winner, waiting, panel, way] : cases) {
    SCOPED_TRACE(type);
    const int64_t before = coins();
    left.clear();
    heard.clear();
    enter(type, winner);
    // An award that is there before the battle closes makes the report needless, hence the
    // expected 0 below.
    if (waiting) award(waiting, 500);
    ASSERT_TRUE(soon([] { return !isOpen(BATTLE); }));
    EXPECT_EQ(told(Ask::EndBattle, type), waiting ? 0 : 1);
    // The Merit battle gets its award only now, as the answer to the report just counted.
    if (type == BattleType::Merit) award(AwardShowType::Merit, 500);
    ASSERT_TRUE(comes(panel));
    EXPECT_FALSE(sees("btn_shuaxinbutton")) << "there is nothing to see again";
    // Closing the battle is not yet leaving it: that is told only when the player has left the
    // result's panel.
    EXPECT_TRUE(left.empty());
    tapOn(way);
    takeNote();
    ASSERT_EQ(left.size(), 1u) << "whoever has waited for its end goes on";
    EXPECT_EQ(left[0].isWin, winner == BattleResList::Mine);
    EXPECT_EQ(coins() - before, left[0].isWin ? 500 : 0);
  }
}

// What the two buttons switch off must hold for the next battle as well: its bars stay hidden, and
// no skill is named up to its end.
TEST_F(BattleTest, whatThePlayerSwitchesOffStaysOff) {
  int banners = 0;
  on<SkillNamed>(listener, [&](const SkillNamed&) { ++banners; });
  watch();
  EXPECT_TRUE(find("img_hpbg")->shown());
  tapOn("btn_ycxtbutton");
  tapOn("btn_gbxgbutton");
  close(BATTLE);
  watch();
  EXPECT_FALSE(find("img_hpbg")->shown());
  ASSERT_TRUE(soon([this] { return told(Ask::EndBattle, BattleType::Storyline) == 1; }));
  EXPECT_EQ(banners, 0);
  EXPECT_EQ(textOf("lb_txtz1"), "1200");
  // These settings are global and would otherwise reach into the tests that run later.
  globalBattleInfo() = {};
}

// The fight stands still while the player is asked whether to give up, and also under the network
// panel. Five minutes of each would be more than enough to fight it out, so a missing report shows
// that it stood.
TEST_F(BattleTest, givenUpStandsStillWhileThePlayerIsAsked) {
  watch(BattleType::Challenge);
  tapOn("btn_fangqibutton");
  ASSERT_TRUE(comes("btn_quxiaobutton"));
  stage.pass(5min);
  tapOn("btn_quxiaobutton");
  open(NETWORK_ISSUE);
  stage.pass(5min);
  close(NETWORK_ISSUE);
  EXPECT_EQ(told(Ask::EndBattle, BattleType::Challenge), 0);

  tapOn("btn_fangqibutton");
  ASSERT_TRUE(comes("btn_quedingbutton"));
  // Kept to compare with the field after giving up; a figure other than 0 shows that the fight was
  // still undecided.
  const std::string enemies = textOf("lb_txty1");
  EXPECT_NE(enemies, "0");
  tapOn("btn_quedingbutton");
  ASSERT_TRUE(comes(DEFEAT));
  EXPECT_EQ(textOf("lb_txty1"), enemies) << "the field stays as he has left it";
  // Giving up has a message of its own, which takes the place of the report of the end.
  EXPECT_EQ(told(Ask::GiveUpBattle, BattleType::Challenge), 1);
  EXPECT_EQ(told(Ask::EndBattle, BattleType::Challenge), 0);
  tapOn(DEFEAT);
  ASSERT_EQ(left.size(), 1u);
  EXPECT_TRUE(left[0].isAbandon);
  EXPECT_FALSE(left[0].isWin);
}

// Runs through kinds and results of battles. An award of the battle's own kind that already waits
// makes its report needless, as for training and boss; one of another kind, as in the lost arena
// fight, does not. The boss case also leaves the battle at once, for an ordinary panel.
TEST_F(BattleTest, endsInThePanelOfItsKind) {
  model<UserModel>().userVo.vipLevel = 3;
  const struct {
    const char* what;
    int type, winner, enable, waiting;  // AwardShowType::…, 0 none
    int reports;
    const char* panel;
    bool isLeft = false;
  } cases[] = {
      {"lost", BattleType::Storyline, BattleResList::Enemy, FightEnable::Attack, 0, 1, DEFEAT},
      {"a draw", BattleType::Storyline, BattleResList::Draw, FightEnable::Attack, 0, 1, DEFEAT},
      {"won again", BattleType::Storyline, BattleResList::Mine, FightEnable::Again, 0, 1, VICTORY},
      {"arena", BattleType::Arena, BattleResList::Mine, FightEnable::Attack, 0, 1, VICTORY},
      {"another award waits", BattleType::Arena, BattleResList::Enemy, FightEnable::Attack,
       AwardShowType::GoldMine, 1, DEFEAT},
      {"training", BattleType::Training, BattleResList::Mine, FightEnable::Attack, AwardShowType::Training, 0,
       VICTORY},
      {"boss", BattleType::WorldBoss, BattleResList::Enemy, FightEnable::Attack, AwardShowType::WorldBoss, 0,
       ORDINARY, true},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    // Reports are counted per case, and two cases share the arena's type and point.
    heard.clear();
    watch(each.type, each.winner, each.enable);
    if (each.waiting) award(each.waiting, 100);
    tapOn("btn_jieguobutton");
    stage.step();
    if (each.type == BattleType::Arena) takeNote();  // with his new rank
    ASSERT_TRUE(comes(each.panel));
    EXPECT_EQ(told(Ask::EndBattle, each.type), each.reports);
    EXPECT_EQ(isOpen(BATTLE), !each.isLeft);
    // Answers whatever this case still has open, so that nothing of it reaches the next one.
    takeNote();
    close(BATTLE);
    close(REWARD);
  }
}

// Of three log entries the panel must pick the player's own latest attack: the one at time 20 with
// 5 places. The one at 10 is older, and in the one at 30 he was the one attacked.
TEST_F(BattleTest, whoWinsInTheArenaReadsOfThatFight) {
  watch(BattleType::Arena);
  tapOn("btn_jieguobutton");
  msg::ArenaResMsg state;
  const auto add = [&state](int type, const char* other, int places, int64_t time) {
    msg::ArenaLogResMsg& log = *state.add_logs();
    log.set_reportid(time);
    log.set_relatedname(other);
    log.set_type(type);
    log.set_result(ArenaLogVo::WON);
    log.set_rankchange(places);
    log.set_createtime(time);
  };
  add(ArenaLogVo::ATTACKED, RIVAL, 2, 10);
  add(ArenaLogVo::ATTACKED, RIVAL, 5, 20);
  add(ArenaLogVo::WAS_ATTACKED, RIVAL, 3, 30);  // while he watched
  handle(state);
  takeNote();
  ASSERT_TRUE(comes(VICTORY));
  const auto labels = all<Label>(stage);
  EXPECT_TRUE(std::ranges::any_of(labels, [](const Label* words) {
    // Both parts must stand in the same visible label, or a 5 elsewhere on the screen would do.
    return words->shown() && words->text().find("名次上升") != std::string::npos &&
           words->text().find("5") != std::string::npos;
  }));
}

// A defeat can bring an award as well: leaving through the defeat panel's own button must credit
// the 100, just as confirming does.
TEST_F(BattleTest, aLostOneMayBringSomethingOnBothWaysOut) {
  watch(BattleType::Training, BattleResList::Enemy);
  award(AwardShowType::Training, 100);
  tapOn("btn_jieguobutton");
  ASSERT_TRUE(comes(DEFEAT));
  tapOn(DEFEAT);
  EXPECT_EQ(coins(), 100);
  EXPECT_FALSE(isOpen(BATTLE));
}

// A tap on a figure opens a tip with its lb_HPTxt. It has to be gone in the very step in which
// BattleOver is heard, which is why the loop goes on step by step instead of passing time.
TEST_F(BattleTest, noTipCoversItsResult) {
  watch();
  tap(battlePosition(2, 2) - Point{0, 30});
  ASSERT_TRUE(sees("lb_HPTxt"));
  bool isOver = false;
  on<BattleOver>(listener, [&](const BattleOver&) { isOver = true; });
  while (!isOver) stage.step();
  EXPECT_FALSE(find("lb_HPTxt"));
}

// Entering a second battle must not replace the one being watched. The same node after a second
// shows that the first is still there; closing it brings the second.
TEST_F(BattleTest, theNextOneWaitsUntilThisOneIsLeft) {
  watch();
  BattleResList second = readReport(TEN_ACTIONS);
  model<FightModel>().enter(second);
  Node* first = find("btn_jieguobutton");
  stage.pass(1s);
  EXPECT_EQ(find("btn_jieguobutton"), first);
  close(BATTLE);
  ASSERT_TRUE(comes("btn_jieguobutton"));
  tapOn("btn_jieguobutton");  // somebody's report: there is nothing to tell
  ASSERT_TRUE(comes(REPEAT));
  EXPECT_EQ(told(Ask::EndBattle, BattleType::Storyline), 0);
}

}  // namespace
