/*
 * Builds the request behind each league question from its action and optional values, and tells
 * the player what his watering has brought.
 */
#include "game/league/LeagueQuestions.h"

#include <utility>

#include "game/core/Language.h"
#include "game/league/BundModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"

msg::LeagueReqMsg leagueRequest(int action, const std::vector<int>& numbers,
                                const std::vector<std::string>& words, std::optional<int64_t> whom) {
  msg::LeagueReqMsg request;
  request.set_action(action);
  request.mutable_intparams()->Add(numbers.begin(), numbers.end());
  for (const std::string& word : words) request.add_strparams(word);
  if (whom) request.set_userid(*whom);
  return request;
}

void tellWatering() {
  // Reading the result also empties it, so a second call says nothing. A devote of 0 gets the
  // words without a number.
  if (const auto result = std::exchange(model<BundModel>().prevWatering, {}))
    alert(mainView(), result->devote > 0 ? lang("bund_ccc9", {{"num", result->devote}}) : lang("bund_ccc10"));
}
