#pragma once

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/home.pb.h"

// What the player asks for to grow stronger.

struct LightStar {
  int star;
  auto message() const { return request(Ask::LightStar, {star}); }
  bool isAnswer(const msg::BookResMsg&) const { return true; }
};

struct TrainWarSouls {  // the server decides which of them gain
  auto message() const { return request(Ask::TrainWarSouls); }
  bool isAnswer(const msg::BookUpgradeResMsg&) const { return true; }
};
