#pragma once

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/league.pb.h"

// What a member asks for in the battle of the leagues. Our server ends each answer with his state; others
// tell it when they like, or the rounds alone to whoever looks.
template <int ASK, int... CHOICE>
struct BundBattleQuestion {
  auto message() const { return request(ASK, {CHOICE...}); }
  bool isAnswer(const msg::leagueBattleStateResMsg&) const { return true; }
};
using JoinBundBattle = BundBattleQuestion<Ask::JoinLeagueBattle>;
using CheerForGold = BundBattleQuestion<Ask::CheerLeagueBattle, 0>;
using CheerForCoins = BundBattleQuestion<Ask::CheerLeagueBattle, 1>;

struct LookAtBundBattle {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::LeagueBattle); }
  bool isAnswer(const Message& news) const {
    return dynamic_cast<const msg::leagueBattleStateResMsg*>(&news) ||
           (!hasOurRules() && dynamic_cast<const msg::LeagueBattleResMsg*>(&news));
  }
};
