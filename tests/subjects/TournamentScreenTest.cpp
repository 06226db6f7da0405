/*
 * Plays the tournament page against a scripted server, from the sign-up through the rounds to the
 * prizes. The static builders of the fixture each make one server message, enter() opens the page
 * and hands it the state it starts from, and the tests then send more or let time pass and look at
 * which nodes are shown. Time belongs to the test: now drives the clock, and adding HOUR to it
 * reaches the end of the sign-up. Messages joined into one say() arrive together, and their order
 * is part of what several tests check.
 */
#include <gmock/gmock.h>

#include "game/arena/GongFuMatchModel.h"
#include "game/battle/BattleController.h"
#include "game/battle/BattlePosition.h"
#include "game/battle/BattleReader.h"
#include "game/battle/BattleSceneView.h"
#include "game/battle/FightModel.h"
#include "game/core/Countdowns.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "proto/contest.pb.h"
#include "tests/subjects/BelowTask.h"
#include "tests/subjects/TimedScreen.h"

using namespace testing;

namespace {

// Midday in UTC, in milliseconds. The tests expect one hour later to be written as 13:00.
constexpr int64_t PLAYER = 10001, NOON = 1'766'577'600'000;

class TournamentScreen : public TimedScreen {
 protected:
  TournamentScreen() : TimedScreen(NOON) {}
  void SetUp() override {
    TimedScreen::SetUp();
    startSecondTick();
    // The builders use the same id and name, PLAYER in pairing() and 赵云 in bout(), so they have to
    // change together.
    user.userId = PLAYER;
    user.name = "赵云";
    msg::TheTimeResMsg times;
    // Each event time up to and including the end of the sign-up lies one hour ahead, so the page
    // starts with the sign-up open and 01:00:00 on its countdown.
    for (int i = 0; i <= EventTime::TournamentSignUpEnd; ++i) times.add_time(now + HOUR);
    answer(times);
  }

  // How long it takes.
  template <class Condition>
  milliseconds until(Condition condition) {
    // Gives up after two minutes and returns those two minutes, so a condition that never holds
    // shows only in what the caller checks next. It is tested before each step, which makes the
    // result exact to 100 ms.
    milliseconds passed{0};
    for (; !condition() && passed < 2min; passed += 100ms) {
      pass(100ms);
      // Tells the server's time after every 10 s of waiting, and once right after the first step,
      // because passed is still 0 there.
      if (passed % 10s == 0ms) answer(ping());
    }
    return passed;
  }
  static msg::PingResMsg ping() {
    msg::PingResMsg ping;
    ping.set_time(serverTime());
    return ping;
  }

  // ---- What the server says
  static msg::MyTournamentResMsg own(bool isJoin, int round = 0, int cheers = 0) {
    msg::MyTournamentResMsg state;
    state.set_isjoin(isJoin ? 2 : 1);
    state.set_round(round);
    // Added up 0.01 at a time, so the sum carries rounding errors that must not show. The page
    // displays twice the sum: 7 cheers are 14%, 50 are 100%.
    for (int i = 0; i < cheers; ++i) state.set_hearten(state.hearten() + 0.01);
    // Before the first round the message has no rank at all. After that every round counts as won,
    // so round 8 reads as 8 wins and no defeat.
    if (!round) return state;
    state.mutable_myrank()->set_rank(3);
    state.mutable_myrank()->set_win(round);
    return state;
  }
  // The round is the one about to begin, not the one just fought. The wait is in milliseconds:
  // 20'000 reads as 19 seconds once the page has come up.
  static msg::TournamentOrderResMsg pairing(int round, int64_t nextTime = 50'000) {
    msg::TournamentOrderResMsg pairing;
    pairing.set_round(round);
    pairing.set_nexttime(nextTime);
    pairing.add_lista()->set_userid(PLAYER);
    pairing.add_listb()->set_userid(2);
    return pairing;
  }
  // Round 1 with no pairs and no wait: the sign-up is over, but no opponents are named yet.
  static msg::TournamentOrderResMsg closed() {
    msg::TournamentOrderResMsg closed;
    closed.set_round(1);
    closed.set_nexttime(0);
    return closed;
  }
  static msg::TournamentRankResMsg standings(int round) {
    msg::TournamentRankResMsg standings;
    standings.set_round(round);
    // Ranks count from 1 and the list from 0, hence rank - 1. No row is the player's, so where a
    // test reads his name, it does not come from this list.
    for (int rank = 1; rank <= 26; ++rank) {
      standings.add_list()->set_userid(rank);
      standings.mutable_list(rank - 1)->set_rank(rank);
      standings.mutable_list(rank - 1)->set_name("主公" + std::to_string(rank));
    }
    return standings;
  }

