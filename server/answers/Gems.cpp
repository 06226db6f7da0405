/*
 * Answers a player's requests to take gems and talismans apart, to set a gem into a talisman, to
 * remove it and to train it. Each handler finds its items by place or id, refuses when a check or
 * the payment fails, alters the player's items and ends in changed(). infoOf() and growthOf() look
 * up a gem's rows and give null for whatever is no gem, so several functions lean on them instead
 * of testing the type. Items lie in one list and name their container by id, so a pointer into
 * that list must not outlive a removal.
 */
#include "server/Gems.h"

#include <algorithm>

#include "game/item/GemstoneGrowInfo.h"
#include "game/item/GemstoneInfo.h"
#include "game/item/TalismanInfo.h"
#include "proto/Ask.h"
#include "proto/item.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Items.h"
#include "server/Rewards.h"
#include "server/Welcome.h"

namespace {

constexpr int TALISMAN_CELL = 3;  // on a hero
constexpr int FULL_LEVEL = 10;
constexpr int FOR_GOLD = 1;
constexpr int REMOVE_PRICE = 10, APART_PRICE = 10;

const GemstoneInfo* infoOf(const Item& gem) {
  return gem.type == ItemType::Gem ? table<GemstoneInfo>().find(gem.row) : nullptr;
}

// The row depends on both level and quality. Callers must be ready for null, which is also the
// answer for an item that is no gem.
const GemstoneGrowInfo* growthOf(const Item& gem) {
  const GemstoneInfo* info = infoOf(gem);
  return info ? getGemstoneGrow(gem.level, info->quality) : nullptr;
}

// A talisman's bonus counts in the values of the hero who wears it, so both go out together.
void changed(Session& session) {
  tellTalismans(session);
  tellHeroes(session);
}

// Without gold a fifth of the fragments of trained gems is lost.
void takeApart(Session& session, const Item& item, int way) {
  Materials yield;
  // Gems set in a talisman go with it. A gem taken apart is added to the list itself, so one loop
  // serves both cases.
  std::vector<const Item*> gems = gemsIn(session.player, item.id);
  if (item.type == ItemType::Gem) gems.push_back(&item);
  for (const Item* gem : gems) {
    const Materials materials = materialsOf(*gem);
    // Rounded down for each gem separately: 7 fragments give 28 / 5 = 5, while a gem of level 1
    // yields all 7.
    yield.fragments += way != FOR_GOLD && gem->level > 1 ? materials.fragments * 4 / 5 : materials.fragments;
    yield.essence += materials.essence;
  }
  const auto* talisman = item.type == ItemType::Talisman ? table<TalismanInfo>().find(item.row) : nullptr;
  const Materials own = materialsOfTalisman(talisman ? talisman->quality : 0);
  // The ids are copied before the first loss, because removing an item can shift the others, and
  // item and gems point among them. The item itself is skipped below so that it isn't lost twice.
  std::vector<int> gone = {item.id};
  for (const Item* gem : gems)
    if (gem->id != item.id) gone.push_back(gem->id);
  for (const int id : gone) lose(session, id);
  give(session, {.purse = {.gemFragments = own.fragments + yield.fragments,
                           .gemEssence = own.essence + yield.essence}});
}

const AnswersAsk apart(Ask::TakeApart, [](Session& session, const msg::IntReqMsg& ask) {
  Player& player = session.player;
  const bool isSet = numberOf(ask, 3) == 1;
  const Item* holder = itemAt(player, {numberOf(ask, 0), numberOf(ask, 1)});
  // For a gem inside a talisman, numbers 0 and 1 give the talisman's place and number 4 the cell
  // in it. Without a holder the result is null and is refused below.
  const Item* item = isSet && holder ? itemAt(player, {holder->id, numberOf(ask, 4)}) : holder;
  const bool fits = item && (item->type == ItemType::Gem || item->type == ItemType::Talisman);
  const int way = numberOf(ask, 2);
  if (!fits || (way == FOR_GOLD && !pay(session, {.gold = APART_PRICE}))) return session.refuse();
  takeApart(session, *item, way);
  changed(session);
});

// Each gem has one hole that it fits. What was in there is taken apart.
const AnswersAsk setGem(Ask::SetGem, [](Session& session, const msg::IntReqMsg& ask) {
  Player& player = session.player;
  const Item* gem = itemAt(player, {numberOf(ask, 0), numberOf(ask, 1)});
  const Item* talisman = itemAt(player, {numberOf(ask, 2), numberOf(ask, 3)});
  const GemstoneInfo* info = gem ? infoOf(*gem) : nullptr;
  const TalismanInfo* holder =
      talisman && talisman->type == ItemType::Talisman ? table<TalismanInfo>().find(talisman->row) : nullptr;
  // Positions count from 1 and cells from 0: with hole at 3, a gem of position 3 goes into cell 2,
  // and one of position 4 is refused. The gem must lie in the gem bag.
  if (!info || !holder || gem->container != Bag::Gem || info->position > holder->hole)
    return session.refuse();
  const Place hole{talisman->id, info->position - 1};
  // The id is kept because takeApart() removes items, after which the pointer gem may be stale.
  // The gem is therefore searched for again before it is moved.
  const int id = gem->id, way = numberOf(ask, 4);
  if (const Item* old = itemAt(player, hole)) {
    if (way == FOR_GOLD && !pay(session, {.gold = APART_PRICE})) return session.refuse();
    takeApart(session, *old, way);
  }
  move(session, *std::ranges::find(player.items, id, &Item::id), hole);
  changed(session);
});

const AnswersAsk removeGem(Ask::RemoveGem, [](Session& session, const msg::IntReqMsg& ask) {
  Player& player = session.player;
  const Item* talisman = itemAt(player, {numberOf(ask, 0), TALISMAN_CELL});
  Item* gem = talisman ? itemAt(player, {talisman->id, numberOf(ask, 2)}) : nullptr;
  // The gold is looked at first but taken only once the gem has found room, so a full bag costs
  // nothing.
  if (!gem || player.purse.gold < REMOVE_PRICE) return session.refuse();
  if (!putAway(session, *gem)) return session.refuse(Refusal::GemBagFull);
  pay(session, {.gold = REMOVE_PRICE});
  changed(session);
});

void learn(Item& gem, int exp) {
  gem.exp += exp;
  // Each level has its own threshold, so the row is read anew after each step. With thresholds of
  // 100 and then 200, a gem at 30 that gains 200 has 230, rises once and keeps 130. At FULL_LEVEL
  // the rest simply stays in exp.
  for (auto* level = growthOf(gem); level && gem.level < FULL_LEVEL && gem.exp >= level->exp;
       level = growthOf(gem)) {
    gem.exp -= level->exp;
    ++gem.level;
  }
}

const AnswersAsk trainGem(Ask::TrainGem, [](Session& session, const msg::IntReqMsg& ask) {
  std::vector<Item>& items = session.player.items;
  const auto gem = std::ranges::find(items, numberOf(ask, 2), &Item::id);
  const bool isGold = numberOf(ask, 3) == FOR_GOLD;
  const Purse price =
      isGold ? Purse{.gold = TrainingPrice::GemGold} : Purse{.gemFragments = TrainingPrice::GemFragments};
  // The search covers all items, and growthOf() sorts out those that are no gems. pay() comes
  // last, so a refused gem costs nothing.
  if (gem == items.end() || !growthOf(*gem) || gem->level >= FULL_LEVEL || !pay(session, price))
    return session.refuse();
  learn(*gem, isGold ? 150 + roll(100) : 40 + roll(40));
  tellGem(session, *gem);
  changed(session);
});

}  // namespace

Materials materialsOf(const Item& gem) {
  const GemstoneGrowInfo* growth = growthOf(gem);
  return growth ? Materials{growth->piece, growth->essence} : Materials{};
}

std::string effectOf(const Item& gem) {
  const GemstoneGrowInfo* growth = growthOf(gem);
  // infoOf() can't be null here, since growthOf() has already needed its row.
  return growth ? effectOf(infoOf(gem)->properties, growth->properties) : "";
}

// The pointers lead into player.items and hold only until that list changes.
std::vector<const Item*> gemsIn(const Player& player, int talisman) {
  std::vector<const Item*> gems;
  for (const Item& item : player.items)
    if (item.type == ItemType::Gem && item.container == talisman) gems.push_back(&item);
  return gems;
}

void tellGem(Session& session, const Item& gem) {
  if (!infoOf(gem)) return;
  msg::JewelDescListResMsg gems;
  msg::JewelResMsg& state = *gems.add_jewel();
  state.set_signalid(gem.id);
  describe(gem, state);
  session.send(gems);
}

void tellGems(Session& session) {
  for (const Item& item : session.player.items)
    if (item.type == ItemType::Gem) tellGem(session, item);
}
