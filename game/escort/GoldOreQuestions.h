#pragma once

#include <algorithm>

#include "game/escort/GoldOreInfo.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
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
  bool isAnswer(const msg::GoldMineListResMsg& holes) const {
    const auto* mine = table<GoldOreInfo>().find(level);
    return mine && holes.goldmine_size() == mine->count;
  }
};

inline bool digsIn(const msg::GoldMineResMsg& hole) { return hole.userid() == user().userId; }

struct TakeHole {
  int level, index;
  bool isDouble;  // for gold
  auto message() const { return request(Ask::GoldMine, {MineAction::Occupy, level, index, isDouble}); }
  bool isAnswer(const msg::GoldMineListResMsg& holes) const {
    return index < holes.goldmine_size() && digsIn(holes.goldmine(index));
  }
};

struct HarvestHole {
  int level;
  auto message() const { return request(Ask::GoldMine, {MineAction::Harvest, level}); }
  bool isAnswer(const msg::GoldMineListResMsg& holes) const {
    return std::ranges::none_of(holes.goldmine(), digsIn);
  }
};

struct BuyMineAttempt {
  auto message() const { return request(Ask::GoldMine, {MineAction::BuyAttempt}); }
  bool isAnswer(const msg::ConsumeListResMsg& uses) const {
    return std::ranges::any_of(uses.list(),
                               [](const auto& use) { return use.funcid() == VipFunc::BuyGoldMine; });
  }
};