  // Two of the four prizes have the amount 0, which the page has to write as 无.
  static msg::TournamentAwardResMsg result() {
    msg::TournamentAwardResMsg result;
    result.set_rank(3);
    result.set_win(1);
    result.set_lose(0);
    result.set_winstreak(0);
    result.set_finals(0);
    result.set_award1("声望120");
    result.set_award2("钱币1000");
    result.set_award3("战魂0");
    result.set_award4("强化石0");
    result.set_award("声望120，钱币1000");
    return result;
  }

  // Two against one, who strike in turn.
  static msg::BattleResMsg bout(int actions) {
    constexpr int HERO = 1007;
    msg::BattleResMsg battle;
    battle.set_type(BattleType::Tournament);
    msg::OnceBattleRes& fight = *battle.add_list();
    fight.set_bt(BattleType::Tournament);
    fight.set_mn("赵云,m,30");
    fight.set_en("小乔,w,30");
    fight.set_fv("0,0");
    fight.set_cl("0:0");
    // Seats count from 0 in the message but from 1 among the heroes on the field, so seat 1 of the
    // first side is asked for later as {1, 2}.
    const auto add = [](auto* heroes, int seat, int hp) {
      msg::Hero& hero = *heroes->Add();
      hero.set_id(HERO);
      hero.set_hp(hp);
      hero.set_mhp(900);
      hero.set_pos(seat);
      hero.set_rg(0);
    };
    add(fight.mutable_mh(), 0, 900);
    add(fight.mutable_mh(), 1, 900);
    add(fight.mutable_eh(), 0, 900);
    // These ends do not follow from the blows: 200 actions of 1 point take 100 from each front
    // hero and would leave 800, not 450 or 90. That is how a test tells the server's result from
    // the replayed one. The hero in seat 1 is left out, which means that he has fallen.
    add(fight.mutable_mhre(), 0, 450);
    add(fight.mutable_ehre(), 0, 90);
    // Even actions go from side 1 to side 2 and odd ones back, two to a round: i = 3 is round 2,
    // side 2 striking side 1.
    for (int i = 0; i < actions; ++i) {
      msg::BattleResult& action = *fight.add_bre();
      action.set_rd(i / 2 + 1);
      action.set_sd(i % 2 + 1);
      action.set_aid(0);
      msg::AttackResult& hit = *action.add_atk();
      hit.set_did(0);
      hit.set_sid(1900);
      msg::SkillResult& result = *hit.add_sre();
      result.set_sd(2 - i % 2);
      result.set_pos(0);
      result.set_t(2);
      result.set_hp("-1");
    }
    return battle;
  }
  void tellFight(int round, int actions) {
    // All four go out in one piece, so the page knows the standings after the bout before it has
    // shown the bout, and has to hold them back until then.
    server.say(frame(pairing(round + 1)) + frame(bout(actions)) + frame(standings(round)) +
               frame(own(true, round)));
  }
  void fight(int round, int actions) {
    tellFight(round, actions);
    sent();
  }

