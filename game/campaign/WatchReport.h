#pragma once

#include <string>

#include "game/net/GameSocket.h"
#include "proto/Ask.h"
#include "proto/battle.pb.h"

// A fight that the server has kept. It begins with the answer.
struct WatchReport {
  static constexpr bool REPEATABLE = true;
  std::string reportId;
  auto message() const { return request(Ask::BattleReport, {}, {reportId}); }
  bool isAnswer(const msg::BatReportResMsg&) const { return true; }
};
