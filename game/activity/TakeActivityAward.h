#pragma once

#include <algorithm>
#include <vector>

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/welfare.pb.h"

inline bool tellsOf(const msg::ActiveInfoResMsg& news, int activity) {
  return std::ranges::count(news.activeinfo(), activity, &msg::OneActive::activeid) > 0;
}

// For what an activity gives: its number, and what else tells which award is meant. It is answered by the
// activity's new state:
//   btn_2.onTap([] { ask(TakeActivityAward{Activity::LevelGifts, {2}}); });
struct TakeActivityAward {
  int activity;
  std::vector<int> which = {};

  auto message() const {
    std::vector<int> params{activity};
    params.insert(params.end(), which.begin(), which.end());
    return request(Ask::TakeActivityAward, params);
  }
  bool isAnswer(const msg::ActiveInfoResMsg& news) const { return tellsOf(news, activity); }
};

// Something of that activity is on its way to the player, and its state is about to change.
inline bool isTaking(int activity) {
  return std::ranges::count(onTheirWay<TakeActivityAward>(), activity, &TakeActivityAward::activity) > 0;
}
