#pragma once

#include "game/core/Table.h"

struct StorylineMapInfo : Row {
  static constexpr auto TABLE = "storylineChapter";
  int mapId = column("mapId");  // the map after n is n + 1
  std::string mapName = column("mapName");
  std::string mapRes = column("mapRes");
  int startMovieId = column("startMovieId");       // story at the first entry, 0 none
  std::vector<int> allPoint = column("allPoint");  // in the order of play
  std::string titleRes = column("titleRes");
  std::string battleSceneRes = column("battleSceneRes");
};
