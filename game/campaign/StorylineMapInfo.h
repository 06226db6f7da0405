#pragma once

#include <algorithm>

#include "game/core/Table.h"

struct StorylineMapInfo : Row {
  static constexpr auto TABLE = "storylineChapter";
  static constexpr bool AS_IN_FILE = true;
  int mapId = column("mapId");  // the map after n is n + 1
  std::string mapName = column("mapName");
  std::string mapRes = column("mapRes");
  int startMovieId = column("startMovieId");  // story at the first entry, 0 none
  Listed<int> allPoint = column("allPoint");  // in the order of play
  std::string titleRes = column("titleRes");
  std::string battleSceneRes = column("battleSceneRes");
};

struct StorylinePlace {
  int map;
  int point;  // to be fought next, 0 when all is won
};

// A server can tell of other maps than these: then the player stands on the nearest, where he has won all if
// he is past it.
inline StorylinePlace storylinePlaceOf(int map, int point) {
  const auto& maps = table<StorylineMapInfo>();
  const auto distance = [map](const StorylineMapInfo& known) { return std::abs(int64_t{known.mapId} - map); };
  const auto nearest = std::ranges::min_element(maps, {}, distance);
  const int here = nearest == maps.end() ? map : nearest->mapId;
  const bool isAllWon = here < map || point < 0;  // as some servers say it
  return {here, isAllWon ? 0 : point};
}
