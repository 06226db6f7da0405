#pragma once

#include "game/core/Table.h"

// A question of the board game.
struct XYYAnswerInfo : Row {
  static constexpr auto TABLE = "answer";
  int id = column("id");
  std::string question = column("question");
  Listed<std::string> options = columns("option", 3);
  int answer = column("answer");  // the right one, from 1
};
