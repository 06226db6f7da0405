#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <limits>
#include <set>
#include <string>
#include <vector>

#include "server/World.h"

// What happens without anybody's asking, in the order of time. Its subject registers it:
//   const Happening arrivals("carts arrive", nextArrival, arrive);
// The server's clock stands at the time that `when` named while it happens, or a day ago if that is longer.
// Afterwards `when` names a later one, or NEVER.
struct Happening {
  static constexpr int64_t NEVER = std::numeric_limits<int64_t>::max();

  Happening(std::string what, std::function<int64_t(const World&)> when, std::function<void(World&)> happen);

  // The same for each player, at a time of his own.
  using Time = int64_t(const World&, const Player&);
  Happening(std::string what, Time* when, void (*happen)(Session&));

  std::string what;
  std::function<int64_t(const World&)> when;
  std::function<void(World&)> happen;
};

// What each lord does so often a day, at minutes of his own at which he is here if there are any, through the
// functions that answer players:
//   const Habit escort("escort", {.times = 3, .from = 10h, .until = 12h}, [](Session& lord) { … });
struct Habit {
  struct Often {
    int times = 1;
    std::chrono::minutes from = std::chrono::hours(0), until = std::chrono::hours(24);  // of one day
  };

  Habit(std::string what, Often often, std::function<void(Session&)> act);

  std::string what;
  Often often;
  std::function<void(Session&)> act;
};

// Lets all happen that is due by now. Of a time in which there was no server the last day is made up for; a
// new world begins with such a day behind it.
class Course {
 public:
  explicit Course(World& world) : world_(world) {}

  void goOn();
  // A part of it, so that nobody has to wait for the rest; true: that was all. After a time in which nothing
  // happened nobody comes between.
  bool goOnBriefly();
  void keepTime();  // until now the world was there, and those who are here were online

  // The clock never goes back behind that, or some things would happen twice.
  int64_t lastTime() const;
  // By the device's clock. When somebody has set it further ahead, the world stays whole days ahead, so that
  // time without a server passes all the same.
  int64_t startOfClock();

 private:
  struct Deed {
    int64_t time = 0;
    const Habit* habit = nullptr;
    int64_t lord = 0;
  };
  struct Next {
    int64_t time = 0;
    const Deed* deed = nullptr;  // or
    const Happening* happening = nullptr;
  };

  void keepTime(const std::vector<Session*>& online);
  bool goOnUntil(std::chrono::steady_clock::time_point end);
  bool letHappen(int64_t now, std::chrono::steady_clock::time_point end);
  void beginDay();
  Next next(int64_t now);
  const Deed* nextDeed(int64_t after);
  void plan(int64_t day);

  World& world_;
  int64_t kept_ = 0;         // when somebody's time was last looked at
  int64_t planned_ = 0;      // the day of the deeds below, and the one after it
  std::vector<Deed> deeds_;  // by time
  std::set<const Happening*> stuck_;
  int64_t begun_ = 0;  // the day of everybody
};
