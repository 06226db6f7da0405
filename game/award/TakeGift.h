#pragma once

#include <string>
#include <vector>

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/welfare.pb.h"

// For a gift of any kind: GiftType::… and what tells which one is meant.
//   btn_goumaibutton.onTap([] { ask(TakeGift{GiftType::ForGold, {3}}); });
struct TakeGift {
  int type;
  std::vector<int> which;
  std::vector<std::string> texts = {};

  auto message() const {
    std::vector<int> params{type};
    params.insert(params.end(), which.begin(), which.end());
    return request(Ask::TakeGift, params, texts);
  }
  bool isAnswer(const msg::GiftResMsg&) const { return true; }
};
