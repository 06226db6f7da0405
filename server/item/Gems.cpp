/*
 * Answers what a player asks of gems: to set, remove, train and take apart, the last also for
 * talismans. A gem that is set has the id of its talisman as its container and its hole as its
 * cell, so setting and removing are plain moves between places. A request looks up its things,
 * checks them, takes the price and changes the items, then sends the talismans and heroes anew.
 * The functions at the end work out a gem's worth and properties from its row and level, for this
 * code and for other callers.
 */
#include "server/item/Gems.h"

#include <algorithm>

#include "game/item/GemstoneGrowInfo.h"
#include "game/item/GemstoneInfo.h"
#include "game/item/TalismanInfo.h"
#include "proto/Ask.h"
#include "proto/Gems.h"
#include "proto/GuidActionId.h"
#include "proto/Items.h"
#include "proto/Refusal.h"
#include "proto/Souls.h"
#include "proto/item.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/guide/Guide.h"
#include "server/item/Items.h"

namespace {

// Null for a thing that is no gem and for a gem whose row is not in the table, so callers need no
// check of the type.
const GemstoneInfo* infoOf(const Item& gem) {
  return gem.type == ItemType::Gem ? table<GemstoneInfo>().find(gem.row) : nullptr;
}

// The growth row depends on both the level and the quality, so it has to be fetched again after a
// gem has risen.
const GemstoneGrowInfo* growthOf(const Item& gem) {
  const GemstoneInfo* info = infoOf(gem);
  return info ? getGemstoneGrow(gem.level, info->quality) : nullptr;
}

// Call it once the items are as they shall be. It does not send the gem itself, which training
// does on its own.
void changed(Session& session) {
  tellTalismans(session);
  tellHeroes(session);
}

// Adds up the talisman, if it is one, and each gem in it, or the single gem. Reads without
// changing, so it has to run while the things are still there.
Materials yieldOf(const Player& player, const Item& item, int way) {
  const auto* talisman = item.type == ItemType::Talisman ? table<TalismanInfo>().find(item.row) : nullptr;
  // Quality 3 gives 60 fragments and 6 essence. A gem, or a talisman without a row, starts from
  // quality 0 and so from nothing.
  Materials yield = materialsOfTalisman(talisman ? talisman->quality : 0);
  std::vector<const Item*> gems = gemsIn(player, item.id);
  if (item.type == ItemType::Gem) gems.push_back(&item);
  int trained = 0;
  for (const Item* gem : gems) {
    const Materials materials = materialsOf(*gem);
    yield.fragments += materials.fragments;
    yield.essence += materials.essence;
    // Fragments of gems above the first level are summed apart, since the way of taking apart
    // touches no others.
    if (gem->level > 1) trained += materials.fragments;
  }
  // Without gold the trained share shrinks to what withoutGold leaves of it. If that left 80 of
  // 100, 20 would come off the sum. Essence and gems of the first level keep their full yield.
  if (way != GemWay::ForGold) yield.fragments -= trained - withoutGold(trained);
  return yield;
}

// Takes no gold and checks nothing: both are up to the caller. The item is gone afterwards, so the
// reference must not be used again.
void takeApart(Session& session, const Item& item, int way) {
  const Materials yield = yieldOf(session.player, item, way);
  // The ids are gathered first because each loss erases from the player's items, which shifts the
  // ones behind and makes pointers to them stale.
  std::vector<int> gone = {item.id};
  for (const Item* gem : gemsIn(session.player, item.id)) gone.push_back(gem->id);
  for (const int id : gone) lose(session, id);
  give(session, {.purse = {.gemFragments = yield.fragments, .gemEssence = yield.essence}});
}

const AnswersAsk apart(Ask::TakeApart, [](Session& session, const msg::IntReqMsg& ask) {
  Player& player = session.player;
  // With this flag the first two numbers name the talisman and the fifth the cell of a gem in it.
  // Otherwise they name the thing itself.
  const bool isSet = numberOf(ask, 3) == 1;
  const Item* holder = itemAt(player, {numberOf(ask, 0), numberOf(ask, 1)});
  const Item* item = isSet && holder ? itemAt(player, {holder->id, numberOf(ask, 4)}) : holder;
  const bool fits = item && (item->type == ItemType::Gem || item->type == ItemType::Talisman);
  const int way = numberOf(ask, 2);
  // Payment comes last in the condition, so a thing that cannot be taken apart costs no gold.
  if (!fits || (way == GemWay::ForGold && !pay(session, {.gold = GemPrice::TakeApart})))
    return session.refuse();
  takeApart(session, *item, way);
  changed(session);
});

// Each gem has one hole that it fits.
bool fits(const Item& gem, const Item& talisman) {
  const GemstoneInfo* info = infoOf(gem);
  const TalismanInfo* holder =
      talisman.type == ItemType::Talisman ? table<TalismanInfo>().find(talisman.row) : nullptr;
  // Positions count from 1 and cells from 0: a gem of position 2 needs a talisman with at least 2
  // holes and goes into cell 1. Only a gem that lies in the bag fits.
  return info && holder && gem.container == Bag::Gem && info->position <= holder->hole;
}

// Nobody is told to have one taken apart for another.
bool canSetGem(Player& player) {
  return std::ranges::any_of(player.items, [&](const Item& gem) {
    return std::ranges::any_of(player.items, [&](const Item& talisman) {
      // The position may be read here without a check, as fits has already found the gem's row.
      return fits(gem, talisman) && !itemAt(player, {talisman.id, infoOf(gem)->position - 1});
    });
  });
}

// The story once gave only one.
const GuideStep setAll{GuidActionId::SetGems, canSetGem, [](Player& player) {
                         const bool hasSet = std::ranges::any_of(player.items, [](const Item& gem) {
                           return gem.type == ItemType::Gem && gem.container != Bag::Gem;
                         });
                         // One gem set is not enough: it also fails while another loose gem could
                         // go into an empty hole.
                         return hasSet && !canSetGem(player);
                       }};

// What was in the hole is taken apart.
const AnswersAsk setGem(Ask::SetGem, [](Session& session, const msg::IntReqMsg& ask) {
  Player& player = session.player;
  const Item* gem = itemAt(player, {numberOf(ask, 0), numberOf(ask, 1)});
  const Item* talisman = itemAt(player, {numberOf(ask, 2), numberOf(ask, 3)});
  const GemstoneInfo* info = gem ? infoOf(*gem) : nullptr;
  if (!info || !talisman || !fits(*gem, *talisman)) return session.refuse();
  // The hole and the gem's id are copied now, because taking the old gem apart erases an item and
  // can leave both pointers on the wrong one.
  const Place hole{talisman->id, info->position - 1};
  const int id = gem->id, way = numberOf(ask, 4);
  if (const Item* old = itemAt(player, hole)) {
    // Gold is asked for only if the hole is filled, and before anything has changed, so a refusal
    // leaves all as it was.
    if (way == GemWay::ForGold && !pay(session, {.gold = GemPrice::TakeApart})) return session.refuse();
    takeApart(session, *old, way);
  }
  // Found again by its id, since its position among the items may have shifted.
  move(session, *std::ranges::find(player.items, id, &Item::id), hole);
  changed(session);
  countGuideStep(session, GuidActionId::SetGems);
});

const AnswersAsk removeGem(Ask::RemoveGem, [](Session& session, const msg::IntReqMsg& ask) {
  Player& player = session.player;
  const Item* talisman = itemAt(player, {numberOf(ask, 0), TALISMAN_SLOT});
  Item* gem = talisman ? itemAt(player, {talisman->id, numberOf(ask, 2)}) : nullptr;
  // The gold is checked here but paid after the gem has found a cell, so a full bag costs nothing.
  if (!gem || player.purse.gold < GemPrice::Remove) return session.refuse();
  if (!putAway(session, *gem)) return session.refuse(Refusal::GemBagFull);
  pay(session, {.gold = GemPrice::Remove});
  changed(session);
});

// Experience beyond a level carries over, and one gain can raise several levels. If a level needs
// 100, a gem with 90 that gains 50 rises and keeps 40 towards the next, whose own need then
// counts. At the top level the rest stays unspent.
void learn(Item& gem, int exp) {
  gem.exp += exp;
  for (auto* level = growthOf(gem); level && gem.level < FULL_GEM_LEVEL && gem.exp >= level->exp;
       level = growthOf(gem)) {
    gem.exp -= level->exp;
    ++gem.level;
  }
}

int gainForFragments() {
  // A roll below 80 gives 10, one from 80 to 94 gives 20, a higher one 50.
  const int luck = roll(100);
  return luck < 80 ? 10 : luck < 95 ? 20 : 50;
}

bool canGrow(const Item& gem) { return growthOf(gem) && gem.level < FULL_GEM_LEVEL; }

// Points only to gems that are set, although a gem in the bag can be trained as well.
const GuideStep trainOne{GuidActionId::TrainGem, [](Player& player) {
                           return canPay(player, {.gemFragments = TrainingPrice::GemFragments}) &&
                                  std::ranges::any_of(player.items, [](const Item& gem) {
                                    return canGrow(gem) && gem.container != Bag::Gem;
                                  });
                         }};

const AnswersAsk trainGem(Ask::TrainGem, [](Session& session, const msg::IntReqMsg& ask) {
  std::vector<Item>& items = session.player.items;
  const auto gem = std::ranges::find(items, numberOf(ask, 2), &Item::id);
  const bool isGold = numberOf(ask, 3) == GemWay::ForGold;
  const Purse price =
      isGold ? Purse{.gold = TrainingPrice::GemGold} : Purse{.gemFragments = TrainingPrice::GemFragments};
  // The id may belong to any kind of thing; canGrow turns away what is no gem, has no growth row
  // or is at the top, all before the price is taken.
  if (gem == items.end() || !canGrow(*gem) || !pay(session, price)) return session.refuse();
  learn(*gem, isGold ? 100 : gainForFragments());
  tellGem(session, *gem);
  changed(session);
  countGuideStep(session, GuidActionId::TrainGem);
});

}  // namespace

int anyGem(int quality) {
  std::vector<int> gems;
  for (const GemstoneInfo& gem : table<GemstoneInfo>())
    if (gem.quality == quality) gems.push_back(gem.id);
  return pick(gems);
}

// What it yields at its present level; nothing if it has no growth row.
Materials materialsOf(const Item& gem) {
  const GemstoneGrowInfo* growth = growthOf(gem);
  return growth ? Materials{growth->piece, growth->essence} : Materials{};
}

GemProperties propertiesOf(const Item& gem) {
  const GemstoneGrowInfo* growth = growthOf(gem);
  // A growth row is found only through the gem's own row, so that one is surely there too.
  return growth ? raised(infoOf(gem)->properties, growth->properties) : GemProperties();
}

// The pointers lead into the player's items and hold until one is added or erased.
std::vector<const Item*> gemsIn(const Player& player, int talisman) {
  std::vector<const Item*> gems;
  for (const Item& item : player.items)
    if (item.type == ItemType::Gem && item.container == talisman) gems.push_back(&item);
  return gems;
}

// Sends a list with this one gem in it. A gem without a row is passed over in silence.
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
