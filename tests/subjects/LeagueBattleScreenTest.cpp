/*
 * Opens the league battle's window at times the tests choose and checks what it shows, asks the
 * server and holds back. The fixture first fills the models with a player, his league, its members
 * and the hours of the battle; a test then sets the clock, opens the window and plays the server
 * by answering with states and rounds. The phase follows from where the set time lies among the
 * told hours, so both must be right before the window opens. Duels know their riders by name
 * alone, which is why the same few names recur.
 */
#include <gmock/gmock.h>

#include "engine/controls/AnyList.h"
#include "game/core/Countdowns.h"
#include "game/core/QualityColor.h"
#include "game/league/BundBattleModel.h"
#include "game/league/BundBattleScene.h"
#include "game/league/BundModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/Cheers.h"
#include "proto/connection.pb.h"
#include "proto/league.pb.h"
#include "tests/subjects/TimedScreen.h"

using namespace testing;

namespace {

constexpr int OWN = 3, OTHER = 4;
// Milliseconds since 1970: 1'766'606'400 seconds are 20'446 whole days and 72'000 seconds, which
// is 20:00. The clock texts expected below, such as 15:00 for five hours earlier, are counted from
// it.
constexpr int64_t EIGHT = 1'766'606'400'000;  // in the evening at Greenwich

class LeagueBattleScreen : public TimedScreen {
 protected:
  // Noon, eight hours before the battle, lies within the time for signing up, which runs from
  // 21:00 on the day before to 19:30.
  LeagueBattleScreen() : TimedScreen(EIGHT - 8 * HOUR) {}
  void SetUp() override {
    TimedScreen::SetUp();
    startSecondTick();
    UserVo& user = model<UserModel>().userVo;
    user.name = "p";
    // Exactly one cheer for coins and one for gold; the table in aCheerHasItsPriceAndItsEnd shows
    // that 19'999 or 14 would not do.
    user.coin = 20'000;
    user.goldCoin = 15;
    tellHours(EIGHT);
    msg::MyLeagueResMsg membership;
    membership.set_leagueid(OWN);
    handle(membership);
    msg::LeagueInfoResMsg league;
    league.set_leagueid(OWN);
    league.set_name("桃园");
    handle(league);
    msg::LeagueMembersResMsg members;
    for (const char* name : {"p", "x", "z"}) members.add_members()->set_name(name);
    handle(members);
  }

  static void tellHours(int64_t begins) {
    msg::TheTimeResMsg times;
    // set_time writes to an index that must exist already, so the field is first filled with zeros
    // as far as SecondBossEnd. The hours that are not named here stay 0.
    times.mutable_time()->Resize(EventTime::SecondBossEnd + 1, 0);
    times.set_time(EventTime::LeagueBattleSignUp, begins - 23 * HOUR);
    times.set_time(EventTime::LeagueBattleSignUpEnd, begins - 30 * MINUTE);
    times.set_time(EventTime::LeagueBattle, begins);
    handle(times);
  }

  // Moves the fixture's clock and the server's time together. An open window is given time with
  // pass afterwards to notice the jump.
  void setTime(int64_t time) {
    now = time;
    setServerTime(now);
  }

