#pragma once

#include <cstdint>

// The server's clock, in milliseconds since 1970. Between two messages that set it, it goes with the
// device's. 0 before the first.
int64_t serverTime();
void setServerTime(int64_t now);
int64_t lastServerTime();  // as it was last set

// When the events of the day begin and end, by EventTime::…; 0 when the server named no such time.
int64_t eventTime(int place);

// The server trains the heroes of an idle player.
struct IdleTraining {
  int64_t since;
};
