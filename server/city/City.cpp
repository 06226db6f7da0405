/*
 * Runs the buildings of a player's city, where each entry holds a product and the time its
 * production began. Produce takes anima and sets that time, harvest turns the time passed into a
 * yield, and gold completes a running production or a whole new one at once. Both ways of
 * completing meet in finish, which puts the building back to rest before it pays out.
 * tellBuildings gives each building in the table its entry; without an entry the requests are
 * refused.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "game/economy/BuildingInfo.h"
#include "game/economy/ProductInfo.h"
#include "proto/Ask.h"
#include "proto/Buildings.h"
#include "proto/GuidActionId.h"
#include "proto/home.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/guide/Guide.h"
#include "server/player/Uses.h"
#include "server/welfare/DailyQuests.h"

namespace {

constexpr int FINISH_WHAT_RUNS = 1;  // Ask::ProduceForGold; else it starts and finishes another

// The building's id less one picks the field, so ids have to run from 1 to 5 in this order.
constexpr int Purse::*YIELDS[] = {&Purse::coin, &Purse::anima, &Purse::merit, &Purse::peach,
                                  &Purse::strengthenStone};

// A building rises with its player.
int levelOf(const BuildingInfo& building, const Player& player) {
  // With unlock levels 1, 10 and 20 a player of level 12 has reached two, so the building is at
  // level 2. Below the first one it still counts as level 1.
  auto reached =
      std::ranges::count_if(building.unlockLevel, [&](int level) { return level <= player.level; });
  return std::max(1, static_cast<int>(reached));
}

// A building of the player, and one of its products.
struct Work {
  // A product that the building does not make leaves product null, whatever the client asked for.
  // Members are initialised in the order of their declaration, so building has to stay declared
  // before the other two.
  Work(Player& player, int type, int product)
      : building(table<BuildingInfo>().find(type)),
        product(building && std::ranges::count(building->productId, product)
                    ? table<ProductInfo>().find(product)
                    : nullptr),
        level(building ? static_cast<size_t>(levelOf(*building, player)) : 0) {}

  explicit operator bool() const {
    // A row may list fewer levels than the building can reach. amount and cost index with level -
    // 1 and check nothing themselves, so they rely on this test.
    return product && level <= product->productNum.size() && level <= product->cost.size();
  }
  int amount() const { return product->productNum[level - 1]; }
  int cost() const { return product->cost[level - 1]; }

  const BuildingInfo* building;
  const ProductInfo* product;
  size_t level;
};

Reward yield(int type, int amount) {
  Reward reward;
  reward.purse.*YIELDS[type - 1] = amount;
  return reward;
}

msg::BuildingResMsg stateOf(Player& player, const BuildingInfo& building) {
  const Production& production = player.buildings[building.id];
  msg::BuildingResMsg state;
  state.set_itemid(building.id);
  state.set_level(levelOf(building, player));
  state.set_productid(production.product);
  state.set_producetime(production.since);
  return state;
}

// The farm never rests.
Production atRest(const BuildingInfo& building) {
  // A time of 0 marks an idle building. The Anima one starts again at once, so Produce finds it
  // busy and refuses, while harvest finds it running.
  return {building.productId[0], building.id == Building::Anima ? wallClock() : 0};
}

// Null when the player has no such building.
Production* productionOf(Session& session, int type) {
  auto found = session.player.buildings.find(type);
  return found == session.player.buildings.end() ? nullptr : &found->second;
}

void finish(Session& session, const Work& work, int amount) {
  // work points into the tables and not at the player's production, so it outlives this reset.
  session.player.buildings[work.building->id] = atRest(*work.building);
  session.send(stateOf(session.player, *work.building));
  give(session, yield(work.building->id, amount));
  countDailyAction(session, DailyAction::Harvest);
}

// The tutorial starts the forge.
void countProduction(Session& session, const BuildingInfo& building) {
  if (building.id == Building::StrengthenStones) countGuideStep(session, GuidActionId::VisitHome);
}
const GuideStep startForge{
    GuidActionId::VisitHome, [](Player& player) {
      const BuildingInfo& forge = *table<BuildingInfo>().find(Building::StrengthenStones);
      return !player.buildings[forge.id].since &&
             canPay(player, {.anima = Work(player, forge.id, forge.productId[0]).cost()});
    }};

// He may have risen on the way, and the building with him: it takes no more than he has read.
bool isAgreed(const Work& work, const msg::IntReqMsg& ask, int place) {
  // The client may send the cost that it showed. If it showed 100 and the new level costs 120, the
  // request is refused; a request without that number is taken at any cost.
  return ask.params_size() <= place || work.cost() <= ask.params(place);
}

const AnswersAsk produce(Ask::Produce, [](Session& session, const msg::IntReqMsg& ask) {
  Production* production = productionOf(session, numberOf(ask, 0));
  Work work(session.player, numberOf(ask, 0), numberOf(ask, 1));
  // pay comes last, so that nothing is taken for a request that another check turns down.
  if (!production || production->since || !work || !isAgreed(work, ask, 2) ||
      !pay(session, {.anima = work.cost()}))
    return session.refuse();
  *production = {work.product->id, wallClock()};
  session.send(stateOf(session.player, *work.building));
  countProduction(session, *work.building);
});

const AnswersAsk harvest(Ask::Harvest, [](Session& session, const msg::IntReqMsg& ask) {
  Production* production = productionOf(session, numberOf(ask, 0));
  if (!production || !production->since) return session.refuse();
  Work work(session.player, numberOf(ask, 0), production->product);
  // The yield depends on the time passed. While it is still 0 the request is refused and the
  // production runs on untouched.
  int amount = work ? work.product->harvest(work.amount(), wallClock() - production->since) : 0;
  if (amount == 0) return session.refuse();
  finish(session, work, amount);
});

const AnswersAsk produceForGold(Ask::ProduceForGold, [](Session& session, const msg::IntReqMsg& ask) {
  Production* production = productionOf(session, numberOf(ask, 1));
  bool runs = numberOf(ask, 0) == FINISH_WHAT_RUNS;
  // What the client means to do has to match the building's state, so a request to finish that
  // arrives after the harvest does not buy a new production instead.
  if (!production || runs != (production->since > 0)) return session.refuse();
  Work work(session.player, numberOf(ask, 1), runs ? production->product : numberOf(ask, 2));
  if (!work || (!runs && !isAgreed(work, ask, 3))) return session.refuse();
  // timeLimit is in seconds and the clock in milliseconds; the 64-bit factor keeps the product
  // from overflowing an int.
  int64_t end = (runs ? production->since : wallClock()) + work.product->timeLimit * int64_t{1000};
  // A running production has had its anima paid at the start, so only a new one costs anima
  // besides the gold.
  if (!pay(session, {.gold = priceToFinish(end - wallClock()), .anima = runs ? 0 : work.cost()}))
    return session.refuse();
  finish(session, work, work.amount());
  // One that was already running was counted when Produce started it.
  if (!runs) countProduction(session, *work.building);
});

}  // namespace

void tellBuildings(Session& session) {
  msg::BuildingListResMsg buildings;
  for (const BuildingInfo& building : table<BuildingInfo>()) {
    // Leaves an existing entry as it is, so telling the list again does not disturb what is being
    // produced.
    session.player.buildings.try_emplace(building.id, atRest(building));
    *buildings.add_list() = stateOf(session.player, building);
  }
  session.send(buildings);
}
