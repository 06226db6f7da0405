/*
 * Checks the ladder of the arena in two ways: guests challenge rivals on a server whose files the
 * test has arranged, and the ladder's own functions run in a bare world without guests. Ranks
 * count from 1 in the order of the saved holders, and a won challenge makes the two change places.
 * The tests with guests settle their players first; whoever changes a file stops the server before
 * and opens it afterwards, so that the new start reads the change.
 */
#include <limits>
#include <map>
#include <numeric>
#include <set>

#include "proto/Battle.h"
#include "proto/Chat.h"
#include "proto/battle.pb.h"
#include "proto/contest.pb.h"
#include "proto/item.pb.h"
#include "proto/welfare.pb.h"
#include "server/Dice.h"
#include "server/arena/Ladder.h"
#include "server/battle/Armies.h"
#include "server/battle/Fight.h"
#include "server/battle/Replays.h"
#include "tests/server/Neighbours.h"
#include "tests/server/OwnWorld.h"
#include "tests/server/Prepared.h"
#include "tests/subjects/SmallServer.h"

namespace {

constexpr auto STRONG = "champion", OTHER = "veteran";  // both are in server/prepared/

// Few lords and some prepared players on a ladder whose order the test decides.
class ArenaTest : public Neighbours {
 protected:
  using Holders = std::vector<int64_t>;

  // Leaves a running server whose files hold the named players, the given number of lords and a
  // ladder of them all. idOf, holders and line read those files, so settle has to come first.
  void settle(const std::vector<std::string>& players, int lords) {
    settings.players = folder / "prepared";
    std::filesystem::create_directories(settings.players);
    for (const std::string& name : players)
      std::filesystem::copy_file(PROJECT_ROOT "/server/prepared/" + name + ".json",
                                 settings.players / (name + ".json"));
    settings.lords = lords;
    open();
    open();  // now all of it is on disk
  }
  int64_t idOf(const std::string& name) {
    for (const auto& file : std::filesystem::directory_iterator(folder / "players")) {
      const json player = json::parse(content(file));
      if (player["name"] == prepared(name).name) return player["id"];
    }
    ADD_FAILURE() << name;
    return 0;
  }
  Holders holders() const { return json::parse(content(folder / "shared/ladder.json"))["holders"]; }
  // From the first to the last: the weakest lords, then these.
  void line(const std::vector<int64_t>& last) {
    // The ladder is changed with the server down, so that it can neither overwrite the new order
    // nor go on with the old one.
    server.reset();
    json ladder = json::parse(content(folder / "shared/ladder.json"));
    Holders all = ladder["holders"];
    // A new world saves the strongest first, so the others are turned round and the given ones put
    // behind them. Holders 7, 8 and 9 with 8 given become 9, 7, 8, and 8 has rank 3.
    std::erase_if(all, [&](int64_t id) { return std::ranges::count(last, id) > 0; });
    std::ranges::reverse(all);
    all.insert(all.end(), last.begin(), last.end());
    ladder["holders"] = all;
    ASSERT_TRUE(writeWhole(folder / "shared/ladder.json", ladder.dump()));
    open();
  }

  struct Visitor : Guest {
    Visitor(const Settings& server, const std::string& name) : Guest(server) {
      EXPECT_TRUE(arriveAgain(name, name));
    }
  };
  static void ask(Guest& guest, int what, const std::vector<int>& params = {}) {
    msg::IntReqMsg ask;
    ask.set_msgtype(what);
    ask.mutable_params()->Add(params.begin(), params.end());
    guest.send(ask);
  }
  static msg::ArenaResMsg arenaOf(Guest& guest) {
    const auto arena = guest.hear<msg::ArenaResMsg>();
    EXPECT_TRUE(arena);
    return arena ? *arena : msg::ArenaResMsg();
  }
  // The rank goes along with the id because a challenge is for the rival at the place where he was
  // seen. If he has moved since, the answer is a fresh list instead of a battle.
  static void challenge(Guest& guest, const msg::RankObject& rival) {
    msg::BattleReqMsg wish;
    wish.set_battletype(BattleType::Arena);
    wish.set_relateduid(rival.userid());
    wish.add_battleparams(rival.rank());
    guest.send(wish);
  }
  // True means that the battle was given, not that it was won. The arena message that follows the
  // battle is taken here too, so the caller's next arenaOf gets a later one.
  static bool fights(Guest& guest, const msg::RankObject& rival) {
    challenge(guest, rival);
    if (!guest.hear<msg::BattleResMsg>()) return false;
    EXPECT_GT(arenaOf(guest).cd(), 0) << "he may be back before he has reported its end";
    return true;
  }
  static int rankIn(Guest& guest, int64_t player) {
    act(guest, FriendAction::Profile, player);
    return guest.hear<msg::RolerInfoResMsg>()->rank();
  }
};

}  // namespace

