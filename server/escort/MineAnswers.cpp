/*
 * Answers what a client asks about the gold mines: the overview, further attempts, the holes of a
 * mine, taking a free hole and harvesting one's own. Requests that need no mine are dealt with
 * first; the rest must name a mine that exists, which is then remembered in session.mine. Holes
 * belong to the world, and a player holds at most one through here, so occupy and harvest look up
 * the present holder instead of relying on what the client shows. Occupied holes are not taken
 * here but refused.
 */
#include "server/escort/Mines.h"

#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Mines.h"
#include "proto/Refusal.h"
#include "proto/VipFunc.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/player/Uses.h"

namespace {

constexpr int NOWHERE = -1;

void tellOverview(Session& session) {
  const World& world = session.world;
  std::map<int, int> holders;
  // Adds 0 or 1 for each hole, which also creates the entry of a mine that nobody digs in. The map
  // sorts by level, so each count keeps its place: two holders in the first mine and none in the
  // second give 2, 0.
  for (const MinePlace place : allHoles(world)) holders[place.level] += holderOf(world, place) != nullptr;
  std::vector<int> counts;
  for (const auto& [level, count] : holders) counts.push_back(count);
  const auto own = holeOf(world, session.player.id);
  const League* owner = ownerOfLeagueMine(world);
  session.tell(Told::GoldMine, {},
               {joined(counts), std::to_string(own ? own->level : NOWHERE), owner ? owner->name : ""});
}

// What he sees is older than what has happened to it.
void refuse(Session& session, MinePlace place, int refusal) {
  session.refuse(refusal);
  tellHoles(session, place.level);
}

void occupy(Session& session, MinePlace place, bool isDouble) {
  World& world = session.world;
  const Player& player = session.player;
  if (!holeAt(world, place)) return session.refuse();
  if (holeOf(world, player.id)) return refuse(session, place, Refusal::HoldsAnotherMine);
  if (holderOf(world, place)) return refuse(session, place, Refusal::MineOccupied);
  // Gold comes last: whoever has no attempt left is refused before pay is reached, and after it
  // nothing can refuse any more.
  if (!canTryHole(player) || (isDouble && !pay(session, {.gold = PRICE_OF_DOUBLE_YIELD})))
    return session.refuse();
  countHoleTried(session);
  takeHole(world, place, player.id, isDouble);
  // Lords who take holes in the lesser mines are not announced.
  if (!player.isLord || place.level >= FAMOUS_MINES)
    announce(world, ChatText::TookMine, {player, Piece::text(nameOfMine(place.level))});
}

// The league that holds its mine has more of every mine.
int withBonus(const Session& session, int coins) {
  const League* owner = ownerOfLeagueMine(session.world);
  // The test for no owner is needed: a player without a league would otherwise match a mine
  // without one, null against null, and get the bonus.
  if (!owner || owner != leagueOf(session.world, session.player)) return coins;
  return coins + shareOfHole(coins, table<GoldOreInfo>().find(LEAGUE_MINE)->buff);
}

void harvest(Session& session, int level) {
  const auto own = holeOf(session.world, session.player.id);
  // The level he names must be that of his own hole; he may have been driven out since he last
  // looked.
  if (!own || own->level != level) return refuse(session, {level}, Refusal::MineHarvested);
  // Reckoned before leaveHole, while the hole is still his. An empty hole may be left too, but
  // then no award is shown.
  const int coins = withBonus(session, coinsIn(session.world, *own));
  give(session, {.purse = {.coin = coins}}, coins ? AwardShowType::Panel : AwardShowType::None);
  leaveHole(session.world, *own);
}

const AnswersAsk goldMine(Ask::GoldMine, [](Session& session, const msg::IntReqMsg& ask) {
  const int level = numberOf(ask, 1);
  switch (numberOf(ask, 0)) {
    case MineAction::Overview:
      session.mine = 0;
      return tellOverview(session);
    case MineAction::BuyAttempt:
      if (!buy(session, VipFunc::BuyGoldMine, MINE_ATTEMPTS_FOR_SALE)) session.refuse();
      return;
  }
  // Tests that the mine exists; occupy tests the hole itself.
  if (!holeAt(session.world, {level})) return session.refuse();
  session.mine = level;
  switch (numberOf(ask, 0)) {
    case MineAction::Holes:
      return tellHoles(session, level);
    case MineAction::Occupy:
      return occupy(session, {level, numberOf(ask, 2)}, numberOf(ask, 3) == 1);
    case MineAction::Harvest:
      return harvest(session, level);
  }
  session.refuse();
});

}  // namespace
