#pragma once

#include <string>
#include <vector>

#include "game/core/Model.h"

struct GuidListChanged {
  std::vector<int> finished;  // tasks that ran until now
};
struct OpenHoist {};             // after a defeat the player wants to know how to become stronger
struct StorylinePointFinish {};  // all that followed a win on the campaign map has been shown
struct OpenGuid {      // point at a button of the main screen or its helper panel, by its element's name;
  std::string button;  // "": the player is at home already, and the city has what the task wants
  mutable bool isTaken = false;
};
struct GuiComplete {};  // offer the next task anew

// How far the player is with a task of the tutorial.
struct GuidVo {
  int questId = 0;
  int actionId = 0;  // GuidActionId::…
  int nowCount = 0;  // steps done
};

// A hero whom the tutorial wants on a seat of the line-up.
struct ChangeHero {
  int heroId, seat;
};

class GuideModel : public Model {
 public:
  const std::vector<GuidVo>& guidArr() const { return quests; }
  std::vector<GuidVo> getAwardGuid() const;  // those that bring a reward
  const GuidVo* getGuid(int actionId) const;
  enum State { None, Done, Running };
  State isComplete(int actionId) const;
  bool isRunning(int actionId) const { return isComplete(actionId) == Running; }  // hints show as long
  void setGuidArr(std::vector<GuidVo> list);

  int currentGuidId = 0;  // the task that the player is on his way to, -1 none
  std::vector<ChangeHero> changeHeroes;
  int leadSkill = 0, formation = 0;  // that the tutorial wants in the line-up; 0 none
  bool isSomebodyNew = false;        // and waits for a seat there

 private:
  std::vector<GuidVo> quests;
};
