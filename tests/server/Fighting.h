#pragma once

#include "proto/Ask.h"
#include "proto/battle.pb.h"
#include "tests/server/Playing.h"

// Somebody who fights at the points of the maps.
class Fighting : public Playing {
 protected:
  // A line-up as the request carries it; without one the saved one fights.
  void begin(int type, int point, const std::string& position = "") {
    msg::BattleReqMsg wish;
    wish.set_battletype(type);
    wish.add_battleparams(point);
    wish.add_battleparams(301);
    if (!position.empty()) {
      wish.set_currentlyzhenfaid(1);
      wish.set_position(position);
      wish.set_skillid(1903);
    }
    tom.send(wish);
  }
  std::unique_ptr<msg::BattleResMsg> battle() { return tom.hear<msg::BattleResMsg>(); }
  void fight(int type, int point) {
    begin(type, point);
    ASSERT_TRUE(battle());
    ask(Ask::EndBattle, {type, point});
  }
  bool isOver() { return tom.hear<msg::BattleOverResMsg>() != nullptr; }

  static json standingAt(int point, const std::vector<int>& open) {
    return {{"name", "刘备"},
            {"functions", json::array()},
            {"campaign", {{"map", 301}, {"point", point}, {"open", open}}}};
  }
};
