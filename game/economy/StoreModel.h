#pragma once

#include <deque>
#include <optional>
#include <vector>

#include "game/core/Model.h"
#include "game/economy/StoreItemInfo.h"
#include "game/economy/StoreItemVo.h"

struct BuyBackUpdate {};

class StoreModel : public Model {
 public:
  StoreModel();

  using Goods = std::vector<const StoreItemInfo*>;
  Goods getWeaponAndArmor() const;
  Goods getGemsByPosition() const;  // those of any star, and those of the chosen one
  Goods getProtectItem() const;     // talismans of the chosen hole

  // What the player looked at last
  enum Tab { Equipment, Gems, Talismans, BuyBack };
  int selectedItemType = Equipment;
  int selectedXing = 1, selectedKong = 2;  // a star of gems, the holes of a talisman

  // More is sold the deeper the player has come in the underground palace.
  int selectable() const;              // the last star or hole on sale, 0 none
  int getLvReq(int starOrHole) const;  // the floor behind which it is
  bool isBtnGemClickable() const;

  // What he has agreed to buy, one after the other. The first one is being bought.
  std::deque<StoreItemVo> orders;

  // Magic weapons that the player has sold.
  void askForBuyBackList() const;  // once after each login
  std::optional<std::vector<int>> buyBackList;
};