  // ---- What the player does
  void enter(const std::string& told) {
    // Opening must ask the server exactly once. A failed ASSERT ends only this helper, not the
    // test that called it.
    open(GONGFU_MATCH);
    EXPECT_THAT(sent(), ElementsAre("3 08 47"));
    server.say(told);
    ASSERT_TRUE(comes("btn_bzbutton"));
    sent();
  }
  void press(std::string_view button) {
    tapOn(button);
    pass(100ms);
  }
  BattleSceneView* field() {
    // Null while no bout is on the stage, so a test has to wait for one before it uses the
    // pointer.
    const auto fields = all<BattleSceneView>(stage);
    return fields.empty() ? nullptr : fields.front();
  }
  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(TournamentScreen, thePlayerSignsUpAndCheers) {
  enter(frame(own(false)));
  EXPECT_EQ(textOf("lb_CdValue"), "01:00:00");
  EXPECT_FALSE(sees("btn_qbgwbutton") || sees("btn_ybgwbutton") || sees("lb_HarmValue") ||
               sees("img_yibaoming"));
  press("btn_bmbutton");
  press("btn_bmbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 49")) << "once, until it is answered";
  answer(own(true));
  EXPECT_TRUE(sees("img_yibaoming") && sees("btn_qbgwbutton") && sees("btn_ybgwbutton"));
  EXPECT_FALSE(sees("btn_bmbutton"));
  EXPECT_EQ(textOf("lb_HarmValue"), "0%");

  // One short of the price. A cheer costs 15'000 coins or 15 元宝, and exactly that much is enough
  // further down.
  user.coin = 14'999;
  press("btn_qbgwbutton");
  EXPECT_EQ(textOf("lb_infomation"), lang("ms_coinLack"));
  removeAlert();
  pass(500ms);
  user.goldCoin = 14;
  press("btn_ybgwbutton");
  EXPECT_EQ(textOf("lb_infomation"), "元宝不足，请去充值。");
  removeAlert();
  pass(500ms);
  EXPECT_THAT(sent(), IsEmpty());
  user.coin = 15'000;
  press("btn_qbgwbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 46 10 01"));
  answer(own(true, 0, 1));
  EXPECT_EQ(textOf("lb_HarmValue"), "2%");
  user.goldCoin = 15;
  press("btn_ybgwbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 46 10 00"));
  answer(own(true, 0, 7));
  EXPECT_EQ(textOf("lb_HarmValue"), "14%");

  // 49 cheers make 98%, so one more still goes out. At 50 nothing is sent, and since the test
  // leaves goldCoin at 15, it is the limit that stops the player and not his purse.
  answer(own(true, 0, 49));
  press("btn_ybgwbutton");
  EXPECT_THAT(sent(), SizeIs(1));
  answer(own(true, 0, 50));
  EXPECT_EQ(textOf("lb_HarmValue"), "100%");
  press("btn_ybgwbutton");
  EXPECT_THAT(sent(), IsEmpty()) << "enough is enough";
}

TEST_F(TournamentScreen, theTaskLiesOverNothing) {
  enter(frame(own(false)));
  EXPECT_EQ(belowTask(), "");
}

TEST_F(TournamentScreen, whenTheSignUpHasEndedTheFirstRoundIsCountedDownTo) {
  enter(frame(own(true, 0, 1)));
  now += HOUR;
  answer(closed());
  answer(pairing(1));
  answer(own(true, 0, 1));  // any news
  EXPECT_TRUE(sees("img_hdbmyjz") && sees("img_huod") && sees("btn_bzbutton"));
  EXPECT_FALSE(sees("img_bmjzdjs") || sees("btn_qbgwbutton") || sees("btn_ybgwbutton") ||
               sees("btn_bmbutton"));
  // 50 s were announced and a little has gone by. After 50 s more the countdown has to stand at
  // zero and not run below it.
  EXPECT_EQ(textOf("lb_CdValue"), "00:00:49");
  EXPECT_EQ(textOf("lb_HarmValue"), "2%");
  pass(50s);
  EXPECT_EQ(textOf("lb_CdValue"), "00:00:00");
}

