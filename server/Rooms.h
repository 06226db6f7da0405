#pragma once

#include "proto/Messages.h"
#include "server/Player.h"

// Whether the player has the button behind which a client asks for that, if it opens in the campaign.
bool mayAsk(const Player& player, const Message& request);
