// The challenges: their list, a map, what is won there and how morale is bought.

#include "game/app/Tour.h"
#include "game/campaign/ChallengeInstanceTopUIView.h"
#include "game/campaign/InstanceDataMotor.h"
#include "game/campaign/InstanceEnemyInfoPanel.h"
#include "game/campaign/InstancePanels.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"

namespace {

const TourPart challenges(23, [](Tour& tour) {
  tour.playAs("veteran");
  open(CHALLENGE_SELECT);
  tour.waitFor("the challenges", [] { return Tour::find("btn_go") != nullptr; });
  tour.pass(500ms);
  tour.picture("50-challenges");
  tour.tap("btn_go");
  tour.waitFor("the challenge", [] { return Tour::find("btn_challengeMapSelect") != nullptr; });
  tour.pass(2s);
  tour.picture("51-challenge-map");

  // Asked for once the map is there, because the panel is to show the point that the model counts
  // as current.
  const InstanceDataMotor& motor = model<InstanceDataMotor>();
  // This panel, the awards and the finish are opened directly, so the tour can show them without
  // fighting a battle.
  openEnemyInfoPanel(*motor.getPointData(motor.currentPointId));
  tour.pass(300ms);
  tour.picture("52-challenger");
  tour.tap("btn_guanbibutton");
  tour.tap("btn_buyMorale");
  tour.pass(300ms);
  tour.picture("53-morale-for-gold");
  // Takes the question away instead of answering it, so the tour goes on without a purchase.
  removeAlert();
  openAwardShowPanel();
  tour.pass(300ms);
  tour.picture("54-awards-of-a-challenge");
  tour.tap("btn_ok");
  openFinishPanel();
  tour.pass(300ms);
  tour.picture("55-finished-challenge");
  tour.tap("btn_enter");
  // The finish leads back to the list. Its button has to be there again before the tap that closes
  // the list.
  tour.waitFor("the challenges", [] { return Tour::find("btn_go") != nullptr; });
  tour.tap("btn_guanbibutton");
});

}  // namespace
