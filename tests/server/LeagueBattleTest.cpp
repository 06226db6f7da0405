/*
 * Tests the evening battle of the leagues, from signing up and cheering to the letters, rewards
 * and reports. The fixture lets several players found a league each, moves the clock with
 * setTime() and sends requests through ask(), which returns the player's state and keeps the other
 * news in shared fields. Signing up closes at 19:30, the fight begins at 20:00 and its results are
 * shown until 21:00. The last test leaves the server out and fights many evenings in a World of
 * its own to measure the odds.
 */
#include "proto/Ask.h"
#include "proto/battle.pb.h"
#include "server/Dice.h"
#include "server/Lords.h"
#include "server/league/League.h"
#include "server/league/LeagueBattle.h"
#include "tests/server/Fellows.h"

using namespace testing;

namespace {

class LeagueBattleTest : public Fellows {
 protected:
  // His state afterwards, or REFUSED.
  static int ask(Fellow& who, int what, const std::vector<int>& params = {}) {
    // Reads on until a state or an error arrives. Rounds and ranking are put aside on the way, so
    // they are fresh only if they were sent before the state.
    msg::IntReqMsg wish;
    wish.set_msgtype(what);
    wish.mutable_params()->Add(params.begin(), params.end());
    who.send(wish);
    while (const auto message = who.hear<::Message>()) {
      if (const auto* rounds = dynamic_cast<const msg::LeagueBattleResMsg*>(message.get())) told = *rounds;
      if (const auto* kills = dynamic_cast<const msg::LeagueBattleRankResMsg*>(message.get()))
        ranking = *kills;
      if (const auto* state = dynamic_cast<const msg::leagueBattleStateResMsg*>(message.get())) {
        cheers = state->hearten();
        return state->action();
      }
      if (dynamic_cast<const msg::ErrorResMsg*>(message.get())) return REFUSED;
    }
    // The messages ran out without an answer, which is neither a state nor a refusal.
    return -1;
  }
  // These keep their last value until a new message replaces it, even from one player to the next.
  // Look at them only after an ask() that brings them.
  inline static msg::LeagueBattleResMsg told;
  inline static msg::LeagueBattleRankResMsg ranking;
  inline static double cheers = 0;

