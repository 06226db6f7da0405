#pragma once

#include <optional>
#include <vector>

#include "game/core/Model.h"
#include "proto/hero.pb.h"

struct TrainBlueSoulSuccess {};  // a training has begun, whatever its kind
struct ContinueHeroSoulSuccess {};

struct SoulBall {
  int soulType = 0;  // SoulKind::…
  int soulCount = 0;
  bool isFull = false;  // it burst: there is less in it than before
};

class HeroSoulModel : public Model {
 public:
  struct Gaining {
    int way;               // SoulGain::…
    int64_t blue, purple;  // what the player had before
  };

  void begin(const msg::InitHeroSoulResMsg& training) {
    gaining.reset();
    cookDataArr.clear();
    soulArr.clear();
    for (const msg::HeroSoulResMsg& ball : training.herosoul())
      soulArr.push_back({ball.soultype(), ball.soulcount()});
  }

  int currentTrainType = 0;  // SoulKind::…
  std::vector<SoulBall> soulArr;
  std::vector<SoulBall> cookDataArr;  // after the first of the two steps of a continuation
  std::optional<Gaining> gaining;     // what the server has yet to hand over
};
