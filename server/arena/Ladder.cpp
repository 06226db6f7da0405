/*
 * Keeps who stands where as one list of player ids, in which the index is the rank less 1. Ranks
 * are not stored but found by searching the list, so joining appends an id and a won challenge
 * swaps two. Rivals are picked by rank first and then looked up in the world. Lords enter through
 * a happening that is due as soon as there are lords and the ladder does not have them all.
 */
#include "server/arena/Ladder.h"

#include <algorithm>

#include "server/Happenings.h"
#include "server/Shared.h"
#include "server/player/Uses.h"

namespace {

struct Ladder {
  std::vector<int64_t> holders;  // by rank
  bool hasLords = false;
  bool hasAllLords = false;  // the weakest came to older worlds later
  bool operator==(const Ladder&) const = default;
};
KEPT(Ladder, holders, hasLords, hasAllLords)
const Shared<Ladder> ladder("ladder");

// The rank must lie between 1 and the length of the list. The holder is null if the world does not
// know the id.
Rung rungAt(const World& world, int rank) {
  return {rank, world.known(ladder.of(world).holders[static_cast<size_t>(rank - 1)])};
}

// Of a player on that rank.
std::vector<int> ranksOfRivals(int rank) {
  constexpr int SEE_EACH_OTHER = 8, NEAR = 20, RIVALS = 7;
  std::vector<int> ranks;
  // Steps grow with the distance, and the ranks come out rising: 21 sees 1, 6, 11, 14, 17, 19 and
  // 20; 9 sees 2 to 8; 5 sees 1 to 4 and 6 to 8.
  if (rank > NEAR)
    for (const int above : {20, 15, 10, 7, 4, 2, 1}) ranks.push_back(rank - above);
  else if (rank > SEE_EACH_OTHER)
    for (int above = RIVALS; above > 0; --above) ranks.push_back(rank - above);
  else
    for (int other = 1; other <= SEE_EACH_OTHER; ++other)
      if (other != rank) ranks.push_back(other);
  return ranks;
}

// Lords come all at once, and whoever is there already finds his place among them: everybody by his power.
const Happening lordsJoin(
    "lords join the ladder",
    [](const World& world) {
      const bool areWaiting =
          !ladder.of(world).hasAllLords && std::ranges::any_of(world.everybody(), &Player::isLord);
      // Time 0 has long passed, so the deed is due at once; setting hasAllLords in it stops it
      // from coming again.
      return areWaiting ? 0 : Happening::NEVER;
    },
    [](World& world) {
      Ladder& all = ladder.change(world);
      // When the first lords come, the old order is dropped and everybody is placed anew. Later
      // ones are put behind those who already have a rank.
      if (!all.hasLords) all.holders.clear();
      std::vector<std::pair<int, int64_t>> byPower;
      for (const Player* player : world.everybody())
        if ((player->isLord || hasFunction(*player, "btn_jinji")) && !rankOf(world, player->id))
          byPower.emplace_back(-world.power(*player), player->id);
      std::ranges::sort(byPower);
      all.hasLords = all.hasAllLords = true;
      for (const auto& [power, id] : byPower) all.holders.push_back(id);
    });

}  // namespace

int rankOf(const World& world, int64_t player) {
  const std::vector<int64_t>& holders = ladder.of(world).holders;
  const auto holder = std::ranges::find(holders, player);
  return holder == holders.end() ? 0 : static_cast<int>(holder - holders.begin()) + 1;
}

Rung firstRung(const World& world) { return ladder.of(world).holders.empty() ? Rung() : rungAt(world, 1); }

std::vector<Rung> rivalsOf(const World& world, int64_t player) {
  const int own = rankOf(world, player), last = static_cast<int>(ladder.of(world).holders.size());
  std::vector<Rung> rivals;
  if (!own) return rivals;
  for (const int rank : ranksOfRivals(own))
    if (rank <= last) rivals.push_back(rungAt(world, rank));
  std::erase_if(rivals, [](const Rung& rival) { return !rival.holder; });
  return rivals;
}

void joinLadder(World& world, int64_t player) {
  if (!rankOf(world, player)) ladder.change(world).holders.push_back(player);
}

// Both must be on the ladder, for a search that finds nobody gives the end of the list, which
// cannot be swapped.
void swapPlaces(World& world, int64_t one, int64_t other) {
  std::vector<int64_t>& holders = ladder.change(world).holders;
  std::iter_swap(std::ranges::find(holders, one), std::ranges::find(holders, other));
}
