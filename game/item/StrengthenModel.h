#pragma once

#include <algorithm>

#include "game/hero/HeroModel.h"
#include "game/item/ItemModel.h"
#include "proto/Items.h"

struct ChooseItemType {};  // the strengthen panel shows another thing, or none

// Which thing the strengthen panel shows: a kind, of what a hero of the line-up wears. It is kept from one
// opening to the next.
class StrengthenModel : public Model {
 public:
  int nowChooseItemType() const { return itemType_; }

  // Who left the line-up meanwhile gives way to the first one. 0: nobody fights.
  int getNowChoosedHeroId() const {
    const auto heroes = model<HeroModel>().getUpFormation();
    if (heroes.empty()) return 0;
    return std::ranges::count(heroes, heroId_, &HeroVo::id) ? heroId_ : heroes.front()->id;
  }

  const ItemVo* nowChoosedItemVo() const {  // null: he wears none
    for (const ItemVo* item : model<ItemModel>().getHeroItemList(getNowChoosedHeroId()))
      if (item->itemType == itemType_) return item;
    return nullptr;
  }

  void selectHero(int heroId) {
    heroId_ = heroId;
    emit(ChooseItemType{});
  }
  void selectItemType(int itemType) {
    itemType_ = itemType;
    emit(ChooseItemType{});
  }

 private:
  int heroId_ = 0, itemType_ = ItemType::Weapon;
};
