/*
 * Counts the quiet seconds in the city, asks the server for idle training, and works out from the
 * server's start time how long it has lasted and what it has earned. The request alone changes
 * nothing in since: only the server's answer sets it, and OnHookStart and OnHookEnd then tell the
 * rest of the game.
 */
#include "game/main/OnHookManage.h"

#include <algorithm>
#include <utility>

#include "engine/platform/Time.h"
#include "game/core/Bounded.h"
#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/net/GameSocket.h"
#include "game/net/ServerClock.h"
#include "game/player/UserModel.h"
#include "game/player/VipInfo.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"

namespace {

// offLineHour is taken as seconds, whatever its name says: 7200 gives two hours in ms. Without a
// VIP entry the limit is 0, and so is time().
int64_t mostTime() {
  const VipInfo* vip = table<VipInfo>().find(user().vipLevel);
  return vip ? vip->offLineHour * SECOND : 0;
}

}  // namespace

OnHookManage::OnHookManage() {
  on<TimeUpdate>([this](auto&) { tick(); });
  on<UserLoginDataOk>([this](auto&) {  // the same login tells of one that goes on
    timing = 0;
    isBack = false;
    if (std::exchange(since, std::nullopt)) emit(OnHookEnd{0});
  });
  on<IdleTraining>([this](const IdleTraining& training) {
    // The answer came after the player was back, so the training is ended at once and never shown.
    if (isBack) return void(send(request(Ask::EndIdleTraining)));
    since = Bounded(training.since) - SECOND;
    emit(OnHookStart{});
  });
}

int64_t OnHookManage::time() const {
  return since ? std::clamp<int64_t>(serverTime() - *since, 0, mostTime()) : 0;
}

bool OnHookManage::isFull() const { return since && time() >= mostTime(); }

// The division drops a begun minute: 150 seconds count as 2.
int OnHookManage::exp() const { return static_cast<int>(time() / MINUTE) * EXP; }

void OnHookManage::start() {
  if (!isHook() && isOpen(HOME)) isBack = !send(request(Ask::StartIdleTraining));
}

void OnHookManage::end() {
  timing = 0;
  isBack = true;
  if (!isHook() || !send(request(Ask::EndIdleTraining))) return;  // without a way there it goes on
  // Must be read before since is reset, after which exp() gives 0.
  const int gained = exp();
  since.reset();
  emit(OnHookEnd{gained});
}

void OnHookManage::tick() {
  constexpr int PATIENCE = 180;
  if (isHook() || !isOpen(HOME)) return;
  // Holds for a single tick until timing is reset, so a request that could not go out is not
  // repeated every second.
  if (timing++ == PATIENCE) start();
}
