#pragma once

#include "server/Session.h"

// Who another player is, and what the heroes of his line-up wear.
void showProfile(Session& session, const Player& other);
