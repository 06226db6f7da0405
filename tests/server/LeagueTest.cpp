/*
 * Plays out the life of leagues against a running server, with one client for each player, and
 * checks both the answers and what other players hear. A test usually settles the players' files,
 * lets them come in, and then mixes requests, whose answers it checks at once, with reads of what
 * the deeds of others have sent. What a client heard last stays in its fields, such as its league,
 * its members and its gain, so the order of asking and hearing matters. The tests share the
 * folder, the server and a clock, which they push forward to reach the next day or to let lords
 * act. The later tests add lords, who found, fill and help leagues by themselves.
 */
#include "game/league/BundAwardInfo.h"
#include "game/league/LordLeagueInfo.h"
#include "proto/Chat.h"
#include "proto/welfare.pb.h"
#include "tests/server/Fellows.h"
#include "tests/server/Prepared.h"
#include "tests/subjects/SmallServer.h"

namespace {

// Adds to the common fixture what several league tests need: a call on the league's channel, and a
// way to change the stored league between two runs of the server.
class LeagueTest : public Fellows {
 protected:
  // It only sends. The tests then look on the league's channel for code 14, which reaches the
  // caller as well as the other members.
  static void callToWater(Guest& guest) {
    msg::ChatReqMsg call;
    call.set_channel(ChatChannel::League);
    call.set_sender(0);
    call.set_code(ChatCode::CallToWater);
    guest.send(call);
  }
  // While nobody plays.
  void setLeague(const char* what, const json& value) {
    // The server must be gone before the file changes, and it starts again below so that it reads
    // the new value. Clients from before belong to the old server, so the tests drop theirs first
    // and come in again afterwards.
    server.reset();
    json leagues = json::parse(content(folder / "shared/leagues.json"));
    // "all" is a list of pairs of a number and a league, so [0][1] is the first league itself.
    // Others would stay as they are.
    leagues["all"][0][1][what] = value;
    EXPECT_TRUE(writeWhole(folder / "shared/leagues.json", leagues.dump()));
    open();
  }
};

}  // namespace

