#pragma once

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/player.pb.h"
#include "proto/road.pb.h"

// How many dig on each level. Whoever asks has left the holes that he looked at.
struct MinesAtAGlance {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::GoldMine, {MineAction::Overview}); }
  bool isAnswer(const msg::IntResMsg& news) const { return news.msgtype() == Told::GoldMine; }
};

// From then on he hears of every change there.
struct LookAtHoles {
  static constexpr bool REPEATABLE = true;
  int level;
  auto message() const { return request(Ask::GoldMine, {MineAction::Holes, level}); }
  bool isAnswer(const msg::GoldMineListResMsg&) const { return true; }
};

struct TakeHole {
  int level, index;
  bool isDouble;  // for gold
  auto message() const { return request(Ask::GoldMine, {MineAction::Occupy, level, index, isDouble}); }
  bool isAnswer(const msg::GoldMineListResMsg&) const { return true; }
};

struct HarvestHole {
  int level;
  auto message() const { return request(Ask::GoldMine, {MineAction::Harvest, level}); }
  bool isAnswer(const msg::GoldMineListResMsg&) const { return true; }
};

struct BuyMineAttempt {
  auto message() const { return request(Ask::GoldMine, {MineAction::BuyAttempt}); }
  bool isAnswer(const msg::ConsumeListResMsg&) const { return true; }
};
