/*
 * Plays the arena screen with a scripted server and a clock set to one evening. A test enters with
 * a ladder, taps figures and buttons, compares the bytes sent, and delivers the next state. The
 * builders at the top make those states: a whole ladder, counters alone, or a list of past awards.
 * Figures are found by their rank as a name, so "12" is whoever stands there now. Because sent()
 * empties what it returns, enter ends with it and each test starts from a clean record.
 */
#include <gmock/gmock.h>

#include "game/arena/ArenaModel.h"
#include "game/arena/ArenaPanels.h"
#include "game/battle/BattleReader.h"
#include "game/battle/FightModel.h"
#include "game/core/Countdowns.h"
#include "game/core/Settings.h"
#include "game/guide/GuideModel.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "proto/battle.pb.h"
#include "proto/contest.pb.h"
#include "tests/subjects/BelowTask.h"
#include "tests/subjects/TenActions.h"
#include "tests/subjects/TimedScreen.h"

using namespace testing;

namespace {

constexpr int64_t PLAYER = 10001, EVENING = 1'766'606'400'000;  // 24 December 2025, 20:00 at Greenwich

class ArenaScreen : public TimedScreen {
 protected:
  ArenaScreen() : TimedScreen(EVENING) {}
  void SetUp() override {
    TimedScreen::SetUp();
    startSecondTick();
    user.userId = PLAYER;
    user.name = "赵云";
    user.goldCoin = 1000;
  }
  void TearDown() override {
    // The key ends in the name given in SetUp, and the two must change together. Left in the
    // settings, the mark of viewed records would carry over to the next test, where new attacks
    // might count as noticed.
    saveVar("arenaViewed赵云", nullptr);
    TimedScreen::TearDown();
  }