TEST_F(LeagueTest, whoFoundsOnePaysForANameThatNobodyHas) {
  // Founding costs 100'000. Tom is left with 99'999, one coin short of a second league, while Ann
  // could pay exactly once, so that her refusal below is due to the name alone.
  settle({{"tom", {{"purse", {{"coin", 199'999}}}}}, {"ann", {{"purse", {{"coin", 100'000}}}}}});
  Fellow tom = come("tom"), ann = come("ann");
  // It differs from the founding that succeeds only in the flag, 7 instead of 3. The next one
  // differs only in the space within the name.
  EXPECT_EQ(tom.ask(LeagueAction::Found, {7}, {"龙虎"}), REFUSED);
  EXPECT_EQ(tom.ask(LeagueAction::Found, {3}, {"龙 虎"}), LeagueAction::FoundNameRefused);
  EXPECT_EQ(tom.ask(LeagueAction::Found, {3}, {"龙虎"}), LeagueAction::Found);
  EXPECT_EQ(tom.gain.coin(), -100'000);
  EXPECT_EQ(tom.league.name(), "龙虎");
  EXPECT_EQ(tom.league.flag(), 3);
  EXPECT_EQ(tom.members.members_size(), 1);
  // Ann belongs to no league, yet she hears of the founding on the system's channel.
  EXPECT_EQ(heard(ann, ChatChannel::System)->code(), 21);
  msg::IntReqMsg ranking;
  ranking.set_msgtype(Ask::Ranking);
  ann.send(ranking);
  EXPECT_THAT(ann.hear<msg::RankingListResMsg>()->list(),
              testing::Contains(testing::Property(&msg::RankingObj::leaguename, "龙虎")));
  EXPECT_EQ(ann.ask(LeagueAction::Found, {1}, {"龙虎"}), LeagueAction::FoundNameRefused);
  EXPECT_EQ(tom.ask(LeagueAction::Found, {1}, {"虎龙"}), REFUSED) << "he has one";
  EXPECT_EQ(tom.ask(LeagueAction::Quit, {tom.own.leagueid()}), LeagueAction::Quit);
  EXPECT_EQ(tom.all.list_size(), 0) << "its last member ends it";
  // Leaving gives nothing back: 199'999 - 100'000 = 99'999.
  EXPECT_EQ(tom.ask(LeagueAction::Found, {1}, {"虎龙"}), REFUSED) << "a coin is missing";
}

// Bob waits at two leagues at once. When one takes him, his request must vanish from the other, or
// its leader could take in someone who already belongs elsewhere.
TEST_F(LeagueTest, whoAsksSeveralBelongsToTheFirstThatTakesHim) {
  const json rich = {{"purse", {{"coin", 100'000}}}};
  settle({{"tom", rich}, {"ann", rich}, {"bob", {}}});
  Fellow tom = come("tom"), ann = come("ann"), bob = come("bob");
  for (Fellow* leader : {&tom, &ann}) {
    const std::string name = leader == &tom ? "龙虎" : "虎龙";
    EXPECT_EQ(leader->ask(LeagueAction::Found, {3}, {name}), LeagueAction::Found);
    EXPECT_EQ(bob.ask(LeagueAction::Apply, {leader->own.leagueid()}), LeagueAction::Apply);
    EXPECT_EQ(leader->next(), LeagueAction::Apply) << "he sees on his open screen who comes";
  }
  const int64_t bobsId = tom.applicants.requests(0).userid();
  // Bob cannot let himself in: only the request of the leader, with the same id, succeeds.
  EXPECT_EQ(bob.ask(LeagueAction::Accept, {}, {}, bobsId), REFUSED);
  EXPECT_EQ(tom.ask(LeagueAction::Accept, {}, {}, bobsId), LeagueAction::Accept);
  EXPECT_EQ(tom.applicants.requests_size(), 0);
  EXPECT_EQ(tom.members.members_size(), 2);
  EXPECT_EQ(bob.next(), LeagueAction::Accept);
  EXPECT_EQ(bob.next(), LeagueAction::Joined);
  EXPECT_EQ(bob.league.name(), "龙虎");
  // Ann has done nothing, but she is sent her list anew without Bob. Even with his id still at
  // hand, she comes too late.
  EXPECT_EQ(ann.next(), LeagueAction::Apply);
  EXPECT_EQ(ann.applicants.requests_size(), 0);
  EXPECT_EQ(ann.ask(LeagueAction::Accept, {}, {}, bobsId), REFUSED);

  // Kept before she quits, because she asks below for the league that no longer exists.
  const int annsLeague = ann.own.leagueid();
  EXPECT_EQ(ann.ask(LeagueAction::Quit, {annsLeague}), LeagueAction::Quit);
  EXPECT_EQ(ann.ask(LeagueAction::Apply, {annsLeague}), LeagueAction::Refused);
  EXPECT_EQ(ann.done.refusal(), LeagueRefusal::Dissolved) << "it ended with its last member";
  // Tom's league is the only one left, and until he changes its settings it takes nobody in
  // without being asked.
  EXPECT_EQ(ann.ask(LeagueAction::QuickJoin), LeagueAction::QuickJoinFailed);
  // The last two numbers come back as the condition: {1, 0, 2} is told as "0,2", which Ann does
  // not meet, and {1, 0, 1} as "0,1", which she does. With the latter she is in at once, without
  // Tom accepting her.
  EXPECT_EQ(tom.ask(LeagueAction::Settings, {1, 0, 2}, {"", ""}), LeagueAction::Settings);
  EXPECT_EQ(ann.ask(LeagueAction::Apply, {LEAGUE}), LeagueAction::ConditionNotMet);
  EXPECT_EQ(ann.done.condition(), "0,2");
  EXPECT_EQ(tom.ask(LeagueAction::Settings, {1, 0, 1}, {"天下", "大吉"}), LeagueAction::Settings);
  EXPECT_EQ(tom.league.condition(), "0,1");
  EXPECT_EQ(tom.league.notice(), "天下");
  EXPECT_EQ(ann.ask(LeagueAction::QuickJoin), LeagueAction::Accept);
  EXPECT_EQ(ann.next(), LeagueAction::Joined);
}

// Being turned down holds for the rest of the day, even after the league has opened itself to
// everybody, and for both ways of joining.
TEST_F(LeagueTest, whoeverIsTurnedDownAsksAgainTheNextDay) {
  settle({{"tom", {{"purse", {{"coin", 100'000}}}}}, {"ann", {}}});
  Fellow tom = come("tom"), ann = come("ann");
  EXPECT_EQ(tom.ask(LeagueAction::Found, {3}, {"龙虎"}), LeagueAction::Found);
  EXPECT_EQ(ann.ask(LeagueAction::Apply, {LEAGUE}), LeagueAction::Apply);
  EXPECT_EQ(tom.next(), LeagueAction::Apply);
  const int64_t annsId = tom.applicants.requests(0).userid();
  EXPECT_EQ(tom.ask(LeagueAction::Refuse, {}, {}, annsId), LeagueAction::Refuse);
  EXPECT_EQ(ann.ask(LeagueAction::Apply, {LEAGUE}), LeagueAction::Refused);
  EXPECT_EQ(ann.done.refusal(), LeagueRefusal::TurnedDown);
  // From here on nothing but the earlier refusal keeps Ann out, so the same request succeeds a day
  // later.
  EXPECT_EQ(tom.ask(LeagueAction::Settings, {1, 0, 0}, {"", ""}), LeagueAction::Settings);
  EXPECT_EQ(ann.ask(LeagueAction::QuickJoin), LeagueAction::QuickJoinFailed);
  now += DAY;
  // Tom hearing this shows that the server has dealt with the new day before Ann asks again.
  EXPECT_EQ(tom.next(), LeagueAction::Open);
  EXPECT_EQ(ann.ask(LeagueAction::QuickJoin), LeagueAction::Accept);
}

TEST_F(LeagueTest, fiftyWhoWaitAreEnough) {
  settle({{"tom", {{"purse", {{"coin", 100'000}}}}}, {"ann", {}}});
  // This client lasts only for the statement, so nobody is connected when the server is stopped
  // below.
  EXPECT_EQ(come("tom").ask(LeagueAction::Found, {3}, {"龙虎"}), LeagueAction::Found);
  json waiting = json::array();
  // 9001 to 9050 are fifty players. Each gets a file of his own, so that the waiting ids belong to
  // players who exist when the server starts again.
  for (int player = 9001; player <= 9050; ++player) {
    const json file = {{"id", player}, {"name", std::to_string(player)}, {"sex", "m"}};
    ASSERT_TRUE(writeWhole(folder / "players" / (std::to_string(player) + ".json"), file.dump()));
    waiting.push_back(json{{"player", player}, {"time", 1}});
  }
  setLeague("applicants", waiting);
  Fellow ann = come("ann");
  EXPECT_EQ(ann.ask(LeagueAction::Apply, {LEAGUE}), LeagueAction::Refused);
  EXPECT_EQ(ann.done.refusal(), LeagueRefusal::TooManyApplicants);
}

// Somebody who leaves and joins over and over must neither go on without limit nor push everything
// else out of the league's log.
TEST_F(LeagueTest, whoComesAndGoesWithoutEndDrownsNobody) {
  const auto all = together({{}, {}});
  Fellow &tom = *all[0], &ann = *all[1];
  EXPECT_EQ(tom.ask(LeagueAction::Settings, {1, 0, 0}, {"", ""}), LeagueAction::Settings);
  EXPECT_EQ(ann.next(), LeagueAction::Settings);
  // False means that she has left but was not let in again, so that she stands outside when the
  // loop ends.
  const auto leaveAndCome = [&] {
    EXPECT_EQ(ann.ask(LeagueAction::Quit), LeagueAction::Quit);
    if (ann.ask(LeagueAction::QuickJoin) != LeagueAction::Accept) return false;
    return ann.next() == LeagueAction::Joined;
  };
  // The bound of 20 ends the loop even if nothing ever stops her. Ten rounds succeed, and in the
  // eleventh joining fails.
  int times = 0;
  while (times < 20 && leaveAndCome()) ++times;
  EXPECT_EQ(times, 10) << "then she has to rest";
  now += 3 * SECOND;
  EXPECT_EQ(ann.ask(LeagueAction::Apply, {LEAGUE}), LeagueAction::Accept);
  const std::string log = ann.league.logs();
  // One separator means two entries, although she has joined a dozen times by now: once at the
  // start, ten times in the loop and once after her rest.
  EXPECT_EQ(std::ranges::count(log, '|'), 1) << "its founding, and that she is there: " << log;
}

TEST_F(LeagueTest, eachPostHasItsRights) {
  const auto all = together({{}, {}, {}, {}});
  std::map<std::string, int64_t> ids;
  // The last to come has all four in his list, so that ids can be looked up by name.
  for (const msg::LeagueMember& member : all.back()->members.members()) ids[member.name()] = member.userid();
  Fellow &tom = *all[0], &ann = *all[1], &bob = *all[2];
  const auto allHear = [&](int action) {
    for (const auto& each : all) EXPECT_EQ(each->next(), action);
  };
  EXPECT_EQ(tom.ask(LeagueAction::Quit, {LEAGUE}), LeagueAction::QuitRefused) << "nobody would follow him";
  // The order matters: Ann fails first as a plain member, then Tom gives her and Bob their posts,
  // and her later deeds fail although she is a vice leader. She may not name another, change the
  // settings, or expel the leader or her equal.
  const std::tuple<Fellow&, int, const char*, bool> DEEDS[] = {
      {ann, LeagueAction::MakeViceLeader, "bob", false}, {tom, LeagueAction::MakeViceLeader, "tom", false},
      {tom, LeagueAction::MakeViceLeader, "ann", true},  {tom, LeagueAction::MakeViceLeader, "bob", true},
      {ann, LeagueAction::MakeViceLeader, "eve", false}, {ann, LeagueAction::Settings, "ann", false},
      {ann, LeagueAction::Expel, "tom", false},          {ann, LeagueAction::Expel, "bob", false},
      {tom, LeagueAction::Expel, "tom", false}};
  for (const auto& [who, action, whom, isAllowed] : DEEDS) {
    msg::LeagueReqMsg wish;
    wish.set_action(action);
    wish.set_userid(ids[whom]);
    who.send(wish);
    // An allowed deed is heard by all four, including whoever did it, and each must take it from
    // his queue before the next deed. A refusal goes to the one who asked.
    if (isAllowed)
      allHear(action);
    else
      EXPECT_EQ(who.next(), REFUSED) << action << whom;
  }
  // A vice leader may expel a plain member. Eve hears it as Quit, while those who stay hear Expel.
  EXPECT_EQ(bob.ask(LeagueAction::Expel, {}, {}, ids["eve"]), LeagueAction::Expel);
  EXPECT_EQ(all[3]->next(), LeagueAction::Quit);
  EXPECT_EQ(all[3]->own.leagueid(), 0);
  EXPECT_EQ(all[3]->ask(LeagueAction::Water, {1}), REFUSED);
  EXPECT_EQ(tom.next(), LeagueAction::Expel);
  EXPECT_EQ(tom.ask(LeagueAction::Quit, {LEAGUE}), LeagueAction::Quit);
  // Those who stay hear Expel also when somebody leaves of his own accord. Ann was made vice
  // leader before Bob, so she follows Tom and is named first.
  EXPECT_EQ(bob.next(), LeagueAction::Expel);
  EXPECT_EQ(bob.league.master(), std::to_string(ids["ann"]) + "," + std::to_string(ids["bob"]));
}

TEST_F(LeagueTest, aDonationADayBringsWhatItsCardSays) {
  const auto all = together({{{"coin", 1000}}, {{"coin", 100'000}}, {{"gold", 80}}});
  // For each tier what the donor gains as contribution and as prestige, and then the experience of
  // the league.
  constexpr int GAINS[][3] = {{100, 10, 10}, {1000, 100, 30}, {1200, 800, 100}};
  // He has just the 1000 coins of the first tier. The refused attempt does not use up his donation
  // of the day, since he gives the first tier below.
  EXPECT_EQ(all[0]->ask(LeagueAction::Donate, {2}), REFUSED) << "he has not so much";
  int exp = 0;
  for (int tier = 1; tier <= 3; ++tier) {
    Fellow& donor = *all[tier - 1];
    const auto [contribution, prestige, leagueExp] = GAINS[tier - 1];
    donor.ask(LeagueAction::Donate, {tier});
    for (const auto& other : all)
      if (&*other != &donor) {
        EXPECT_EQ(other->next(), LeagueAction::Donate);
      }
    EXPECT_EQ(donor.own.devotecurrent(), contribution);
    EXPECT_EQ(donor.gain.prestige(), prestige);
    // The sum grows within the check, which evaluates it once: 10, then 40, then 140.
    EXPECT_EQ(donor.league.exp(), exp += leagueExp);
    EXPECT_EQ(donor.ask(LeagueAction::Donate, {tier}), REFUSED) << "he has today";
  }
  // The latest donor stands first, each with his tier, hence 3, 2, 1.
  EXPECT_THAT(all[0]->league.devotemembers(), testing::MatchesRegex("[0-9]+.3,[0-9]+.2,[0-9]+.1"));

  now += DAY;
  EXPECT_EQ(all[0]->next(), LeagueAction::Open) << "the buttons come back";
  EXPECT_EQ(all[0]->own.isdevotetime(), 0);
  // The new day clears the mark of having donated and the list of donors, but not what he has
  // given in total.
  EXPECT_EQ(all[0]->own.devotetotal(), 100);
  EXPECT_EQ(all[0]->league.devotemembers(), "");
}

TEST_F(LeagueTest, experienceAboveALevelCountsForTheNext) {
  // The clients are dropped at once, because the server stops in the next step.
  together({{}, {{"coin", 100'000}}}).clear();
  // 20 below the 5000 that the first level needs. The second tier brings 30, so 5010 leaves 10 for
  // level 2.
  setLeague("exp", 4980);
  Fellow ann = come("ann");
  EXPECT_EQ(ann.ask(LeagueAction::Donate, {2}), LeagueAction::Donate);
  EXPECT_EQ(ann.league.level(), 2);
  EXPECT_EQ(ann.league.exp(), 10);
}

TEST_F(LeagueTest, theEighthWateringMakesTheTreeBearFruit) {
  // A watering for gold costs 10, so that 69 pays for six and leaves 9, one too few for a seventh.
  const auto all = together({{{"gold", 69}}, {}});
  Fellow &tom = *all[0], &ann = *all[1];
  // The other must hear each watering too, or it would still lie in her queue when her own answer
  // is due.
  const auto water = [](Fellow& who, Fellow& other, int way) {
    EXPECT_EQ(who.ask(LeagueAction::Water, {way}), LeagueAction::Water);
    EXPECT_EQ(other.next(), LeagueAction::Water);
  };
  water(tom, ann, 1);
  EXPECT_EQ(tom.watered.devote(), 50);
  EXPECT_EQ(tom.gain.prestige(), 10);
  EXPECT_EQ(tom.ask(LeagueAction::Water, {1}), REFUSED);
  // One free watering and these six make seven, so Ann's below is the eighth.
  for (int immortal = 0; immortal < 6; ++immortal) water(tom, ann, 2);
  EXPECT_EQ(tom.watered.devote(), 100);
  EXPECT_EQ(tom.ask(LeagueAction::Water, {2}), REFUSED) << "a piece of gold is missing";
  // Waterings for gold are noted as 0, after the entry of the free one.
  EXPECT_THAT(tom.league.watering(), testing::EndsWith(",0,0,0,0,0,0"));

  water(ann, tom, 1);
  // 50 for her watering and 50 as her share of the fruit. Tom gets the same share once, however
  // often he has watered.
  EXPECT_EQ(ann.watered.devote(), 100);
  EXPECT_EQ(ann.league.watering(), "");
  // Each watering brings the league 20 and the fruit another 100, thus 260.
  EXPECT_EQ(ann.league.exp(), 8 * 20 + 100);
  EXPECT_EQ(tom.own.devotecurrent(), 50 + 6 * 100 + 50);
  // The fruit has emptied the list of waterings, so she may water again, but it brings her nothing
  // more that day.
  water(ann, tom, 1);
  EXPECT_EQ(ann.watered.devote(), 0) << "she has had it today";
}

// Eight members can make the tree bear fruit several times a day by free waterings alone. Neither
// they nor the league may gain from more than the first.
TEST_F(LeagueTest, aDayBringsEachMemberOneShareOfItsFruit) {
  constexpr const char* EIGHT[] = {"a", "b", "c", "d", "e", "f", "g", "h"};
  std::map<std::string, json> players;
  for (const std::string name : EIGHT) players[name] = {{"allegiance", {{"league", LEAGUE}}}};
  // The founder must belong to no league yet and needs the price. The other seven already name the
  // league that he is about to found.
  players["a"] = {{"purse", {{"coin", 100'000}}}};
  settle(players);
  std::vector<std::unique_ptr<Fellow>> all;
  for (const char* name : EIGHT)
    all.push_back(std::make_unique<Fellow>(server->settings(), std::string("player") + name));
  ASSERT_EQ(all[0]->ask(LeagueAction::Found, {3}, {"龙虎"}), LeagueAction::Found);
  // Sent without waiting for the answer, so that whoever waters can be treated like the other
  // seven: all eight hear it once.
  const auto waterAll = [&] {
    for (const auto& each : all) {
      msg::LeagueReqMsg wish;
      wish.set_action(LeagueAction::Water);
      wish.add_intparams(1);
      each->send(wish);
      for (const auto& hears : all) EXPECT_EQ(hears->next(), LeagueAction::Water);
    }
  };
  for (int fruit = 1; fruit <= 3; ++fruit) {
    waterAll();
    EXPECT_EQ(all[7]->league.watering(), "") << "it has borne fruit, and all may water again";
    // 50 for watering and 50 for the fruit in the first round. The second and third leave it at
    // 100, and the league's experience at 260.
    for (const auto& each : all) EXPECT_EQ(each->own.devotecurrent(), 100) << fruit;
    EXPECT_EQ(all[7]->league.exp(), 8 * 20 + 100) << fruit;
  }
  now += DAY;
  for (const auto& each : all) EXPECT_EQ(each->next(), LeagueAction::Open);
  waterAll();
  for (const auto& each : all) EXPECT_EQ(each->own.devotecurrent(), 200);
}

TEST_F(LeagueTest, midnightLeavesWhatWasWateredForGold) {
  // Just enough for the two waterings for gold at 10 each.
  const auto all = together({{{"gold", 20}}, {}});
  Fellow& tom = *all[0];
  for (const int way : {1, 2, 2}) tom.ask(LeagueAction::Water, {way});
  now += DAY;
  EXPECT_EQ(tom.next(), LeagueAction::Open) << "a watering would say that it has borne fruit";
  // His free watering is gone from the list, which lets him water again, while the two paid ones
  // still count towards the next fruit.
  EXPECT_EQ(tom.league.watering(), "0,0");
  EXPECT_EQ(tom.ask(LeagueAction::Water, {1}), LeagueAction::Water);
}

TEST_F(LeagueTest, whoeverHasGoneIsSeenToAndReadsThatHeWasExpelled) {
  const auto all = together({{}, {}});
  Fellow& tom = *all[0];
  EXPECT_EQ(tom.ask(LeagueAction::Open), LeagueAction::Open);
  // Tom leads and stands first, so the second entry is Ann.
  const auto ann = [](const msg::LeagueMembersResMsg& list) { return list.members(1); };
  ASSERT_EQ(ann(tom.members).isonline(), 1);
  all[1]->leave();
  // Here the name means the list that arrives when Ann goes, and hides the clock of the fixture.
  const auto now = tom.hear<msg::LeagueMembersResMsg>();
  ASSERT_TRUE(now);
  EXPECT_EQ(ann(*now).isonline(), 0);

  EXPECT_EQ(tom.ask(LeagueAction::Expel, {}, {}, ann(*now).userid()), LeagueAction::Expel);
  // She was away when she was expelled, so she learns of it from a letter when she comes back.
  Fellow back = come("ann");
  const auto letters = back.hear<msg::MailListResMsg>();
  ASSERT_TRUE(letters);
  EXPECT_EQ(letters->mail(0).title(), "离开同盟");
}

TEST_F(LeagueTest, whoeverHasGoneReadsWhichPostsAreHisNow) {
  const auto all = together({{}, {}});
  Fellow& tom = *all[0];
  EXPECT_EQ(tom.ask(LeagueAction::Open), LeagueAction::Open);
  // Read while she is still there, since the deeds below need her id.
  const int64_t ann = tom.members.members(1).userid();
  all[1]->leave();
  // Tom must first hear that she has gone. Otherwise she might still count as present when she
  // gets her posts.
  ASSERT_TRUE(tom.hear<msg::LeagueMembersResMsg>());
  EXPECT_EQ(tom.ask(LeagueAction::MakeViceLeader, {}, {}, ann), LeagueAction::MakeViceLeader);
  EXPECT_EQ(tom.ask(LeagueAction::Quit, {LEAGUE}), LeagueAction::Quit);
  Fellow back = come("ann");
  const auto letters = back.hear<msg::MailListResMsg>();
  ASSERT_TRUE(letters);
  // The latest letter comes first: she became vice leader, and then leader when Tom left.
  EXPECT_EQ(letters->mail(0).title(), "出任盟主");
  EXPECT_EQ(letters->mail(1).title(), "出任副盟主");
}

TEST_F(LeagueTest, theWheelGivesWhatItShows) {
  constexpr int SPINS = 20;
  // A spin costs 400 of one's contribution. 8399 pays for 20 and leaves 399, one short of another.
  const auto all = together({{}, {}}, SPINS * 400 + 399);
  Fellow& ann = *all[1];
  // One entry for each slot of the wheel in its order. Coins and battle souls appear twice, as
  // slots 1 and 7 and as slots 2 and 8. It reads the gain anew after each spin.
  const auto amounts = [&] {
    const msg::PropertiesResMsg& gain = ann.gain;
    return std::vector{gain.coin(),  gain.battlesoul(),      gain.yuanbao(), gain.exp(),
                       gain.peach(), gain.strengthenstone(), gain.coin(),    gain.battlesoul()};
  };
  for (int spin = 1; spin <= SPINS; ++spin) {
    ASSERT_EQ(ann.ask(LeagueAction::SpinWheel), LeagueAction::SpinWheel);
    EXPECT_EQ(ann.own.devotecurrent(), (SPINS - spin) * 400 + 399);
    EXPECT_EQ(ann.gain.type(), AwardShowType::LeagueWheel);
    const int slot = ann.prize.type();
    // Slots count from 1. A slot outside 1 to 8 makes at() throw instead of reading past the end.
    EXPECT_EQ(amounts().at(slot - 1), getBundAwardNum(slot, 1)) << slot;
  }
  EXPECT_EQ(ann.ask(LeagueAction::SpinWheel), REFUSED);
}

TEST_F(LeagueTest, itsChannelReachesItsMembers) {
  const auto all = together({{}, {}});
  say(*all[0], ChatChannel::League, "同去？");
  EXPECT_EQ(heard(*all[1], ChatChannel::League)->inputmsg(), "同去？");
  now += 5 * SECOND;
  callToWater(*all[1]);
  // His own words come back to him too, and must be taken first before the call can be heard.
  EXPECT_EQ(heard(*all[0], ChatChannel::League)->inputmsg(), "同去？");
  EXPECT_EQ(heard(*all[0], ChatChannel::League)->code(), 14);
}

TEST_F(LeagueTest, aDonationCountsOnceWhateverStopsTheServer) {
  together({{}, {{"coin", 1000}}}).clear();
  // The other server works on the same folder, so this one must have ended.
  server.reset();
  {
    const SmallServer mortal(folder);
    Fellow ann({.loginPort = mortal.loginPort()}, "playerann");
    EXPECT_EQ(ann.ask(LeagueAction::Donate, {1}), LeagueAction::Donate);
    // The server stops right after the answer, without its ordinary end. What it has answered must
    // still be there for the next one, and be counted once: 100 and 10, neither nothing nor
    // double.
    mortal.crash();
  }
  open();
  Fellow ann = come("ann");
  EXPECT_EQ(ann.ask(LeagueAction::Open), LeagueAction::Open);
  EXPECT_EQ(ann.own.devotetotal(), 100);
  EXPECT_EQ(ann.league.exp(), 10);
}

// ---- Among lords

TEST_F(LeagueTest, lordsFoundThemAlsoInAWorldThatWasThereBefore) {
  settle({{"tom", {{"level", 25}}}}, 40);
  server.reset();
  // Without this file the world looks like one from before there were leagues, and the next start
  // has to fill it with them.
  std::filesystem::remove(folder / "shared/leagues.json");
  open();
  Fellow tom = come("tom");
  EXPECT_EQ(tom.ask(LeagueAction::Open), LeagueAction::Open);
  EXPECT_EQ(tom.all.list_size(), 16);
  for (const msg::LeagueSingle& league : tom.all.list()) EXPECT_GT(league.membernum(), 0) << league.name();
}

TEST_F(LeagueTest, lordsHaveTheirLeagues) {
  settle({{"tom", {{"level", 17}, {"exp", 0}}}}, 400);
  Fellow tom = come("tom");
  EXPECT_EQ(tom.ask(LeagueAction::Open), LeagueAction::Open);
  ASSERT_EQ(tom.all.list_size(), 16);
  for (int place = 0; place < 16; ++place) {
    // Two leagues share each level: places 0 and 1 have level 8, places 14 and 15 have level 1.
    EXPECT_EQ(tom.all.list(place).level(), 8 - place / 2);
    EXPECT_THAT(tom.all.list(place).membernum(), testing::AllOf(testing::Ge(17), testing::Le(19)));
  }
  EXPECT_EQ(tom.ask(LeagueAction::Apply, {tom.all.list(0).leagueid()}), LeagueAction::ConditionNotMet);
  // A league without a condition that does not take people in by itself, so that Tom has to wait
  // until a lord accepts him.
  const auto asking = std::ranges::find_if(table<LordLeagueInfo>(), [](const LordLeagueInfo& league) {
    return !league.condition && !league.autoJoin;
  });
  EXPECT_EQ(tom.ask(LeagueAction::Apply, {asking->id}), LeagueAction::Apply);
  now += MINUTE;
  EXPECT_EQ(tom.next(), LeagueAction::Accept);
  EXPECT_EQ(tom.next(), LeagueAction::Joined);
  const auto donors = std::ranges::count(tom.league.devotemembers(), '|');
  EXPECT_NEAR(static_cast<double>(donors), 9, 5) << "half of the day is over";
  // The latest entry stands first, up to the first separator, and is a JSON array of its own.
  EXPECT_THAT(json::parse(tom.league.logs().substr(0, tom.league.logs().find('|'))),
              testing::AllOf(testing::Contains("tom"), testing::Contains(2)));
  EXPECT_EQ(tom.ask(LeagueAction::Water, {1}), LeagueAction::Water);

  callToWater(tom);
  EXPECT_EQ(heard(tom, ChatChannel::League)->code(), 14);
  now += 20 * SECOND;
  // Tom has watered already, so these three come from lords who follow his call.
  for (int helper = 0; helper < 3; ++helper) EXPECT_EQ(tom.next(), LeagueAction::Water);
}

TEST_F(LeagueTest, lordsFillTheLeagueOfWhoeverLeadsOne) {
  settle({{"tom", {{"purse", {{"coin", 100'000}}}}}, {"ann", {}}}, 400);
  Fellow tom = come("tom"), ann = come("ann");
  EXPECT_EQ(tom.ask(LeagueAction::Found, {3}, {"龙虎"}), LeagueAction::Found);
  now += MINUTE;
  EXPECT_EQ(tom.next(), LeagueAction::Apply);
  // The league does not yet take anybody in by itself, so the first lord has to wait. He is still
  // waiting after the settings change.
  EXPECT_EQ(tom.applicants.requests_size(), 1);
  EXPECT_EQ(tom.ask(LeagueAction::Settings, {1, 0, 0}, {"", ""}), LeagueAction::Settings);
  now += 5 * HOUR;
  // Members and those who wait together make up 30. Tom asks anew each time, because the lords
  // come in over a while.
  EXPECT_TRUE(soon([&] {
    tom.ask(LeagueAction::Open);
    return tom.members.members_size() + tom.applicants.requests_size() == 30;
  }));
  tom.ask(LeagueAction::Accept, {}, {}, tom.applicants.requests(0).userid());
  while (tom.members.members_size() < 30) tom.next();
  // The settings would let her in at once, so only the lack of room can keep her out.
  EXPECT_EQ(ann.ask(LeagueAction::Apply, {LEAGUE}), LeagueAction::Refused);
  EXPECT_EQ(ann.done.refusal(), LeagueRefusal::Full);
}

TEST_F(LeagueTest, preparedPlayersLeadOneOrBelongToOne) {
  const auto like = [](const char* name) {
    return json::parse(readWhole(PROJECT_ROOT "/server/prepared/" + std::string(name) + ".json").value());
  };
  settle({{"tom", like("champion")}, {"ann", like("veteran")}, {"bob", like("challenger")}}, 160);
  Fellow tom = come("tom"), ann = come("ann"), bob = come("bob");
  for (Fellow* each : {&tom, &ann, &bob}) EXPECT_EQ(each->ask(LeagueAction::Open), LeagueAction::Open);
  // The settled files carry the names of the prepared players, so he is looked up by that name and
  // not as "tom".
  EXPECT_EQ(tom.members.members(0).name(), prepared("champion").name) << "the strongest leads";
  EXPECT_GT(tom.applicants.requests_size(), 0);
  const auto& members = ann.members.members();
  const auto own = std::ranges::find(members, prepared("veteran").name, &msg::LeagueMember::name);
  ASSERT_NE(own, members.end());
  // Places 0 to 2 belong to the officers, so a plain member has at least place 3.
  EXPECT_GE(own - members.begin(), 3) << "after the officers";
  EXPECT_EQ(bob.own.leagueid(), 0);
}
