#pragma once

#include <algorithm>

#include "game/core/Table.h"

struct StorylineMapInfo : Row {
  static constexpr auto TABLE = "storylineChapter";
  int mapId = column("mapId");  // the map after n is n + 1
  std::string mapName = column("mapName");
  std::string mapRes = column("mapRes");
  int startMovieId = column("startMovieId");  // story at the first entry, 0 none
  Listed<int> allPoint = column("allPoint");  // in the order of play
  std::string titleRes = column("titleRes");
  std::string battleSceneRes = column("battleSceneRes");
};

// A server can tell of other maps than these: then the player stands on the nearest.
inline int storylineMapOf(int told) {
  const auto& maps = table<StorylineMapInfo>();
  return std::max(maps.front().mapId, std::min(told, maps.back().mapId));
}
