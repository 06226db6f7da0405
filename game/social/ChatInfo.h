#pragma once

#include "game/core/Table.h"

// What the game itself says in chat.
struct ChatInfo : Row {
  static constexpr auto TABLE = "chat";
  int id = column("id");
  std::string content = column("content");  // {0}, {1} … are names of players, heroes and things
};
