/*
 * Keeps the server's time with the device's at that moment: set to 10000 at device time 4000, it
 * reads 10500 when the device shows 4500.
 */
#include "game/core/ServerTime.h"

#include "engine/platform/Time.h"
#include "game/core/Bounded.h"
#include "game/core/Model.h"

namespace {

struct ServerTime : Model {
  int64_t server = 0, device = 0;  // at the same moment
};

}  // namespace

int64_t serverTime() {
  const auto& clock = model<ServerTime>();
  if (!clock.server) return 0;
  return clock.server + (wallClock() - clock.device);
}

void setServerTime(int64_t now) {
  model<ServerTime>().server = upTo(MOST_TIME, now);
  model<ServerTime>().device = wallClock();
}
