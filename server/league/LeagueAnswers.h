#pragma once

#include "proto/league.pb.h"
#include "server/league/League.h"

// What the server does for one LeagueAction::… It registers itself, as all answers do. Whoever may not ask
// for it is refused.
struct AnswersLeague {
  // To players who are in none.
  AnswersLeague(int action, void (*function)(Session&, const msg::LeagueReqMsg&));
  // To members who have that post at least.
  AnswersLeague(int action, int post, void (*function)(Session&, League&, const msg::LeagueReqMsg&));
};

// What the client left out is 0 or empty.
int numberOf(const msg::LeagueReqMsg& wish, int place);
std::string textOf(const msg::LeagueReqMsg& wish, int place);
