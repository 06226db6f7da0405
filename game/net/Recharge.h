#pragma once

#include <cstdint>
#include <string>

// Gold has been paid for. Tells the game server at once, and three times more if it does not credit the
// order; over a broken connection again.
void confirmRecharge(const std::string& token, int64_t orderId);
