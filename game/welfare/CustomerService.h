#pragma once

#include <string>

#include "game/core/Model.h"

struct QuestionEnded {  // it has reached the keepers of the server, or not
  bool isTaken;
};

// The player's letter to the keepers of the server. It lasts longer than the form in which he writes it.
class CustomerService : public Model {
 public:
  void ask(int type, const std::string& question);  // 1 to 5
  bool isAsking() const { return isAsking_; }
  bool hasToWait() const;  // he has asked just now

  std::string draft;           // what he has written
  std::string contact, group;  // where else he can write to; empty: nowhere

 private:
  bool isAsking_ = false;
  int64_t nextTime_ = 0;  // when he can ask again; server clock in ms
};
