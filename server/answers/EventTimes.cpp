/*
 * Turns a fixed timetable in local hours into moments of the current day. The client gets them as
 * a list indexed by event, and as notices of those events that are still ahead and whose function
 * the player already has.
 */
#include <algorithm>
#include <ranges>

#include "engine/platform/Time.h"
#include "proto/Activities.h"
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

constexpr int ESCORT = 33, BOSS = 40, LEAGUE = 5;  // functions of the main screen
// Each place here must also stand in DAY, as tellNotices uses the row it finds without a check.
// The rows go by time of day, which the reversed loop relies on.
constexpr struct {
  int place;
  const char* name;
  int function;  // that leads there
} ANNOUNCED[] = {{EventTime::FirstEscorts, "押镖", ESCORT},
                 {EventTime::FirstBoss, "讨伐吕布", BOSS},
                 {EventTime::SecondEscorts, "押镖", ESCORT},
                 {EventTime::SecondBoss, "讨伐吕布", BOSS},
                 {EventTime::LeagueBattle, "同盟战", LEAGUE}};

int64_t today(int hour, int minute) {
  // Starting from now keeps today's date; only the time of day is replaced.
  LocalTime time = localTime(wallClock());
  time.hour = hour;
  time.minute = minute;
  time.second = 0;
  return sinceEpoch(time);
}

}  // namespace

void tellEventTimes(Session& session) {
  msg::TheTimeResMsg times;
  // Times are set by index, so the list must already reach the highest place used. Places that DAY
  // lacks stay 0.
  times.mutable_time()->Resize(EventTime::SecondBossEnd + 1, 0);
  for (const auto& [place, hour, minute] : DAY) times.set_time(place, today(hour, minute));
  session.send(times);
}

// A greeting, and every ten minutes what the player can still attend today. The client shows the last one
// first, and the one behind it when that has begun.
void tellNotices(Session& session, bool hasJustCome) {
  constexpr int AGAIN = 600;
  msg::NoticeResMsg notices;
  // Backwards, so the next event comes last: at 15:00 the order is 20:00, 19:00, 17:00.
  for (const auto& [event, name, function] : std::views::reverse(ANNOUNCED)) {
    if (!std::ranges::count(session.player.functions, function)) continue;
    const auto time = std::ranges::find(DAY, event, [](const auto& each) { return each.place; });
    const int64_t begins = today(time->hour, time->minute);
    if (begins <= wallClock()) continue;
    // Adding 100 and cutting the first digit keeps two digits: 0 becomes 100 and then "00".
    const std::string clock = std::to_string(time->hour) + ":" + std::to_string(100 + time->minute).substr(1);
    msg::NoticeInfo& notice = *notices.add_list();
    notice.set_id(event);
    notice.set_content("今日" + clock + "，" + name + "开始，诸位主公切莫错过！");
    notice.set_interval(AGAIN);
    notice.set_expire(begins);
  }
  if (hasJustCome) {
    msg::NoticeInfo& greeting = *notices.add_list();
    greeting.set_id(0);
    greeting.set_content("主公驾到！愿今日旗开得胜。");
  }
  session.send(notices);
}
