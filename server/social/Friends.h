#pragma once

#include "server/World.h"

// What players and lords do with their friends. All of it tells both.
void askToBeFriends(Session& session, Session& other);  // whom the other has asked too gets him at once
void becomeFriends(Session& session, Session& other);
void sendFlowers(Session& session, Session& other, int count);  // 1, 9 or 99, without their price

bool isIn(const std::vector<int64_t>& list, int64_t player);
