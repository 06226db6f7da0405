#include "game/league/LeagueQuestions.h"

msg::LeagueReqMsg leagueRequest(int action, const std::vector<int>& numbers,
                                const std::vector<std::string>& words, std::optional<int64_t> whom) {
  msg::LeagueReqMsg request;
  request.set_action(action);
  request.mutable_intparams()->Add(numbers.begin(), numbers.end());
  for (const std::string& word : words) request.add_strparams(word);
  if (whom) request.set_userid(*whom);
  return request;
}
