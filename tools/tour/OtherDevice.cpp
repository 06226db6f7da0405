// Somebody opens the account on another device. Nothing can follow: the player stands at the login again.

#include "game/net/GameSocket.h"
#include "game/ui/Alert.h"
#include "tools/tour/Tour.h"

namespace {

constexpr int LAST = 99;

const TourPart otherDevice(LAST, [](Tour& tour) {
  tour.goOnAs("veteran");
  model<GameSocket>().lose("the tour opens the account elsewhere", {.isLoginOver = true});
  tour.waitFor("the reason", isAlertOpen);
  tour.pass(500ms);
  tour.picture("099-account-elsewhere");
});

}  // namespace