TEST_F(ArenaTest, whoBeatsAHigherOneTakesHisPlaceEvenIfHeLeavesAtOnce) {
  settle({STRONG}, 40);
  EXPECT_EQ(holders().front(), idOf(STRONG)) << "a new world has all in the order of their power";
  line({idOf(STRONG)});
  Visitor player(server->settings(), STRONG);
  msg::ArenaResMsg arena = arenaOf(player);
  // Entry 0 is the player himself, 1 to 7 are his rivals from the farthest to the nearest. With 40
  // lords he is 41st, and the rivals are 20, 15, 10, 7, 4, 2 and 1 places above him, the first of
  // them at 21.
  ASSERT_EQ(arena.ranklist_size(), 1 + 7);
  EXPECT_EQ(arena.leavetimes(), 5);
  const int last = arena.ranklist(0).rank();
  const msg::RankObject rival = arena.ranklist(1);
  EXPECT_EQ(rival.rank(), last - 20);
  ASSERT_TRUE(fights(player, rival));
  ask(player, Ask::EndBattle, {BattleType::Arena, static_cast<int>(rival.userid())});
  arena = arenaOf(player);
  EXPECT_TRUE(player.hear<msg::BattleOverResMsg>());
  EXPECT_EQ(arena.ranklist(0).rank(), rival.rank());
  EXPECT_EQ(arena.leavetimes(), 4);
  EXPECT_EQ(arena.cd(), now + 5 * MINUTE);
  ASSERT_GT(arena.logs_size(), 0);
  const msg::ArenaLogResMsg log = *arena.logs().rbegin();
  EXPECT_EQ(log.type(), 1);
  EXPECT_EQ(log.result(), 1);
  EXPECT_EQ(log.rankchange(), 20);
  EXPECT_EQ(rankIn(player, rival.userid()), last);

  msg::IntReqMsg replay;
  replay.set_msgtype(Ask::BattleReport);
  replay.add_strparams(std::to_string(log.reportid()));
  player.send(replay);
  EXPECT_THAT(player.hear<msg::BatReportResMsg>()->json(), testing::HasSubstr(rival.name()));

  ask(player, Ask::ClearArenaPause);
  ASSERT_EQ(player.hear<msg::PropertiesResMsg>()->yuanbao(), -5);
  arena.set_cd(arenaOf(player).cd());
  EXPECT_EQ(arena.cd(), 0);
  const msg::RankObject next = arena.ranklist(7);
  ASSERT_TRUE(fights(player, next));
  // No end is reported for this second fight. A new connection already finds him one place higher,
  // at 20 instead of 21, so the exchange does not wait for the report.
  Visitor again(server->settings(), STRONG);
  arena = arenaOf(again);
  EXPECT_EQ(arena.ranklist(0).rank(), next.rank());
  EXPECT_EQ(arena.leavetimes(), 3);
  EXPECT_EQ(again.hear<msg::NoticeResMsg>()->list().rbegin()->content(),
            "竞技场战报：您战胜了" + next.name() + "，名次上升了1名。可在挑战记录中观战。")
      << "he has not seen it";
}

