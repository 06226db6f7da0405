#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/social.pb.h"

msg::FriendReqMsg friendRequest(int action, int64_t player, std::optional<int> flowers = {});
msg::FriendReqMsg friendRequest(int action, const std::string& name);

// What the player wants of another one: ask(FriendWish{friendRequest(FriendAction::Block, id)}). Only flowers
// and a name that nobody has are sure of an answer. What else has come of it the lists tell, if anything has.
struct FriendWish {
  msg::FriendReqMsg wish;
  const msg::FriendReqMsg& message() const { return wish; }
  bool isAnswer(const Message& news) const;
};

struct FriendLists {
  static constexpr bool REPEATABLE = true;
  auto message() const {
    constexpr int64_t NOBODY = 1;
    return friendRequest(FriendAction::Open, NOBODY);
  }
  bool isAnswer(const msg::FriendPopupResMsg&) const { return true; }
};
