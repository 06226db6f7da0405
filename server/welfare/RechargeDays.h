#pragma once

#include "server/Session.h"

// The gifts of GiftType::SevenDays: one for each day on which the player has bought gold, in their order.
void takeRechargeAward(Session& session);
