#pragma once

#include "game/core/Bounded.h"
#include "game/item/GemstoneVo.h"
#include "game/item/ItemVo.h"
#include "game/item/MagicWeaponTipVo.h"
#include "game/item/TalismanVo.h"
#include "proto/item.pb.h"

// Items as several messages tell them: the player's own, those on sale, those of another player.

ItemVo itemOf(const msg::ItemInfoResMsg& message);
int cellOf(int index);  // -1, where nothing is seen, for one that no bag can have
MagicWeaponTipVo magicWeaponOf(const msg::MagicStageResMsg& message);

// From ProtectItemDescResMsg or ProItemStore
template <class State>
TalismanVo talismanOf(const State& message) {
  return {.bonuses = readBonuses(message.effect()),
          .gemstoneProperties = readProperties(message.jeweleffect()),
          .gemstoneCount = message.jewelcount(),
          .scrap = upTo(MOST_USES, message.piece1()),
          .digest = message.piece2()};
}

// From JewelResMsg or JewelStore
template <class State>
GemstoneVo gemOf(const State& message) {
  return {.level = message.level(),
          .exp = message.exp(),
          .properties = readProperties(message.effect()),
          .maxTrainValue = message.addeffect(),
          .scrap = upTo(MOST_USES, message.piece1()),
          .digest = message.piece2()};
}
