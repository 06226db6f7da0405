#include "engine/platform/Time.h"
#include "proto/Numbers.h"
#include "proto/connection.pb.h"
#include "server/Welcome.h"

namespace {

constexpr struct {
  int place;  // EventTime::…
  int hour, minute;
} DAY[] = {
    {EventTime::Boss, 12, 30},
    {EventTime::LeagueBattleSignUp, 10, 0},
    {EventTime::LeagueBattleSignUpEnd, 19, 30},
    {EventTime::LeagueBattle, 20, 0},
    {EventTime::FirstEscorts, 10, 0},
    {EventTime::FirstEscortsEnd, 14, 0},
    {EventTime::SecondEscorts, 17, 0},
    {EventTime::SecondEscortsEnd, 23, 0},
    {EventTime::TournamentSignUp, 0, 0},
    {EventTime::TournamentSignUpEnd, 19, 0},
    {EventTime::FirstBoss, 12, 30},
    {EventTime::FirstBossEnd, 13, 0},
    {EventTime::SecondBoss, 19, 0},
    {EventTime::SecondBossEnd, 19, 30},
};

}  // namespace

void tellEventTimes(Session& session) {
  LocalTime today = localTime(wallClock());
  msg::TheTimeResMsg times;
  times.mutable_time()->Resize(EventTime::SecondBossEnd + 1, 0);
  for (const auto& [place, hour, minute] : DAY) {
    today.hour = hour;
    today.minute = minute;
    today.second = 0;
    times.set_time(place, sinceEpoch(today));
  }
  session.send(times);
}
