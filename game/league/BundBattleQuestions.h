#pragma once

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/league.pb.h"

// What a member asks for in the battle of the leagues. The server ends each answer with his state.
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
  bool isAnswer(const msg::leagueBattleStateResMsg&) const { return true; }
};
