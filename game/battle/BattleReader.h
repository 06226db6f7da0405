#pragma once

#include <string_view>

#include "game/battle/BattleVo.h"
#include "proto/battle.pb.h"

// What the server says of a fight, turned so that the player stands in camp 1. They throw when it names seats
// or sides that no field has.
BattleResList readFight(const msg::OnceBattleRes& message, int battleType);

// The same as a JSON object with the keys of that message, as reports are kept.
BattleResList readReport(std::string_view json);

// The campaign's first battle, which the player fights without a server, under his own name.
BattleResList readFirstBattle(std::string_view json);
