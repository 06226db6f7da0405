#pragma once

#include <optional>

#include "proto/battle.pb.h"
#include "server/Session.h"

// Both tell the player's line-ups; the client announces what is new.
void openSeat(Session& session);  // the next one of each formation
void openFormation(Session& session, int formation);

// As messages write it: a hero's id, 0 for an open seat, −1 for a closed one.
std::vector<int> seatsOf(const Player& player, const SavedLineUp& lineUp);

// Somebody else takes the seat of whoever leaves, or nobody (0) does.
void succeed(Player& player, int formation, int leaves, int comes);

bool standsReady(const Player& player, int heroId);  // in the line-up that is in use

// The player as he is with the line-up that a request for a battle carries. None: it may not be saved.
std::optional<Player> linedUp(const Player& player, const msg::BattleReqMsg& wish);
