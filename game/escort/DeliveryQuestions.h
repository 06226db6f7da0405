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

// What he does there, by EscortAction::…: ask(EscortDeed<EscortAction::BuyCheer>{}). Only a drawn cart is
// sure to be confirmed by its number; of all else his new state tells.
template <int ACTION>
struct EscortDeed {
  std::vector<std::string> params = {};
  auto message() const { return deliveryRequest(ACTION, params); }
  bool isAnswer(const Message& news) const {
    if (const auto* done = dynamic_cast<const msg::TransActionResMsg*>(&news))
      return done->actionid() == ACTION;
    return ACTION != EscortAction::DrawCart && dynamic_cast<const msg::TransInfoResMsg*>(&news);
  }
};
