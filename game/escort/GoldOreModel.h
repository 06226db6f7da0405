#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/core/Model.h"

struct GoldOreCom {};        // how many are in the mines
struct GoldOreUpdate {};     // the holes of a level
struct GoldOreBeiLueDuo {};  // the player was robbed

// All levels at a glance.
struct GoldOreBaseVo {
  std::vector<int> roleList;  // how many dig there, from level 1 on
  int myIndex = -1;           // where the player does
  std::string bundName;       // the league that holds the league's mine
};

// A hole of the level that is looked at.
struct GoldOreVo {
  int64_t heroId = 0;  // the player who digs there, 0 nobody
  std::string name;
  std::string leagueName;
  int64_t startTime = 0;   // the server's clock in ms
  int accumulateGold = 0;  // coins that it held then
  int gold = 0;            // an hour
  bool isDouble = false;
  int power = 0;  // of the player
};

class GoldOreModel : public Model {
 public:
  GoldOreModel();

  GoldOreBaseVo baseVo;
  int selectedType = -1;         // the level that is looked at
  std::vector<GoldOreVo> holes;  // there; none until the server has told
  void lookAt(int level);

  // Of the player's holes, the oldest first. This device keeps them until he has read them.
  std::vector<std::string> robberies() const;
  void addRobbery(const std::string& notice);
  void dropRobbery();  // the oldest

  int getSurplusNum() const;  // how often the player can still take one today
  bool canBuyAttempt() const;

 private:
  std::vector<std::string> early_;  // robberies that were told before the server has said who he is
};
