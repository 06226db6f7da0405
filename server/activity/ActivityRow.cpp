/*
 * Keeps a table of activities that fill it by registering themselves, and works out from each row
 * and the player's record what is open, reached, taken and still to be had. A claim, a letter and
 * a told state all start from the same steps, computed afresh on each call, so the lasting facts
 * are only the taken numbers and the tallies. Session::activitiesTold holds the last text told for
 * each activity, and tellNews sends only what differs from it. countDay moves the player's day on,
 * and both his own days and the days of a month are reckoned from that day.
 */
#include "server/activity/ActivityRow.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/platform/Time.h"
#include "game/activity/ActiveParamInfo.h"
#include "game/core/Cell.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Welcome.h"
#include "server/social/Letters.h"

namespace {

using Steps = std::vector<ActivityStep>;

// Made when the first activity registers, which may be before anything in this file.
auto& rows() {
  static std::map<int, ActivityRow> all;
  return all;
}

// The midnight with which a day of the player began, or will begin if he comes every day.
int64_t beginOf(const Player& player, int day) {
  // Days are counted from the last login and not from the first: with loginDays 3, day 1 is two
  // midnights back and day 8 five ahead. Days on which he stays away do not count, so they push
  // the computed beginning of day 1 later.
  return midnightOf(player.activities.lastLogin, day - player.activities.loginDays);
}

// Measured at the midnight of his last counted day, not at the clock, so nothing opens or closes
// until countDay has run. The end is exclusive, which makes an empty span closed.
bool isOpen(const Session& session, const ActivityRow& row) {
  if (!row.when) return true;
  const Span span = row.when(session);
  const int64_t today = beginOf(session.player, session.player.activities.loginDays);
  return span.from <= today && today < span.until;
}

// A closed activity has no steps at all, so nothing in it can be claimed or count as earned.
Steps stepsOf(const Session& session, const ActivityRow& row) {
  return row.steps && isOpen(session, row) ? row.steps(session) : Steps();
}

// ---- What he has taken

// Whoever only asks leaves no trace in the player's record: clients name any activity.
std::vector<int> takenOf(const Player& player, const ActivityRow& row) {
  if (row.daily) return player.today.*row.daily;
  const auto known = player.activities.taken.find(row.id);
  return known == player.activities.taken.end() ? std::vector<int>() : known->second;
}

void take(Player& player, const ActivityRow& row, const ActivityStep& step) {
  (row.daily ? player.today.*row.daily : player.activities.taken[row.id]).push_back(step.number);
}

bool has(const std::vector<int>& taken, const ActivityStep& step) {
  return std::ranges::count(taken, step.number) > 0;
}

// Every lower number of the same chain must be taken, reached or not. With 1 taken out of 1, 2 and
// 3, it is the turn of 2 but not of 3. Chain is 0 unless set, so plain steps all wait for one
// another; steps that share a number do not block each other.
bool isItsTurn(const ActivityStep& step, const Steps& steps, const std::vector<int>& taken) {
  return std::ranges::all_of(steps, [&](const ActivityStep& each) {
    return each.chain != step.chain || each.number >= step.number || has(taken, each);
  });
}

// What it costs is another matter.
bool canTake(const ActivityStep& step, const Steps& steps, const std::vector<int>& taken) {
  return step.isReached && !has(taken, step) && isItsTurn(step, steps, taken);
}

// Clients count them, so one that came before its turn does not show yet.
std::vector<int> takenInOrder(const Steps& steps, const std::vector<int>& taken) {
  // Follows the order of the steps, not that of taking. If 1 and 3 are taken, only 1 is listed
  // until 2 is taken too. Two steps of one number give one entry.
  std::vector<int> inOrder;
  for (const ActivityStep& step : steps)
    if (has(taken, step) && !has(inOrder, step) && isItsTurn(step, steps, taken))
      inOrder.push_back(step.number);
  return inOrder;
}

// He has reached it and pays nothing, but has not taken it.
Steps earned(const Session& session, const ActivityRow& row) {
  // The turn does not matter here, so a letter can bring a step while a lower one of its chain is
  // still open. That is how the record comes to hold numbers out of order.
  Steps steps = stepsOf(session, row);
  const std::vector<int> taken = takenOf(session.player, row);
  std::erase_if(steps, [&](const ActivityStep& step) {
    return !step.isReached || step.price != Purse() || has(taken, step);
  });
  return steps;
}

void sendByLetter(Session& session, const ActivityRow& row, const Steps& steps) {
  if (steps.empty()) return;
  const std::string won = "主公，这是您在「" + row.name + "」中赢得的奖励，请查收！";
  Mail letter{.title = row.name, .content = row.letter.empty() ? won : row.letter};
  for (const ActivityStep& step : steps) {
    // Recorded as taken along with the letter, so that neither a claim nor a later letter brings
    // it again.
    take(session.player, row, step);
    enclose(letter, step.reward);
  }
  writeLetter(session, std::move(letter));
}

// ---- What he is told

constexpr int SCHEDULE = 0;  // beside the activities in Session::activitiesTold

std::string textOf(int64_t time) {
  const LocalTime at = localTime(time);
  return std::to_string(at.year) + "/" + std::to_string(at.month) + "/" + std::to_string(at.day) + "/" +
         std::to_string(at.hour) + "/" + std::to_string(at.minute);
}

// In the order in which the client lists them: what ends first is seen first.
msg::ActiveCsvResMsg scheduleOf(const Session& session) {
  std::vector<std::pair<int, Span>> spans;
  for (const auto& [id, row] : rows())
    if (const Span span = row.when ? row.when(session) : Span(); span.from < span.until)
      spans.emplace_back(id, span);
  // The sort is stable over a map, so activities that end together stay in the order of their ids.
  std::ranges::stable_sort(spans, {}, [](const auto& each) { return each.second.until; });

  msg::ActiveCsvResMsg schedule;
  for (const auto& [id, span] : spans) {
    msg::CsvOneRecord& record = *schedule.add_csvactive();
    record.set_activeid(id);
    record.set_starttime(textOf(span.from));
    record.set_endtime(textOf(span.until));
    record.set_closetime(textOf(span.until));
    record.set_status(1);
    record.set_timelong(beginOf(session.player, 1));
  }
  return schedule;
}

msg::OneActive stateOf(const Session& session, const ActivityRow& row) {
  msg::OneActive state;
  state.set_activeid(row.id);
  if (!isOpen(session, row)) {
    state.set_isclose(1);
    return state;
  }
  const Steps steps = stepsOf(session, row);
  const std::vector<int> all = takenOf(session.player, row), taken = takenInOrder(steps, all);
  if (row.state) {
    for (const std::string& param : row.state(session, taken)) state.add_param(param);
    return state;
  }
  // If 1 to 3 are reached and 1 is taken, the two texts are "1," and "2,": 3 waits for 2.
  std::vector<int> next;
  for (const ActivityStep& step : steps)
    if (canTake(step, steps, all)) next.push_back(step.number);
  state.add_param(listed(taken));
  state.add_param(listed(next));
  return state;
}

// Of what he knows, that which is no longer so. An empty text stands for what he has to be told.
void tellNews(Session& session, bool isAll = false) {
  // An id without an entry in activitiesTold is never news; tellActivities or a claim puts it
  // there. A ticking state passes only while its entry is empty, as its text would differ nearly
  // every time.
  const auto isNews = [&](int id, const std::string& now, bool ticks = false) {
    const auto told = session.activitiesTold.find(id);
    if (told == session.activitiesTold.end() || told->second == now) return false;
    if (ticks && !told->second.empty()) return false;
    told->second = now;
    return true;
  };
  msg::ActiveCsvResMsg schedule = scheduleOf(session);
  const bool isNewSchedule = isNews(SCHEDULE, schedule.SerializeAsString());
  // Set after the comparison, because the remembered text must not depend on this flag. Otherwise
  // the first telling after a whole one would send an unchanged schedule again.
  schedule.set_whole(isAll);
  if (isNewSchedule) session.send(schedule);
  msg::ActiveInfoResMsg states;
  states.set_whole(isAll);
  states.set_actionid(0);
  for (const auto& [id, row] : rows()) {
    const msg::OneActive state = stateOf(session, row);
    if (isNews(id, state.SerializeAsString(), row.ticks)) *states.add_activeinfo() = state;
  }
  if (states.activeinfo_size()) session.send(states);
}

const AnswersAsk activities(Ask::Activities,
                            [](Session& session, const msg::IntReqMsg&) { tellActivities(session); });

// ---- What he claims

bool isMeant(const ActivityStep& step, const msg::IntReqMsg& ask) {
  // Word 0 of the ask is the activity, so the claim is compared from word 1 on. A claim of {1, 2}
  // needs those as words 1 and 2; an empty claim fits any ask, and further words are ignored.
  int place = 0;
  return std::ranges::all_of(step.claim, [&](int word) { return numberOf(ask, ++place) == word; });
}

const AnswersAsk takeAward(Ask::TakeActivityAward, [](Session& session, const msg::IntReqMsg& ask) {
  const auto known = rows().find(numberOf(ask, 0));
  if (known == rows().end()) return session.refuse();
  const ActivityRow& row = known->second;
  const Steps steps = stepsOf(session, row);
  const std::vector<int> taken = takenOf(session.player, row);
  // Where several ways lead to one number, the claim has to tell them apart, as the first step
  // that fits is taken.
  const auto step = std::ranges::find_if(
      steps, [&](const ActivityStep& each) { return isMeant(each, ask) && canTake(each, steps, taken); });
  if (step == steps.end()) return session.refuse();
  // Payment is the last thing that can refuse. The step is recorded only after it, so a failed
  // payment leaves the step to be claimed again.
  if (step->price != Purse() && !pay(session, step->price)) return session.refuse();
  take(session.player, row, *step);
  if (!isNothing(step->reward)) give(session, step->reward, AwardShowType::Panel);
  if (row.afterwards) row.afterwards(session, step->number);
  // Emptying the entry makes the state of this activity news even if it ticks; the others are told
  // only if the award changed them.
  session.activitiesTold[row.id].clear();
  tellNews(session);
});

}  // namespace

