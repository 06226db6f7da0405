/*
 * Plays the parts of the day that need other players. Each pastime looks at the world and the
 * player, sends its requests, and reads from the same player what came of them. They keep nothing
 * between visits, and leave without a request where the button or the league that they need is
 * missing. The table at the end ties them to names and hours.
 */
#include <algorithm>
#include <cstdlib>

#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/VipFunc.h"
#include "proto/league.pb.h"
#include "proto/road.pb.h"
#include "proto/social.pb.h"
#include "server/arena/Ladder.h"
#include "server/escort/Escorts.h"
#include "server/escort/Mines.h"
#include "server/league/League.h"
#include "server/player/Uses.h"
#include "tools/march/Month.h"

// What he does with other players, and against them. He pays for none of it with gold.

namespace {

using namespace std::chrono_literals;

// ---- The arena: one after the other, since he has to rest in between

void fightInArena(Resident& lord) {
  if (!lord.has("btn_jinji")) return;
  lord.ask(Ask::Arena);
  // From a copy, since taking an award may change the list. Those without a rank are passed over.
  for (const LadderAward& award : std::vector(lord.player.arena.awards))
    if (award.rank) lord.ask(Ask::TakeArenaAward, {static_cast<int>(award.date)});
  const std::vector<Rung> rivals = rivalsOf(lord.world(), lord.player.id);
  if (rivals.empty()) return;
  // Only rivals whom the ladder offers come into question, and the one with the least power is
  // chosen, whatever his rank.
  const Rung& weakest =
      *std::ranges::min_element(rivals, {}, [&](const Rung& one) { return lord.world().power(*one.holder); });
  lord.fight(BattleType::Arena, {weakest.rank}, weakest.holder->id);
}

// ---- Lü Bu, with a rest in between too

void fightBoss(Resident& lord) {
  if (lord.has("btn_taofalvbu")) lord.fight(BattleType::WorldBoss, {});
}

// ---- The league

void inLeague(Resident& lord, int action, const std::vector<int>& params = {}) {
  msg::LeagueReqMsg wish;
  wish.set_action(action);
  wish.mutable_intparams()->Add(params.begin(), params.end());
  lord.send(wish);
}

void visitLeague(Resident& lord) {
  constexpr int FOR_FEW_COINS = 1, FOR_MANY = 2, RICH = 1'000'000, FREE = 1;
  if (!lord.has("btn_tongmeng")) return;
  // A reference, so that each check below sees what the request before it has changed.
  const Allegiance& own = lord.player.allegiance;
  if (!own.league) inLeague(lord, LeagueAction::QuickJoin);
  // Only if quick joining has failed does he apply, and then to each league in turn. Where that
  // doesn't make him a member at once, the visit ends here.
  if (!own.league)
    for (const League* league : leaguesByRank(lord.world()))
      inLeague(lord, LeagueAction::Apply, {league->number});
  if (!own.league) return;
  inLeague(lord, LeagueAction::Donate, {lord.player.purse.coin > RICH ? FOR_MANY : FOR_FEW_COINS});
  inLeague(lord, LeagueAction::Water, {FREE});
  // Spins until a spin leaves his contribution as it was. The -1 lets the first one through; with
  // 50, 30, 10 the third spin changes nothing, 10 meets 10, and the loop ends.
  for (int before = -1; std::exchange(before, own.contribution) != own.contribution;)
    inLeague(lord, LeagueAction::SpinWheel);
}

void joinLeagueBattle(Resident& lord) {
  if (lord.player.allegiance.league) lord.ask(Ask::JoinLeagueBattle);
}

// ---- The road

void sendCart(Resident& lord) {
  constexpr int PLAIN = 1;
  const Player& player = lord.player;
  if (!lord.has("btn_yunbiao")) return;
  const auto onRoad = [&lord](int action) {
    msg::TransFoodReqMsg wish;
    wish.set_msgtype(action);
    lord.send(wish);
  };
  // He draws only while the cart is plain, and only as often as his VIP level allows for the day.
  // With 2 draws and a better cart after the first, the second isn't used. The loop relies on each
  // draw either changing the cart or being counted.
  const int free = vipOf(player).refreshVehicleNum;
  while (player.escort.cart == PLAIN && usedToday(player, VipFunc::DrawCart) < free)
    onRoad(EscortAction::DrawCart);
  // Whatever cart he has by now, a plain one too, is sent.
  onRoad(EscortAction::Start);
}

// The richest cart of somebody who isn't stronger.
void robCart(Resident& lord) {
  const Player& player = lord.player;
  if (!lord.has("btn_yunbiao")) return;
  std::vector<const Player*> owners = lord.world().everybody();
  // Strength is measured by level alone, and an equal one will do. Owners whom he would be refused
  // are sorted out before the choice, so that the visit isn't spent on one of them.
  std::erase_if(owners, [&](const Player* owner) {
    return owner->id == player.id || owner->level > player.level || refusalToRob(player, *owner);
  });
  const auto richest = std::ranges::max_element(
      owners, {}, [](const Player* owner) { return worthOf(*owner, owner->escort.cart); });
  // With nobody left max_element gives end(), and no request is sent.
  if (richest != owners.end()) lord.fight(BattleType::Escort, {}, (*richest)->id);
}

// ---- The mines: he harvests, and looks for the next hole

void dig(Resident& lord) {
  constexpr int PATIENCE = 3, RICHEST = 7;
  if (!lord.has("btn_jinkuang")) return;
  const World& world = lord.world();
  const int64_t self = lord.player.id;
  // If he still holds the hole after the harvest, the loop below doesn't run at all.
  if (const auto own = holeOf(world, self)) lord.ask(Ask::GoldMine, {MineAction::Harvest, own->level});
  // A tenth of his level, kept within bounds: level 95 gives 9 and is cut to 7, and low levels are
  // raised to the first mine above LEAGUE_MINE.
  const int level = std::clamp(lord.player.level / 10, LEAGUE_MINE + 1, RICHEST);
  for (int tries = 0; tries < PATIENCE && !holeOf(world, self); ++tries) {
    // Listed anew for each try, since the last one may have changed who holds what.
    std::vector<MinePlace> holes = allHoles(world);
    std::erase_if(holes, [=](MinePlace place) { return place.level != level; });
    // A free hole counts as level 0 and so comes before those held by anybody of a higher level;
    // otherwise the weakest holder is chosen. There has to be at least one hole of this level,
    // since the result is dereferenced.
    const MinePlace easiest = *std::ranges::min_element(holes, {}, [&](MinePlace place) {
      const Player* holder = holderOf(world, place);
      return holder ? holder->level : 0;
    });
    const Player* holder = holderOf(world, easiest);
    if (holder)
      lord.fight(BattleType::GoldMine, {level}, holder->id);
    else
      lord.ask(Ask::GoldMine, {MineAction::Occupy, level, easiest.hole});
  }
}

// ---- The tournament goes on without him

void joinTournament(Resident& lord) {
  if (lord.has("btn_biwudahui")) lord.ask(Ask::JoinTournament);
}

// ---- Friends

void meetFriends(Resident& lord) {
  constexpr size_t ENOUGH = 5;
  constexpr int NEAR = 3;
  if (!lord.has("btn_haoyou")) return;
  const auto meet = [&lord](int action, int64_t who, std::optional<int> flowers = {}) {
    msg::FriendReqMsg wish;
    wish.set_act(action);
    wish.set_fuid(who);
    if (flowers) wish.add_params(*flowers);
    lord.send(wish);
  };
  const Friends& friends = lord.player.friends;
  // From a copy, since accepting may take requests off the list.
  for (const int64_t who : std::vector(friends.requests)) meet(FriendAction::Accept, who);
  // The number of friends is read again for each candidate, so he stops asking as soon as he has
  // 5. At level 20 he asks those from 17 to 23.
  for (const Player* each : lord.world().everybody())
    if (friends.friends.size() < ENOUGH && std::abs(each->level - lord.player.level) <= NEAR &&
        lord.world().isHere(*each) && each->id != lord.player.id)
      meet(FriendAction::Add, each->id);
  if (!friends.friends.empty()) meet(FriendAction::SendFlowers, friends.friends.front(), 1);
}

}  // namespace

std::vector<Pastime> pastimesWithOthers() {
  // Within one hour the order of these rows decides: at 19:20 the arena, the boss, then robberies.
  // The names are keys of the takings, and Resident books letters and what comes by itself under
  // "boss", "tournament", "league battle", "carts" and "friends", so a new name has to be changed
  // there as well.
  return {{"arena", {8h, 19h, 19h + 20min, 19h + 40min, 20h, 20h + 20min}, fightInArena},
          {"boss", {19h, 19h + 20min, 19h + 40min}, fightBoss},
          {"carts", {19h, 19h + 31min, 20h + 2min}, sendCart},
          {"robberies", {19h, 19h + 20min, 19h + 40min}, robCart},
          {"mines", {8h, 19h}, dig},
          {"league", {19h}, visitLeague},
          {"league battle", {8h}, joinLeagueBattle},
          {"tournament", {8h, 19h}, joinTournament},
          {"friends", {19h}, meetFriends}};
}
