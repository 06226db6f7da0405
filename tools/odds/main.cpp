/*
 * Holds what the questions have in common: their list, the lords and diligent players they ask
 * about, and the measure of two armies. Each Odds enters itself in the list when it is
 * constructed, and main() answers the one whose word it is given or else prints them all.
 */
#include <algorithm>
#include <cstdio>

#include "engine/platform/Files.h"
#include "proto/Battle.h"
#include "server/Lords.h"
#include "server/battle/Armies.h"
#include "tools/march/March.h"
#include "tools/odds/Odds.h"

namespace {

std::vector<const Odds*>& questions() {
  // Made at the first call, so it is there whichever file's question is constructed first.
  static std::vector<const Odds*> all;
  return all;
}

}  // namespace

Odds::Odds(std::string word, std::string about, std::function<void()> answer)
    : word(std::move(word)), about(std::move(about)), answer(std::move(answer)) {
  // Keeps the address, so a question has to stay where it was constructed; as a global constant it
  // does.
  questions().push_back(this);
}

// The army is made from the member, not from who, which is empty by then; for this, player has to
// be declared before army.
Contender::Contender(Player who) : player(std::move(who)), army(armyOf(player)) {}

const std::vector<Contender>& allLords() {
  constexpr int ALL = 1000;
  // Built once and then kept, since callers hold references and pointers into it.
  static const std::vector<Contender> contenders = [] {
    std::vector<Contender> ready;
    for (Player& lord : lords(ALL)) ready.emplace_back(std::move(lord));
    return ready;
  }();
  return contenders;
}

const std::vector<Contender>& diligentPlayers() {
  constexpr int LAST_MAP = 328;
  static const std::vector<Contender> players = [] {
    std::vector<Contender> all;
    for (const uint32_t luck : {301, 302, 303, 304})
      march({.lastMap = LAST_MAP, .luck = luck, .onLevel = [&](const Lord& lord) {
               all.emplace_back(lord.player);
             }});
    return all;
  }();
  return players;
}

// Fights with the seeds 0 to fights - 1, so fights must be above 0.
double winsOf(const Contender& one, const Contender& other, int fights) {
  int wins = 0;
  for (int number = 0; number < fights; ++number)
    wins += fight(BattleType::Arena, one.army, other.army, static_cast<uint32_t>(number)).winner == 1;
  return 1.0 * wins / fights;
}

int main(int argc, char** argv) try {
  readFilesFrom({"build/art", "assets"});
  for (const Odds* each : questions())
    if (argc == 2 && each->word == argv[1]) {
      each->answer();
      return 0;
    }
  std::puts("tools/player-odds WORD tells");
  for (const Odds* each : questions()) std::printf("  %-12s%s\n", each->word.c_str(), each->about.c_str());
  return 1;
} catch (const std::exception& fault) {
  std::puts(fault.what());
  return 1;
}
