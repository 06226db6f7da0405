/*
 * Runs one timeline of the world: happenings and lords' habits register themselves by name, and
 * Course lets them happen in the order of time. goOn() and goOnBriefly() lead to goOnUntil(),
 * where letHappen() takes the earliest due entry from next() again and again, with the clock
 * standing at its time. The lords' deeds are planned for two days at once from a hash, so that a
 * restart works from the same draws. Progress keeps how far all this has come, so that a server
 * can continue after a pause.
 */
#include "server/Happenings.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <tuple>
#include <utility>

#include "engine/Owner.h"
#include "engine/platform/Log.h"
#include "engine/platform/Time.h"
#include "server/Shared.h"

using std::chrono::milliseconds, std::chrono::steady_clock;

namespace {

// How far this world has come.
struct Progress {
  int64_t time = 0;
  int64_t deed = 0;   // when a lord last did something
  int daysAhead = 0;  // of the device's clock
  bool operator==(const Progress&) const = default;
};
KEPT(Progress, time, deed, daysAhead)
const Shared<Progress> progress("progress");

// By name, so that their order does not depend on the linker's.
template <class Kind>
auto& all() {
  // Static inside the function, so that it exists before the first registration, whichever source
  // file's objects are built first.
  static std::map<std::string, const Kind*> known;
  return known;
}

template <class Kind>
void announce(const Kind& one) {
  if (!all<Kind>().emplace(one.what, &one).second) throw std::logic_error("Two of the name " + one.what);
}

// The same for the same words and numbers, on every machine.
uint64_t scattered(const std::string& what, int64_t lord, int64_t day, int turn) {
  uint64_t value = 0xcbf29ce484222325;
  const auto stir = [&](uint64_t with) {
    value = (value ^ with) * 0x100000001b3;
    value ^= value >> 29;
  };
  // Through unsigned char, as the sign of a plain char differs between machines.
  for (const char letter : what) stir(static_cast<unsigned char>(letter));
  for (const int64_t number : {lord, day, int64_t{turn}}) stir(static_cast<uint64_t>(number));
  return value;
}

}  // namespace

Happening::Happening(std::string what, std::function<int64_t(const World&)> when,
                     std::function<void(World&)> happen)
    : what(std::move(what)), when(std::move(when)), happen(std::move(happen)) {
  announce(*this);
}

Happening::Happening(std::string what, Time* when, void (*happen)(Session&))
    : Happening(
          std::move(what),
          [when](const World& world) {
            int64_t next = NEVER;
            for (const Player* player : world.everybody()) next = std::min(next, when(world, *player));
            return next;
          },
          [when, happen](World& world) {
            for (const Player* player : world.everybody())
              if (when(world, *player) <= wallClock()) happen(world.session(player->id));
          }) {}

Habit::Habit(std::string what, Often often, std::function<void(Session&)> act)
    : what(std::move(what)), often(often), act(std::move(act)) {
  // An empty span would make plan() divide by a slice of 0. The parameter has been moved from by
  // now, hence this->what.
  if (often.from >= often.until || often.until > std::chrono::hours(24))
    throw std::logic_error("No such hours of a day: " + this->what);
  announce(*this);
}

int64_t Course::lastTime() const { return progress.of(world_).time; }

int64_t Course::startOfClock() {
  constexpr int64_t UNIMPORTANT = 60 * MINUTE;
  int ahead = progress.of(world_).daysAhead;
  int64_t start = wallClock() + ahead * DAY;
  // With the last time 26 hours ahead of the device, one day leaves 2 hours, still too much, so
  // ahead becomes 2 and the clock starts 22 hours after the last time. Up to an hour ahead adds no
  // day: the clock then starts at the last time itself.
  for (; lastTime() - start > UNIMPORTANT; start += DAY) ++ahead;
  if (ahead != progress.of(world_).daysAhead) progress.change(world_).daysAhead = ahead;
  return std::max(start, lastTime());
}

void Course::goOn() { goOnUntil(steady_clock::time_point::max()); }

bool Course::goOnBriefly() {
  constexpr int64_t LATE = 2 * MINUTE;
  const bool isLate = wallClock() - lastTime() > LATE;
  return goOnUntil(isLate ? steady_clock::time_point::max() : steady_clock::now() + milliseconds(3));
}

bool Course::goOnUntil(steady_clock::time_point end) {
  const int64_t now = wallClock();
  bool isAll = true;
  if (next(now).time <= now) world_.act("what happens by itself", [&] { isAll = letHappen(now, end); });
  if (!isAll) return false;
  // Each minute, but of each player at a second of his own, so that nobody waits for all of them.
  std::vector<Session*> due = world_.everybodyHere();
  // Player 7 is due when the clock passes second 53 of a minute, since 53 + 7 = 60. kept_ starts
  // at 0, so the first pass takes everybody who is here.
  std::erase_if(due, [now, former = std::exchange(kept_, now)](const Session* session) {
    const int64_t own = session->player.id * SECOND;
    return (now + own) / MINUTE == (former + own) / MINUTE;
  });
  if (!due.empty() || now - lastTime() >= MINUTE) keepTime(due);
  beginDay();
  return true;
}

