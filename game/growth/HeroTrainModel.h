#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/core/Model.h"
#include "game/core/OrderedMap.h"
#include "game/growth/HeroTrainProInfo.h"
#include "game/growth/HeroUpgradeQuestInfo.h"

inline constexpr int GUAN_YU = 520;  // the one whose quests lead on to the training lines

struct HeroTrainTold {};  // of all heroes, as at each login
struct HeroTrainUpdate {
  int heroId;
};
struct HeroDegreeUpdate {
  int heroId;
};

// The special training of a hero.
struct HeroTrainVo {
  std::map<int, std::string> properties;  // HeroProperty::… and what training has brought
  std::map<int, int> lines;               // the level of each
};

// The quests that a hero passes before it.
struct HeroUpgradeVo {
  std::vector<int> questsList;  // in their order
  size_t done = 0;

  bool areAllDone() const { return done >= questsList.size(); }
  const HeroUpgradeQuestInfo* nextQuest() const;  // null: all are done
};

class HeroTrainModel : public Model {
 public:
  // By the heroes' ids.
  OrderedMap<int, HeroTrainVo> heroList;
  OrderedMap<int, HeroUpgradeVo> heroUpgradeHash;

  int getCurrentLvLine(int heroId, int line) const;
  const HeroTrainProInfo* getNextLvLine(int heroId, int line) const;  // null: it is at its top
  const HeroTrainProInfo* getSpecialUpInfo(int heroId,
                                           int line) const;  // the next of the great steps, likewise
};

std::vector<const HeroTrainProInfo*> getLine(int line);  // all its levels