TEST_F(ArenaTest, aRivalWhoHasMovedCostsNothing) {
  settle({STRONG, OTHER}, 40);
  // Of 42 holders the veteran is 41st and the champion 42nd. The lord at 40 is therefore entry 7
  // for the first and entry 6 for the second.
  line({idOf(OTHER), idOf(STRONG)});
  Visitor one(server->settings(), OTHER), other(server->settings(), STRONG);
  const msg::ArenaResMsg seen = arenaOf(one);
  const msg::RankObject& wanted = seen.ranklist(7);  // right above him
  const msg::ArenaResMsg seenByOther = arenaOf(other);
  ASSERT_EQ(seenByOther.ranklist(6).userid(), wanted.userid());
  ASSERT_TRUE(fights(other, wanted));
  // The champion has taken place 40 by now, so this wish names a lord who is no longer there. It
  // costs none of the five attempts, and the new list has the champion right above the veteran.
  challenge(one, wanted);
  const msg::ArenaResMsg arena = arenaOf(one);
  EXPECT_EQ(arena.isrefresh(), 1);
  EXPECT_EQ(arena.leavetimes(), 5);
  EXPECT_EQ(arena.ranklist(7).name(), prepared(STRONG).name);
  EXPECT_TRUE(one.hear<msg::ErrorResMsg>());

  const msg::RankObject anybody = seenByOther.firstone();
  challenge(one, anybody);
  EXPECT_EQ(arenaOf(one).isrefresh(), 1) << "he is not one of his seven";
  challenge(other, arena.ranklist(7));
  EXPECT_TRUE(other.hear<msg::ErrorResMsg>()) << "he rests";
}

TEST_F(ArenaTest, whoIsAttackedHearsOfIt) {
  settle({STRONG, OTHER}, 40);
  line({idOf(OTHER), idOf(STRONG)});
  Visitor attacked(server->settings(), OTHER), attacker(server->settings(), STRONG);
  ASSERT_TRUE(fights(attacker, arenaOf(attacker).ranklist(7)));
  const auto log = attacked.hear<msg::ArenaLogResMsg>();
  ASSERT_TRUE(log);
  EXPECT_EQ(log->relatedname(), prepared(STRONG).name);
  // Type is 1 in the challenger's log and 2 in the log of the one attacked, while result 1 stands
  // for the challenger's victory in both.
  EXPECT_EQ(log->type(), 2);
  EXPECT_EQ(log->result(), 1);
  EXPECT_EQ(log->rankchange(), 1);
}

TEST_F(ArenaTest, everybodyHearsOfTheFirst) {
  settle({STRONG, OTHER}, 20);
  line({idOf(OTHER), idOf(STRONG)});
  server.reset();
  json ladder = json::parse(content(folder / "shared/ladder.json"));
  Holders all = ladder["holders"];
  std::swap(all[5], all.back());
  ladder["holders"] = all;
  ASSERT_TRUE(writeWhole(folder / "shared/ladder.json", ladder.dump()));
  open();
  Visitor player(server->settings(), STRONG);
  const msg::ArenaResMsg arena = arenaOf(player);
  EXPECT_EQ(arena.ranklist(0).rank(), 6);
  Visitor other(server->settings(), OTHER);
  ASSERT_TRUE(fights(player, arena.ranklist(1)));
  const auto nextOf = [](Guest& guest) {  // lords have news of their own
    for (auto line = heard(guest, ChatChannel::System); line; line = heard(guest, ChatChannel::System))
      if (line->code() == 13 || line->code() == 15) return line->code();
    return 0;
  };
  // The other guest hears 13 and then 15 without any report, the winner only after he has reported
  // the end, so the news does not give away a fight he is still watching.
  EXPECT_EQ(nextOf(other), 13);
  EXPECT_EQ(nextOf(other), 15);
  ask(player, Ask::EndBattle, {BattleType::Arena, static_cast<int>(arena.ranklist(1).userid())});
  EXPECT_EQ(nextOf(player), 13) << "when he has seen it himself";
  EXPECT_EQ(nextOf(player), 15);
}

