/*
 * Describes one row of the table of challenge maps, with the level that opens the map and its
 * points in order, the first being where a run begins.
 */
#pragma once

#include "game/core/Table.h"

struct ChallengeMapInfo : Row {
  static constexpr auto TABLE = "challengeChapter";
  static constexpr bool AS_IN_FILE = true;
  int mapId = column("mapId");
  std::string mapName = column("mapName");
  std::string mapRes = column("mapRes");
  int openLv = column("openLv");
  Listed<int> allPoint = column("allPoint");
  std::string headIcon = column("headIcon");
  std::string mapDesc = column("mapDesc");  // what a hero's recruitment asks for
  std::string battleSceneRes = fieldOr(column("battleSceneRes"), "TZ_ZD_XueDiChangJing.jpg");

 private:
  // An empty cell takes the fallback, so battleSceneRes is never empty.
  static std::string fieldOr(const std::string& own, const char* usual) { return own.empty() ? usual : own; }
};
