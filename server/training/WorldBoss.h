#pragma once

#include <map>
#include <vector>

#include "server/Shared.h"

// Lü Bu, against whom everybody fights: players, and the lords who are near him. How he comes and what his
// room hears is in server/training/WorldBoss.cpp, how they fight him in server/training/WorldBossFights.cpp.
struct WorldBoss {
  int64_t came = 0;             // when he last did; server clock in ms, 0: never yet
  int level = 0, soldiers = 0;  // that he has left; 0: he has been driven off
  std::map<int64_t, int> harm;  // soldiers that each player has cost him
  int lordsFights = 0;          // so far
  bool isAnnounced = false;     // that he comes anew
  bool operator==(const WorldBoss&) const = default;

  int allSoldiers() const { return 100'000 * level; }
  void leaveOutUnknown(const World& world) {
    std::erase_if(harm, [&](const auto& each) { return !world.known(each.first); });
  }
};
KEPT(WorldBoss, came, level, soldiers, harm, lordsFights, isAnnounced)
inline const Shared<WorldBoss> worldBoss("world-boss");

bool mayFightBoss(const Player& player);  // as far as the campaign lets him

struct BossFighter {
  const Player* player;
  int harm;
};
std::vector<BossFighter> bossRanking(const World& world);  // whoever has done most comes first

inline constexpr int BOSS_ATTEMPTS = 3;  // each time that he comes

AgainstBoss& againstBoss(Session& session);  // as the player stands since the boss came
int bossAttemptsLeft(const AgainstBoss& own);

void tellBossRoom(World& world);      // after every blow
void tellAllOfBoss(World& world);     // when he comes and goes
void writeBossLetters(World& world);  // when he goes, to all who have fought
