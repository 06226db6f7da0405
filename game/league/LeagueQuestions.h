#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/league.pb.h"

msg::LeagueReqMsg leagueRequest(int action, const std::vector<int>& numbers = {},
                                const std::vector<std::string>& words = {}, std::optional<int64_t> whom = {});

// What a player asks of his league, or of one that he wants to join: ask(Donate{{1}}). The answer comes after
// all data that it changed, and is one of the endings; `BundAction` names it to whoever shows them.
template <int ACTION, int... OTHER_ENDINGS>
struct LeagueQuestion {
  std::vector<int> numbers;
  std::vector<std::string> words;
  std::optional<int64_t> whom;

  auto message() const { return leagueRequest(ACTION, numbers, words, whom); }
  bool isAnswer(const msg::LeagueActionSucResMsg& done) const {
    return done.action() == ACTION || ((done.action() == OTHER_ENDINGS) || ...);
  }
};

struct OpenLeague {
  static constexpr bool REPEATABLE = true;
  auto message() const { return leagueRequest(LeagueAction::Open); }
  bool isAnswer(const msg::LeagueActionSucResMsg& done) const { return done.action() == LeagueAction::Open; }
};

using FoundLeague =
    LeagueQuestion<LeagueAction::Found, LeagueAction::FoundNameRefused, LeagueAction::Refused>;
using ApplyToLeague = LeagueQuestion<LeagueAction::Apply, LeagueAction::ConditionNotMet, LeagueAction::Joined,
                                     LeagueAction::Refused>;
using JoinAnyLeague = LeagueQuestion<LeagueAction::QuickJoin, LeagueAction::QuickJoinFailed,
                                     LeagueAction::Joined, LeagueAction::Refused>;
using QuitLeague = LeagueQuestion<LeagueAction::Quit, LeagueAction::QuitRefused>;

struct SetUpLeague {
  static constexpr bool REPEATABLE = true;  // what the leader has written last counts, also the same again
  std::vector<int> numbers;
  std::vector<std::string> words;

  auto message() const { return leagueRequest(LeagueAction::Settings, numbers, words); }
  bool isAnswer(const msg::LeagueActionSucResMsg& done) const {
    return done.action() == LeagueAction::Settings;
  }
};
using AcceptMember = LeagueQuestion<LeagueAction::Accept, LeagueAction::Refused>;
using RefuseMember = LeagueQuestion<LeagueAction::Refuse>;
using AppointMember = LeagueQuestion<LeagueAction::MakeViceLeader>;
using ExpelMember = LeagueQuestion<LeagueAction::Expel>;

using Donate = LeagueQuestion<LeagueAction::Donate>;
using WaterTree = LeagueQuestion<LeagueAction::Water>;
using SpinWheel = LeagueQuestion<LeagueAction::SpinWheel>;

void tellWatering();  // what the player's last one has brought, if he has not read it yet
