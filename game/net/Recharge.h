#pragma once

#include <cstdint>
#include <string>

// The payment page reports a payment: tells the game server until it has credited the order, three times
// at most.
void confirmRecharge(const std::string& token, int64_t orderId);
