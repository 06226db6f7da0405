#pragma once

#include <algorithm>

#include "game/net/Questions.h"
#include "proto/Souls.h"
#include "proto/hero.pb.h"
#include "proto/player.pb.h"

// What the player asks for on the soul screen.

template <class Wish, class Answer>
struct SoulTrainingStep {
  int kind;  // SoulKind::…
  auto message() const {
    Wish wish;
    wish.set_collecttype(kind);
    return wish;
  }
  bool isAnswer(const Answer&) const { return true; }
};
using TrainHeroSouls = SoulTrainingStep<msg::InitHeroSoulReqMsg, msg::InitHeroSoulResMsg>;
using GrowHeroSouls = SoulTrainingStep<msg::GrowHeroSoulReqMsg, msg::GrowHeroSoulResMsg>;

// Our server tells how many he gains. Others have agreed on no field for it: there any change of what he has
// is the answer, and when none comes, the deed is done without a word.
inline bool isSoulGain(int souls) { return souls > 0 || !hasOurRules(); }

struct GainHeroSouls {
  int way;  // SoulGain::Take or TakeAllForGold
  auto message() const {
    msg::ReceiveHeroSoulReqMsg wish;
    wish.set_msgtype(way);
    return wish;
  }
  bool isAnswer(const msg::PropertiesResMsg& gains) const {
    return isSoulGain(std::max(gains.bluesoul(), gains.purplesoul()));
  }
};

struct BuyHeroSouls {
  int batches;
  auto message() const {
    msg::ReceiveHeroSoulReqMsg wish;
    wish.set_msgtype(SoulGain::BuyBatches);
    wish.set_count(batches);
    return wish;
  }
  bool isAnswer(const msg::PropertiesResMsg& gains) const { return isSoulGain(gains.purplesoul()); }
};

struct ExchangeHeroSouls {
  auto message() const {
    msg::Blue2PurpleReqMsg wish;
    wish.set_bluesoul(SoulRule::BlueExchanged);
    return wish;
  }
  bool isAnswer(const msg::PropertiesResMsg& gains) const { return isSoulGain(gains.purplesoul()); }
};