void Course::keepTime() { keepTime(world_.everybodyHere()); }

void Course::keepTime(const std::vector<Session*>& online) {
  world_.act("time", [&] {
    Progress& at = progress.change(world_);
    at.time = std::max(at.time, wallClock());
    for (const Session* session : online) world_.writeDown(session->player);
  });
}

// For those who are looked at, too, and do nothing. Each start does it anew, so nobody needs to write it.
void Course::beginDay() {
  const int64_t today = dateOf(wallClock());
  // Once for each date. In letHappen() the clock stands at a past time, so catching up across
  // midnight can begin yesterday first and today after it.
  if (std::exchange(begun_, today) == today) return;
  for (const Player* player : world_.everybody()) ::beginDay(world_.player(player->id));
}

bool Course::letHappen(int64_t now, steady_clock::time_point end) {
  Progress& at = progress.change(world_);
  // What was due more than a day ago happens as of a day ago; deeds from before that are left out.
  at.time = std::max(at.time, now - DAY);
  at.deed = std::max(at.deed, now - DAY);
  while (true) {
    const Next due = next(now);
    if (due.time > now) break;
    at.time = std::max(at.time, due.time);  // what is late happens now
    {
      const TimeStands then(at.time);
      beginDay();
      if (due.deed) {
        // Set before he acts, so that the same deed is not chosen again, however it ends.
        at.deed = due.time;
        world_.attempt(due.deed->habit->what.c_str(),
                       [&] { due.deed->habit->act(world_.session(due.deed->lord)); });
      } else {
        world_.attempt(due.happening->what.c_str(), [&] { due.happening->happen(world_); });
      }
    }
    // By the clock that next() asks too: somebody may be here now who was not then.
    if (due.happening && due.happening->when(world_) <= due.time) stuck_.insert(due.happening);
    if (steady_clock::now() > end) return false;
  }
  at.time = std::max(at.time, now);
  for (const Happening* each : std::exchange(stuck_, {})) trace("it does not go on: " + each->what);
  return true;
}

Course::Next Course::next(int64_t now) {
  Next next{.time = Happening::NEVER};
  if (const Deed* deed = nextDeed(std::max(progress.of(world_).deed, now - DAY))) next = {deed->time, deed};
  for (const auto& [name, happening] : all<Happening>()) {
    // The `when` of a stuck one did not move beyond the time at which it ran, so it would be
    // chosen forever; it waits until letHappen() has done the rest.
    const int64_t time = stuck_.contains(happening) ? Happening::NEVER : happening->when(world_);
    // At the same moment a deed comes before a happening, and happenings go by name.
    if (time < next.time) next = {time, nullptr, happening};
  }
  return next;
}

// Null: no lord does anything.
const Course::Deed* Course::nextDeed(int64_t after) {
  const int64_t date = dateOf(after), today = midnightOf(date), tomorrow = midnightOf(date, 1);
  if (planned_ != today) {
    planned_ = today;
    deeds_.clear();
    plan(today);
    plan(tomorrow);
    std::ranges::sort(deeds_, {}, [](const Deed& deed) { return std::tuple(deed.time, deed.lord); });
    // nextDeed() looks for times strictly after the last deed, so of two at the same ms the second
    // would be skipped: 500, 500, 500 become 500, 501, 502.
    for (size_t i = 1; i < deeds_.size(); ++i)  // one after the other
      deeds_[i].time = std::max(deeds_[i].time, deeds_[i - 1].time + 1);
  }
  const auto next = std::ranges::upper_bound(deeds_, after, {}, &Deed::time);
  return next == deeds_.end() ? nullptr : &*next;
}

void Course::plan(int64_t day) {
  constexpr int DRAWS = 12;  // then he does it from afar
  for (const auto& [name, habit] : all<Habit>()) {
    const int64_t from = day + milliseconds(habit->often.from).count();
    // Three times between 10:00 and 12:00 make slices of 40 minutes, so turn 1 falls between 10:40
    // and 11:20.
    const int64_t slice = milliseconds(habit->often.until - habit->often.from).count() / habit->often.times;
    for (const Player* player : world_.everybody())
      for (int turn = 0; player->isLord && turn < habit->often.times; ++turn) {
        int64_t time = 0;
        for (int draw = 0; draw < DRAWS; ++draw) {
          // Each draw hashes a number of its own: of 3 times, turn 1 uses 1, 4, 7 and so on.
          time = from + turn * slice +
                 static_cast<int64_t>(scattered(name, player->id, day, turn + draw * habit->often.times) %
                                      slice);
          const TimeStands then(time);
          if (world_.isHere(*player)) break;
        }
        deeds_.push_back({time, habit, player->id});
      }
  }
}