  static msg::leagueBattleStateResMsg state(int action, int cheers = 0) {
    msg::leagueBattleStateResMsg state;
    state.set_action(action);
    state.set_hearten(cheers);
    return state;
  }
  // One round as the server tells it, with the player's league as league B. In the duels his side
  // is nevertheless A: "p" against "y1" puts p into namea, and p wins with 0.3 of his strength
  // left. The two leagues' isout flags are opposites, so exactly one of them is out.
  static msg::LeagueBattleResMsg fought(int round, bool isOut = false,
                                        const std::vector<std::pair<std::string, std::string>>& duels = {
                                            {"p", "y1"}}) {
    msg::LeagueBattleResMsg rounds;
    msg::LeagueRoundRes& told = *rounds.add_result();
    told.set_action(LeagueRound::Fought);
    told.set_round(round);
    told.mutable_leaguea()->set_leagueid(OTHER);
    told.mutable_leaguea()->set_name("山贼");
    told.mutable_leaguea()->set_isout(!isOut);
    told.mutable_leagueb()->set_leagueid(OWN);
    told.mutable_leagueb()->set_name("桃园");
    told.mutable_leagueb()->set_isout(isOut);
    for (const auto& [own, other] : duels) {
      msg::LeagueDetailRes& duel = *told.add_details();
      duel.set_namea(own);
      duel.set_nameb(other);
      duel.set_winner(own);
      duel.set_hpa(0.3);
      duel.set_reportid(77);
    }
    // A league that is out has no next round and gets no time. Otherwise round 1 leads to 20:02,
    // round 2 to 20:04.
    if (!isOut) rounds.set_nexttime(EIGHT + round * 2 * MINUTE);
    return rounds;
  }

  // The window must ask exactly once on opening. An ASSERT that fails here leaves only this
  // helper, so the test itself still runs on.
  void enter(const msg::leagueBattleStateResMsg& state, const msg::LeagueBattleResMsg& rounds = {}) {
    open(BUND_BATTLE);
    ASSERT_THAT(sent(), ElementsAre("3 08 36"));
    answer(rounds);
    answer(state);
    ASSERT_TRUE(comes("img_tu"));
    stage.pass(300ms);
  }
  // Names over the riders, as far as they are seen.
  std::vector<std::string> riders() {
    std::vector<std::string> names;
    // The stage's order puts the left rider of a duel before the right one, hence "y1" before "p"
    // in the expectations.
    for (const Label* label : all<Label>(stage))
      if (label->name() == "lb_txtName" && label->shown()) names.push_back(label->text());
    return names;
  }
};

}  // namespace

TEST_F(LeagueBattleScreen, whoSignsUpCanCheer) {
  enter(state(LeagueBattleState::NotSignedUp));
  EXPECT_FALSE(sees("lb_startTime"));
  press("btn_baomingbutton");
  // The second press comes before the server has answered and must not send a second request.
  press("btn_baomingbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 37"));
  answer(state(LeagueBattleState::SignedUp));
  EXPECT_TRUE(sees("img_yibaoming"));
  EXPECT_FALSE(sees("btn_baomingbutton"));
  EXPECT_EQ(textOf("lb_startTime"), "08:00:00");

  press("btn_qbgwbutton");
  press("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 41 10 01"));
  answer(state(LeagueBattleState::SignedUp, 1));
  EXPECT_EQ(textOf("lb_harm"), "+ 2%");
  // A cheer is worth two percent, and parts of a cheer count too: 1.25 gives 2.5. The helper takes
  // whole numbers, so the fraction is set afterwards.
  auto half = state(LeagueBattleState::SignedUp);
  half.set_hearten(1.25);
  answer(half);
  EXPECT_EQ(textOf("lb_harm"), "+ 2.5%");
}

TEST_F(LeagueBattleScreen, theHoursAreThoseThatTheServerTells) {
  tellHours(EIGHT - 5 * HOUR);
  enter(state(LeagueBattleState::NotSignedUp));
  EXPECT_EQ(textOf("lb_tishi"), "14:30报名截止，15:00开战");
  // 14:59 on a day with the battle at 15:00: signing up ended at 14:30, and it starts again at
  // 16:00, which is 23 hours before the next battle.
  setTime(EIGHT - 5 * HOUR - MINUTE);
  pass(2s);
  EXPECT_EQ(textOf("lb_tishi"), "14:30已截止，每日16:00起报名");
}

