#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <variant>

#include "game/core/Model.h"
#include "game/item/GemstoneVo.h"
#include "game/item/TalismanVo.h"

struct NewItemsGrounding {};  // the server has told what is on sale

struct MysticalStoreItemVo {
  int id = 0;  // a MysticalStoreItemInfo, 0 an empty place
  bool isSold = false;
  bool isXin = false;  // the player has not seen it yet
};

// Twelve places with goods that change every hour.
class MysticalStoreModel : public Model {
 public:
  static constexpr int PLACES = 12;

  MysticalStoreModel();

  std::array<MysticalStoreItemVo, PLACES> itemV;
  std::map<int, std::variant<TalismanVo, GemstoneVo>> toolTipsV;  // by place
  std::string iconRes(int place) const;

  int64_t refreshTime = 0;  // when the goods change; the server's clock in ms, 0 untold or past

  bool isXin() const;  // there is something new
  void seen();         // the player has looked
  void markNews();     // after a change

  void askForGoods() const;

 private:
  void timeUp();

  bool menuIconshowXin = false;  // the goods have changed, and nobody has asked for them yet
};
