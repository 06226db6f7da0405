#include "game/main/OnHookManage.h"

#include <algorithm>
#include <utility>

#include "game/core/Bounded.h"
#include "game/core/Countdowns.h"
#include "game/net/GameSocket.h"
#include "game/net/ServerClock.h"
#include "game/player/UserModel.h"
#include "game/player/VipInfo.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"

namespace {

int64_t mostTime() {
  const VipInfo* vip = table<VipInfo>().find(user().vipLevel);
  return vip ? vip->offLineHour * SECOND : 0;
}

}  // namespace

OnHookManage::OnHookManage() {
  on<TimeUpdate>([this](auto&) { tick(); });
  on<UserLoginDataOk>([this](auto&) {  // the same login tells of one that goes on
    timing = 0;
    if (std::exchange(since, std::nullopt)) emit(OnHookEnd{0});
  });
  on<IdleTraining>([this](const IdleTraining& training) {
    since = Bounded(training.since) - 1000;
    emit(OnHookStart{});
  });
}

double OnHookManage::time() const {
  const double passed = since ? static_cast<double>(serverTime() - *since) / 1000 : 0;
  return std::clamp(passed, 0., mostSeconds());
}

bool OnHookManage::isFull() const { return since && time() >= mostSeconds(); }

int OnHookManage::exp() const { return static_cast<int>(time() / 60) * EXP; }

void OnHookManage::start() const {
  if (!isHook() && isOpen(HOME)) send(request(Ask::StartIdleTraining));
}

void OnHookManage::end() {
  timing = 0;
  if (!isHook() || !send(request(Ask::EndIdleTraining))) return;  // without a way there it goes on
  const int gained = exp();
  since.reset();
  emit(OnHookEnd{gained});
}

void OnHookManage::tick() {
  constexpr int PATIENCE = 180;
  if (isHook() || !isOpen(HOME)) return;
  if (timing++ == PATIENCE) start();
}
