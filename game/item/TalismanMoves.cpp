/*
 * Decides what becomes of a talisman or gem that the player lets go, and what he is asked first.
 * Moves that cannot be made end early, some with a message. The others go out directly through the
 * spot the thing was lifted from, or from a box once he has agreed. The item model is only read
 * here, and the requests name things by signalId.
 */
#include "game/item/TalismanMoves.h"

#include <algorithm>

#include "game/award/ItemShowVo.h"
#include "game/core/Language.h"
#include "game/item/Bags.h"
#include "game/item/ExchangeStyleView.h"
#include "game/item/TalismanQuestions.h"
#include "game/player/Spending.h"
#include "game/ui/Alert.h"
#include "proto/VipFunc.h"

namespace {

// A gem that the model holds no state for counts as untrained, as does one at level 1.
bool isTrained(int gem) {
  const GemstoneVo* state = model<ItemModel>().gemstones.find(gem);
  return state && state->level > 1;
}

// A gem that is set has the signalId of its talisman as containerId, so all items are searched for
// that.
bool holdsTrained(int talisman) {
  return std::ranges::any_of(model<ItemModel>().allItemList(), [talisman](const auto& entry) {
    return entry.second.containerId == talisman && isTrained(entry.first);
  });
}

bool holdsGems(int talisman) { return model<ItemModel>().holdsGems(talisman); }

// Empty for what the player can spare.
std::string questionBefore(const ItemVo& thing) {
  constexpr int PRECIOUS = 4;  // the best gems, and talismans that cost gold
  const BaseItemInfo* info = thing.baseItemInfo();
  if (!info) return "";
  // Comes before the test of quality, so that even a cheap talisman is not taken apart with its
  // gems unasked.
  if (holdsGems(thing.signalId)) return lang("talisman_isExchange", {{"talismanName", info->name}});
  if (thing.quality() < PRECIOUS) return "";
  const auto yields = [info](const auto& state) {
    return lang("talisman_isExchangeGemstone",
                {{"gemstoneName", info->name}, {"suipian", state.scrap}, {"jinghua", state.digest}});
  };
  const ItemModel& items = model<ItemModel>();
  if (const TalismanVo* talisman = items.talismans.find(thing.signalId)) return yields(*talisman);
  const GemstoneVo* gem = items.gemstones.find(thing.signalId);
  return gem ? yields(*gem) : "";
}

void payForRemoval(const Owner& owner, int gem) {
  spendGold(owner, Price(VipFunc::RemoveGem, GemPrice::Remove).orElse("talisman_notEnoughIngot"),
            lang("talisman_removeGemstone"), RemoveGem{gem});
}

}  // namespace

int holesOf(const ItemVo& talisman) {
  constexpr int MOST = 8;
  const TalismanInfo* info = table<TalismanInfo>().find(talisman.itemId);
  // A row with 10 holes still gives 8, and an item without a row gives 0.
  return info ? std::min(info->hole, MOST) : 0;
}

bool hasRoomFor(int heroId, const ItemVo& gem) {
  const ItemModel& items = model<ItemModel>();
  const GemstoneInfo* info = table<GemstoneInfo>().find(gem.itemId);
  const ItemVo worn = items.getCell(heroId, TALISMAN_SLOT);
  // Positions count from 1 and getGem from 0: a gem for position 3 looks at index 2. A negative
  // signalId means that nothing is there.
  return info && info->position <= holesOf(worn) &&
         items.getGem(worn.signalId, info->position - 1).signalId < 0;
}

// An empty one with room enough takes over the gems of the one that he wears. Else the two change places with
// what is in them.
void wear(const Owner& owner, const LiftedItem& lifted, int heroId) {
  const ItemVo& talisman = lifted.item;
  if (talisman.itemType != ItemType::Talisman || talisman.containerId == heroId) return;
  const ItemVo worn = model<ItemModel>().getCell(heroId, TALISMAN_SLOT);
  // Against a worn talisman with 6 holes, an empty one with 4 simply changes places, while an
  // empty one with 6 brings the question below.
  if (worn.signalId < 0 || holdsGems(talisman.signalId) || holesOf(talisman) < holesOf(worn))
    return lifted.from.send(talisman, heroId, TALISMAN_SLOT);
  const ReplaceTalisman replace{talisman.signalId, heroId};
  alert(owner, lang("talisman_isReplaceCurrentTalisman"),
        {.mode = AlertMode::ButtonOkAndCancel, .agreed = [replace] { ask(replace); }});
}

void embed(const Owner& owner, const LiftedItem& lifted, int heroId) {
  const ItemVo worn = model<ItemModel>().getCell(heroId, TALISMAN_SLOT);
  if (worn.signalId < 0) return alert(owner, lang("talisman_wearFirst"));
  const GemstoneInfo* info = table<GemstoneInfo>().find(lifted.item.itemId);
  if (!info || info->position > holesOf(worn)) return;
  const SetGem set{.gem = lifted.item.signalId, .hero = heroId};
  const ItemVo there = model<ItemModel>().getGem(worn.signalId, info->position - 1);
  if (there.signalId < 0) return lifted.from.send(set);
  const auto replace = [&owner, set, old = there.signalId] {
    // An untrained gem goes with the default way. For a trained one he picks the way in a second
    // box, and it travels in the same request.
    if (!isTrained(old)) return ask(set);
    chooseExchangeStyle(owner, old, [set](int way) { ask(SetGem{set.gem, set.hero, way}); });
  };
  alert(
      owner,
      lang("talisman_isReplaceCurrentGemstone", {{"new", info->name}, {"old", EasyGet::getItem(there).name}}),
      {.mode = AlertMode::ButtonOkAndCancel, .agreed = replace});
}

void removeGem(const Owner& owner, int gem) {
  // Tested before the question, since the gem needs a place in the bag.
  if (!hasRoom(Bag::Gem)) return alert(owner, lang("equip_fullBagTip3"));
  alert(owner, lang("talisman_1"),
        {.mode = AlertMode::ButtonOkAndCancel, .agreed = [&owner, gem] { payForRemoval(owner, gem); }});
}

void takeApart(const Owner& owner, const LiftedItem& lifted) {
  const ItemVo& thing = lifted.item;
  const int id = thing.signalId;
  // The first test catches a trained gem, the second a talisman that holds one. Choosing the way
  // then replaces the question below.
  if (isTrained(id) || holdsTrained(id))
    return chooseExchangeStyle(owner, id, [id](int way) { ask(TakeApart{id, way}); });
  const std::string question = questionBefore(thing);
  if (question.empty()) return lifted.from.send(TakeApart{id});
  alert(owner, question, {.mode = AlertMode::ButtonOkAndCancel, .agreed = [id] { ask(TakeApart{id}); }});
}
