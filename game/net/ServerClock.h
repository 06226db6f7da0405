#pragma once

#include <cstdint>
#include <string>

// What the server tells of the time: with each ping what it is now, and the events of the day.

// When the events of the day begin and end, by EventTime::…; 0 when the server named no such time.
int64_t eventTime(int place);
std::string eventHour(int place);  // as a clock shows it: "20:00"

// The server trains the heroes of an idle player.
struct IdleTraining {
  int64_t since;
};
