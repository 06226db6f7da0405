#pragma once

#include <sys/types.h>

#include <string>

// Two players take turns, so that a seed leads both the same way again. Each has a program of his own, since
// one client fills it.
class Turns {
 public:
  Turns();  // from here on there are two programs; no thread may run yet
  ~Turns();
  Turns(const Turns&) = delete;

  bool isFirst() const { return other_ != 0; }
  void say(const std::string& word) const;  // to the other one
  std::string hear() const;                 // "" he has ended
  bool otherEndsWell() const;               // the first one waits for it

 private:
  pid_t other_ = 0;
  int line_ = -1;
};
