#include "game/league/BundAwardInfo.h"
#include "proto/Chat.h"
#include "proto/item.pb.h"
#include "proto/league.pb.h"
#include "proto/welfare.pb.h"
#include "server/Dice.h"
#include "tests/server/Neighbours.h"
#include "tests/server/Prepared.h"
#include "tests/subjects/SmallServer.h"

namespace {

constexpr int REFUSED = 0;

// A player with what he knows of leagues.
struct Fellow : Guest {
  Fellow(const Settings& server, const std::string& account) : Guest(server) {
    EXPECT_TRUE(arriveAgain(account, account));
  }

  // Hears everything until one of his questions could have ended, and how.
  int next() {
    while (const auto message = hear<Message>()) {
      for (Message* known : std::initializer_list<Message*>{&own, &league, &members, &applicants, &all,
                                                            &watered, &prize, &gain})
        if (known->GetDescriptor() == message->GetDescriptor()) known->CopyFrom(*message);
      if (const auto* done = dynamic_cast<const msg::LeagueActionSucResMsg*>(message.get()))
        return done->action();
      if (dynamic_cast<const msg::ErrorResMsg*>(message.get())) return REFUSED;
    }
    ADD_FAILURE() << "no answer";
    return -1;
  }
  int ask(int action, const std::vector<int>& numbers = {}, const std::vector<std::string>& words = {},
          int64_t whom = 0) {
    msg::LeagueReqMsg wish;
    wish.set_action(action);
    wish.mutable_intparams()->Add(numbers.begin(), numbers.end());
    for (const std::string& word : words) wish.add_strparams(word);
    if (whom) wish.set_userid(whom);
    send(wish);
    return next();
  }

  msg::MyLeagueResMsg own;
  msg::LeagueInfoResMsg league;
  msg::LeagueMembersResMsg members;
  msg::LeagueRequestsResMsg applicants;
  msg::LeagueListResMsg all;
  msg::LeagueWaterResMsg watered;
  msg::LeagueAwardResMsg prize;
  msg::PropertiesResMsg gain;
};

// Prepared players whose accounts begin with "player".
class LeagueTest : public Neighbours {
 protected:
  void settle(const std::map<std::string, json>& players, int lords = 0) {
    settings.players = folder / "prepared";
    settings.lords = lords;
    std::filesystem::create_directories(settings.players);
    for (const auto& [name, has] : players) {
      json player = {{"name", name}, {"sex", "m"}};
      if (has.is_object()) player.update(has);
      EXPECT_TRUE(writeWhole(settings.players / ("player" + name + ".json"), player.dump()));
    }
    open();
  }
  Fellow come(const std::string& name) const { return {server->settings(), "player" + name}; }

  json record() const { return json::parse(content(folder / "shared/leagues.json"))["all"]; }
  // While nobody plays.
  void change(const std::function<void(json& league)>& change) {
    server.reset();
    json leagues = json::parse(content(folder / "shared/leagues.json"));
    change(leagues["all"][0][1]);
    EXPECT_TRUE(writeWhole(folder / "shared/leagues.json", leagues.dump()));
    open();
  }

