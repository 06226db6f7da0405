#pragma once

#include <map>
#include <vector>

#include "game/core/Model.h"

// A challenge map today.
struct ChallengeMapValue {
  int mapId = 0;
  int nowFightPointId = -1;  // to be fought next, -1 none
  int remainFightTime = 1;   // tries left
};

struct MapValueDataChange {};

class ChallengeModel : public Model {
 public:
  ChallengeModel();

  // Nobody knows how the maps stand before the server has listed them all, after each login.
  bool isListed() const { return listed; }
  const ChallengeMapValue* getMapValue(int mapId) const;

  void setMapValueMap(std::map<int, ChallengeMapValue> values);
  void setMapValue(const ChallengeMapValue& value) { values[value.mapId] = value; }

 private:
  std::map<int, ChallengeMapValue> values;
  bool listed = false;
};

// Whether he has no morale left, or all of it. Where nobody has told him of any, neither: the server decides.
bool isTired();
bool isRested();

// The star-up materials that a map's points can yield, each once.
std::vector<int> getMapAwardItemIdList(int mapId);
