#pragma once

#include "game/core/Table.h"

// What lords say to the world, or to whoever speaks to them.
struct SayingInfo : Row {
  static constexpr auto TABLE = "saying";
  int id = column("id");
  std::string occasion = column("occasion");      // a tip, an hour of the day, an answer, flowers
  Listed<std::string> hears = column("hears");    // words that it answers
  Listed<std::string> quotes = column("quotes");  // cells that it names, as hero/9/heroName
  std::string content = column("content");        // {0} is one of the lord's heroes
};
