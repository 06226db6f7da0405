#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "game/core/Model.h"
#include "game/economy/MysticalStoreItemInfo.h"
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
  static constexpr int PLACES = MYSTICAL_PLACES;

  MysticalStoreModel();

  std::array<MysticalStoreItemVo, PLACES> itemV;
  std::map<int, std::variant<TalismanVo, GemstoneVo>> toolTipsV;  // by place
  std::string iconRes(int place) const;

  // What he has agreed to and the server hasn't been told yet: to buy goods, by id, or to pay for others to
  // come in their place. It goes with the connection.
  static constexpr int OTHERS = 0;
  std::deque<int> orders;

  int64_t refreshTime = 0;  // when the goods change; the server's clock in ms, 0 untold or past

  // News are what did not lie there when the player last looked: when the store opened, and at each change
  // while it is open.
  bool isXin() const;  // there are some
  void remember() const;
  void markNews();  // after a change
  void seen();      // the player has left

  // Asks until they come, for a while. Whoever is told hears once whether they have.
  void askForGoods(const Owner& owner, std::function<void(bool haveCome)> told = {});
  bool isAsking() const { return !askers_.empty(); }
  void goodsHaveCome() { tellAskers(true); }

 private:
  void timeUp();
  void beginToAsk();
  void keepAsking();
  void tellAskers(bool haveCome);

  bool menuIconshowXin = false;  // the goods have changed, and nobody has asked for them yet
  std::vector<Callback<bool>> askers_;
  int waited_ = 0;  // seconds, while there are any
};
