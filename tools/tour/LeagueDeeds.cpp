// Ways into a league, and what its members do for it.

#include "game/league/BundModel.h"
#include "game/league/LeagueQuestions.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

// Asks and waits for both things: a list that is not empty, and no question still open. Leagues
// known from before would satisfy the first alone, and an answer without leagues the second alone.
void learnOfLeagues(Tour& tour) {
  ask(OpenLeague());
  tour.waitFor("the leagues",
               [] { return !model<BundModel>().otherBunds.empty() && !waiting<OpenLeague>(); });
}

const TourPart joining(63, [](Tour& tour) {
  tour.playAs("challenger");
  learnOfLeagues(tour);
  tour.visit(OTHER_BUND, "btn_cjtmbutton", "203-leagues-to-join");
  tour.tap("btn_cjtmbutton");
  tour.pass(300ms);
  // The tap gives the field the focus, without which the typed name would have nowhere to go.
  tour.tap("txt_name");
  tour.type("龙虎");
  tour.tap("btn_djkuangbutton3");
  tour.pass(300ms);
  tour.picture("203-a-league-of-his-own");
  close(OTHER_BUND);
});

const TourPart leagueDeeds(64, [](Tour& tour) {
  tour.playAs("veteran");
  learnOfLeagues(tour);
  tour.visit(OTHER_BUND, "btn_tmanniubutton", "205-other-leagues");
  close(OTHER_BUND);

  tour.visit(BUND_DONATE, "btn_cjjxbutton", "205-gifts-for-the-league");
  tour.tap("btn_ptjxbutton");
  // The gift counts once the model says so, and the picture comes after that.
  tour.waitFor("thanks", [] { return model<BundModel>().myBund.isDevote; });
  tour.pass(300ms);
  tour.picture("205-he-has-given");
  close(BUND_DONATE);

  tour.visit(OPEN_BUND_WATER, "btn_djggbutton", "205-the-leagues-tree");
  tour.tap("btn_djggbutton");
  tour.waitFor("the result", isAlertOpen);
  tour.pass(300ms);
  tour.picture("205-he-has-watered-it");
  tour.tap("btn_quedingbutton");
  close(OPEN_BUND_WATER);

  tour.visit(BIG_DIAL, "btn_kscjbutton", "205-the-leagues-wheel");
  tour.tap("btn_kscjbutton");
  // Two waits for one prize: this one ends with the server's answer, while the wheel is still
  // turning, and the next with the alert that comes when it rests.
  tour.waitFor("the prize", [] { return !waiting<SpinWheel>(); });
  tour.pass(1500ms);
  tour.picture("205-it-turns");
  tour.waitFor("the prize", isAlertOpen);
  tour.pass(300ms);
  tour.picture("205-it-rests");
  tour.tap("btn_quedingbutton");
  close(BIG_DIAL);
});

}  // namespace
