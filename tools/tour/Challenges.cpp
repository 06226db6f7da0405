// The challenges: their list, a map, what is won there and how morale is bought.

#include "game/campaign/ChallengeInstanceTopUIView.h"
#include "game/campaign/InstanceDataMotor.h"
#include "game/campaign/InstanceEnemyInfoPanel.h"
#include "game/campaign/InstancePanels.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

const TourPart challenges(23, [](Tour& tour) {
  tour.playAs("veteran");
  open(CHALLENGE_SELECT);
  tour.waitFor("the challenges", there("btn_go"));
  tour.pass(500ms);
  tour.picture("050-challenges");
  tour.tap("btn_go");
  tour.waitFor("the challenge", there("btn_challengeMapSelect"));
  tour.pass(2s);
  tour.picture("051-challenge-map");

  const InstanceDataMotor& motor = model<InstanceDataMotor>();
  openEnemyInfoPanel(*motor.getPointData(motor.currentPointId));
  tour.pass(300ms);
  tour.picture("052-challenger");
  tour.tap("btn_guanbibutton");
  tour.tap("btn_buyMorale");
  tour.pass(300ms);
  tour.picture("053-morale-for-gold");
  removeAlert();
  openAwardShowPanel();
  tour.pass(300ms);
  tour.picture("054-awards-of-a-challenge");
  tour.tap("btn_ok");
  openFinishPanel();
  tour.pass(300ms);
  tour.picture("055-finished-challenge");
  tour.tap("btn_enter");
  tour.waitFor("the challenges", there("btn_go"));
  tour.tap("btn_guanbibutton");
});

// The last point of a map, from the bubble to the list that follows.
const TourPart lastWin(24, [](Tour& tour) {
  tour.playAs("challenger");
  open(CHALLENGE_SELECT);
  tour.waitFor("the challenges", there("btn_go"));
  tour.tap("btn_go");
  tour.waitFor("the challenge", there("btn_challengeMapSelect"));
  tour.pass(2s);
  tour.tap(std::to_string(model<InstanceDataMotor>().currentPointId));
  tour.tap("btn_attack");
  tour.waitFor("the line-up", there("btn_kaishizdbutton"));
  tour.pass(500ms);
  tour.tap("btn_kaishizdbutton");
  tour.waitFor("the battle", there("btn_jieguobutton"));
  while (!there("img_guang")() && isOpen(BATTLE)) tour.pass(1s);  // as fast as it goes
  tour.pass(1500ms);
  tour.waitFor("the list", [&tour] {
    if (there("btn_quedingbutton")()) tour.tap("btn_quedingbutton");  // the victory's, then that of its loot
    return there("btn_go")();
  });
  tour.pass(500ms);
  tour.picture("056-after-the-last-challenger");
  tour.tap("btn_guanbibutton");
});

}  // namespace