RunsActivity::RunsActivity(ActivityRow row) {
  // Read before the row is moved away, since the message below still needs it. For a row
  // registered by a global object, a second use of an id ends the program at its start.
  const int id = row.id;
  if (!rows().emplace(id, std::move(row)).second)
    throw std::logic_error("Two run activity " + std::to_string(id));
}

std::function<Span(const Session&)> hisDays(int first, int last) {
  // The span is worked out at each call, as it moves with the player's days. hisDays(3, 9) ends
  // where day 10 begins, so day 9 is still within it.
  return [first, last](const Session& session) {
    return Span{beginOf(session.player, first), beginOf(session.player, last + 1)};
  };
}

std::function<Span(const Session&)> inMonth(int first, int last) {
  return [first, last](const Session& session) {
    // Dropping the last two digits leaves the month: 20131022 becomes 20131000, and the day is
    // added to that. The month is that of his last counted day.
    const int64_t month = session.player.activities.lastLogin / 100 * 100;
    return Span{midnightOf(month + first), midnightOf(month + last + 1)};
  };
}

bool isOpen(const Session& session, int activity) { return isOpen(session, rows().at(activity)); }

// The id must be registered, or at() throws, and its row needs a `when`, because the tally is
// stamped with the day on which the span begins. hasBegunAnew compares that stamp later. The sum
// is made in 64 bits and stops at INT32_MAX instead of overflowing.
void count(Session& session, int activity, int amount) {
  const ActivityRow& row = rows().at(activity);
  if (!isOpen(session, row)) return;
  Tally& tally = session.player.activities.tallies[activity];
  tally.since = dateOf(row.when(session).from);
  tally.count = static_cast<int>(std::min<int64_t>(int64_t{tally.count} + amount, INT32_MAX));
}

