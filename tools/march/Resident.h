#pragma once

#include <map>

#include "tools/march/Lord.h"

// What went through his hands somewhere.
struct Takings {
  std::map<int, int64_t> got, spent;  // by AwardKind::…
  double minutes = 0;                 // that he was busy
  int fights = 0;
};

// Lives among lords. Whatever he gets or spends is booked for the room in which he is at that moment, however
// it came about, or for the errand that it is. What comes by itself are his carts, and flowers.
class Resident : public Lord {
 public:
  explicit Resident(int neighbours, int level = 1);  // from there he begins as a lord of that level

  void enter(const std::string& room);
  void stayAwayUntil(std::chrono::minutes ofADay);  // he trains idly while that is long

  // Whether he has won, where a campaign leads on from there; elsewhere `player` tells. Nothing: nobody was
  // there, or he may not.
  std::optional<bool> fight(int battleType, const std::vector<int>& params, int64_t rival = 0);
  void spendTime(double minutes);  // on what is no fight and changes nothing that he has

  void takeLetters();  // what they bring is booked for where it comes from

  std::map<std::string, Takings> takings;  // by room, since somebody has emptied it

 private:
  void notice(const Message* answered) override;

  std::string room_ = "away";
  double busy_ = 0;               // minutes that haven't passed yet
  std::map<int, int64_t> known_;  // that he had when he last looked
  DecidedFight knownFight_;
  uint32_t knownFightNumber_ = 0;
};
