/*
 * Shows the player's gold and coins in two labels, each fed by a MoneyUnit bound to it, and gives
 * both icons a tip. MysticalStoreBaseView puts it into its second container.
 */
#pragma once

#include "game/player/MoneyUnit.h"
#include "game/ui/Tips.h"
#include "game/ui/View.h"

// What the player can spend, for whatever takes gold and coins.
class MysticalStoreTopView : public View {
  static constexpr auto UI_NAME = "UIMysticalStoreTop";
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_text1);

 public:
  MysticalStoreTopView() : View(UI_NAME) {
    setIconTip(img_icoyuanbao, "goldCoin");
    setIconTip(img_icoqianbi, "money");
  }

 private:
  MoneyUnit gold_{lb_text, MoneyUnit::GOLDCOIN, {.falls = true}};
  MoneyUnit coins_{lb_text1, MoneyUnit::COIN, {.falls = true}};
};
