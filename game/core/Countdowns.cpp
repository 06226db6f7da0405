/*
 * Runs named countdowns on the stage's steady clock and raises TimeUpdate every second.
 * startCountdown puts an entry into the shared map and a timer on the clock; each tick finds its
 * entry by name, counts down, and at the end drops it and calls over. Callbacks and timer are tied
 * to the owner.
 */
#include "game/core/Countdowns.h"

#include <map>
#include <memory>

#include "engine/Events.h"
#include "engine/scene/Stage.h"

namespace {

struct Countdown {
  Countdown(const Owner& owner, int ticks, std::function<void()> over, std::function<void()> eachTick)
      : left(ticks), over(owner, std::move(over)), eachTick(owner, std::move(eachTick)), timer(owner) {}

  int left;
  Callback<> over, eachTick;
  Lease timer;
};

std::map<std::string, std::shared_ptr<Countdown>, std::less<>> countdowns;

void tick(const std::string& name) {
  std::shared_ptr<Countdown> countdown = countdowns.at(name);  // it may be dropped by what it calls
  countdown->eachTick();
  // eachTick may have dropped this very countdown, which ends its timer; then over must not be
  // called. With 30 ticks, over comes after three seconds; with 0 it comes at the first tick.
  if (--countdown->left > 0 || countdown->timer.ended()) return;
  // Dropped before over is called, so that over can start a new countdown of the same name.
  dropCountdown(name);
  countdown->over();
}

}  // namespace

void startCountdown(const Owner& owner, const std::string& name, int ticks, std::function<void()> over,
                    std::function<void()> eachTick) {
  if (countsDown(name)) return;
  // Countdowns whose owner has ended get no further tick to remove them, so they are swept out
  // here, including one of the same name.
  std::erase_if(countdowns, [](const auto& each) { return each.second->over.ended(); });
  auto countdown = std::make_shared<Countdown>(owner, ticks, std::move(over), std::move(eachTick));
  countdowns[name] = countdown;
  stage().steadyClock().every(countdown->timer, 100ms, [name] { tick(name); });
}

void dropCountdown(std::string_view name) {
  auto known = countdowns.find(name);
  if (known == countdowns.end()) return;
  known->second->timer.end();
  countdowns.erase(known);
}

bool countsDown(std::string_view name) {
  auto known = countdowns.find(name);
  // An entry left behind by an ended owner doesn't count, and so can't block a new start.
  return known != countdowns.end() && !known->second->over.ended();
}

void startSecondTick() {
  static std::unique_ptr<Lease> ticking;
  // A repeated call replaces the lease of the earlier one.
  ticking = std::make_unique<Lease>(stage());
  stage().steadyClock().every(*ticking, 1000ms, [] { emit(TimeUpdate{}); });
}
