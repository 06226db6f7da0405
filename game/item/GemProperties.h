#pragma once

#include "game/core/Table.h"

// What a gem gives its wearer: its own values and those of its level together.
struct GemProperties : Row {
  int attack = column("attack");
  int defence = column("defence");
  int magic = column("magic");
  int hp = column("hp");
  int firstValue = column("firstValue");  // initiative
  int heroic = column("heroic");
  int tenacity = column("tenacity");
  int force = column("force");
  int intelligence = column("intelligence");
  int command = column("command");
  double critValue = column("critValue");  // a share: 0.01 is one percent
  double noCritValue = column("nocritValue");
};
