/*
 * Keeps what the server has told about the world boss and turns its times into waits that run out
 * by themselves. Each TimeUpdate calls endWaits(), which sets a time that has come back to 0 and
 * emits Reborn when it was the boss's. The time left is always worked out from the server's clock
 * and never stored. battle() fills FormationModel and then opens the line-up, which needs it.
 */
#include "game/training/WorldBossModel.h"

#include <algorithm>
#include <cstdio>

#include "game/core/Bounded.h"
#include "game/core/Countdowns.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/formation/FormationModel.h"
#include "game/training/WorldBossVo.h"
#include "game/ui/Modules.h"
#include "proto/Battle.h"
#include "proto/WorldBoss.h"

namespace {

int64_t leftUntil(int64_t time) { return time ? std::max<int64_t>(Bounded(time) - serverTime(), 0) : 0; }

// 0 means that no time is set, so it must not count as one long past.
bool hasCome(int64_t time) { return time && time <= serverTime(); }

}  // namespace

WorldBossModel::WorldBossModel() {
  on<TimeUpdate>([this](auto&) { endWaits(); });
}

std::string WorldBossModel::buffNum() const {
  return std::to_string(int{Bounded(goldBuffCount) * HARM_BY_BOSS_CHEER}) + "%";
}

int64_t WorldBossModel::getCoolLastTime() const { return leftUntil(coolingTime); }
int64_t WorldBossModel::getBossRebornLastTime() const { return leftUntil(rebornBuffTime); }

std::string WorldBossModel::rateOf(const WorldBossItemVo& player) const {
  char rate[32];
  // 250 of 2000 gives "12.5". The factor 100.0 keeps the sum in floating point, and a maximum of 0
  // gives "0.0" instead of a division by zero.
  std::snprintf(rate, sizeof rate, "%.1f", bossMaxHp ? 100.0 * player.damageNum / bossMaxHp : 0);
  return rate;
}

void WorldBossModel::setTimeClock() {
  // Noted before endWaits(), which may clear the time.
  const bool comesBack = rebornBuffTime != 0;
  endWaits();
  if (comesBack) emit(WorldBossUpdate{});
}

void WorldBossModel::endWaits() {
  if (hasCome(coolingTime)) coolingTime = 0;
  if (!hasCome(rebornBuffTime)) return;
  // Cleared before the event, so that listeners find no wait left and Reborn comes once only.
  rebornBuffTime = 0;
  emit(Reborn{});
}

void WorldBossModel::battle() const {
  const WorldBossVo* boss = bossOf(bossLv);
  if (!boss) return;
  model<FormationModel>().fight = {.type = BattleType::WorldBoss,
                                   .strongholdName = lang("worldBoss_bossName"),
                                   .pointLevel = bossLv,
                                   .enemies = {{.heroId = boss->generals,
                                                .position = boss->formation + 1,
                                                .hp = bossMaxHp,
                                                .nuQi = boss->initialAnger}},
                                   .battleMapUrl = "BJ_ZD_TaoFaLvBu.jpg"};
  open(ZHENGFA, FormationMode::BeforeBattle);
}
