#pragma once

#include "server/Rewards.h"

// A letter to any player, here or away: what it says and brings. The rest is filled in.
void writeLetter(Session& to, Mail letter);

// To what it brings already.
void enclose(Mail& letter, const Reward& reward);

// What a player is given and has no room for waits in a letter.
void sendAfter(Session& to, const Item& thing);