TEST_F(ArenaTest, moreChallengesAreForSale) {
  settle({STRONG}, 40);
  server.reset();
  const auto file = folder / "players" / (std::to_string(idOf(STRONG)) + ".json");
  json has = json::parse(content(file));
  has["today"]["arenaFights"] = 5;
  ASSERT_TRUE(writeWhole(file, has.dump()));
  open();
  Visitor player(server->settings(), STRONG);
  const msg::ArenaResMsg arena = arenaOf(player);
  ASSERT_EQ(arena.leavetimes(), 0);
  challenge(player, arena.ranklist(7));
  EXPECT_TRUE(player.hear<msg::ErrorResMsg>());
  int left = 0;
  // Each purchase adds one attempt, and the price rises with the number bought: two at 10, three
  // at 20, the next at 40, together 120.
  for (const int price : {10, 10, 20, 20, 20, 40}) {
    ask(player, Ask::BuyArenaAttempt);
    EXPECT_EQ(player.hear<msg::PropertiesResMsg>()->yuanbao(), -price);
    EXPECT_EQ(arenaOf(player).leavetimes(), ++left);
  }
}

TEST_F(ArenaTest, theRankingEndsWithThePlayerHimself) {
  constexpr int RANKING = 44;  // a button
  settle({"traveller"}, 120);
  const auto file = folder / "players" / (std::to_string(idOf("traveller")) + ".json");
  server.reset();
  json traveller = json::parse(content(file));
  traveller["functions"].push_back(RANKING);
  ASSERT_TRUE(writeWhole(file, traveller.dump()));
  open();
  Visitor player(server->settings(), "traveller");
  ask(player, Ask::Ranking);
  const auto list = player.hear<msg::RankingListResMsg>();
  ASSERT_EQ(list->list_size(), 101);
  EXPECT_EQ(list->list(99).rank(), 100);
  EXPECT_EQ(list->list(100).rank(), 121);
  EXPECT_EQ(list->list(100).name(), prepared("traveller").name);
}

// ---- Eight o'clock

TEST_F(ArenaTest, theEveningPaysOnceByRank) {
  now = 1'766'534'400'000 + 20 * HOUR - SECOND;  // 24 December 2025
  settle({OTHER}, 0);
  const int64_t id = idOf(OTHER);
  server.reset();
  Holders twelve(12);
  std::iota(twelve.begin(), twelve.end(), 1);
  twelve.back() = id;
  ASSERT_TRUE(writeWhole(folder / "shared/ladder.json", json{{"holders", twelve}}.dump()));
  open();
  Visitor player(server->settings(), OTHER);
  const msg::ArenaResMsg arena = arenaOf(player);
  EXPECT_EQ(arena.coin(), "100000");
  EXPECT_EQ(arena.prestige(), "500");
  now += SECOND;
  const auto awards = player.hear<msg::LatelyAwardsMsg>();
  ASSERT_TRUE(awards);
  EXPECT_EQ(awards->awards(0).rank(), 12);
  EXPECT_EQ(awards->awards(0).date(), 20251224);
  ask(player, Ask::TakeArenaAward, {20251224});
  const auto gain = player.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(gain->type(), AwardShowType::Panel);
  EXPECT_EQ(gain->coin(), 100'000);
  EXPECT_EQ(gain->prestige(), 500);
  EXPECT_EQ(gain->yuanbao(), 30);
  // An award that has been taken stays in the list with rank 0, and asking for it a second time is
  // refused.
  EXPECT_EQ(player.hear<msg::LatelyAwardsMsg>()->awards(0).rank(), 0);
  ask(player, Ask::TakeArenaAward, {20251224});
  EXPECT_TRUE(player.hear<msg::ErrorResMsg>());
}

TEST_F(ArenaTest, eveningsWithoutAServerAreMadeUpFor) {
  settle({STRONG}, 0);
  {
    Visitor player(server->settings(), STRONG);
    EXPECT_EQ(arenaOf(player).latelyawards().awards_size(), 0);
  }
  server.reset();
  now += 3 * DAY;
  open();
  Visitor player(server->settings(), STRONG);
  const msg::LatelyAwardsMsg awards = arenaOf(player).latelyawards();
  ASSERT_EQ(awards.awards_size(), 3);
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(awards.awards(i).date(), 20270117 - i);
    EXPECT_EQ(awards.awards(i).rank(), 1);
  }
  // This is not the latest evening but the one before. Its award costs 10 yuanbao, charged in a
  // message of its own ahead of the gain.
  ask(player, Ask::TakeArenaAward, {20270116});
  EXPECT_EQ(player.hear<msg::PropertiesResMsg>()->yuanbao(), -10);
  EXPECT_EQ(player.hear<msg::PropertiesResMsg>()->type(), AwardShowType::Panel);
  server.reset();
  now += 9 * DAY;
  open();
  Visitor later(server->settings(), STRONG);
  // Twelve evenings have passed by now and one award was taken, but the list stops at seven.
  EXPECT_EQ(arenaOf(later).latelyawards().awards_size(), 7);
}