  // Two players, the first of whom leads a league that the other has joined.
  void settlePair(const json& has = {}) {
    json leader = {{"purse", {{"coin", 200'000}, {"gold", 200}}}}, member = {{"purse", {{"gold", 200}}}};
    leader.merge_patch(has.is_null() ? json::object() : has);
    settle({{"tom", leader}, {"ann", member}});
    Fellow tom = come("tom"), ann = come("ann");
    EXPECT_EQ(tom.ask(LeagueAction::Found, {3}, {"龙虎"}), LeagueAction::Found);
    EXPECT_EQ(ann.ask(LeagueAction::Apply, {tom.own.leagueid()}), LeagueAction::Apply);
    EXPECT_EQ(tom.next(), LeagueAction::Apply);
    ASSERT_EQ(tom.applicants.requests_size(), 1);
    EXPECT_EQ(tom.ask(LeagueAction::Accept, {}, {}, tom.applicants.requests(0).userid()),
              LeagueAction::Apply);
  }
};

}  // namespace

TEST_F(LeagueTest, whoFoundsOnePaysForANameThatNobodyHas) {
  settle({{"tom", {{"purse", {{"coin", 199'999}}}}}, {"ann", {{"purse", {{"coin", 100'000}}}}}});
  Fellow tom = come("tom"), ann = come("ann");
  EXPECT_EQ(tom.ask(LeagueAction::Found, {7}, {"龙虎"}), REFUSED);
  EXPECT_EQ(tom.ask(LeagueAction::Found, {3}, {"龙 虎"}), LeagueAction::FoundNameRefused);
  EXPECT_EQ(tom.ask(LeagueAction::Found, {3}, {"龙虎"}), LeagueAction::Found);
  EXPECT_EQ(tom.gain.coin(), -100'000);
  EXPECT_EQ(tom.league.name(), "龙虎");
  EXPECT_EQ(tom.league.flag(), 3);
  EXPECT_EQ(tom.members.members_size(), 1);
  EXPECT_EQ(heard(ann, ChatChannel::System)->code(), 21);
  EXPECT_EQ(ann.ask(LeagueAction::Found, {1}, {"龙虎"}), LeagueAction::FoundNameRefused);
  EXPECT_EQ(tom.ask(LeagueAction::Found, {1}, {"虎龙"}), REFUSED) << "he has one";
  EXPECT_EQ(tom.ask(LeagueAction::Quit, {tom.own.leagueid()}), LeagueAction::Quit);
  EXPECT_EQ(tom.all.list_size(), 0) << "its last member ends it";
  EXPECT_EQ(tom.ask(LeagueAction::Found, {1}, {"虎龙"}), REFUSED) << "a coin is missing";
}

TEST_F(LeagueTest, bothSeeWhoBelongsToIt) {
  settle({{"tom", {{"purse", {{"coin", 100'000}}}}}, {"ann", {}}, {"bob", {}}});
  Fellow tom = come("tom"), ann = come("ann"), bob = come("bob");
  EXPECT_EQ(tom.ask(LeagueAction::Found, {3}, {"龙虎"}), LeagueAction::Found);
  const int league = tom.own.leagueid();
  for (Fellow* each : {&ann, &bob}) {
    EXPECT_EQ(each->ask(LeagueAction::Apply, {league}), LeagueAction::Apply);
    EXPECT_EQ(tom.next(), LeagueAction::Apply) << "whoever could take him in sees him come";
  }
  ASSERT_EQ(tom.applicants.requests_size(), 2);
  const int64_t annsId = tom.applicants.requests(0).userid(), bobsId = tom.applicants.requests(1).userid();
  EXPECT_EQ(ann.ask(LeagueAction::Accept, {}, {}, bobsId), REFUSED) << "she is no member yet";

  const auto hearBoth = [&](int action) {
    EXPECT_EQ(tom.next(), action);
    EXPECT_EQ(ann.next(), action);
  };
  EXPECT_EQ(tom.ask(LeagueAction::Accept, {}, {}, annsId), LeagueAction::Apply) << "one less waits";
  hearBoth(LeagueAction::Accept);
  EXPECT_EQ(ann.next(), LeagueAction::Joined);
  EXPECT_EQ(tom.applicants.requests_size(), 1);
  EXPECT_EQ(ann.members.members_size(), 2);
  EXPECT_EQ(ann.own.leagueid(), league);
  EXPECT_EQ(ann.ask(LeagueAction::Refuse, {}, {}, bobsId), REFUSED) << "a plain member decides nothing";

  tom.ask(LeagueAction::MakeViceLeader, {}, {}, annsId);
  EXPECT_EQ(ann.next(), LeagueAction::MakeViceLeader);
  EXPECT_EQ(ann.league.master(),
            std::to_string(tom.members.members(0).userid()) + "," + std::to_string(annsId));
  ann.ask(LeagueAction::Accept, {}, {}, bobsId);
  hearBoth(LeagueAction::Accept);
}

TEST_F(LeagueTest, lordsHaveTheirLeagues) {
  settle({{"tom", {{"level", 25}, {"exp", 0}}}}, 400);
  Fellow tom = come("tom");
  EXPECT_EQ(tom.ask(LeagueAction::Open), LeagueAction::Open);
  ASSERT_EQ(tom.all.list_size(), 16);
  for (int place = 0; place < 16; ++place) {
    EXPECT_EQ(tom.all.list(place).level(), 8 - place / 2);
    EXPECT_THAT(tom.all.list(place).membernum(), testing::AllOf(testing::Ge(18), testing::Le(19)));
  }
  EXPECT_EQ(tom.ask(LeagueAction::Apply, {tom.all.list(0).leagueid()}), LeagueAction::ConditionNotMet);
  EXPECT_EQ(tom.ask(LeagueAction::Apply, {tom.all.list(4).leagueid()}), LeagueAction::Apply);
  now += MINUTE;
  EXPECT_EQ(tom.next(), LeagueAction::Accept);
  EXPECT_EQ(tom.next(), LeagueAction::Joined);
  const auto donors = std::ranges::count(tom.league.devotemembers(), '|');
  EXPECT_NEAR(static_cast<double>(donors), 9, 5) << "half of the day is over";
  EXPECT_THAT(json::parse(tom.league.logs().substr(0, tom.league.logs().find('|'))),
              testing::AllOf(testing::Contains("tom"), testing::Contains(2)));
  EXPECT_EQ(tom.ask(LeagueAction::Water, {1}), LeagueAction::Water);
}
