#pragma once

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

struct GainHeroSouls {
  int way;  // SoulGain::Take or TakeAllForGold
  auto message() const {
    msg::ReceiveHeroSoulReqMsg wish;
    wish.set_msgtype(way);
    return wish;
  }
  bool isAnswer(const msg::PropertiesResMsg& gains) const {
    return gains.bluesoul() > 0 || gains.purplesoul() > 0;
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
  bool isAnswer(const msg::PropertiesResMsg& gains) const { return gains.purplesoul() > 0; }
};

struct ExchangeHeroSouls {
  auto message() const {
    msg::Blue2PurpleReqMsg wish;
    wish.set_bluesoul(SoulRule::BlueExchanged);
    return wish;
  }
  bool isAnswer(const msg::PropertiesResMsg& gains) const { return gains.purplesoul() > 0; }
};
