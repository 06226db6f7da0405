/*
 * Turns the server's messages about training, merit field, palace and world boss into model state.
 * Each handler overwrites its model's fields first and then, but for the opened box, emits an
 * event on which the views read the model again. Badges are refreshed before the event. Nothing is
 * handed over in the events themselves.
 */
#include <algorithm>

#include "game/core/Bounded.h"
#include "game/core/Cell.h"
#include "game/core/Split.h"
#include "game/hero/HeroInfo.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/training/DiGongModel.h"
#include "game/training/GongxunAwardInfo.h"
#include "game/training/GongxunModel.h"
#include "game/training/TrainingModel.h"
#include "game/training/WorldBossModel.h"
#include "game/ui/Badges.h"
#include "proto/MeritField.h"
#include "proto/campaign.pb.h"
#include "proto/contest.pb.h"

namespace {

const Handles<msg::TrialResMsg> trial{[](const msg::TrialResMsg& message) {
  TrainingModel& training = model<TrainingModel>();
  training.trainingLv = upTo(MOST_LEVEL, message.level());
  training.chapterIds = Cell(message.chapterids());
  training.nowChapterId = message.nowchapterid();
  training.passed = message.passed() == 1;
  // Once everything is passed there is no next point, whatever node the message names.
  training.nowNodeId = training.passed ? 0 : message.nownodeid();
  training.bossNodeId = message.bossnodeid();
  training.energy = upTo(MOST_USES, message.energy());
  // Each message brings the whole list, so the old one goes. Positions arrive counted from 0 and
  // are kept as seats from 1.
  training.batData.clear();
  for (const msg::BatDataSaveResMsg& enemy : message.batdata())
    training.batData.push_back({Bounded(enemy.position()) + 1, enemy.hp()});
  refreshBadge(TRAINING_UI);
  emit(UpdateEnergy{});
  emit(UpdateLvs{});
}};

// "0,0,12": hero 12 on the third seat.
std::vector<FormationVo> enemiesOf(const std::string& seats, int level) {
  std::vector<FormationVo> enemies;
  int seat = 0;
  for (const std::string_view hero : split(seats, ',')) {
    // Empty seats are counted too, since the seat is the place in the list. Whatever comes after
    // the last seat is dropped.
    if (++seat > LineUp::SEATS) break;
    const int heroId = Cell(hero);
    if (heroId <= 0) continue;
    const HeroInfo* info = table<HeroInfo>().find(heroId);
    // A growth of 10 at level 30 with 200 to begin with makes 500. An unknown hero stays in the
    // list with 0, because an empty list would mean that the place is beaten.
    const int soldiers = info ? Bounded(info->growthHp) * level + info->initHp : 0;
    enemies.push_back({.heroId = heroId, .position = seat, .hp = soldiers});
  }
  return enemies;
}

const Handles<msg::SkyGodResMsg> meritField{[](const msg::SkyGodResMsg& message) {
  GongxunModel& field = model<GongxunModel>();
  field.level = message.level();
  const auto* awards = table<GongxunAwardInfo>().find(field.level);
  const int award = awards ? awards->winAward : 0, bossAward = awards ? awards->bossWinAward : 0;
  field.pointInfos.clear();
  // This order is shared with MERIT_PLACES, which adds to the level of each place, and with the
  // spots on the map. Changing it in one of them alone puts guards in the wrong place.
  for (const std::string& seats :
       {message.lefttop(), message.leftdown(), message.righttop(), message.rightdown(), message.center()}) {
    // Taken before the push, so it is the index of the place being added. The last one is the boss
    // and gets his award.
    const size_t place = field.pointInfos.size();
    const bool isBoss = place + 1 == std::size(MERIT_PLACES);
    const int level = Bounded(field.level) + MERIT_PLACES[place];
    field.pointInfos.push_back({level, isBoss, isBoss ? bossAward : award, enemiesOf(seats, level)});
  }
  emit(GongxunUpdate{});
}};

const Handles<msg::TempleResMsg> palace{[](const msg::TempleResMsg& message) {
  DiGongModel& palace = model<DiGongModel>();
  palace.passLevel = message.passlevel();
  palace.leaveTimes = message.leavetimes();
  palace.nodeId = message.nodeid();
  palace.refreshBox = message.refreshbox();
  // Merges: floors that the message leaves out keep their state.
  palace.setBoxes(message.boxes());
  emit(DiGongUpdate{});
}};

// Only keeps what the box held and emits nothing. The box's new state comes with the palace
// message.
const Handles<msg::TempleAwardResMsg> boxOpened{[](const msg::TempleAwardResMsg& message) {
  model<DiGongModel>().award = {message.itemtype(), message.signalid()};
}};

const Handles<msg::WorldBossHpResMsg> boss{[](const msg::WorldBossHpResMsg& message) {
  WorldBossModel& boss = model<WorldBossModel>();
  boss.bossMaxHp = message.bossmaxhp();
  boss.bossNowHp = message.bossnowhp();
  boss.bossLv = message.level();
  boss.rebornBuffTime = message.next();
  // Called after the times are set, here and in the next handler, as both change the times of the
  // same model.
  boss.setTimeClock();
  refreshBadge(WORLD_BOSS);
  emit(BossHpRes{});
}};

const Handles<msg::WorldBossUserResMsg> bossFighter{[](const msg::WorldBossUserResMsg& message) {
  WorldBossModel& boss = model<WorldBossModel>();
  boss.goldBuffCount = message.goldbuffcount();
  boss.userDamage = message.damage();
  boss.battleTimesLast = message.times();
  boss.coolingTime = message.cd();
  boss.setTimeClock();
  refreshBadge(WORLD_BOSS);
  emit(UserRes{});
}};

const Handles<msg::WorldBossRankResMsg> bossRanking{[](const msg::WorldBossRankResMsg& message) {
  WorldBossModel& boss = model<WorldBossModel>();
  // Stays 0 unless he is found in the list below.
  boss.userRank = 0;
  boss.rankVos.clear();  // an empty one: he has come anew, and nobody has struck him yet
  for (const msg::WorldBossPlayerRankItem& player : message.players()) {
    boss.rankVos.push_back({player.id(), player.name(), player.damage()});
    // He is recognised by his name; the id of an entry is its rank.
    if (player.name() == user().name) boss.userRank = player.id();
  }
  // Players may arrive in any order. Those of equal rank keep the order in which they were sent.
  std::ranges::stable_sort(boss.rankVos, {}, &WorldBossItemVo::id);
  emit(RankListRes{});
}};

}  // namespace
