#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/net/GameSocket.h"
#include "proto/Ask.h"
#include "proto/battle.pb.h"

// A fight that the server has kept. It begins with the answer.
struct WatchReport {
  static constexpr bool REPEATABLE = true;
  std::string reportId;
  std::vector<int> battleType = {};  // of some contests, BattleType::…
  auto message() const { return request(Ask::BattleReport, battleType, {reportId}); }
  bool isAnswer(const msg::BatReportResMsg&) const { return true; }
};

// Whoever asks for a fight that is no longer kept reads that it is gone.
void watchReport(const Owner& owner, const WatchReport& report, std::function<void()> begins = {});
