#pragma once

#include "proto/league.pb.h"
#include "server/League.h"

// What the server does for one LeagueAction::… It registers itself, as all answers do:
//   const AnswersLeague open{LeagueAction::Open, [](Session& session, const msg::LeagueReqMsg& wish) { … }};
struct AnswersLeague {
  AnswersLeague(int action, std::function<void(Session&, const msg::LeagueReqMsg&)> function);
};

// The same for members who have that post at least.
struct AnswersMember {
  AnswersMember(int action, int post,
                std::function<void(Session&, League&, const msg::LeagueReqMsg&)> function);
};

// What the client left out is 0 or empty.
int numberOf(const msg::LeagueReqMsg& wish, int place);
std::string textOf(const msg::LeagueReqMsg& wish, int place);
