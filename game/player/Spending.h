#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/Owner.h"

inline constexpr int ASKED_ALWAYS = -1;

// What gold is asked for: a function of VipFunc, about which the player may wish to hear no more questions.
struct Price {
  int function;
  std::function<int64_t()> now;

  Price(int function);  // of its next use
  Price(int function, int64_t fixed);
  Price(int function, std::function<int64_t()> now);
};

// The one way to spend gold. The player is asked before, and who has too little is led to the recharge. In
// the question, %num%, %value% or %price% is the price; when that falls, so do the words, and when it rises
// the question goes: he has not agreed to another one. So it does when it no longer stands.
//   spendGold(*this, VipFunc::RefreshMysticalGoods, lang("ms_refreshGoods"),
//             [] { ask(RefreshMysticalGoods()); });
//   spendGold(*this, price, lang("production_4"), [=] { ask(HurryUp{house}); }, [=] { return isBusy(house); });
void spendGold(const Owner& owner, const Price& price, const std::string& question,
               std::function<void()> agreed, std::function<bool()> stands = {});
