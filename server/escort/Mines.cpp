/*
 * Keeps who holds which hole of the gold mines, since when, and when the next lord comes for it.
 * The holes lie in one shared store by level; they are looked up through holeAt and altered one at
 * a time through change. takeHole and leaveHole take the same three steps: overwrite the hole,
 * draw the next lord's time for what is now in it, then send the level's list to those who look at
 * it. The digging happening makes the holes and fits their number to the table.
 */
#include "server/escort/Mines.h"

#include <algorithm>
#include <utility>

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/Mines.h"
#include "proto/VipFunc.h"
#include "proto/road.pb.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/Shared.h"
#include "server/Welcome.h"
#include "server/league/League.h"
#include "server/player/Uses.h"

KEPT(Hole, holder, since, before, isDouble, nextLord)

namespace {

struct Mines {
  std::map<int, std::vector<Hole>> levels;
  bool operator==(const Mines&) const = default;
};
KEPT(Mines, levels)
const Shared<Mines> mines("mines");

// For a level or hole that does not exist, at throws; a negative hole becomes a huge index and
// throws as well. Whoever is not sure of the place asks holeAt first.
Hole& change(World& world, MinePlace place) {
  return mines.change(world).levels.at(place.level).at(static_cast<size_t>(place.hole));
}

// The yield is at least 1, so a row without coins cannot divide by zero. What is missing is
// rounded up to whole yields: with room for 1000, 100 paid in and 30 a time, 900 are missing, (900
// + 29) / 30 = 30 yields. A hole that was paid full is full at since itself.
int64_t fullAt(const Hole& hole, const GoldOreInfo& mine) {
  const int yield = std::max(1, mine.coinPerTime * (hole.isDouble ? 2 : 1));
  return hole.since + (mine.maxCoin - hole.before + yield - 1) / yield * MINE_YIELDS_EVERY;
}

// A free one lies open for half an hour to two hours. Whoever holds one is attacked about every eight hours.
// A lord who does comes himself when it is full.
int64_t drawNextLord(const World& world, const Hole& hole, const GoldOreInfo& mine) {
  const Player* holder = world.known(hole.holder);
  if (!holder) return wallClock() + MINUTE * (30 + roll(91));
  // One hour up to just under fifteen, which makes eight on average.
  const int64_t attack = wallClock() + MINUTE * (60 + roll(14 * 60));
  return holder->isLord ? std::min(attack, fullAt(hole, mine)) : attack;
}

// The sizes have to be equal, not just large enough, so that a smaller count in the table also
// sets off the digging.
bool isDug(const World& world, const GoldOreInfo& mine) {
  const auto level = mines.of(world).levels.find(mine.level);
  return level != mines.of(world).levels.end() && level->second.size() == static_cast<size_t>(mine.count);
}

// Also when the table has changed.
const Happening digging(
    "mines are dug",
    [](const World& world) {
      const bool isDone =
          std::ranges::all_of(table<GoldOreInfo>(), [&](const auto& mine) { return isDug(world, mine); });
      return isDone ? Happening::NEVER : 0;
    },
    [](World& world) {
      for (const GoldOreInfo& mine : table<GoldOreInfo>()) {
        std::vector<Hole>& holes = mines.change(world).levels[mine.level];
        // Holes that stay keep their holder and coins; when the count shrinks, the last ones
        // vanish together with whoever holds them.
        holes.resize(static_cast<size_t>(mine.count));
        // New holes have nextLord 0 and get their first time here. The others keep theirs, or a
        // change of the table would put off lords who are on their way.
        for (Hole& hole : holes)
          if (!hole.nextLord) hole.nextLord = drawNextLord(world, hole, mine);
      }
    });

int triesOf(const Player& player) {
  return vipOf(player).goldMineTimes + usedToday(player, VipFunc::BuyGoldMine);
}

msg::GoldMineResMsg told(const World& world, MinePlace place) {
  constexpr int TIMES_AN_HOUR = 12;
  const Player* holder = holderOf(world, place);
  const League* league = holder ? leagueOf(world, *holder) : nullptr;
  msg::GoldMineResMsg told;
  told.set_name(holder ? holder->name : "");
  told.set_leaguename(league ? league->name : "");
  told.set_userid(holder ? holder->id : 0);
  told.set_begintime(0);
  // Past this point the hole surely exists, since holderOf found somebody in it; hence holeAt is
  // dereferenced without a test.
  if (!holder) return told;
  const GoldOreInfo& mine = mineOf(place);
  const Hole& hole = *holeAt(world, place);
  const int coins = coinsIn(world, place);
  told.set_begintime(hole.since);
  told.set_power(world.power(*holder));
  told.set_isdouble(hole.isDouble);
  told.set_accumulategold(hole.before);
  // Coins per hour: 10 a time make 120, and 240 in a double hole.
  told.set_gold(mine.coinPerTime * TIMES_AN_HOUR * (hole.isDouble ? 2 : 1));
  // Both shares are taken from what lies in the hole at this moment, so a list that was sent
  // earlier shows smaller ones while it fills.
  told.set_win(shareOfHole(coins, mine.winRate));
  told.set_lose(shareOfHole(coins, mine.loseRate));
  return told;
}

msg::GoldMineListResMsg holesOf(const World& world, int level) {
  msg::GoldMineListResMsg list;
  list.set_level(level);
  for (const MinePlace place : allHoles(world))
    if (place.level == level) *list.add_goldmine() = told(world, place);
  return list;
}

}  // namespace

