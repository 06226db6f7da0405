#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/net/GameSocket.h"
#include "proto/Ask.h"
#include "proto/social.pb.h"

// What the player wants of another one: send(friendRequest(FriendAction::Block, id)).
msg::FriendReqMsg friendRequest(int action, int64_t player, std::optional<int> flowers = {});
msg::FriendReqMsg friendRequest(int action, const std::string& name);

struct FriendLists {
  static constexpr bool REPEATABLE = true;
  auto message() const {
    constexpr int64_t NOBODY = 1;
    return friendRequest(FriendAction::Open, NOBODY);
  }
  bool isAnswer(const msg::FriendPopupResMsg&) const { return true; }
};
