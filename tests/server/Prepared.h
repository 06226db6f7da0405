#pragma once

#include "engine/platform/Files.h"
#include "server/PreparedPlayer.h"

// "unlucky" loses his second fight, "veteran" is in the middle of the game, "champion" has nearly everything:
// server/players/.
inline Player prepared(const std::string& name) {
  return preparedPlayer(readWhole(PROJECT_ROOT "/server/players/" + name + ".json").value());
}
