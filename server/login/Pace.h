#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <string>

// How often an address may do something: so many times at once, then again and again after a while.
class Pace {
 public:
  Pace(int atOnce, int64_t pause) : atOnce_(atOnce), pause_(pause) {}

  bool allows(const std::string& address);  // and counts it

 private:
  const int atOnce_;
  const int64_t pause_;
  std::mutex mutex_;
  std::map<std::string, int64_t> rested_;  // when all that it did will be forgotten
};