TEST_F(TournamentScreen, whoeverHasNotSignedUpReadsThatItIsTooLate) {
  now += HOUR;
  answer(closed());  // it may be there before the stage
  // The state names round 8 and even carries a rank, yet somebody who did not join may see neither
  // the round nor a countdown.
  enter(frame(own(false, 8)));
  pass(2s);
  EXPECT_TRUE(sees("img_hdbmyjz"));
  for (const char* other : {"btn_bmbutton", "btn_qbgwbutton", "btn_ybgwbutton", "btn_bzbutton", "img_bmjzdjs",
                            "img_huod", "lb_CdValue", "img_dilun"})
    EXPECT_FALSE(sees(other)) << other;
}

// Ours has three a day, and prizes that others may not have.
TEST_F(TournamentScreen, anotherServerHasHoursAndPrizesOfItsOwn) {
  EXPECT_EQ(GongFuMatchModel::whyClosed(), "比武大会正在休整。13:00起可以报名。");
  server.say(playerInfo(0, false));
  // The rules change only once the message has been taken in, so the page must not be opened
  // before that.
  ASSERT_TRUE(soon([] { return !hasOurRules(); }));
  sent();
  setServerTime(now += HOUR);
  enter(frame(own(false)) + frame(closed()));
  // Both ends read alike because SetUp gave all events the same time, noon plus one hour.
  EXPECT_EQ(textOf("lb_kaisai") + textOf("lb_baoming"), "报名时间：13:00至13:00");
  EXPECT_FALSE(sees("img_jiangli"));
  answer(own(true, 25));
  answer(result());
  ASSERT_TRUE(comes("lb_RankValue"));
  EXPECT_FALSE(sees("img_icoprestige"));
}

