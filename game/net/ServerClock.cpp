/*
 * Keeps up the ping exchange, sets the server time from incoming messages and stores the times of
 * the day's events. Those arrive as one list, which eventTime() and eventHour() read by place.
 */
#include "game/net/ServerClock.h"

#include <vector>

#include "engine/platform/Log.h"
#include "engine/platform/Time.h"
#include "game/core/Countdowns.h"
#include "game/core/Format.h"
#include "game/core/ServerTime.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"

namespace {

struct ServerClock : Model {
  std::vector<int64_t> events;
};

constexpr auto PING = "pingSend";
constexpr int SILENCE = 300;  // ticks: 30 seconds

void pingOnce() {
  trace("300 send ping...........");
  send(msg::PingReqMsg());
}

// The server pings and wants an answer at once. When it falls silent, one ping goes out unasked.
const Handles<msg::PingResMsg> ping{[](const msg::PingResMsg& message) {
  // Each ping from the server starts the 300 ticks afresh, so pingOnce() runs only after a full
  // silence.
  dropCountdown(PING);
  startCountdown(model<ServerClock>(), PING, SILENCE, pingOnce);
  send(msg::PingReqMsg());
  setServerTime(message.time());
}};

const Handles<msg::KeepOLResMsg> idleTraining{[](const msg::KeepOLResMsg& message) {
  setServerTime(message.time());
  emit(IdleTraining{message.time()});
}};

const Handles<msg::TheTimeResMsg> eventTimes{[](const msg::TheTimeResMsg& message) {
  // Replaces the whole list, so no time from an earlier message remains.
  model<ServerClock>().events.assign(message.time().begin(), message.time().end());
}};

}  // namespace

int64_t eventTime(int place) {
  const auto& events = model<ServerClock>().events;
  return place >= 0 && place < static_cast<int>(events.size()) ? events[place] : 0;
}

std::string eventHour(int place) {
  const LocalTime time = localTime(eventTime(place));
  // Seconds are left out of the sum and cut from the text. A place without a time shows the local
  // hour of time 0, not an empty text.
  return msToNormativeString(time.hour * HOUR + time.minute * MINUTE).substr(0, 5);
}
