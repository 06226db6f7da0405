#pragma once

// What the player can switch off while he watches a battle. It stays so for as long as the program runs.
struct GlobalBattleInfo {
  bool openHeroHp = true;       // the bars over the heads
  bool openSkillEffect = true;  // without them every blow is a plain one
};

inline GlobalBattleInfo& globalBattleInfo() {
  static GlobalBattleInfo info;
  return info;
}
