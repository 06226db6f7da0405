#pragma once

#include <optional>
#include <vector>

#include "game/campaign/ChallengeMapInfo.h"

// A row in the list of the challenge maps.
struct ChallengeSelectMapData {
  const ChallengeMapInfo* mapInfo = nullptr;  // none: it only fills the last page
  int remainFightTime = 0;
  bool ifFinish = false;  // the player has been through it
  bool ifNoEnter = false;
};

constexpr int CHALLENGES_PER_PAGE = 6;

// The maps that the player's level has opened, the next one that it will open, and what fills the page.
std::vector<ChallengeSelectMapData> listChallengeMaps();

// The row of that map, else of the one where the player stands; −1: his level has opened none.
int rowToShow(const std::vector<ChallengeSelectMapData>& rows, std::optional<int> mapId);
