/*
 * Gives the tests of leagues a player who remembers what he was told, and a fixture that settles
 * such players on a server. A question sent with ask() ends in next(), which reads messages until
 * a success or an error and keeps the latest of the known types. together() writes the records,
 * opens the server and has the first player found the league the others already name in theirs.
 */
#pragma once

#include "proto/item.pb.h"
#include "proto/league.pb.h"
#include "tests/server/Neighbours.h"

// What next() returns in place of an action when the server answers with an error.
inline constexpr int REFUSED = 0;

// A player with what he knows of leagues.
struct Fellow : Guest {
  Fellow(const Settings& server, const std::string& account) : Guest(server) {
    EXPECT_TRUE(arriveAgain(account, account));
  }

  // Hears everything until one of his questions could have ended, and how.
  int next() {
    // Takes messages of any type, in order. A known one replaces the copy kept of its type, so a
    // field may still hold the answer to an earlier question when the latest brought none. The
    // first success or error ends it.
    while (const auto message = hear<Message>()) {
      for (Message* known : std::initializer_list<Message*>{&own, &league, &members, &applicants, &all,
                                                            &watered, &prize, &gain})
        if (known->GetDescriptor() == message->GetDescriptor()) known->CopyFrom(*message);
      if (const auto* answer = dynamic_cast<const msg::LeagueActionSucResMsg*>(message.get())) {
        done = *answer;
        return done.action();
      }
      if (dynamic_cast<const msg::ErrorResMsg*>(message.get())) return REFUSED;
    }
    ADD_FAILURE() << "no answer";
    return -1;
  }
  int ask(int action, const std::vector<int>& numbers = {}, const std::vector<std::string>& words = {},
          int64_t whom = 0) {
    // There is no number that ties an answer to its question, so the answers to earlier ones have
    // to be read before. A whom of 0 leaves the user out.
    msg::LeagueReqMsg wish;
    wish.set_action(action);
    wish.mutable_intparams()->Add(numbers.begin(), numbers.end());
    for (const std::string& word : words) wish.add_strparams(word);
    if (whom) wish.set_userid(whom);
    send(wish);
    return next();
  }

  msg::LeagueActionSucResMsg done;
  msg::MyLeagueResMsg own;
  msg::LeagueInfoResMsg league;
  msg::LeagueMembersResMsg members;
  msg::LeagueRequestsResMsg applicants;
  msg::LeagueListResMsg all;
  msg::LeagueWaterResMsg watered;
  msg::LeagueAwardResMsg prize;
  // The last change alone, not the sum of several.
  msg::PropertiesResMsg gain;
};

// Prepared players whose accounts begin with "player". They have every button.
class Fellows : public Neighbours {
 protected:
  // Writes one file for each player and then opens the server, so it comes before come(). A value
  // that isn't an object adds nothing; one that is replaces whole entries, the functions too if it
  // names them.
  void settle(const std::map<std::string, json>& players, int lords = 0) {
    settings.players = folder / "prepared";
    settings.lords = lords;
    std::filesystem::create_directories(settings.players);
    for (const auto& [name, has] : players) {
      json player = {{"name", name}, {"sex", "m"}, {"functions", allFunctions()}};
      if (has.is_object()) player.update(has);
      EXPECT_TRUE(writeWhole(settings.players / ("player" + name + ".json"), player.dump()));
    }
    open();
  }
  Fellow come(const std::string& name) const { return {server->settings(), "player" + name}; }

  // The first of them founds a league, whose number is this, and the others are in it.
  static constexpr int LEAGUE = 101;
  // One purse for each player, at least one and at most four, as there are four names.
  std::vector<std::unique_ptr<Fellow>> together(std::vector<std::map<std::string, int>> purses,
                                                int contribution = 0) {
    constexpr int PRICE = 100'000;
    // The price of founding comes on top, so that the first is left with the purse the test asked
    // for.
    purses[0]["coin"] += PRICE;
    std::map<std::string, json> players;
    for (size_t i = 0; i < purses.size(); ++i) {
      // The others' records name the league before it exists, so it has to get exactly this
      // number.
      json allegiance = {{"league", i ? LEAGUE : 0}, {"contribution", contribution}};
      players[NAMES[i]] = {{"purse", purses[i]}, {"allegiance", allegiance}};
    }
    settle(players);
    std::vector<std::unique_ptr<Fellow>> all;
    // Goes by the order of the purses: the league is founded before the second player logs in and
    // opens it. The number and the name are of use to the founder.
    for (size_t i = 0; i < purses.size(); ++i) {
      all.push_back(std::make_unique<Fellow>(server->settings(), std::string("player") + NAMES[i]));
      EXPECT_EQ(all[i]->ask(i ? LeagueAction::Open : LeagueAction::Found, {3}, {"龙虎"}),
                i ? LeagueAction::Open : LeagueAction::Found);
    }
    EXPECT_EQ(all.back()->members.members_size(), purses.size());
    return all;
  }
  static constexpr const char* NAMES[] = {"tom", "ann", "bob", "eve"};
};