TEST_F(TournamentScreen, whoeverComesInBetweenSeesTheStandings) {
  now += HOUR;
  enter(frame(own(true, 8)) + frame(pairing(9, 20'000)) + frame(standings(8)));
  EXPECT_FALSE(find("img_yibaoming")) << "not even for a moment";
  ASSERT_TRUE(comes("img_dilun"));
  EXPECT_EQ(textOf("lb_txtValue"), "8");
  EXPECT_EQ(textOf("lb_cdValue"), "19秒");
  EXPECT_TRUE(reads("主公1") && reads("赵云") && reads("8胜0负") && sees("btn_bzbutton"));
  // 19 s less 18 leaves 1, and a second later words take the place of the number. The two labels
  // are read together, so it does not matter which of them holds the words.
  pass(18s);
  EXPECT_EQ(textOf("lb_cdValue"), "1秒");
  pass(1s);
  EXPECT_EQ(textOf("lb_cdTxt") + textOf("lb_cdValue"), "比武开始");
}

// He may have been without a line for hours.
TEST_F(TournamentScreen, theNextOneBeginsBelowWhatThePlayerHasOpen) {
  // Round 0 is a new tournament still open for sign-up, round 9 one that goes on without him. Both
  // times the standings must go while the window above them stays open.
  for (const int round : {0, 9}) {
    enter(frame(own(true, 8)) + frame(pairing(9, 20'000)) + frame(standings(8)));
    ASSERT_TRUE(comes("img_dilun"));
    open(HELPER);
    ASSERT_TRUE(comes("btn_yunbiao"));
    answer(own(false, round));
    pass(1s);
    EXPECT_TRUE(isOpen(HELPER));
    EXPECT_TRUE(sees(round ? "img_hdbmyjz" : "btn_bmbutton"));
    EXPECT_FALSE(sees("img_dilun"));
    close(HELPER);
    close(GONGFU_MATCH);
    sent();
  }
}

// Else nobody would see how his bout is decided.
TEST_F(TournamentScreen, aBoutGoesAtTwiceTheUsualPace) {
  enter(frame(own(true)));
  tellFight(1, 8);
  ASSERT_TRUE(soon([&] { return field() != nullptr; }));
  EXPECT_FALSE(sees("btn_bzbutton") || sees("lb_moneyValue"));
  // Measured from the first sight of the field to the standings. The countdown started with the
  // message and runs on during the bout, so about 49 less these seconds must be left.
  const milliseconds shown = until([] { return sees("img_dilun"); });
  const int countdown = std::atoi(textOf("lb_cdValue").c_str());
  EXPECT_NEAR(static_cast<double>(countdown), 49 - static_cast<double>(shown.count()) / 1000, 2);
  EXPECT_TRUE(sees("btn_bzbutton") && sees("img_sheng"));

  // The same eight actions again, played outside the page at the usual pace, as the measure for
  // the page's own.
  const BattleResList told = readFight(bout(8).list(0), BattleType::Tournament);
  BattleAttributeManager heroes(told);
  Clock clock{::stage().clock()};
  auto& view = ::stage().add<BattleSceneView>(told, heroes, clock, "", FieldExtras{false, false, false});
  BattleController controller(told, heroes, view, clock);
  // The reference becomes empty when the fight has been played to its end, and the wait below
  // looks for that.
  const ::Ref<Node> usual = ::play(view, controller.fight(view));
  EXPECT_NEAR(static_cast<double>(until([&] { return !usual; }).count()) / static_cast<double>(shown.count()),
              2, 0.1);
  view.remove();
}

TEST_F(TournamentScreen, eachSeesHisOwnHeroesOnHisOwnSide) {
  enter(frame(own(true)));
  msg::BattleResMsg turned = bout(2);
  msg::OnceBattleRes& fight = *turned.mutable_list(0);
  // Only line-ups and names change sides, not the blows or the ends, so the checks are made as
  // soon as the field appears. The player now comes second in the message, and the page has to
  // turn it round: his name and his two heroes belong to side 1.
  fight.mutable_mh()->Swap(fight.mutable_eh());
  std::swap(*fight.mutable_mn(), *fight.mutable_en());
  server.say(frame(turned));
  ASSERT_TRUE(soon([&] { return field() != nullptr; }));
  EXPECT_EQ(field()->fight().mine.name, "赵云");
  EXPECT_THAT(field()->heroes().living(1), SizeIs(2));
}

TEST_F(TournamentScreen, aLongBoutIsCutAndLeavesWhatTheServerSays) {
  enter(frame(own(true)));
  const double begun = ::stage().steadyClock().now();
  fight(1, 200);
  until([] { return sees("img_dilun"); });
  // The time was taken before the bout was told, so these 40 s in milliseconds include the way to
  // the field.
  EXPECT_NEAR(::stage().steadyClock().now() - begun, 40'000, 1000);
  const BattleAttributeManager& heroes = field()->heroes();
  EXPECT_EQ(heroes.fighter({1, 1})->hp, 450);
  EXPECT_EQ(heroes.fighter({2, 1})->hp, 90);
  EXPECT_FALSE(heroes.lives({1, 2}));
  // Wherever the cut caught him, even in the middle of a run, he has to stand in his own place
  // again.
  EXPECT_EQ(field()->getAvatarView({1, 1})->position(), battlePosition(1, 1));
  pass(3s);
  EXPECT_EQ(heroes.fighter({1, 1})->hp, 450) << "nobody fights on";
}

TEST_F(TournamentScreen, aReportEndsTheBoutAndNoneBeginsBelowIt) {
  enter(frame(own(true)));
  fight(1, 200);
  ASSERT_TRUE(soon([&] { return field() != nullptr; }));
  // The report opens in a window of its own while the bout, with its 200 actions, is still being
  // played on the page.
  BattleResList report = readFight(bout(200).list(0), BattleType::Arena);
  report.isReport = true;
  model<FightModel>().enter(report);
  ASSERT_TRUE(comes("btn_jieguobutton"));
  EXPECT_TRUE(find("img_dilun")) << "below it";
  pass(3s);
  // Round 2 arrives while the report is open. Its bout would take far longer than 3 s, so a 2 in
  // the standings by then shows that it was skipped.
  fight(2, 200);
  pass(3s);
  EXPECT_EQ(textOf("lb_txtValue"), "2");
  close(BATTLE);
  pass(1s);
  EXPECT_TRUE(sees("img_dilun"));
}

TEST_F(TournamentScreen, whoeverLeavesSaysSoWhereverTheBoutStands) {
  // Once while the bout has only been told, and once while it is on the field. The server hears
  // the same message, and nothing may turn up afterwards.
  for (const bool isShown : {false, true}) {
    enter(frame(own(true)));
    fight(1, 200);
    if (isShown) {
      ASSERT_TRUE(soon([&] { return field() != nullptr; }));
    }
    close(GONGFU_MATCH);
    EXPECT_THAT(sent(), ElementsAre("3 08 48"));
    pass(3s);
    EXPECT_FALSE(field() || find("img_dilun"));
  }
}

TEST_F(TournamentScreen, aBoutThatComesTooLateHidesNoSignUp) {
  enter(frame(own(true)));
  close(GONGFU_MATCH);
  // The bout reaches a closed page. If it were kept for the next visit, it would cover the
  // sign-up.
  answer(bout(2));
  enter(frame(own(false)));
  pass(1s);
  EXPECT_TRUE(sees("btn_bmbutton"));
}

TEST_F(TournamentScreen, whoeverComesAfterTheLastRoundHasTheResultAtOnce) {
  // Round 25 is the last. With the result already there, the page passes over the standings.
  enter(frame(own(true, 25)) + frame(standings(25)) + frame(result()));
  pass(100ms);
  EXPECT_TRUE(sees("lb_totalValue"));
  EXPECT_FALSE(sees("img_dilun"));
}

// Not every server tells the bout first.
TEST_F(TournamentScreen, theLastBoutIsSeenThoughItsEndIsKnown) {
  const std::string end = frame(standings(25)) + frame(own(true, 25)) + frame(result());
  enter(frame(own(true, 24)) + frame(pairing(25, 2'000)) + frame(standings(24)));
  server.say(end + frame(bout(2)));
  ASSERT_TRUE(soon([&] { return field() != nullptr; }));
  EXPECT_TRUE(soon([] { return sees("lb_totalValue"); }));
  close(GONGFU_MATCH);
  sent();

  enter(frame(own(true, 23)) + frame(standings(23)));
  fight(24, 2);
  until([] { return sees("img_dilun"); });
  // This time the bout comes a second after the end is known, with the standings of round 24 on
  // show. They have to make way for it, and the result has to wait.
  server.say(end);
  pass(1s);
  server.say(frame(bout(2)));
  EXPECT_TRUE(soon([] { return !sees("img_dilun"); }));
  EXPECT_FALSE(sees("lb_totalValue"));
}

TEST_F(TournamentScreen, theResultFollowsTheLastStandings) {
  enter(frame(own(true, 24)) + frame(pairing(25, 2'000)) + frame(standings(24)));
  // This also announces a pairing for round 26, yet after round 25 the page must say that the
  // tournament is over.
  fight(25, 2);
  ASSERT_TRUE(soon([&] { return field() != nullptr; }));
  until([] { return sees("img_dilun"); });
  EXPECT_EQ(textOf("lb_cdTxt") + textOf("lb_cdValue"), "比武结束");
  EXPECT_FALSE(sees("btn_bzbutton"));
  // Without a result the standings stay, however long it takes. Once it arrives, it replaces them
  // at once.
  pass(7s);
  EXPECT_TRUE(sees("img_dilun")) << "the result is late";
  answer(result());
  EXPECT_FALSE(sees("img_dilun"));
  EXPECT_TRUE(sees("lb_moneyValue"));
  EXPECT_EQ(textOf("lb_txt2"), "战绩：1胜0负");
  EXPECT_EQ(textOf("lb_RankValue"), "声望120");
  EXPECT_EQ(textOf("lb_zhangjValue"), "钱币1000");
  EXPECT_EQ(textOf("lb_lianshengValue") + textOf("lb_zhongjieValue"), "无无");
  EXPECT_EQ(textOf("lb_totalValue"), "奖励：声望120，钱币1000");
}
