#include <algorithm>
#include <functional>

#include "engine/platform/Time.h"
#include "proto/Activities.h"
#include "proto/connection.pb.h"
#include "proto/contest.pb.h"
#include "server/Hours.h"
#include "server/Welcome.h"
#include "server/activity/WeeklyTasks.h"
#include "server/arena/Tournament.h"
#include "server/player/Uses.h"

using namespace Hours;

namespace {

// ---- When the events begin and end. What can be joined long before is told from its sign-up on.

using Times = google::protobuf::RepeatedField<int64_t>;

void addLeagueBattle(int64_t now, Times& times) {
  const int64_t opened = lastOf(LEAGUE_SIGN_UP, now);
  times[EventTime::LeagueBattleSignUp] = opened;
  times[EventTime::LeagueBattleSignUpEnd] = nextOf(LEAGUE_SIGN_UP_END, opened);
  times[EventTime::LeagueBattle] = nextOf(LEAGUE_BATTLE, opened);
}

// Of the tournament that is on or can be joined, else of the next one.
int64_t tournamentSignUp(int64_t now) {
  const int64_t opened = lastOf(TOURNAMENT_SIGN_UP, now);
  const bool isOver = nextOf(TOURNAMENT, opened) + TOURNAMENT_LASTS <= now;
  return isOver ? nextOf(TOURNAMENT_SIGN_UP, now) : opened;
}

void addTournament(int64_t now, Times& times) {
  const int64_t opened = tournamentSignUp(now);
  times[EventTime::TournamentSignUp] = opened;
  times[EventTime::TournamentSignUpEnd] = nextOf(TOURNAMENT, opened);
}

// The boss stays until he comes anew.
void addBoss(int64_t midnight, Times& times) {
  const int64_t first = nextOf(BOSS, midnight), second = nextOf(BOSS, first);
  times[EventTime::Boss] = times[EventTime::FirstBoss] = first;
  times[EventTime::FirstBossEnd] = times[EventTime::SecondBoss] = second;
  times[EventTime::SecondBossEnd] = nextOf(BOSS, second);
}

void addEscorts(int64_t midnight, Times& times) {
  const int64_t first = nextOf(ESCORTS, midnight), second = nextOf(ESCORTS, first);
  times[EventTime::FirstEscorts] = first;
  times[EventTime::FirstEscortsEnd] = nextOf(ESCORTS_END, first);
  times[EventTime::SecondEscorts] = second;
  times[EventTime::SecondEscortsEnd] = nextOf(ESCORTS_END, second);
}

msg::SystemActiveResMsg tournamentTold(int64_t now) {
  constexpr int TOURNAMENT = 1;
  msg::SystemActiveResMsg told;
  told.set_id(TOURNAMENT);
  told.set_state(tournamentSignUp(now) <= now);
  return told;
}

// ---- What the player is reminded of

constexpr struct {
  std::span<const Hour> hours;
  const char* what;
  const char* button;  // that leads there
} ANNOUNCED[] = {{ESCORTS, "押镖开始", "btn_yunbiao"},
                 {BOSS, "讨伐吕布开始", "btn_taofalvbu"},
                 {TOURNAMENT, "比武大会开始", "btn_biwudahui"},
                 {LEAGUE_SIGN_UP_END, "同盟战报名截止", "btn_tongmeng"}};

msg::NoticeInfo reminderOf(const char* what, Hour hour, int64_t begins) {
  constexpr int AGAIN = 600;
  const auto minutes = hour.count();
  const std::string clock = std::to_string(minutes / 60) + ":" + std::to_string(100 + minutes % 60).substr(1);
  msg::NoticeInfo reminder;
  reminder.set_id(static_cast<int>(minutes));
  reminder.set_content("今日" + clock + what +
                       "，勿忘！");  // the strip beside the chat's button has room for it
  reminder.set_interval(AGAIN);
  reminder.set_expire(begins);
  return reminder;
}

}  // namespace

void tellEventTimes(Session& session) {
  const int64_t now = wallClock(), midnight = lastOf(MIDNIGHT, now);
  msg::TheTimeResMsg told;
  Times& times = *told.mutable_time();
  times.Resize(EventTime::SecondBossEnd + 1, 0);
  addLeagueBattle(now, times);
  addTournament(now, times);
  addBoss(midnight, times);
  addEscorts(midnight, times);
  session.send(told);
  session.send(tournamentTold(now));
  session.hoursTold = now;
}

void followEventTimes(Session& session) {
  const int64_t told = session.hoursTold;
  const int64_t tournamentOver = nextOf(TOURNAMENT, told - TOURNAMENT_LASTS) + TOURNAMENT_LASTS;
  const int64_t changed = std::min({nextOf(MIDNIGHT, told), nextOf(LEAGUE_SIGN_UP, told),
                                    nextOf(TOURNAMENT_SIGN_UP, told), tournamentOver});
  if (changed <= wallClock()) session.act("event times", [&] { tellEventTimes(session); });
}

// What he has missed, a greeting, once a day, and every ten minutes what he can still attend today. The
// client shows the last one first, and the one behind it when that has begun.
void tellNotices(Session& session, bool greets, const std::string& missed) {
  const int64_t now = wallClock(), midnight = lastOf(MIDNIGHT, now);
  std::vector<msg::NoticeInfo> reminders;
  for (const auto& [hours, what, button] : ANNOUNCED)
    for (const Hour hour : hours)
      if (const int64_t begins = nextOf({&hour, 1}, midnight);
          begins > now && hasFunction(session.player, button))
        reminders.push_back(reminderOf(what, hour, begins));
  std::ranges::stable_sort(reminders, std::greater(), &msg::NoticeInfo::expire);
  msg::NoticeResMsg notices;
  notices.mutable_list()->Add(reminders.begin(), reminders.end());
  const auto add = [&notices](const std::string& words) {
    msg::NoticeInfo& notice = *notices.add_list();
    notice.set_id(0);
    notice.set_content(words);
  };
  if (greets) {
    const std::string news = newsOfWeek(session);
    add(news.empty() ? "主公驾到！愿今日旗开得胜。" : news);
  }
  if (!missed.empty()) add(missed);
  session.send(notices);
}