std::vector<MinePlace> allHoles(const World& world) {
  std::vector<MinePlace> places;
  for (const auto& [level, holes] : mines.of(world).levels)
    for (int i = 0; i < static_cast<int>(holes.size()); ++i) places.push_back({level, i});
  return places;
}

// The pointer leads into the store. Do not keep it over a digging, whose resize may move the
// holes.
const Hole* holeAt(const World& world, MinePlace place) {
  const auto level = mines.of(world).levels.find(place.level);
  const bool isThere = level != mines.of(world).levels.end() && place.hole >= 0 &&
                       place.hole < static_cast<int>(level->second.size());
  return isThere ? &level->second[static_cast<size_t>(place.hole)] : nullptr;
}

const Player* holderOf(const World& world, MinePlace place) {
  const Hole* hole = holeAt(world, place);
  return hole ? world.known(hole->holder) : nullptr;
}

std::optional<MinePlace> holeOf(const World& world, int64_t player) {
  if (!world.known(player)) return {};  // 0 would be that of nobody
  // Goes through the levels upwards and ends with the first hole that bears his id.
  for (const auto& [level, holes] : mines.of(world).levels)
    if (const auto own = std::ranges::find(holes, player, &Hole::holder); own != holes.end())
      return MinePlace{level, static_cast<int>(own - holes.begin())};
  return {};
}

const League* ownerOfLeagueMine(const World& world) {
  const Player* holder = holderOf(world, {LEAGUE_MINE, 0});
  return holder ? leagueOf(world, *holder) : nullptr;
}

// The level must have a row in the table; there is no test for a missing one.
const GoldOreInfo& mineOf(MinePlace place) { return *table<GoldOreInfo>().find(place.level); }

// The two richest ones bear the same name.
std::string nameOfMine(int level) {
  constexpr int MOST = 5;
  // Level 2 is called 1, level 6 is called 5, and level 7 would be 6 but is held at 5.
  return level == LEAGUE_MINE ? "同盟金矿" : std::to_string(std::min(level - 1, MOST)) + "级金矿";
}

int coinsIn(const World& world, MinePlace place) {
  // The place must exist. A free hole gives 0 whatever its other fields say.
  const Hole& hole = *holeAt(world, place);
  const GoldOreInfo& mine = mineOf(place);
  if (!hole.holder) return 0;
  return coinsInHole(wallClock() - hole.since, mine.coinPerTime, hole.isDouble, hole.before, mine.maxCoin);
}

// Lords need no tries.
bool canTryHole(const Player& player) {
  return player.isLord || usedToday(player, VipFunc::GoldMine) < triesOf(player);
}

void countHoleTried(Session& session) {
  if (!session.player.isLord) use(session, VipFunc::GoldMine, triesOf(session.player));
}

void takeHole(World& world, MinePlace place, int64_t player, bool isDouble) {
  Hole& hole = change(world, place);
  // Assigning a whole new Hole also clears the coins paid in before and the old nextLord. The next
  // lord is drawn after this because the draw depends on who holds the hole now.
  hole = {.holder = player, .since = wallClock(), .isDouble = isDouble};
  awaitNextLord(world, place);
  tellHoles(world, place.level);
}

void leaveHole(World& world, MinePlace place) {
  change(world, place) = {};
  awaitNextLord(world, place);
  tellHoles(world, place.level);
}

void payIntoHole(World& world, MinePlace place, int coins) {
  Hole& hole = change(world, place);
  // Capped at what the mine can hold: 900 paid in and 300 more make 1000 where that is the most.
  // fullAt counts on this, as its missing amount would otherwise be negative.
  hole.before = std::min(hole.before + coins, mineOf(place).maxCoin);
  tellHoles(world, place.level);
}

void awaitNextLord(World& world, MinePlace place) {
  Hole& hole = change(world, place);
  hole.nextLord = drawNextLord(world, hole, mineOf(place));
}

void tellHoles(Session& session, int level) {
  if (session.isHeard()) session.send(holesOf(session.world, level));  // how strong they are takes a while
}

void tellHoles(World& world, int level) {
  std::vector<Session*> lookers = world.everybodyHere();
  std::erase_if(lookers, [level](const Session* each) { return each->mine != level; });
  // Leaves before the list is built, because that works out the power of each holder on the level.
  // With lookers it is built once and shared.
  if (lookers.empty()) return;
  const msg::GoldMineListResMsg list = holesOf(world, level);
  for (Session* each : lookers) each->send(list);
}

void tellRobbed(Session& holder, const std::string& words) {
  // Put down first and sent from there, so a holder who is away finds the words later and one who
  // is here gets them by the same way.
  holder.player.mines.robberies.push_back(words);
  if (holder.isHeard()) tellMineRobberies(holder);
}

void tellMineRobberies(Session& session) {
  // The exchange empties the list before the first message goes out, so that no robbery is told
  // twice.
  for (const std::string& words : std::exchange(session.player.mines.robberies, {}))
    session.tell(Told::GoldMineRobbed, {}, {words});
}
