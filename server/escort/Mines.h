#pragma once

#include <optional>

#include "game/escort/GoldOreInfo.h"
#include "server/World.h"
#include "server/league/League.h"

// Holes in the gold mines. Whoever holds one, be he here or away, lets it fill with coins until he harvests
// it or somebody beats him.

struct Hole {
  int64_t holder = 0;  // 0: nobody, and it has none of the next three
  int64_t since = 0;   // when he took it; server clock in ms
  int before = 0;      // coins that did not grow in his time: beaten robbers have paid them
  bool isDouble = false;
  int64_t nextLord = 0;  // when one comes for it, or to harvest it; likewise
  bool operator==(const Hole&) const = default;
};

struct MinePlace {
  int level = 0, hole = 0;  // from 1, and from 0
};

constexpr int LEAGUE_MINE = 1;   // its level
constexpr int FAMOUS_MINES = 6;  // from that level on everybody hears what lords do there

std::vector<MinePlace> allHoles(const World& world);
const Hole* holeAt(const World& world, MinePlace place);  // null: there is none
const Player* holderOf(const World& world, MinePlace place);
std::optional<MinePlace> holeOf(const World& world, int64_t player);
const League* ownerOfLeagueMine(const World& world);  // null: nobody's
const GoldOreInfo& mineOf(MinePlace place);
std::string nameOfMine(int level);
int coinsIn(const World& world, MinePlace place);

bool canTryHole(const Player& player);  // once more today

// ---- Within a deed

void takeHole(World& world, MinePlace place, int64_t player, bool isDouble);
void leaveHole(World& world, MinePlace place);
void payIntoHole(World& world, MinePlace place, int coins);
void awaitNextLord(World& world, MinePlace place);
void countHoleTried(Session& session);

void tellHoles(World& world, int level);  // to everybody who looks at them
void tellHoles(Session& session, int level);

void tellRobbed(Session& holder, const std::string& words);  // now, or when he comes
