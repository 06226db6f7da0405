#pragma once

#include "game/escort/DeliveryModel.h"
#include "game/net/Questions.h"
#include "proto/Ask.h"

// The player comes to the road, or looks at it anew. His own state is the last thing that he is told.
struct EnterRoad {
  static constexpr bool REPEATABLE = true;
  auto message() const { return deliveryRequest(EscortAction::Enter); }
  bool isAnswer(const msg::TransInfoResMsg&) const { return true; }
};

// What he does there, by EscortAction::…, is confirmed by its number:
// ask(EscortDeed<EscortAction::BuyCheer>{}).
template <int ACTION>
struct EscortDeed {
  std::vector<std::string> params = {};
  auto message() const { return deliveryRequest(ACTION, params); }
  bool isAnswer(const msg::TransActionResMsg& done) const { return done.actionid() == ACTION; }
};
