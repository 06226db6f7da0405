#pragma once

#include <string_view>

#include "game/player/VipInfo.h"
#include "server/Session.h"

bool hasFunction(const Player& player, std::string_view button);  // of the main screen, by the campaign

// What a player may do so often a day. `most` is mostly a number of his VIP level.
const VipInfo& vipOf(const Player& player);

int usedToday(const Player& player, int function);

// Both count one more use. False, and nothing has happened, when there is none left today, or when the gold
// that it costs is not there.
bool use(Session& session, int function, int most);
bool buy(Session& session, int function, int most);

int moraleOf(Player& player);        // which grows with time
void spendMorale(Session& session);  // a point of it, and tells