// Does not ask whether the activity is open: a tally stays readable after the end, until countDay
// erases it when the activity opens again.
int counted(const Session& session, int activity) {
  const auto& tallies = session.player.activities.tallies;
  const auto tally = tallies.find(activity);
  return tally == tallies.end() ? 0 : tally->second.count;
}

std::string listed(const std::vector<int>& steps) { return steps.empty() ? "" : joined(steps) + ","; }

namespace {

// The member pointer chooses the column. A row that the table lacks gives an empty list, and so an
// activity without steps.
std::vector<int> numbers(const Listed<std::string> ActiveParamInfo::*list, const std::string& row) {
  const ActiveParamInfo* info = table<ActiveParamInfo>().find(row);
  std::vector<int> numbers;
  if (info)
    for (const std::string& text : info->*list) numbers.push_back(Cell(text));
  return numbers;
}

}  // namespace

std::vector<int> activityValues(const std::string& row) { return numbers(&ActiveParamInfo::values, row); }

std::vector<int> activityCounts(const std::string& row) { return numbers(&ActiveParamInfo::counts, row); }

std::vector<ActivityStep> stepsOf(const std::string& row, int has) {
  const std::vector<int> asked = activityValues(row), awards = activityCounts(row);
  Steps steps;
  // Goals and awards are paired by place, and the shorter list sets the number of steps. With
  // goals 10, 20, 30 and `has` 25, steps 1 and 2 are reached and 3 is not.
  for (size_t place = 0; place < std::min(asked.size(), awards.size()); ++place) {
    const int number = static_cast<int>(place) + 1;
    steps.push_back({.number = number,
                     .claim = {number},
                     .isReached = has >= asked[place],
                     .reward = rewardOf(awards[place])});
  }
  return steps;
}

