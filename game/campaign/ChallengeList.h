#pragma once

#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "proto/Ask.h"
#include "proto/campaign.pb.h"

// How all challenge maps stand today.
struct ChallengeList {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::Challenges); }
  bool isAnswer(const msg::ChallengeListResMsg&) const { return true; }
};

// Every login forgets it: whoever shows it asks again.
inline void keepListed(const Owner& view) {
  on<UserLoginDataOk>(view, [](auto&) { ask(ChallengeList()); });
}
