#pragma once

#include <vector>

// A level of reputation as the player sees it.
struct ReputationLvVo {
  enum class Award { None, Location, Formation, Fabao };  // seats of the line-up, a formation, a magic weapon

  int lv = 0;
  int openRequire = 0;      // prestige
  int dailyAwardMoney = 0;  // salary
  Award itemAwardType = Award::None;
  int itemAwardRes = 0;  // which, or how many seats
  bool isOpen = false;   // he has reached it
};

std::vector<ReputationLvVo> getReputationLvs();
