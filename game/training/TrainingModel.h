#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/core/Model.h"

struct UpdateEnergy {};
struct UpdateLvs {};

// A training level: a chapter of three points, fought one after another.
struct TrainingLvVo {
  enum class State { Closed, Open, Locked };

  int id = 0;  // a TrainingSceneInfo
  int lvNum = 0;
  std::string name;
  std::string resName;
  int level = 0;  // of the enemies
  int exp = 0;    // that it brings
  State state = State::Locked;
};

// An enemy whom the last fight left standing. The next one begins with what he has.
struct SavedEnemy {
  int position = 0;  // seat 1 to 16
  int hp = 0;
};

// The training ladder: its levels, and then the boss.
class TrainingModel : public Model {
 public:
  int trainingLv = 0;
  std::vector<int> chapterIds;
  int nowChapterId = 0;
  int nowNodeId = 0;  // to be fought next, 0 when everything is passed
  int bossNodeId = 0;
  bool passed = false;
  int energy = 0;
  std::vector<SavedEnemy> batData;

  bool isBoss() const { return nowNodeId == bossNodeId; }
  int fightsLeft() const { return passed || isBoss() ? 0 : energy; }  // that bring experience
  std::vector<TrainingLvVo> lvVos() const;
  std::optional<TrainingLvVo> nowLvVo() const;
  int nowNodeIndex(int chapterId) const;  // the place of the next fight among the chapter's points, or -1
  int getHp(int position) const;          // what the last fight left of him there: 0 he has fallen, -1 fresh

  void battle(int pointId, int level) const;  // lets the player line up against those who stand there
};
