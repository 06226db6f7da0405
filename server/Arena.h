#pragma once

#include "proto/contest.pb.h"
#include "server/Session.h"

// The parts of the arena: how it stands (answers/Arena.cpp), its challenges (answers/ArenaFights.cpp) and
// what it brings every evening (answers/ArenaAwards.cpp). Who stands where is in server/Ladder.h.

bool canChallenge(Player& player);  // he has a challenge left, and no pause

void tellNewRivals(Session& session);  // the ranks are no longer those that he sees

void tellFights(const Player& player, msg::ArenaResMsg& arena);  // those that can be seen again
msg::LatelyAwardsMsg awardsTold(const Player& player);
