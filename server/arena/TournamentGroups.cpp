#include <algorithm>

#include "server/Dice.h"
#include "server/arena/Tournament.h"
#include "server/social/Friends.h"

namespace {

using Rated = std::pair<int, int64_t>;  // by power, the strongest first

constexpr int STRONGER = 8;  // of the 25 lords whom a player meets

// Lords come who are about as strong as the players: each of these in turn brings the next one from around
// him. A lord may fight in several groups.
Contestants groupOf(const std::vector<Rated>& players, const std::vector<Rated>& lords) {
  struct Around {
    size_t above, below;           // lords before the one place, and from the other on, may still come
    int stronger = 0, weaker = 0;  // lords who have come for this player
  };
  constexpr int WEAKER = TOURNAMENT_ROUNDS - STRONGER;
  std::vector<Around> places;
  Contestants group;
  for (const Rated& player : players) {
    const size_t place = std::ranges::lower_bound(lords, player) - lords.begin();
    places.push_back({place, place});
    group.push_back({.player = player.second});
  }
  std::vector<bool> comes(lords.size());
  const size_t size = std::min<size_t>(TOURNAMENT_GROUP, players.size() + lords.size());
  for (size_t turn = 0; group.size() < size; ++turn) {
    auto& [above, below, stronger, weaker] = places[turn % places.size()];
    while (above && comes[above - 1]) --above, ++stronger;
    while (below < lords.size() && comes[below]) ++below, ++weaker;
    if (!above && below == lords.size()) continue;
    const bool isStronger = below == lords.size() || (above && stronger * WEAKER < weaker * STRONGER);
    const size_t lord = isStronger ? --above : below++;
    ++(isStronger ? stronger : weaker);
    comes[lord] = true;
    group.push_back({.player = lords[lord].second});
  }
  std::ranges::shuffle(group, dice());  // or the strongest would come first
  return group;
}

}  // namespace

// Players share a group when only a few lords stand between them, and friends always do.
std::vector<Contestants> drawGroups(const World& world, const Tournament& tournament) {
  std::vector<Rated> left, lords;
  for (const Player* each : world.everybody())
    if (each->isLord || tournament.cheers.contains(each->id))
      (each->isLord ? lords : left).emplace_back(-world.power(*each), each->id);
  std::ranges::sort(left);
  std::ranges::sort(lords);
  const auto strongerThan = [&](const Rated& one) {
    return std::ranges::lower_bound(lords, one) - lords.begin();
  };
  std::vector<Contestants> groups;
  while (!left.empty()) {
    std::vector<Rated> together;
    const auto belongs = [&](const Rated& one) {
      const auto isFriend = [&](const Rated& other) {
        return isIn(world.known(one.second)->friends.friends, other.second);
      };
      return strongerThan(one) - strongerThan(together[0]) <= STRONGER ||
             std::ranges::any_of(together, isFriend);
    };
    for (auto next = left.begin(); next != left.end() && together.size() < TOURNAMENT_GROUP;
         next = std::ranges::find_if(left, belongs)) {
      together.push_back(*next);
      left.erase(next);
    }
    groups.push_back(groupOf(together, lords));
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
