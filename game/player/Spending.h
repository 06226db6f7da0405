#pragma once

#include <functional>
#include <string>

#include "engine/Owner.h"

// Before gold is spent the player is asked, unless he wants no question about that any more. Who has too
// little is led to the recharge. When the price changes the question goes: he has not agreed to another one.
//   spendGold(*this, VipFunc::RefreshMysticalGoods, price, lang("ms_refreshGoods", {{"value", price()}}),
//             [] { ask(RefreshMysticalGoods()); });
void spendGold(const Owner& owner, int function, const std::function<int64_t()>& price,
               const std::string& question, std::function<void()> agreed);
