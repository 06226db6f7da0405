#pragma once

#include <cstdint>
#include <optional>

#include "game/core/Model.h"
#include "proto/Awards.h"

struct OnHookStart {};
struct OnHookEnd {
  int exp;  // that the player has gained
};

// Whoever leaves his city alone for three minutes trains there, as long as his VIP level allows. The server
// says since when, and pays; any tap on a function or a building ends it.
class OnHookManage : public Model {
 public:
  static constexpr int EXP = IDLE_EXPERIENCE;  // for each full minute

  OnHookManage();

  bool isHook() const { return since.has_value(); }
  int64_t time() const;  // in ms, as far as it counts
  bool isFull() const;
  int exp() const;

  void start();  // asks for it: by the mansion, or after a while
  void end();    // also when there is none: the player is there

 private:
  void tick();

  std::optional<int64_t> since;  // by the server's clock
  int timing = 0;                // seconds without a tap
  bool isBack = false;           // he has tapped something since he asked for it
};
