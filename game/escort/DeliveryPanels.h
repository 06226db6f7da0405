#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/Owner.h"

// What opens over the road, and closes with whoever has opened it.
void chooseCart(const Owner& opener);
void openAutomaticEscort(const Owner& opener);
void openEscortRanking(const Owner& opener);

struct HailFellowVo;
// A friend goes along: the one whom the player confirms, or nobody.
void choosePartner(const Owner& opener, std::function<void(const HailFellowVo* partner)> chosen);
