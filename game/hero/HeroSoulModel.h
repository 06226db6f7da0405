#pragma once

#include <vector>

#include "game/core/Model.h"
#include "proto/hero.pb.h"

struct TrainBlueSoulSuccess {};  // a training has begun, whatever its kind
struct ContinueHeroSoulSuccess {};

struct SoulBall {
  int soulType = 0;  // SoulKind::…
  int soulCount = 0;
  bool isFull = false;  // it burst: there is less in it than before
  bool operator==(const SoulBall&) const = default;
};

class HeroSoulModel : public Model {
 public:
  void begin(const msg::InitHeroSoulResMsg& training) {
    cookDataArr.clear();
    soulArr.clear();
    for (const msg::HeroSoulResMsg& ball : training.herosoul())
      soulArr.push_back({ball.soultype(), ball.soulcount()});
  }

  // Whether he can pay as many of the souls that heroes are recruited for.
  bool areEnough(int64_t owned, int64_t price) const { return areUntold || owned >= price; }

  bool areUntold = false;    // the server tells nobody how many he has, and decides alone
  int currentTrainType = 0;  // SoulKind::…
  std::vector<SoulBall> soulArr;
  std::vector<SoulBall> cookDataArr;  // after the first of the two steps of a continuation
};
