#pragma once

#include "game/core/Table.h"

// A button of the main screen or its helper panel that the game opens in time.
struct MainIconButtonInfo : Row {
  static constexpr auto TABLE = "mainButton";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");
  std::string btn = column("btn");  // its element in the layouts, and its picture
  int ifOpen = column("ifOpen");    // 0: hidden in any case
  int position =
      column("position");     // 1 bottom bar, 2 top right, 3 and 4 right column, 5 the helper button, 0 none
  int row = column("row");    // place in the helper panel, 100 to 399
  int show = column("show");  // 0: opens without a word
  std::string openInfo = column("openInfo");
};

inline const MainIconButtonInfo* getMainIconButtonInfoByButtonName(std::string_view btn) {
  for (const MainIconButtonInfo& button : table<MainIconButtonInfo>())
    if (button.btn == btn) return &button;
  return nullptr;
}
