/*
 * Turns ids, owned items and whole awards into ItemShowVo entries by looking up their names,
 * pictures and texts in the tables. The getters of EasyGet mostly go through itemOf or read one
 * table row, and an id that no table knows leaves the name empty. analysisAwards walks the kinds
 * in table order and drops nameless entries at the end; buildAwardItemVoList follows FIRST_SHOWN
 * and finds single things by their picture. Both read amounts through amountOf, so a kind means
 * the same field in either list.
 */
#include "game/award/ItemShowVo.h"

#include <algorithm>

#include "engine/platform/Log.h"
#include "game/award/AwardItemInfo.h"
#include "game/core/QualityColor.h"
#include "game/formation/FormationTypeInfo.h"
#include "game/hero/HeroMaterialInfo.h"
#include "game/hero/HeroVo.h"
#include "game/item/EquipInfo.h"
#include "game/item/GemstoneInfo.h"
#include "game/item/ItemModel.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/TalismanInfo.h"
#include "game/player/Currencies.h"
#include "proto/Awards.h"
#include "proto/Items.h"

namespace {

// Tables write gem fragments and essence under either of two names, or under both.
int amountOf(const AwardInfo& award, int kind) {
  // Experience and the two pieces are read directly, the rest through the member pointer in the
  // currency's row. The larger of two names counts, not their sum: piece1 = 3 and gemFragment = 3
  // give 3, not 6. An unknown kind gives 0, which both lists take as nothing to show.
  if (kind == AwardKind::Exp) return award.exp;
  if (kind == AwardKind::Piece1) return std::max(award.piece1, award.gemFragment);
  if (kind == AwardKind::Piece2) return std::max(award.piece2, award.gemEssence);
  const auto* currency = std::ranges::find(CURRENCIES, kind, &CurrencyRow::kind);
  return currency == std::end(CURRENCIES) ? 0 : award.*currency->gain;
}

// Award panels would leave them out.
const std::vector<std::string>& unshownCurrencies() {
  // Filled once, at the first call, and empty when each currency has its row.
  static const std::vector<std::string> faults = [] {
    std::vector<std::string> missing;
    for (const CurrencyRow& currency : CURRENCIES)
      if (!table<AwardItemInfo>().ifAny(currency.kind))
        missing.push_back("tables/awardType.tsv has no row " + std::to_string(currency.kind) +
                          " for a currency of game/player/Currencies.h");
    return missing;
  }();
  return faults;
}
// Initialising this constant is what hands the check over; its value isn't read here.
const bool areChecked = checkAtStart([] { return ReadTable{unshownCurrencies(), false}; });

// In this order fixed rewards are shown.
constexpr int FIRST_SHOWN[] = {AwardKind::Exp,
                               AwardKind::Anima,
                               AwardKind::Coin,
                               AwardKind::Gold,
                               AwardKind::BattleSoul,
                               AwardKind::BlueSoul,
                               AwardKind::PurpleSoul,
                               AwardKind::OrangeSoul,
                               AwardKind::Hoe,
                               AwardKind::Merit,
                               AwardKind::Peach,
                               AwardKind::Prestige,
                               AwardKind::StrengthenStone,
                               AwardKind::Piece2,
                               AwardKind::Piece1};

// Tables can have a kind of its own for gems' essence and fragments there.
int kindInList(int kind) {
  // Other kinds are shown under their own number. For the two pieces a row is sought by the name
  // of its award field, and without such a row the kind stays as it is.
  if (kind != AwardKind::Piece1 && kind != AwardKind::Piece2) return kind;
  const auto own =
      std::ranges::find(table<AwardItemInfo>(), kind == AwardKind::Piece1 ? "gemFragment" : "gemEssence",
                        &AwardItemInfo::awardFieldName);
  return own == table<AwardItemInfo>().end() ? kind : own->awardType;
}

// What the tables know of an item of the player, or of its like.
ItemShowVo itemOf(int itemType, int id, int signalId) {
  const ItemVo item{.itemType = itemType, .itemId = id};
  // The number keeps its default of 1 until a caller sets it.
  ItemShowVo show{.itemType = itemType, .id = id, .signalId = signalId, .quality = item.quality()};
  if (const BaseItemInfo* info = item.baseItemInfo()) {
    show.name = info->name;
    show.iconRes = info->icon;
  } else {
    trace("no item " + std::to_string(id) + " of type " + std::to_string(itemType));
  }
  // Weapons and armour of one kind look alike, whatever their level.
  const BaseEquipInfo* level = equipInfo(itemType, id);
  // The itemLevel of the row serves as the key of a second lookup. A weapon 37 with itemLevel 30
  // takes the picture of row 30. If either row is missing, the picture found above stays.
  const BaseEquipInfo* kind = level ? equipInfo(itemType, level->itemLevel) : nullptr;
  if (kind) show.iconRes = kind->icon;
  return show;
}

ItemShowVo gained(const PropertiesItem& gain) {
  // For weapons and armour gain.id is the key of their table; for the rest it is the id of the
  // player's own item. Asking the model about a weapon could therefore find some other item that
  // happens to bear the same number.
  const bool isEquip = gain.type == ItemType::Weapon || gain.type == ItemType::Armor;
  const ItemVo* owned = isEquip ? nullptr : model<ItemModel>().getItem(gain.id);
  ItemShowVo show = owned ? EasyGet::getItem(*owned) : itemOf(gain.type, isEquip ? gain.id : 0, gain.id);
  // An owned item is described as it is, but the amount shown is what was gained now, not what he
  // holds.
  show.number = gain.count;
  return show;
}

template <class Info>
const Info* withPicture(const std::string& picture) {
  // Goes through the rows one by one, since the picture isn't the key of the table. If several
  // rows share a picture, the first one stands for them.
  const auto found = std::ranges::find(table<Info>(), picture, &Info::icon);
  return found == table<Info>().end() ? nullptr : &*found;
}

// Fixed rewards name single things by their picture.
ItemShowVo thingWith(const std::string& picture) {
  // The first table that has the picture wins, weapons before armour and gems last. A picture that
  // none of them has still shows, as one plain item with that picture, so the reward doesn't
  // vanish from the list.
  if (const auto* weapon = withPicture<WeaponInfo>(picture)) return EasyGet::getWeapon(weapon->level);
  if (const auto* armor = withPicture<ArmorInfo>(picture)) return EasyGet::getArmor(armor->level);
  if (const auto* magic = withPicture<MagicWeaponInfo>(picture)) return EasyGet::getFabao(magic->id);
  if (const auto* talisman = withPicture<TalismanInfo>(picture)) return EasyGet::getAmulet(talisman->id);
  if (const auto* gem = withPicture<GemstoneInfo>(picture)) return EasyGet::getGem(gem->id);
  ItemShowVo unknown = EasyGet::getAward(AwardKind::Item, 1);
  unknown.iconRes = picture;
  return unknown;
}

}  // namespace