TEST_F(LeagueBattleScreen, aQuestionAboutACheerGoesWhenTheBattleBegins) {
  // One second before signing up ends, so that the two seconds below step over that border with
  // the question open. The later jump does the same at the start of the battle.
  setTime(EIGHT - 30 * MINUTE - 1000);
  enter(state(LeagueBattleState::SignedUp));
  press("btn_ybgwbutton");
  pass(2s);
  EXPECT_TRUE(isAlertOpen()) << "nobody signs up any more, but all cheer on";
  setTime(EIGHT - 1000);
  pass(2s);
  EXPECT_FALSE(isAlertOpen());
}

// Rows stand in pairs on both sides of a border: 19'999 and 20'000 coins, 24 and 25 cheers for
// coins, 14 and 15 gold, 49 and 50 cheers in all. The second number of the request is 1 for coins
// and 0 for gold.
TEST_F(LeagueBattleScreen, aCheerHasItsPriceAndItsEnd) {
  const struct {
    const char* button;
    int cheers, coins, gold;
    std::string tells, asks;
  } cases[] = {{"btn_qbgwbutton", 24, 19'999, 0, "bund_ccc21", ""},
               {"btn_qbgwbutton", 24, 20'000, 0, "bundBattleCionGuWu", "3 08 41 10 01"},
               {"btn_qbgwbutton", 25, 20'000, 0, "bundBattleQianbiGuWuShangXian", ""},
               {"btn_ybgwbutton", 49, 0, 14, "goldBuyNotice", ""},
               {"btn_ybgwbutton", 49, 0, 15, "bundBattleGuWu", "3 08 41 10 00"},
               {"btn_ybgwbutton", 50, 0, 15, "bundBattleGuWuShangXian", ""}};
  enter(state(LeagueBattleState::SignedUp));
  for (const auto& [button, cheers, coins, gold, tells, asks] : cases) {
    answer(state(LeagueBattleState::SignedUp, cheers));
    model<UserModel>().userVo.coin = coins;
    model<UserModel>().userVo.goldCoin = gold;
    press(button);
    EXPECT_EQ(textOf("lb_infomation"), lang(tells)) << button << cheers;
    if (!asks.empty()) {
      press(sees("btn_quedingtwobutton") ? "btn_quedingtwobutton" : "btn_quedingbutton");
      EXPECT_THAT(sent(), ElementsAre(asks));
    }
    // Clears the way for the next row and catches a request that is sent although the row expects
    // none.
    removeAlert();
    stage.step();
    EXPECT_THAT(sent(), IsEmpty());
  }
}

TEST_F(LeagueBattleScreen, nobodyIsAskedForACheerThatHeCannotHaveAnyMore) {
  const struct {
    const char *button, *agrees;
    int most;
  } cases[] = {{"btn_qbgwbutton", "btn_quedingbutton", LEAGUE_CHEERS.mostForCoins},
               {"btn_ybgwbutton", "btn_quedingtwobutton", LEAGUE_CHEERS.most}};
  enter(state(LeagueBattleState::SignedUp));
  model<UserModel>().userVo.coin = 100'000;
  model<UserModel>().userVo.goldCoin = 100;
  for (const auto& [button, agrees, most] : cases) {
    answer(state(LeagueBattleState::SignedUp, most - 1));
    press(button);
    press(agrees);
    EXPECT_THAT(sent(), SizeIs(1));
    press(button);
    EXPECT_FALSE(isAlertOpen()) << "it is on its way";
    // The answer ends the waiting even though the number has not risen, so the same question may
    // open again. One cheer more then reaches the limit and must close it unanswered.
    answer(state(LeagueBattleState::SignedUp, most - 1));
    press(button);
    EXPECT_TRUE(isAlertOpen());
    answer(state(LeagueBattleState::SignedUp, most));
    stage.pass(100ms);
    EXPECT_FALSE(isAlertOpen()) << button;
  }
}

TEST_F(LeagueBattleScreen, nobodyRidesTwiceAtOnce) {
  handle(fought(1, false, {{"p", "y2"}, {"p", "y3"}, {"x", "y1"}, {"x", "y2"}, {"z", "y3"}, {"z", "y4"}}));
  std::vector<std::string> batches;
  for (const BundBattleBatch& batch : batchesOf(model<BundBattleModel>().rounds.begin()->second)) {
    batches.emplace_back();
    for (const BundBattleVo& duel : batch) batches.back() += duel.rightName + duel.leftName + ' ';
  }
  // No name stands twice in one batch. The last three duels have six different names, yet z's
  // second one is expected alone and before the other two, so putting these batches together would
  // fail here.
  EXPECT_THAT(batches, ElementsAre("py2 xy1 zy3 ", "zy4 ", "py3 xy2 "));
}

TEST_F(LeagueBattleScreen, whoeverHasNoOpponentWaitsBesideTheOthers) {
  handle(fought(1, false, {{"p", ""}, {"x", "y1"}, {"z", ""}}));
  std::vector<BundBattleBatch> batches = batchesOf(model<BundBattleModel>().rounds.begin()->second);
  ASSERT_THAT(batches, SizeIs(1));
  enter(state(LeagueBattleState::SignedUp));
  // The full batch has to come first, because the second pass cuts the same batch down to its
  // first duel, p without an opponent.
  for (const bool isAlone : {false, true}) {
    auto& scene = ::stage().add<BundBattleScene>();
    if (isAlone) batches[0].resize(1);
    const ::Ref<Node> battle = ::play(scene, scene.playBattle(batches[0]));
    stage.step();
    if (isAlone) {
      EXPECT_THAT(riders(), ElementsAre("p"));
      // With nobody to fight, the animation has ended after a single step; with x and y1 in the
      // batch it is still running then.
      EXPECT_FALSE(battle) << "his duel is over";
    } else {
      EXPECT_THAT(riders(), ElementsAre("p", "y1", "x", "z"));
      EXPECT_TRUE(battle);
    }
    scene.remove();
  }
}

TEST_F(LeagueBattleScreen, aRoundIsIntroducedFoughtAndFollowedByTheNext) {
  setTime(EIGHT - 5000);
  enter(state(LeagueBattleState::SignedUp));
  EXPECT_EQ(textOf("lb_startTime"), "00:00:05");
  pass(5s);
  EXPECT_THAT(sent(), ElementsAre("3 08 36")) << "the battle begins";
  answer(state(LeagueBattleState::SignedUp));
  answer(fought(1));
  EXPECT_FALSE(sees("img_vs"));
  ASSERT_TRUE(soon([this] { return sees("img_vs"); }));
  EXPECT_EQ(textOf("lb_nameA"), "山贼");
  EXPECT_EQ(textOf("lb_nameB"), "桃园");
  // The same round comes a second time while its introduction is on the stage. It must neither
  // start anew nor queue up behind itself.
  answer(fought(1));  // again: it goes on
  msg::LeagueBattleRankResMsg ranking;
  msg::LeaguePlayerRes& winner = *ranking.add_ranklist();
  winner.set_userid(1);
  winner.set_name("p");
  winner.set_wintimes(3);
  answer(ranking);
  pass(5s);
  EXPECT_FALSE(sees("img_vs"));
  EXPECT_THAT(riders(), ElementsAre("y1", "p"));
  // Widths in the same order as the riders, so index 0 is y1, who loses, and index 1 is p.
  const auto bars = [this] {
    std::vector<float> widths;
    for (const Image* bar : all<Image>(stage))
      if (bar->name() == "img_hpValue") widths.push_back(bar->width());
    return widths;
  };
  std::vector<float> losses;  // of the one who wins
  float still = bars().at(1);
  float before = still;
  for (int step = 0; step < 80; ++step) {
    pass(100ms);
    const float now = bars().at(1);
    // A blow is counted once the bar has come to rest: two samples 100 ms apart are equal and
    // differ from the last resting width. Widths in the middle of a movement are passed over.
    if (now == before && now != still) losses.push_back(std::exchange(still, now) - now);
    before = now;
  }
  std::ranges::sort(losses);
  // Two blows of 0.07 and four of 0.14 make 0.7 of a bar 58 wide. That leaves 0.3, the hpa of the
  // duel, or 17.4 as checked below.
  const auto small = FloatNear(0.07f * 58, 0.1f), large = FloatNear(0.14f * 58, 0.1f);
  EXPECT_THAT(losses, ElementsAre(small, small, large, large, large, large));
  EXPECT_THAT(bars(), ElementsAre(FloatNear(0, 0.1f), FloatNear(17.4f, 0.1f)));
  EXPECT_FALSE(reads("3杀")) << "the duels are not over";
  pass(3s);
  EXPECT_TRUE(reads("3杀"));
  EXPECT_THAT(riders(), IsEmpty());
  EXPECT_TRUE(sees("img_jinji"));
  // The next round is at 20:02, so a rest of 1:40 to 1:49 means that 11 to 20 seconds of the
  // battle have gone by.
  EXPECT_THAT(textOf("lb_textTime"), StartsWith("00:01:4"));
  answer(fought(1));
  pass(1s);
  EXPECT_FALSE(sees("img_vs")) << "it has been shown";
  answer(msg::LeagueBattleRankResMsg());
  EXPECT_FALSE(reads("3杀")) << "a new list";
  answer(fought(2, true));
  pass(20s);
  EXPECT_TRUE(sees("img_baitu") && sees("img_jiangli"));
  EXPECT_FALSE(sees("img_jinji") || sees("img_shengtu"));
}

// The result is in the model as soon as the round arrives, but the list must say that it is under
// way until the fight has been played on the stage.
TEST_F(LeagueBattleScreen, theDetailsDoNotTellTheEndBeforeItIsSeen) {
  setTime(EIGHT);
  enter(state(LeagueBattleState::SignedUp));
  answer(fought(1));
  press("btn_zdxqbutton");
  EXPECT_TRUE(reads("第1轮　对阵山贼"));
  EXPECT_TRUE(reads(lang("bundBattleUnderway")));
  EXPECT_FALSE(reads("桃园赢得了这一轮"));
  pass(20s);
  EXPECT_TRUE(reads("桃园赢得了这一轮"));
  EXPECT_FALSE(reads(lang("bundBattleUnderway")));
}

TEST_F(LeagueBattleScreen, whoReadsTheDetailsReadsOnWhenARoundComes) {
  setTime(EIGHT + MINUTE);
  msg::LeagueBattleResMsg rounds;
  // MergeFrom appends the repeated results and details, while the single next time is overwritten
  // by that of the latest round.
  for (int round = 1; round <= 5; ++round) rounds.MergeFrom(fought(round));
  enter(state(LeagueBattleState::SignedUp), rounds);
  press("btn_zdxqbutton");
  auto& list = dynamic_cast<AnyList&>(find("lb_none")->parent()->find("con_list")->child(0));
  list.scrollTo(list.farthest());
  const Point at = list.scrolled();
  // Without this the comparison below would prove nothing, since a list too short to scroll stays
  // at 0 anyway.
  ASSERT_GT(at.y, 0);
  answer(fought(6));
  stage.step();
  EXPECT_EQ(list.scrolled(), at);
  model<BundBattleModel>().rounds.clear();
  answer(msg::LeagueBattleResMsg());
  EXPECT_FALSE(reads(lang("bundBattleNoRounds"))) << "the next battle begins";
}

TEST_F(LeagueBattleScreen, whoComesLateSeesHowItStands) {
  const struct {
    // The case without rounds stands first, while the model holds none from the other two.
    msg::LeagueBattleResMsg rounds;
    const char* sees;
  } cases[] = {{{}, ""}, {fought(1), "img_jinji"}, {fought(1, true), "img_baitu"}};
  setTime(EIGHT + MINUTE);
  for (const auto& [rounds, seen] : cases) {
    enter(state(LeagueBattleState::NotSignedUp), rounds);
    // At most one of the three signs may be seen; the empty string matches none of them. The
    // comparison goes through std::string because two char pointers would compare addresses.
    for (const char* part : {"img_jinji", "img_baitu", "img_shengtu"})
      EXPECT_EQ(sees(part), part == std::string(seen));
    press("btn_zdxqbutton");
    EXPECT_EQ(textOf("lb_none"), *seen ? "" : lang("bundBattleNoRounds"));
    close(BUND_BATTLE);
    stage.pass(100ms);
  }
}

// Not every server tells them again to whoever looks.
TEST_F(LeagueBattleScreen, theRoundsOfThisEveningStayKnown) {
  setTime(EIGHT + MINUTE);
  answer(fought(1));
  for (const bool isNextEvening : {false, true}) {
    if (isNextEvening) tellHours(EIGHT + DAY);
    // The flag counts as 0 or 1, so the second pass plays one day later, after tellHours has moved
    // the battle there too. The old round must then no longer count.
    setTime(EIGHT + isNextEvening * DAY + MINUTE);
    open(BUND_BATTLE);
    answer(state(LeagueBattleState::SignedUp));
    ASSERT_TRUE(comes("img_tu"));
    EXPECT_EQ(sees("img_jinji"), !isNextEvening);
    close(BUND_BATTLE);
    stage.pass(100ms);
  }
}

// Not every server fights the first round as soon as the battle begins.
TEST_F(LeagueBattleScreen, theFirstRoundIsCountedDownTo) {
  setTime(EIGHT);
  msg::LeagueBattleResMsg rounds;
  rounds.set_nexttime(EIGHT + 2 * MINUTE);
  enter(state(LeagueBattleState::SignedUp), rounds);
  EXPECT_TRUE(sees("img_zidi"));
  EXPECT_EQ(textOf("lb_textTime"), "00:02:00");
  answer(fought(1));
  pass(1s);
  EXPECT_TRUE(sees("img_vs"));
  EXPECT_FALSE(sees("img_zidi"));
}

TEST_F(LeagueBattleScreen, hisOwnDuelsCanBeSeenAgain) {
  setTime(EIGHT + MINUTE);
  enter(state(LeagueBattleState::NotSignedUp), fought(1, false, {{"p", "y1"}, {"x", "y2"}}));
  press("btn_zdxqbutton");
  EXPECT_TRUE(reads("第1轮　对阵山贼"));
  EXPECT_TRUE(reads("桃园赢得了这一轮"));
  const auto labels = all<Label>(stage);
  // One star is for the iterator and one for the pointer it yields. The first label with this text
  // is tapped, which belongs to a duel of p.
  tap(**std::ranges::find(labels, lang("chatAction4"), [](const Label* label) { return label->text(); }));
  EXPECT_FALSE(isOpen(BUND_BATTLE));
  // The last four bytes are a text of two characters, 37 37 or "77", the reportid that fought
  // gives to a duel.
  EXPECT_THAT(sent(), ElementsAre("3 08 2B 1A 02 37 37"));
}

// A phase includes its first millisecond: one before 21:00 is still BeforeSignUp, 21:00 itself is
// SignUp.
TEST_F(LeagueBattleScreen, thePhasesBeginOnTheirSecond) {
  for (const auto& [time, phase] : {std::pair{EIGHT - 23 * HOUR - 1, BundBattlePhase::BeforeSignUp},
                                    {EIGHT - 23 * HOUR, BundBattlePhase::SignUp},
                                    {EIGHT - 30 * MINUTE, BundBattlePhase::Waiting},
                                    {EIGHT, BundBattlePhase::Battle}}) {
    setTime(time);
    EXPECT_EQ(bundBattlePhase(), phase);
  }
}
