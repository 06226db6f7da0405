#pragma once

#include "proto/player.pb.h"
#include "server/Session.h"

// All that a player owns as a plain number. It answers the login.
msg::PlayerInfoResMsg snapshot(const Player& player, int32_t seed);

// What the client is told after it, in the order that it relies on.
void welcome(Session& session);