uint32_t ItemShowVo::qualityColor() const { return getHeroColor(quality); }

// An amount of 0 means that none was given, which is the default of getAward, so the name stands
// alone.
std::string ItemShowVo::getTip() const { return number ? name + "：" + std::to_string(number) : name; }

std::string ItemShowVo::wordsImage() const {
  // The id of an item can equal an AwardKind, so items must leave before the switch. A formation
  // has itemType 0 too and does reach it.
  if (itemType) return "";
  switch (id) {
    case AwardKind::Exp:
      return "img_icojingyanzzi";
    case AwardKind::Coin:
      return "img_icoqianbizi";
    case AwardKind::Gold:
      return "img_icoyuanbaozi";
    case AwardKind::Anima:
      return "img_icoliangcao";
    case AwardKind::BattleSoul:
      return "img_iconzhanhun";
    case AwardKind::Prestige:
      return "img_icoshengwangzi";
    case AwardKind::Peach:
      return "img_icocanjuanzi";
    case AwardKind::Merit:
      return "img_icogongxunzi";
    case AwardKind::StrengthenStone:
      return "img_icoqianghuashizi";
    case AwardKind::Hoe:
      return "img_hoe";
    case AwardKind::PurpleSoul:
      return "img_zihunzi";
    case AwardKind::HeroSoul:
      return "img_icoshengwang";
  }
  return "";
}

ItemShowVo EasyGet::getAward(int kind, int64_t number) {
  ItemShowVo show{.id = kind, .number = number};
  // A kind without a row keeps an empty name and isItem = true. With a row, showType 1 makes it an
  // item and any other value a line "+500".
  if (const AwardItemInfo* info = table<AwardItemInfo>().find(kind)) {
    show.name = info->awardName;
    show.iconRes = info->awardImageRes;
    show.desc = info->awardDesc;
    show.isItem = info->showType == 1;
  }
  return show;
}

