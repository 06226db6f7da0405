#include <algorithm>
#include <span>

#include "server/Dice.h"
#include "server/Tournament.h"

namespace {

using Rated = std::pair<int, int64_t>;  // by power, the strongest first

constexpr int STRONGER = 8;  // of the 25 lords whom a player meets

// Lords come who are about as strong as the players. One of them may fight in several groups.
Contestants groupOf(std::span<const Rated> players, std::span<const Rated> lords) {
  const auto stronger = std::ranges::lower_bound(lords, players[players.size() / 2]) - lords.begin();
  const size_t free = std::min(lords.size(), TOURNAMENT_GROUP - players.size());
  const size_t first = std::min<size_t>(std::max<long>(stronger - STRONGER, 0), lords.size() - free);
  Contestants group;
  for (const auto& some : {players, lords.subspan(first, free)})
    for (const auto& [power, id] : some) group.push_back({.player = id});
  std::ranges::shuffle(group, dice());  // or the strongest would come first
  return group;
}

}  // namespace

// Players share a group when only a few lords stand between them.
std::vector<Contestants> drawGroups(const World& world, const Tournament& tournament) {
  if (tournament.cheers.empty()) return {};
  std::vector<Rated> players, lords;
  for (const Player* each : world.everybody())
    if (each->isLord || tournament.cheers.contains(each->id))
      (each->isLord ? lords : players).emplace_back(-world.power(*each), each->id);
  std::ranges::sort(players);
  std::ranges::sort(lords);
  const auto strongerThan = [&](const Rated& one) {
    return std::ranges::lower_bound(lords, one) - lords.begin();
  };
  std::vector<Contestants> groups;
  for (std::span<const Rated> left = players; !left.empty();) {
    const auto isFar = [&](const Rated& one) { return strongerThan(one) - strongerThan(left[0]) > STRONGER; };
    const size_t near = std::ranges::find_if(left, isFar) - left.begin();
    const size_t together = std::min<size_t>(near, TOURNAMENT_GROUP);
    groups.push_back(groupOf(left.first(together), lords));
    left = left.subspan(together);
  }
  return groups;
}

// The last one keeps his seat, and the others go around. Where there are too few, some have no rival.
std::vector<std::pair<size_t, size_t>> pairsOf(const Contestants& group, int round) {
  constexpr size_t SEATS = TOURNAMENT_GROUP - 1;
  const size_t turn = static_cast<size_t>(round);
  std::vector<std::pair<size_t, size_t>> pairs = {{SEATS, turn % SEATS}};
  for (size_t apart = 1; apart <= SEATS / 2; ++apart)
    pairs.emplace_back((turn + apart) % SEATS, (turn + SEATS - apart) % SEATS);
  std::erase_if(pairs, [&](const auto& pair) { return std::max(pair.first, pair.second) >= group.size(); });
  return pairs;
}