// ---- Whatever stops the server

TEST_F(ArenaTest, eachRankHasOneHolder) {
  driveWallClock(nullptr);
  settle({STRONG}, 60);
  line({idOf(STRONG)});
  const size_t all = holders().size();
  server.reset();
  // With 61 holders he starts last. Entry 5 is four places above him, so the four lives take him
  // to 57, 53, 49 and 45, and each start must find the place won before the crash.
  size_t rank = all;
  for (int life = 0; life < 4; ++life) {
    const SmallServer mortal(folder);
    Guest player(Settings{.loginPort = mortal.loginPort()});
    ASSERT_TRUE(player.arriveAgain(STRONG, STRONG));
    const msg::ArenaResMsg arena = arenaOf(player);
    EXPECT_EQ(arena.ranklist(0).rank(), rank);
    if (arena.cd()) ask(player, Ask::ClearArenaPause);
    const msg::RankObject& rival = arena.ranklist(5);
    ASSERT_TRUE(fights(player, rival));
    rank = static_cast<size_t>(rival.rank());
    // The crash comes before the end of the fight is reported, when the exchange has to be kept
    // already. Half an exchange would leave one holder twice on the ladder and another missing.
    mortal.crash();
  }
  open();
  const Holders after = holders();
  EXPECT_EQ(std::set(after.begin(), after.end()).size(), all);
  EXPECT_EQ(after.at(rank - 1), idOf(STRONG));
}

// ---- A world of its own

namespace {

using LadderTest = OwnWorld;

}  // namespace

TEST_F(LadderTest, everybodySeesSevenRivals) {
  constexpr int ALL = 50;
  for (int id = 1; id <= ALL; ++id) world->settle({.id = id, .name = std::to_string(id), .sex = "m"});
  // They join in the order of their ids, so id and rank are the same number and a rank can be
  // handed to rivalsOf as an id.
  world->act("test", [this] {
    for (int id = 1; id <= ALL; ++id) joinLadder(*world, id);
  });
  // Up to rank 20 the rivals are the seven right above, or at the very top the first eight without
  // himself. From 21 on they spread: 21 less 20, 15, 10, 7, 4, 2 and 1.
  const std::map<int, std::vector<int>> cases = {
      {1, {2, 3, 4, 5, 6, 7, 8}},       {8, {1, 2, 3, 4, 5, 6, 7}},
      {9, {2, 3, 4, 5, 6, 7, 8}},       {20, {13, 14, 15, 16, 17, 18, 19}},
      {21, {1, 6, 11, 14, 17, 19, 20}}, {50, {30, 35, 40, 43, 46, 48, 49}}};
  for (const auto& [rank, expected] : cases) {
    std::vector<int> ranks;
    for (const Rung& rival : rivalsOf(*world, rank)) ranks.push_back(rival.rank);
    EXPECT_EQ(ranks, expected) << rank;
  }
}