// Creates an empty entry for the schedule and every activity, from which point tellNews follows
// changes to them.
void tellActivities(Session& session) {
  session.activitiesTold[SCHEDULE].clear();
  for (const auto& [id, row] : rows()) session.activitiesTold[id].clear();
  tellNews(session, true);
}

void followActivities(Session& session) {
  for (const auto& [id, row] : rows()) {
    // Letters go first, so that the states told below already show their steps as taken. As
    // earned() leaves out what is taken, this can be called again and again.
    Steps due = earned(session, row);
    std::erase_if(due, [](const ActivityStep& step) { return !step.comesByLetter; });
    sendByLetter(session, row, due);
  }
  tellNews(session);
}

namespace {

// He was here when it was open before, and not since.
bool hasBegunAnew(const Session& session, const ActivityRow& row) {
  const auto& tallies = session.player.activities.tallies;
  const auto tally = tallies.find(row.id);
  // The stamp of the last count is held against the present beginning: 20131005 against 20131105
  // means a new run. Without a tally the answer is no.
  return tally != tallies.end() && tally->second.since != dateOf(row.when(session).from);
}

}  // namespace

// What he has earned and can no longer take comes by letter. What opens is announced, and one that comes
// again begins anew.
void countDay(Session& session) {
  Activities& his = session.player.activities;
  // The date of `today` must already be the new one; a second call on the same day does nothing.
  if (his.lastLogin == session.player.today.date) return;
  std::map<int, Steps> before;  // of those that were open on his last day
  if (his.loginDays)
    for (const auto& [id, row] : rows())
      if (row.when && isOpen(session, row)) before[id] = earned(session, row);
  // What was open and earned had to be gathered before this, since both change with lastLogin and
  // loginDays.
  his.lastLogin = session.player.today.date;
  ++his.loginDays;
  for (const auto& [id, row] : rows()) {
    const auto left = before.find(id);
    const bool goesOn = left != before.end() && !hasBegunAnew(session, row);
    // What he can still take is left for him to claim. If 1 and 2 were earned yesterday and only 2
    // still is, 1 alone goes by letter. If the activity has closed or begun anew, all of them go.
    if (goesOn)
      for (const ActivityStep& still : earned(session, row))
        std::erase_if(left->second, [&](const ActivityStep& step) { return step.number == still.number; });
    if (left != before.end()) sendByLetter(session, row, left->second);
    // Must follow the letter, which writes its steps into the record: erased afterwards, they do
    // not count as taken in the new run. Nothing is announced on his very first day.
    if (!goesOn && row.when && his.loginDays > 1 && isOpen(session, row)) {
      his.taken.erase(id);
      his.tallies.erase(id);
      notify(session, ChatText::ActivityBegins, {Piece::activity(id)});
    }
  }
}
