/*
 * Tells whether a thing can be strengthened now: a magic weapon by its next stage and minStone,
 * other things by their next level, the player's own level, coins and stones.
 */
#include "game/item/Strengthening.h"

#include "game/item/EquipInfo.h"
#include "game/item/ItemDetails.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/MagicWeaponStageInfo.h"
#include "game/item/MagicWeaponTipVo.h"
#include "game/player/UserModel.h"

// Quality tells how many stages a magic weapon has, the first of which it is found with.
const MagicWeaponStageInfo* nextStageOf(const ItemVo& item) {
  const MagicWeaponInfo* info = table<MagicWeaponInfo>().find(item.itemId);
  const int level = levelOfMagicWeapon(item);
  // With quality 3 it rises from level 16 to 17, where getStage() gives (17 + 7) / 8 = 3, and
  // stops there.
  const bool canRise =
      info && level < getOneMagicWeaponMaxLevelByItemId(item.itemId) && getStage(level) != info->quality;
  return canRise ? table<MagicWeaponStageInfo>().find(level + 1) : nullptr;
}

bool canStrengthen(const ItemVo& item) {
  if (item.itemType == ItemType::MagicWeapon) {
    const MagicWeaponStageInfo* next = nextStageOf(item);
    return next && next->needMingStone <= user().minStone;
  }
  const BaseEquipInfo* next = nextEquipInfo(item.itemType, item.itemId);
  // itemId is the level, so at player level 30 a weapon of 29 can still rise and one of 30 cannot.
  return next && item.itemId < user().level && next->coinConsume <= user().coin &&
         next->stoneConsume <= user().strengthenStone;
}