// Whoever has done what the tutorial says is as strong as lords of level 8 when it leads him here.
TEST_F(LadderTest, aNewcomerBeatsTheWeakestWhomHeSees) {
  constexpr int64_t NEWCOMER = 10001;
  constexpr int ALL_LORDS = 400, LEVEL = 8, DAYS = 3, FIGHTS = 20;
  settleLords(ALL_LORDS);
  const std::vector<Player> all = lords(ALL_LORDS);
  // The newcomer is a copy of a lord of level 8 as he is at the start, while the lords on the
  // ladder go on for 72 hours before he joins.
  Player newcomer = *std::ranges::find(all, LEVEL, &Player::level);
  newcomer.id = NEWCOMER;
  newcomer.isLord = false;
  Army army = armyOf(newcomer);
  army.vigour = 1.1;
  dice().seed(7);
  Course course(*world);
  course.goOn();
  for (int hour = 0; hour < DAYS * 24; ++hour) {
    now += HOUR;
    course.goOn();
  }
  world->settle(std::move(newcomer));
  world->act("test", [this] { joinLadder(*world, NEWCOMER); });
  int weakest = std::numeric_limits<int>::max(), wins = 0;
  Army rival;
  // Of the rivals shown to him the one with the least power is the opponent. Each of the 20 fights
  // has its own number, and 18 must be won.
  for (const Rung& rung : rivalsOf(*world, NEWCOMER))
    if (const int power = world->power(*rung.holder); power < weakest) {
      weakest = power;
      rival = armyOf(*rung.holder);
    }
  for (uint32_t number = 1; number <= FIGHTS; ++number)
    wins += fight(BattleType::Arena, army, rival, number).winner == 1;
  EXPECT_GE(wins, FIGHTS * 9 / 10) << powerOf(army) << " against " << weakest;
}

TEST_F(LadderTest, lordsWhoComeToAnOlderWorldStandBehindAllOthers) {
  constexpr int LORDS = 20, WEAK = 1003, STRONG_LORD = 1020;
  settleLords(LORDS);
  // Two of the twenty are on the ladder already, a weak one in front of the strongest. They keep
  // ranks 1 and 2; the other eighteen follow, from 1019 at 3 down to 1001 at 20.
  world->shared.at("ladder")->read(R"({"hasLords": true, "holders": [1003, 1020]})");
  world->shared.at("progress")->read(json{{"time", now}, {"deed", now}}.dump());  // before anybody fights
  Course course(*world);
  course.goOn();
  EXPECT_EQ(rankOf(*world, WEAK), 1);
  EXPECT_EQ(rankOf(*world, STRONG_LORD), 2);
  EXPECT_EQ(rankOf(*world, STRONG_LORD - 1), 3);
  EXPECT_EQ(rankOf(*world, 1001), LORDS);
}

TEST_F(LadderTest, lordsAttackWhoeverStandsAmongThemAndAllOfItIsSeenAgain) {
  constexpr int64_t PLAYER = 10001;
  constexpr int LORDS = 100;
  // This world drops the log tasks it is given, so the replays have to reach the files by its end
  // at the latest, where the second world looks for them.
  world = std::make_unique<World>(settings, [](WriteAheadLog::Task) {});
  settleLords(LORDS);
  Player player = lords(LORDS)[LORDS / 2];
  player.id = PLAYER;
  player.name = "关羽";
  player.isLord = false;
  player.functions = {36};
  world->settle(std::move(player));
  dice().seed(7);
  Course course(*world);
  course.goOn();
  std::set<int> attacks;
  for (int hour = 0; hour < 7 * 24; ++hour) {
    now += HOUR;
    course.goOn();
    // Only the fights of the hour just played are added, and each report number counts once.
    // Twelve to 32 in a week are about two to five a day.
    for (const LadderFight& fight : world->known(PLAYER)->arena.fights)
      if (fight.time > now - HOUR) attacks.insert(fight.report);
  }
  EXPECT_THAT(attacks.size(), testing::AllOf(testing::Ge(12u), testing::Le(32u)));
  world.reset();  // which writes what is left
  world = std::make_unique<World>(settings, [](WriteAheadLog::Task) {});
  for (const int report : attacks)
    EXPECT_THAT(replay(*world, report).value_or(""), testing::HasSubstr("关羽"));
}