ItemShowVo EasyGet::getWeapon(int level) { return itemOf(ItemType::Weapon, level, 0); }
ItemShowVo EasyGet::getArmor(int level) { return itemOf(ItemType::Armor, level, 0); }
ItemShowVo EasyGet::getAmulet(int id, int signalId) { return itemOf(ItemType::Talisman, id, signalId); }
ItemShowVo EasyGet::getGem(int id, int signalId) { return itemOf(ItemType::Gem, id, signalId); }

ItemShowVo EasyGet::getFabao(int id, int signalId) {
  ItemShowVo show = itemOf(ItemType::MagicWeapon, id, signalId);
  // itemOf leaves desc empty, so the text of a magic weapon is added here.
  if (const MagicWeaponInfo* info = table<MagicWeaponInfo>().find(id)) show.desc = info->desc1;
  return show;
}

ItemShowVo EasyGet::getHeroMaterial(int id, int64_t number) {
  ItemShowVo show{.itemType = ItemShowVo::HERO_MATERIAL, .id = id, .number = number};
  if (const HeroMaterialInfo* info = table<HeroMaterialInfo>().find(id)) {
    show.name = info->name;
    show.iconRes = info->icon;
    show.desc = info->desc;
    show.quality = info->quality;
  } else {
    trace("找不到ID为：" + std::to_string(id) + "的精英挑战奖励材料！");
  }
  return show;
}

ItemShowVo EasyGet::getHero(const HeroVo& hero) {
  const HeroInfo* info = hero.baseHeroInfo();
  // Quality isn't filled in and stays 0, and a hero without base info gets an empty name, which
  // callers can test.
  return {.itemType = ItemShowVo::HERO,
          .id = hero.id,
          .name = info ? info->heroName : "",
          .iconRes = hero.headImageRes()};
}

ItemShowVo EasyGet::getFormation(int id) {
  const FormationTypeInfo* info = table<FormationTypeInfo>().find(id);
  if (!info) return {.id = id};
  return {.id = id, .name = info->name, .iconRes = info->icon, .desc = info->desc};
}

ItemShowVo EasyGet::getItem(const ItemVo& item) {
  // Going straight to itemOf would lose the description that getFabao adds.
  if (item.itemType == ItemType::MagicWeapon) return getFabao(item.itemId, item.signalId);
  return itemOf(item.itemType, item.itemId, item.signalId);
}

std::vector<ItemShowVo> EasyGet::analysisAwards(const AwardInfo& award) {
  std::vector<ItemShowVo> shown;
  for (const AwardItemInfo& kind : table<AwardItemInfo>()) {
    const int amount = amountOf(award, kind.awardType);
    // Negative amounts are costs: -500 is left out here and 500 is shown.
    if (amount > 0) shown.push_back(getAward(kind.awardType, amount));
  }
  for (const ItemCount& material : award.heroItems)
    if (material.count > 0) shown.push_back(getHeroMaterial(material.id, material.count));
  for (const PropertiesItem& item : award.otherItems) shown.push_back(gained(item));
  // This runs last so that it covers all three sources: kinds, materials and items that no table
  // could name.
  std::erase_if(shown, [](const ItemShowVo& item) { return item.name.empty(); });
  return shown;
}

std::vector<ItemShowVo> getAwardList(int awardId) {
  const AwardInfo* award = table<AwardInfo>().find(awardId);
  // An unknown id gives an empty list, the same as an award that grants nothing.
  return award ? buildAwardItemVoList(*award) : std::vector<ItemShowVo>{};
}

std::vector<ItemShowVo> buildAwardItemVoList(const AwardInfo& award) {
  std::vector<ItemShowVo> shown;
  // The amount is read under the kind from FIRST_SHOWN, and kindInList changes just the row that
  // describes it. Swapping the kind first would make amountOf look for the wrong field.
  for (const int kind : FIRST_SHOWN)
    if (const int amount = amountOf(award, kind))
      shown.push_back(EasyGet::getAward(kindInList(kind), amount));
  // Both an empty cell and "0" mean that there is no thing in that place.
  for (const std::string& picture : {award.item1, award.item2, award.item3})
    if (!picture.empty() && picture != "0") shown.push_back(thingWith(picture));
  if (award.heroSoul) shown.push_back(EasyGet::getAward(AwardKind::HeroSoul, award.heroSoul));
  for (const ItemCount& material : award.heroItems)
    shown.push_back(EasyGet::getHeroMaterial(material.id, material.count));
  return shown;
}
