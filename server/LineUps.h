#pragma once

#include "server/Session.h"

// Both tell the player's line-ups; the client announces what is new.
void openSeat(Session& session);  // the next one of each formation
void openFormation(Session& session, int formation);
