#pragma once

#include "proto/contest.pb.h"
#include "server/Session.h"

// The parts of the arena: how it stands (server/arena/Arena.cpp), its challenges
// (server/arena/ArenaFights.cpp) and what it brings every evening (server/arena/ArenaAwards.cpp). Who stands
// where is in server/arena/Ladder.h.

bool canChallenge(Player& player);  // he has a challenge left, and no pause

void tellNewRivals(Session& session);  // the ranks are no longer those that he sees

void tellFights(const Player& player, msg::ArenaResMsg& arena);  // those that can be seen again
msg::LatelyAwardsMsg awardsTold(const Player& player);
