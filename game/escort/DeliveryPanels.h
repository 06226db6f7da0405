#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/Owner.h"

class Node;

// What opens over the road closes with whoever has opened it. A robbery may begin meanwhile: until he is back
// from the fight the panel makes room.
void layOverRoad(Node& panel, const Owner& opener);

void chooseCart(const Owner& opener);
void openAutomaticEscort(const Owner& opener);
void openEscortRanking(const Owner& opener);

struct HailFellowVo;
// A friend goes along: the one whom the player confirms, or nobody.
void choosePartner(const Owner& opener, std::function<void(const HailFellowVo* partner)> chosen);
