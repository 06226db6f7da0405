#pragma once

#include <map>
#include <string_view>

#include "game/core/Model.h"

struct DiGongUpdate {};

// What a box of the palace held.
struct DiGongAwardVo {
  int itemType = 0;  // ItemType::…
  int signalId = 0;
};

// The underground palace: a tower of floors with a box on every tenth.
class DiGongModel : public Model {
 public:
  int passLevel = 0;   // the floor to be fought next, 0 untold
  int leaveTimes = 0;  // attempts
  int nodeId = 0;      // who waits there: a DiGongPointInfo
  int refreshBox = 0;  // how often the boxes can still be filled again
  DiGongAwardVo award;

  void setBoxes(std::string_view json);  // floor to state; what it leaves out stays
  int canBoxState(int floor) const;      // PalaceBox::…

  void enterFight() const;

 private:
  std::map<int, int> boxes;
};