  static json founder(const json& has = json::object()) {
    json player = {{"purse", {{"coin", 200'000}, {"gold", 100}}}};
    // Replaces whole entries and does not merge them: a purse given here has to name its coins and
    // its gold.
    player.update(has);
    return player;
  }
  // Each has founded a league of his own.
  std::vector<std::unique_ptr<Fellow>> founders(const std::map<std::string, json>& players) {
    settle(players);
    std::vector<std::unique_ptr<Fellow>> all;
    // The map goes by name, so ann comes before bob and tom in the result, whatever the order in
    // the test.
    for (const auto& [name, has] : players) {
      all.push_back(std::make_unique<Fellow>(server->settings(), "player" + name));
      EXPECT_EQ(all.back()->ask(LeagueAction::Found, {1}, {"同盟" + name}), LeagueAction::Found);
    }
    return all;
  }

  // Hours count from the midnight of a fixed day and may go beyond it: 24 + 19 is seven in the
  // next evening.
  void setTime(int hour, int minute = 0) { now = 1'799'971'200'000 + hour * HOUR + minute * MINUTE; }
};

}  // namespace

TEST_F(LeagueBattleTest, eachSignsUpAndCheersForHimself) {
  const auto all = founders({{"ann", founder()}, {"tom", founder()}});
  Fellow& tom = *all[1];
  EXPECT_EQ(ask(tom, Ask::LeagueBattle), LeagueBattleState::NotSignedUp);
  EXPECT_EQ(ask(tom, Ask::CheerLeagueBattle, {0}), REFUSED);
  EXPECT_EQ(ask(tom, Ask::JoinLeagueBattle), LeagueBattleState::SignedUp);
  EXPECT_EQ(ask(tom, Ask::JoinLeagueBattle), REFUSED);
  EXPECT_EQ(ask(tom, Ask::CheerLeagueBattle, {1}), LeagueBattleState::SignedUp);
  EXPECT_EQ(cheers, 1);
  // A parameter of 1 pays with coins and 0 with gold. Both add to the same count: five for coins
  // and then six for gold make 11.
  for (int bought = 2; bought <= 5; ++bought) ask(tom, Ask::CheerLeagueBattle, {1});
  EXPECT_EQ(cheers, 5);
  EXPECT_EQ(ask(tom, Ask::CheerLeagueBattle, {1}), REFUSED) << "his coins are spent";
  for (int bought = 6; bought <= 11; ++bought) ask(tom, Ask::CheerLeagueBattle, {0});
  EXPECT_EQ(cheers, 11);
  EXPECT_EQ(ask(tom, Ask::CheerLeagueBattle, {0}), REFUSED) << "and his gold";
  // The other founder has done nothing, and the cheers of tom must not show up with her.
  EXPECT_EQ(ask(*all[0], Ask::LeagueBattle), LeagueBattleState::NotSignedUp);
  EXPECT_EQ(cheers, 0);
}

TEST_F(LeagueBattleTest, goldCheersLongerThanCoins) {
  const auto all = founders({{"tom", founder({{"purse", {{"coin", 9'000'000}, {"gold", 9000}}}})}});
  Fellow& tom = *all[0];
  ask(tom, Ask::JoinLeagueBattle);
  for (int bought = 1; bought <= 25; ++bought)
    EXPECT_EQ(ask(tom, Ask::CheerLeagueBattle, {1}), LeagueBattleState::SignedUp);
  // He could still pay, so it is the limit of 25 that refuses the coins. Gold goes on to 50.
  EXPECT_EQ(ask(tom, Ask::CheerLeagueBattle, {1}), REFUSED);
  for (int bought = 26; bought <= 50; ++bought)
    EXPECT_EQ(ask(tom, Ask::CheerLeagueBattle, {0}), LeagueBattleState::SignedUp);
  EXPECT_EQ(cheers, 50);
  EXPECT_EQ(ask(tom, Ask::CheerLeagueBattle, {0}), REFUSED);
}

TEST_F(LeagueBattleTest, whoLeavesHisLeagueDoesNotFightForAnother) {
  const auto all = founders({{"tom", founder()}});
  Fellow& tom = *all[0];
  EXPECT_EQ(ask(tom, Ask::JoinLeagueBattle), LeagueBattleState::SignedUp);
  EXPECT_EQ(ask(tom, Ask::CheerLeagueBattle, {0}), LeagueBattleState::SignedUp);
  EXPECT_EQ(tom.ask(LeagueAction::Quit, {tom.own.leagueid()}), LeagueAction::Quit);
  // The sign-up ended with his membership, and founding another league does not bring it or its
  // cheers back.
  EXPECT_EQ(ask(tom, Ask::CheerLeagueBattle, {0}), REFUSED);
  EXPECT_EQ(tom.ask(LeagueAction::Found, {1}, {"龙虎"}), LeagueAction::Found);
  EXPECT_EQ(ask(tom, Ask::LeagueBattle), LeagueBattleState::NotSignedUp);
  EXPECT_EQ(cheers, 0);
}

TEST_F(LeagueBattleTest, anOldSignUpIsNotForTheNextLeague) {
  // A stored sign-up that names no evening and no league, as if left from an earlier time.
  const auto all = founders({{"tom", founder({{"leagueSignUp", {{"isDone", true}, {"cheers", 7}}}})}});
  EXPECT_EQ(ask(*all[0], Ask::LeagueBattle), LeagueBattleState::NotSignedUp);
  EXPECT_EQ(cheers, 0);
}

TEST_F(LeagueBattleTest, theNextSignUpBeginsAfterTheBattle) {
  const auto all = founders({{"tom", founder()}});
  // The moment of closing, the beginning of the battle and its last minute.
  for (const auto& [hour, minute] : {std::pair{19, 30}, {20, 0}, {20, 59}}) {
    setTime(hour, minute);
    EXPECT_EQ(ask(*all[0], Ask::JoinLeagueBattle), REFUSED) << hour << ':' << minute;
  }
  setTime(21);
  EXPECT_EQ(ask(*all[0], Ask::JoinLeagueBattle), LeagueBattleState::SignedUp);
  // One minute before the next closing, the sign-up from 21:00 still holds.
  setTime(24 + 19, 29);
  EXPECT_EQ(ask(*all[0], Ask::LeagueBattle), LeagueBattleState::SignedUp);
}

TEST_F(LeagueBattleTest, bothLeaguesReadTheSameResultsAndEachFighterGetsALetter) {
  const auto all = founders({{"ann", founder({{"level", 30}})}, {"tom", founder()}});
  for (const auto& each : all) ask(*each, Ask::JoinLeagueBattle);
  setTime(20);
  std::vector<msg::LeagueBattleResMsg> rounds;
  std::vector<std::string> letters, things;
  for (const auto& each : all) {
    // The letter comes first, then the rounds, then the news of the league. Reading them in
    // another order would miss some.
    const auto letter = each->hear<msg::MailInfoResMsg>();
    letters.push_back(letter->content());
    things.push_back(letter->attachment());
    rounds.push_back(*each->hear<msg::LeagueBattleResMsg>());
    EXPECT_EQ(each->next(), LeagueAction::Open);
  }
  EXPECT_EQ(rounds[0].SerializeAsString(), rounds[1].SerializeAsString());
  EXPECT_EQ(rounds[0].nexttime(), 0) << "there is one round";
  const msg::LeagueRoundRes& round = rounds[0].result(0);
  EXPECT_EQ(round.action(), LeagueRound::Fought);
  // Exactly one of the two leagues is out.
  EXPECT_NE(round.leaguea().isout(), round.leagueb().isout());
  ASSERT_EQ(round.details_size(), 1);
  // The dice choose the winner. From here on annWins ? 0 : 1 is the index of the winner, and
  // annWins ? 1 : 0 that of the loser.
  const bool annWins = round.details(0).winner() == "ann";
  EXPECT_THAT(letters[annWins ? 0 : 1], AllOf(HasSubstr("魁首"), HasSubstr(annWins ? "tom" : "ann")));
  EXPECT_THAT(letters[annWins ? 1 : 0], HasSubstr("第1轮败退"));
  // Both get the 10000, and only the winner the 20 of the second thing.
  EXPECT_EQ(things[annWins ? 0 : 1], R"({"1":{"id":"0","num":10000},"7":{"id":"0","num":20}})");
  EXPECT_EQ(things[annWins ? 1 : 0], R"({"1":{"id":"0","num":10000}})");
  EXPECT_EQ(all[annWins ? 0 : 1]->own.devotetotal(), 150);
  EXPECT_EQ(all[annWins ? 1 : 0]->own.devotetotal(), 100);
  EXPECT_EQ(all[annWins ? 0 : 1]->league.exp(), 200);
  EXPECT_EQ(all[annWins ? 1 : 0]->league.exp(), 0);

  EXPECT_EQ(ask(*all[0], Ask::LeagueBattle), LeagueBattleState::SignedUp) << "she has fought";
  EXPECT_EQ(told.result_size(), 1);
  // A bool as a count: ann sees one entry if she won her duel, and otherwise none.
  EXPECT_EQ(ranking.ranklist_size(), annWins);
  setTime(21);
  EXPECT_EQ(ask(*all[0], Ask::LeagueBattle), LeagueBattleState::NotSignedUp);
  EXPECT_EQ(told.result_size(), 0);
  EXPECT_EQ(ranking.ranklist_size(), 0);
}

TEST_F(LeagueBattleTest, oneOfThreeLeaguesHasABye) {
  const auto all = founders({{"ann", founder()}, {"bob", founder()}, {"tom", founder()}});
  for (const auto& each : all) ask(*each, Ask::JoinLeagueBattle);
  setTime(20);
  int byes = 0, isOut = 0;
  for (const auto& each : all) {
    const auto rounds = each->hear<msg::LeagueBattleResMsg>();
    if (rounds->result(0).action() == LeagueRound::Bye) {
      ++byes;
      EXPECT_EQ(rounds->result(0).leaguea().leagueid(), each->own.leagueid());
    }
    // Two leagues fight and one of them is out, for which 0 is the next time. The winner and the
    // league with the bye go on two minutes later.
    if (!rounds->nexttime()) ++isOut;
    EXPECT_THAT(rounds->nexttime(), AnyOf(0, now + 2 * MINUTE));
  }
  EXPECT_EQ(byes, 1);
  EXPECT_EQ(isOut, 1);
}

TEST_F(LeagueBattleTest, whoHasNotFoughtSeesNoResult) {
  const auto all = founders({{"ann", founder()}, {"bob", founder()}, {"tom", founder()}});
  for (const int who : {0, 1}) ask(*all[who], Ask::JoinLeagueBattle);
  setTime(20);
  EXPECT_TRUE(all[0]->hear<msg::LeagueBattleResMsg>());
  EXPECT_EQ(ask(*all[2], Ask::LeagueBattle), LeagueBattleState::NotSignedUp);
  // Told is shared, so this holds only if the server sends tom an empty result instead of nothing.
  EXPECT_EQ(told.result_size(), 0);
  EXPECT_EQ(told.nexttime(), 0);
}

TEST_F(LeagueBattleTest, anEveningWithoutAServerIsFoughtOnce) {
  {
    // The inner block closes the connections before the server goes down.
    const auto all = founders({{"ann", founder()}, {"tom", founder()}});
    for (const auto& each : all) ask(*each, Ask::JoinLeagueBattle);
  }
  setTime(19, 55);
  server.reset();
  setTime(20, 30);
  // The first start makes up for the battle of 20:00. The second must find it done: another fight
  // would send a second letter.
  for (int start = 1; start <= 2; ++start) {
    open();
    Fellow tom = come("tom");
    const auto letters = tom.hear<msg::MailListResMsg>();
    EXPECT_EQ(std::ranges::count(letters->mail(), "同盟战战报", &msg::MailInfoResMsg::title), 1);
    ask(tom, Ask::LeagueBattle);
    ASSERT_EQ(told.result_size(), 1);
    // The report is asked for by its id, as text, and has to outlive the restart as well.
    msg::IntReqMsg watch;
    watch.set_msgtype(Ask::BattleReport);
    watch.add_strparams(std::to_string(told.result(0).details(0).reportid()));
    tom.send(watch);
    EXPECT_THAT(tom.hear<msg::BatReportResMsg>()->json(), HasSubstr("ann"));
  }
}

// Whoever steps forward meets somebody who has just won, and has fewer soldiers.
TEST_F(LeagueBattleTest, equalsMostlyWinTheirFirstDuel) {
  constexpr int LEAGUES = 16, EVENINGS = 20, FIRST_LEVEL = 16, LAST_LEVEL = 80;
  server.reset();
  const Folder elsewhere;
  const Settings alone{.folder = elsewhere};
  World world(alone, [](WriteAheadLog::Task) {});
  // The 320 lords are dealt out in turn, 20 to each of the 16 leagues.
  for (int64_t id = 1; Player lord : lords(320)) {
    lord.id = id++;
    lord.allegiance.league = 1 + static_cast<int>(id % LEAGUES);
    world.settle(std::move(lord));
  }
  for (int league = 1; league <= LEAGUES; ++league) changeLeagues(world).all[league] = {.number = league};
  // A fixed seed makes the shares below the same in every run.
  dice().seed(1);
  std::map<int, std::pair<int, int>> first;  // by tens of levels: how many, and how many of them won
  for (int evening = 0; evening < EVENINGS; ++evening) {
    // Only the first duel of a fighter in an evening counts, as later ones are fought with what is
    // left of his soldiers. The insertion stands before the checks of the level and therefore
    // notes everybody.
    std::set<int64_t> met;
    world.act("fights", [&] {
      for (const LeaguePairing& pairing : fightLeagueBattle(world).pairings)
        for (const LeagueDuel& duel : pairing.duels)
          for (const int64_t fighter : {duel.first.player, duel.second.player})
            if (const int level = world.known(fighter)->level;
                met.insert(fighter).second && level >= FIRST_LEVEL && level <= LAST_LEVEL) {
              ++first[level / 10].first;
              first[level / 10].second += duel.winner == fighter;
            }
    });
  }
  // Levels 16 to 80 fall into the tens 1 to 8, and each must have had a duel.
  ASSERT_EQ(first.size(), 8);
  for (const auto& [tens, duels] : first)
    EXPECT_THAT(100 * duels.second / duels.first, AllOf(Ge(60), Le(95))) << "from level " << tens * 10;
}
