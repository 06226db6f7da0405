#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

// Gold has been paid for. Tells the game server at once, and three times more if it does not credit the
// order; after the next login again.
void confirmRecharge(const std::string& token, int64_t orderId);
// The same without a shop and for no money: the next login knows nothing of it. The first answer is told: how
// much gold it was, or nothing where none is sold.
void tryRecharge(const std::string& token, int64_t orderId,
                 std::function<void(std::optional<int> gold)> told = {});
bool isRecharging();  // somebody is still to be told so

void rememberOrders();  // from here on each login looks for those of its player
