#pragma once

#include "game/net/Questions.h"
#include "proto/Ask.h"

// What the player asks for with his items. Containers and cells are those of ItemVo.

struct StrengthenEquip {
  int container, cell;
  auto message() const { return request(Ask::StrengthenEquip, {container, cell}); }
};

struct MoveItem {
  int container, cell, toContainer, toCell;
  auto message() const { return request(Ask::MoveItem, {container, cell, toContainer, toCell}); }
};
