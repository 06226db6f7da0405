#pragma once

#include <functional>

#include "engine/scene/Sequence.h"
#include "game/hero/HeroExtractModel.h"

// What a search has found: the chest opens, the finds come out one after the other, and each hero shows his
// card until it is tapped.
class HeroExtractAwardView : public Node {
 public:
  HeroExtractAwardView(std::function<void()> shown, std::function<void()> confirmed);

  void setAward(std::vector<HeroExtractVo> finds);  // in place of what it shows

 private:
  void rest();
  Sequence show(std::vector<HeroExtractVo> finds);
  void finish();

  std::function<void()> shown_, confirmed_;
};
