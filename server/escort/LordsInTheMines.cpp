#include <algorithm>
#include <array>
#include <cstdlib>

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/Mines.h"
#include "proto/battle.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/escort/Mines.h"

namespace {

// Each in the mines for his like, and the strongest that have a league in that of the leagues.
bool digsOn(const Player& lord, int level) {
  constexpr int STRONG = 70, NEAR = 6;
  return lord.isLord && (level == LEAGUE_MINE ? lord.level > STRONG && lord.allegiance.league
                                              : std::abs(lord.level - 10 * level) <= NEAR);
}

bool isDue(const World& world, MinePlace place) { return holeAt(world, place)->nextLord <= wallClock(); }

int64_t next(const World& world) {
  int64_t time = Happening::NEVER;
  for (const MinePlace place : allHoles(world)) time = std::min(time, holeAt(world, place)->nextLord);
  return time;
}

void ask(Session& lord, const std::vector<int>& params) {
  msg::IntReqMsg ask;
  ask.set_msgtype(Ask::GoldMine);
  ask.mutable_params()->Add(params.begin(), params.end());
  answer(lord, ask);
}

void rob(Session& lord, MinePlace place, int64_t holder, bool isDouble) {
  msg::BattleReqMsg wish;
  wish.set_battletype(BattleType::GoldMine);
  wish.set_relateduid(holder);
  wish.add_battleparams(place.level);
  wish.add_battleparams(isDouble);
  answer(lord, wish);
}

// One of those who have no hole: about as strong as whom he wants to drive out, and here, if there is one. A
// free hole goes to a strong one, or now and then to a weak one, for players who dare to come from below.
const Player* lordFor(const World& world, MinePlace place) {
  constexpr int NEAR = 5;
  const Player* holder = holderOf(world, place);
  std::vector<const Player*> lords = world.everybody();
  std::erase_if(lords,
                [&](const Player* lord) { return !digsOn(*lord, place.level) || holeOf(world, lord->id); });
  const auto prefer = [&lords](const auto& isGood) {
    if (std::ranges::any_of(lords, isGood)) std::erase_if(lords, std::not_fn(isGood));
  };
  if (holder) prefer([=](const Player* lord) { return std::abs(lord->level - holder->level) <= NEAR; });
  prefer([&world](const Player* lord) { return world.isHere(*lord); });
  if (lords.empty()) return nullptr;
  if (holder) return pick(lords);
  std::array<const Player*, 3> rivals = {pick(lords), pick(lords), pick(lords)};
  std::ranges::sort(rivals, {}, [](const Player* lord) { return lord->level; });
  return chance(65) ? rivals.back() : rivals.front();
}

void comeFor(World& world, MinePlace place) {
  awaitNextLord(world, place);
  const Player* comes = lordFor(world, place);
  if (!comes) return;
  Session& lord = world.session(comes->id);
  const bool isDouble = chance(20) && comes->purse.gold >= PRICE_OF_DOUBLE_YIELD;
  if (const Player* holder = holderOf(world, place))
    rob(lord, place, holder->id, isDouble);
  else
    ask(lord, {MineAction::Occupy, place.level, place.hole, isDouble});
}

void harvestOrComeFor(World& world, MinePlace place) {
  const Player* holder = holderOf(world, place);
  if (holder && holder->isLord && coinsIn(world, place) >= mineOf(place).maxCoin)
    ask(world.session(holder->id), {MineAction::Harvest, place.level});
  else
    comeFor(world, place);
}

const Happening lords("lords dig for gold", next, [](World& world) {
  for (const MinePlace place : allHoles(world))
    if (isDue(world, place)) harvestOrComeFor(world, place);
});

}  // namespace
