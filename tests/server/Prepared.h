#pragma once

#include "engine/platform/Files.h"
#include "server/PreparedPlayer.h"

// "unlucky" loses his second fight, "traveller" is halfway through the first map and "besieger" before its
// last point, "challenger" before the last one of the first challenge, "returned" was away for a
// week, "veteran" is in the middle of the game, "patron" about to win a special hero, and "champion" has
// nearly everything: server/prepared/.
inline Player prepared(const std::string& name) {
  return preparedPlayer(readWhole(PROJECT_ROOT "/server/prepared/" + name + ".json").value());
}