  // Apart from id and rank, everyone is alike: the 48000 and 1200 are what the comparison panel
  // shows. Odd ids get "w", even ones "m".
  static void add(msg::RankObject& lord, int rank, int64_t id) {
    lord.set_userid(id);
    lord.set_rank(rank);
    lord.set_name("主公" + std::to_string(id));
    lord.set_combatpower(48'000);
    lord.set_sex(id % 2 ? "w" : "m");
    lord.set_level(30);
    lord.set_firstvalue(1200);
  }
  // The player on 13, and his seven. 10023 stands on 12.
  static msg::ArenaResMsg ladder() {
    // Place 0 in the list is the player, and places 1 to 7 are ranks 6 to 12. So
    // mutable_ranklist(7) is 10023 on rank 12, and mutable_ranklist(3) is rank 8.
    msg::ArenaResMsg state;
    add(*state.add_ranklist(), 13, PLAYER);
    for (int rank = 6; rank <= 12; ++rank) add(*state.add_ranklist(), rank, 10011 + rank);
    add(*state.mutable_firstone(), 1, 10012);
    state.set_leavetimes(5);
    state.set_coin("100000");
    state.set_prestige("500");
    return state;
  }
  // Has no ranks, and the figures must stay as they are when it arrives. The pause is in
  // milliseconds after EVENING; 0 leaves the field unset.
  static msg::ArenaResMsg counters(int challenges, int64_t pause = 0) {
    msg::ArenaResMsg state;
    state.set_leavetimes(challenges);
    if (pause) state.set_cd(EVENING + pause);
    return state;
  }
  // The first rank is today's, the next yesterday's, and so on; 0 means nothing to collect for
  // that day. The date is a plain number counted down, which works within the month, so for up to
  // 24 entries.
  static msg::LatelyAwardsMsg awards(const std::vector<int>& ranks) {
    msg::LatelyAwardsMsg awards;
    for (int date = 20251224; const int rank : ranks) {
      msg::LateLyAward& award = *awards.add_awards();
      award.set_rank(rank);
      award.set_date(date--);
    }
    return awards;
  }

  void enter(const msg::ArenaResMsg& state = ladder()) {
    open(ARENA);
    EXPECT_THAT(sent(), ElementsAre("3 08 20"));
    answer(state);
    ASSERT_TRUE(comes("con_down"));
    // The figures can come later than the screen itself, and a tap before they are touchable would
    // be lost.
    ASSERT_TRUE(soon([] { return find("12") && find("12")->touchable(); })) << "his figure is there";
    sent();
  }
  // Tells what the player reads, with the box or the panel that asks him.
  std::string challengeTwelfth() {
    tapOn("12");
    pass(100ms);
    return isAlertOpen() ? textOf("lb_infomation") : textOf("lb_pvpMsg");
  }
  void press(std::string_view button) {
    tapOn(button);
    pass(100ms);
  }

  UserVo& user = model<UserModel>().userVo;
  ArenaModel& arena = model<ArenaModel>();
};

}  // namespace

TEST_F(ArenaScreen, eachStandsInHisPlace) {
  enter();
  const Rect first = find("13")->bounds(stage);
  EXPECT_EQ(first.center().x, 363);
  EXPECT_EQ(first.bottom(), 152);
  const Rect statue = find("1_1")->bounds(stage);
  EXPECT_EQ(statue.x, 85);
  EXPECT_EQ(statue.y, 40);
  EXPECT_TRUE(reads("第12名") && reads("主公10023 LV30"));

  tap(*find("13"));
  tap(*find("1_1"));
  pass(100ms);
  EXPECT_EQ(mainView().popLayer.children(), 0) << "nobody challenges himself, or the first of all";

  // The middle moves by 100, from 363 to 463, once the new size is announced.
  stage.screen(2000, 900);
  stage.announceSize();
  EXPECT_EQ(find("13")->bounds(stage).center().x, 463) << "the field stays in the middle";
}

TEST_F(ArenaScreen, theTaskLiesOverNothing) {
  enter();
  EXPECT_EQ(belowTask(), "");
}

TEST_F(ArenaScreen, aChallengeComparesWithWhatThePlayerIsNow) {
  enter();
  // The ladder still has 48000 and 1200 for the player. The panel must show these newer values
  // beside the rival's, not the ones from the ladder.
  user.fightForce = 51'234;
  user.firstFightValue = 1'357;
  challengeTwelfth();
  EXPECT_THAT(textOf("lb_AtkVauletxt"), AllOf(HasSubstr("48000"), HasSubstr("51234")));
  EXPECT_THAT(textOf("lb_ArgValuetxt"), AllOf(HasSubstr("1200"), HasSubstr("1357")));
}

TEST_F(ArenaScreen, aChallengeNamesTheRankThatThePlayerSaw) {
  enter();
  EXPECT_EQ(challengeTwelfth(), "是否挑战主公10023？");
  EXPECT_EQ(textOf("lb_RankValuetxt"), "100000钱币、500声望、30元宝");
  press("btn_ok");
  // In protobuf terms: field 2 is 0C, rank 12, and field 3 is A7 4E, which is 39 + 78 × 128 =
  // 10023, the rival. The server can tell from the two whether the player saw the right one there.
  EXPECT_THAT(sent(), ElementsAre("2 08 0B 10 0C 18 A7 4E"));

  // The ladder that answers has someone else on rank 12 and isrefresh set. The screen holds its
  // notice back until the error shows that no fight is coming.
  msg::ArenaResMsg moved = ladder();
  moved.mutable_ranklist(7)->set_userid(10077);
  moved.mutable_ranklist(7)->set_name("貂蝉");
  moved.set_isrefresh(1);
  moved.set_coin("85000");
  answer(moved);
  pass(100ms);
  EXPECT_FALSE(isAlertOpen()) << "a fight may have moved them that he has yet to see";
  server.say(frame(msg::ErrorResMsg()));
  ASSERT_TRUE(comes("lb_infomation"));
  EXPECT_EQ(textOf("lb_infomation"), "对手的名次已变化，已为您更换对手。");
  EXPECT_EQ(textOf("lb_CoinValueTxt"), "85000");
  EXPECT_EQ(textOf("lb_NumberTxt"), "5");
  // The prize is up to date at once, but the new rival appears only when the notice has been
  // closed.
  EXPECT_FALSE(reads("貂蝉 LV30"));
  press("btn_quedingbutton");
  EXPECT_TRUE(reads("貂蝉 LV30"));
}

TEST_F(ArenaScreen, aChallengeNeverComesToNothingWithoutAWord) {
  enter();
  challengeTwelfth();
  press("btn_ok");
  // The first challenge has no answer yet, so this one must not go out: one request is sent in
  // all, and the player reads why.
  challengeTwelfth();
  press("btn_ok");
  EXPECT_THAT(sent(), SizeIs(1));
  EXPECT_TRUE(reads(lang("battleUnderWay")));
  server.say(frame(msg::ErrorResMsg()));
  EXPECT_TRUE(soon([this] { return reads(lang("rivalRefused")); }));
}

TEST_F(ArenaScreen, aFightThatBeginsEndsTheNextQuestion) {
  enter();
  challengeTwelfth();
  model<FightModel>().enter(readReport(TEN_ACTIONS));
  pass(100ms);
  EXPECT_FALSE(sees("lb_pvpMsg"));
}

TEST_F(ArenaScreen, theFirstTenRanksHaveARowEach) {
  const auto row = [](int id, std::vector<int> ranks) {
    ArenaAwardInfo award;
    award.id = id;
    award.rank.assign(ranks.begin(), ranks.end());
    return ranksOf(award);
  };
  // Equal ends shrink to one rank, and so does a list with a single number; two different ends
  // give a range.
  EXPECT_EQ(row(1, {1, 1}), "第1名");
  EXPECT_EQ(row(10, {10}), "第10名");
  EXPECT_EQ(row(11, {11, 20}), "第11~20名");
  EXPECT_EQ(row(15, {500}), "第500名");
}

TEST_F(ArenaScreen, noAwardsLieOverAFight) {
  enter();
  // A rank of 13 for today makes btn_award appear, which the second pair needs.
  answer(awards({13}));
  for (const auto& [button, part] :
       {std::pair("btn_awardbutton", "img_paiming"), {"btn_award", "btn_lingqu"}}) {
    press(button);
    ASSERT_TRUE(sees(part));
    emit(BattleBegins{});
    pass(100ms);
    EXPECT_FALSE(sees(part));
  }
}

TEST_F(ArenaScreen, theTutorialPointsAtTheWeakestRival) {
  constexpr int CITY = 9;
  user.openMainIconButtonIds = {CITY};
  model<GuideModel>().setGuidArr({{GuidActionId::FightInArena, GuidActionId::FightInArena, 0}});
  model<GuideModel>().currentGuidId = GuidActionId::FightInArena;  // he was led here, and not to be led away
  msg::ArenaResMsg state = ladder();
  msg::RankObject& weakest = *state.mutable_ranklist(3);
  // 9000 against 48000 makes rank 8 the weakest by far.
  weakest.set_combatpower(9'000);
  enter(state);
  stage.pass(2s);
  EXPECT_EQ(hint(), lang("guidjingji1"));
  // The same ladder once more builds the figures anew, so the hint has to find its target again.
  // obey then follows it, and the question names the rival it pointed at.
  answer(state);  // as after a fight: all stand anew
  ASSERT_TRUE(soon([] { return find("8")->touchable(); }));
  EXPECT_EQ(hint(), lang("guidjingji1"));
  obey();
  EXPECT_EQ(textOf("lb_pvpMsg"), "是否挑战" + weakest.name() + "？");
}

TEST_F(ArenaScreen, whoeverWinsTakesThePlace) {
  enter();
  msg::ArenaResMsg state = ladder();
  // The two trade ranks but keep their places in the list. With eight figures before and after, a
  // ninth would mean that an old one was left standing.
  state.mutable_ranklist(0)->set_rank(12);
  state.mutable_ranklist(7)->set_rank(13);
  state.set_leavetimes(4);
  answer(state);
  EXPECT_EQ(user.arenaRank, 12);
  EXPECT_EQ(textOf("lb_NumberTxt"), "4");
  EXPECT_EQ(find("12")->bounds(stage).center().x, 363) << "where the player stands";
  EXPECT_EQ(find("12")->parent()->children(), 8) << "nobody stands there twice";
}

TEST_F(ArenaScreen, asksWhatAFightHasChangedWhereTheServerDoesNotTell) {
  enter();
  const BattleLeft fought{.battleType = BattleType::Arena, .isWin = true};
  emit(fought);
  EXPECT_THAT(sent(), IsEmpty()) << "ours does";
  // After this the socket no longer counts the server as one that answers names, and from then on
  // the screen asks for the ladder itself when a fight is over.
  server.say(playerInfo(0, false));
  ASSERT_TRUE(soon([] { return !model<GameSocket>().namesAnswered(); }));
  sent();
  emit(fought);
  EXPECT_THAT(sent(), ElementsAre("3 08 20"));
}

TEST_F(ArenaScreen, thePauseEndsForGold) {
  enter();
  // Time is rounded up: 240.5 seconds read as 04:01. The price is one gold for each minute begun,
  // so 5 here, and 4 a second later at 239.5. The open question follows along.
  answer(counters(4, 240'500));
  EXPECT_EQ(textOf("lb_TimeValueTxt"), "04:01");
  EXPECT_THAT(challengeTwelfth(), HasSubstr("花费5元宝"));
  pass(1s);
  EXPECT_THAT(textOf("lb_infomation"), HasSubstr("花费4元宝"));
  press("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 24"));
  answer(counters(4));
  EXPECT_FALSE(sees("lb_TimeValueTxt") || sees("lb_TimeTxt1"));
  EXPECT_TRUE(sees("12"));

  answer(counters(4, 250'000));
  // 250 seconds cost 5 gold, so 3 are too few and nothing is sent.
  user.goldCoin = 3;
  EXPECT_EQ(challengeTwelfth(), "元宝不足，请去充值。");
  EXPECT_THAT(sent(), IsEmpty());
  press("btn_quxiaobutton");
  pass(250s);
  EXPECT_FALSE(sees("lb_TimeValueTxt"));
  EXPECT_EQ(challengeTwelfth(), "是否挑战主公10023？");
}

TEST_F(ArenaScreen, anotherChallengeHasItsOwnPrice) {
  enter();
  answer(counters(0));
  // Without VIP there is nothing to buy, and that must be said even though gold is missing too.
  user.goldCoin = 0;
  EXPECT_EQ(challengeTwelfth(), lang("arena_number2")) << "and nothing of gold";
  press("btn_quedingbutton");

  user.vipLevel = 2;
  // One short of the price of 10; with the tenth the offer appears.
  user.goldCoin = 9;
  EXPECT_EQ(challengeTwelfth(), lang("goldBuyNotice"));
  press("btn_quxiaobutton");
  user.goldCoin = 10;
  EXPECT_EQ(challengeTwelfth(), "今天的挑战次数已用完。是否花费10元宝再挑战一次？今天还可购买2次。");
  press("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 38"));
  answer(counters(0));
  // Uses up both purchases of the day. The 10 gold are still there, so the refusal is about the
  // count.
  model<VipModel>().addVipFunc(VipFunc::BuyArenaAttempt, 2);
  EXPECT_EQ(challengeTwelfth(), lang("arena_number"));
}

TEST_F(ArenaScreen, theEveningBringsAnAward) {
  // Set before entering, so that the countdown starts with one second to go.
  now = EVENING - 1000;
  setServerTime(now);
  enter();
  EXPECT_EQ(textOf("lb_TimeTxt"), "00:00:01");
  EXPECT_FALSE(sees("btn_award"));
  pass(1s);
  emit(TimeUpdate{});
  EXPECT_EQ(textOf("lb_TimeTxt"), "00:00:00");
  answer(awards({12}));
  press("btn_award");
  EXPECT_TRUE(reads("今天"));
  press("btn_lingqu");
  // Field 2 is the date of the award: D8 84 D4 09 decodes to 20251224.
  EXPECT_THAT(sent(), ElementsAre("3 08 2A 10 D8 84 D4 09"));
  answer(awards({0}));
  EXPECT_FALSE(sees("btn_award") || sees("btn_close"));
}

TEST_F(ArenaScreen, missedAwardsAreRecoveredForGold) {
  struct Case {
    std::vector<int> ranks;
    std::vector<std::string> days;  // in the four boxes
    bool isTodayDue;
  };
  // Days without an award take no box, the later ones move up, and four boxes are the limit. In
  // {5, 0, 7, 9} yesterday is left out, and the third box has the day three days back. The first
  // box has the button for collecting if today is due, otherwise the one for recovering.
  const Case CASES[] = {{{5, 0, 7, 9}, {"今天", "两天前", "三天前"}, true},
                        {{0, 7, 0, 9, 4, 8}, {"一天前", "三天前", "四天前", "五天前"}, false},
                        {{3, 4, 5, 6, 7, 8, 9}, {"今天", "一天前", "两天前", "三天前"}, true}};
  enter();
  answer(awards({5}));
  press("btn_award");
  for (const Case& each : CASES) {
    answer(awards(each.ranks));
    std::vector<std::string> days;
    for (const char* label : {"lb_txt1", "lb_txt2", "lb_txt3", "lb_txt4"})
      if (sees(label)) days.push_back(textOf(label));
    EXPECT_EQ(days, each.days);
    EXPECT_EQ(sees("btn_lingqu"), each.isTodayDue);
    EXPECT_EQ(sees("btn_zhaohui11"), !each.isTodayDue);
  }
  answer(awards({0, 7, 0, 9}));
  press("btn_zhaohui22");
  EXPECT_EQ(textOf("lb_infomation"), "是否花费10元宝找回这一天的奖励？（130000钱币、650声望、45元宝）");
  press("btn_quedingtwobutton");
  // The second box stands for the fourth entry, three days back: D5 84 D4 09 is 20251221. Sending
  // the number of the box would claim the wrong day.
  EXPECT_THAT(sent(), ElementsAre("3 08 2A 10 D5 84 D4 09"));
  press("btn_zhaohui22");
  EXPECT_FALSE(isAlertOpen()) << "it is on its way";

  // Any new list ends the wait, even an unchanged one, so the player can ask again.
  answer(awards({0, 7, 0, 9}));
  press("btn_zhaohui22");
  EXPECT_TRUE(isAlertOpen());
  answer(awards({0, 7, 0, 0}));
  stage.pass(100ms);
  EXPECT_FALSE(isAlertOpen()) << "he has it already";
}

TEST_F(ArenaScreen, recordsTellHowFightsWentForThePlayer) {
  msg::ArenaResMsg state = ladder();
  const auto log = [&state](int64_t report, int type, int result, int change, int64_t minutes) {
    msg::ArenaLogResMsg& log = *state.add_logs();
    log.set_reportid(report);
    log.set_relatedname("貂蝉");
    log.set_type(type);
    log.set_result(result);
    log.set_rankchange(change);
    log.set_createtime(EVENING - minutes * MINUTE);
  };
  // Told out of order on purpose: the panel lists the newest first, so 301, 300, 302. Ages are
  // rounded down: 119 minutes are 1 hour, and 51 hours are 2 days.
  log(300, ArenaLogVo::ATTACKED, 1, 4, 119);
  log(301, ArenaLogVo::WAS_ATTACKED, 1, 2, 59);
  log(302, ArenaLogVo::WAS_ATTACKED, 0, 0, 51 * 60);
  enter(state);
  // Counts the two times he was attacked, not his own attack. Opening the records takes the mark
  // away.
  EXPECT_EQ(arena.unnoticedAttack(), 2);
  EXPECT_EQ(find("con_icon")->children(), 1);
  press("btn_tzjlbutton");
  EXPECT_EQ(find("con_icon")->children(), 0);

  std::vector<std::string> read;
  for (const Label* label : all<Label>(*find("con_1")))
    if (label->shown()) read.push_back(label->text());
  // Whoever attacked is named first, so the player comes second in the first and third rows.
  EXPECT_THAT(
      read, ElementsAre("貂蝉", "赵云", "战于59分钟前", HasSubstr("名次下降"), "赵云", "貂蝉", "战于1小时前",
                        HasSubstr("名次上升"), "貂蝉", "赵云", "战于2天前", "名次不变"));
  EXPECT_TRUE(sees("img_bai")) << "whoever attacked him has won";

  tapOn("btn_guanzhanbutton");
  // The report travels as text: 1A 03 is field 3 with three bytes, and 33 30 31 spells "301", the
  // record on top.
  EXPECT_THAT(sent(), ElementsAre("3 08 2B 1A 03 33 30 31"));
}
