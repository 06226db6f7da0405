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

using std::chrono::milliseconds;

namespace {

constexpr int64_t MINUTE = 60'000, DAY = 24 * 60 * MINUTE;

// How far this world has come.
struct Progress {
  int64_t time = 0;
  int64_t deed = 0;  // when a lord last did something
  bool operator==(const Progress&) const = default;
};
KEPT(Progress, time, deed)
const Shared<Progress> progress("progress");

// By name, so that their order does not depend on the linker's.
template <class Kind>
auto& all() {
  static std::map<std::string, const Kind*> known;
  return known;
}

template <class Kind>
void announce(const Kind& one) {
  if (!all<Kind>().emplace(one.what, &one).second) throw std::logic_error("Two of the name " + one.what);
}

int64_t midnightOf(int64_t time) {
  LocalTime day = localTime(time);
  day.hour = day.minute = day.second = 0;
  return sinceEpoch(day);
}

// The same for the same words and numbers, on every machine.
uint64_t scattered(const std::string& what, int64_t lord, int64_t day, int turn) {
  uint64_t value = 0xcbf29ce484222325;
  const auto stir = [&](uint64_t with) {
    value = (value ^ with) * 0x100000001b3;
    value ^= value >> 29;
  };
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

Habit::Habit(std::string what, Often often, std::function<void(Session&)> act)
    : what(std::move(what)), often(often), act(std::move(act)) {
  announce(*this);
}

int64_t Course::lastTime(const World& world) { return progress.of(world).time; }

void Course::goOn() {
  const int64_t now = wallClock(), before = lastTime(world_);
  if (next(now).time <= now || now - before >= MINUTE)
    world_.act("what happens by itself", [&] { letHappen(now); });
}

void Course::letHappen(int64_t now) {
  Progress& at = progress.change(world_);
  at.time = std::max(at.time, now - DAY);
  at.deed = std::max(at.deed, now - DAY);
  while (true) {
    const Next due = next(now);
    if (due.time > now) break;
    at.time = std::max(at.time, due.time);  // what is late happens now
    const TimeStands then(at.time);
    if (due.deed) {
      at.deed = due.time;
      guarded(due.deed->habit->what.c_str(), [&] { due.deed->habit->act(world_.session(due.deed->lord)); });
    } else {
      guarded(due.happening->what.c_str(), [&] { due.happening->happen(world_); });
      if (due.happening->when(world_) <= at.time) stuck_.insert(due.happening);
    }
  }
  at.time = now;
  for (const Happening* each : std::exchange(stuck_, {})) trace("it does not go on: " + each->what);
}

Course::Next Course::next(int64_t now) {
  Next next{.time = Happening::NEVER};
  if (const Deed* deed = nextDeed(std::max(progress.of(world_).deed, now - DAY))) next = {deed->time, deed};
  for (const auto& [name, happening] : all<Happening>()) {
    const int64_t time = stuck_.contains(happening) ? Happening::NEVER : happening->when(world_);
    if (time < next.time) next = {time, nullptr, happening};
  }
  return next;
}

// Null: no lord does anything.
const Course::Deed* Course::nextDeed(int64_t after) {
  const int64_t today = midnightOf(after), tomorrow = midnightOf(today + DAY * 3 / 2);
  if (planned_ != today) {
    planned_ = today;
    deeds_.clear();
    plan(today);
    plan(tomorrow);
    std::ranges::sort(deeds_, {}, [](const Deed& deed) { return std::tuple(deed.time, deed.lord); });
    for (size_t i = 1; i < deeds_.size(); ++i)  // one after the other
      deeds_[i].time = std::max(deeds_[i].time, deeds_[i - 1].time + 1);
  }
  const auto next = std::ranges::upper_bound(deeds_, after, {}, &Deed::time);
  return next == deeds_.end() ? nullptr : &*next;
}

void Course::plan(int64_t day) {
  for (const auto& [name, habit] : all<Habit>()) {
    const int64_t from = day + milliseconds(habit->often.from).count();
    const int64_t slice = milliseconds(habit->often.until - habit->often.from).count() / habit->often.times;
    for (const Player* player : world_.everybody())
      for (int turn = 0; player->isLord && turn < habit->often.times; ++turn) {
        const auto minute = static_cast<int64_t>(scattered(name, player->id, day, turn) % slice);
        deeds_.push_back({from + turn * slice + minute, habit, player->id});
      }
  }
}
