#pragma once

#include "proto/player.pb.h"
#include "server/Session.h"
#include "server/battle/Fight.h"

// Who holds that point of the storyline or of a challenge. Nobody: the player may not fight there.
Army opponents(Player& player, int battleType, int point);

// What the points that he has won open and teach by now: some may have had less for him when he came by.
void catchUp(Player& player);

// Tells where a win leads, and what it brings. None, and nothing has happened: it leads nowhere new.
std::optional<msg::PropertiesResMsg> win(Session& session, int battleType, int point, bool isOfToday = true);
