/*
 * Takes the server's messages about recruited heroes, the hero search and soul training, and
 * writes them into the models. In each handler the models are changed before the event about that
 * change is emitted, because listeners read the models again.
 */
#include <utility>

#include "game/core/Bounded.h"
#include "game/growth/HeroUpStarInfo.h"
#include "game/hero/HeroExtractModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/HeroSoulModel.h"
#include "game/hero/RecruitModel.h"
#include "game/net/Handles.h"
#include "game/ui/Badges.h"
#include "proto/Heroes.h"
#include "proto/hero.pb.h"

namespace {

// Until the server tells his own values.
HeroVo recruit(int heroId) {
  HeroVo hero{.id = heroId};
  const HeroInfo* info = hero.baseHeroInfo();
  // An id without a row still gives a hero with that id and zeros, so the squad counts him.
  if (!info) return hero;
  hero.strength = info->initForce;
  hero.intelligence = info->initIntelligence;
  hero.command = info->initCommand;
  hero.attack = info->initAttack;
  hero.defense = info->initDefence;
  hero.mp = info->initMagic;
  hero.hp = info->initHp;
  return hero;
}

const Handles<msg::HeroHireResMsg> hired{[](const msg::HeroHireResMsg& message) {
  HeroModel& heroes = model<HeroModel>();
  RecruitModel& recruits = model<RecruitModel>();
  // A whole message replaces what was known, so both sets are emptied before the loops fill them;
  // otherwise the message only adds changes.
  if (message.whole()) {
    recruits.left.clear();
    recruits.upgraded.clear();
  }
  for (const int heroId : message.absentheros()) {
    heroes.removeHeroItem(heroId);
    recruits.left.insert(heroId);
    emit(LeaveComplete{heroId});
  }
  for (const int heroId : message.upgradeheros()) {
    heroes.removeHeroItem(heroId);
    recruits.upgraded.insert(heroId);
  }
  // Runs last, so an id that is also among the absent ends up in the squad and out of left.
  for (const int heroId : message.heros()) {
    if (heroId == ROLE_HERO) continue;
    // A hero already there keeps the values the server has told; the table's starting values would
    // overwrite them.
    if (!heroes.getHeroVo(heroId)) heroes.putHero(recruit(heroId));
    recruits.left.erase(heroId);
    emit(RecruitComplete{heroId});
  }
}};

const Handles<msg::HeroLotteryResMsg> searched{[](const msg::HeroLotteryResMsg& message) {
  HeroExtractModel& search = model<HeroExtractModel>();
  // A login tells of none: what he hasn't seen yet still waits for him.
  if (message.result_size()) search.seekFruitList.clear();
  for (const msg::HeroLottery& prize : message.result())
    search.seekFruitList.push_back(
        {prize.type(), prize.itemid(), prize.itemcount(), prize.ten() > 0, upTo(TOP_STAR, prize.star())});
  search.freeCoin = message.freecoin();
  search.freeYuanbao = message.freeyuanbao();
  search.freeCoinTime = message.freecointime();  // 0 when it is left out: free at once
  search.freeYuanbaoTime = message.freeyuanbaotime();
  emit(GetHeroSuccess{});
  refreshBadge(HERO_EXTRACT);
}};

const Handles<msg::InitHeroSoulResMsg> soulTraining{[](const msg::InitHeroSoulResMsg& message) {
  model<HeroSoulModel>().begin(message);
  emit(TrainBlueSoulSuccess{});
}};

const Handles<msg::GrowHeroSoulResMsg> soulsGrew{[](const msg::GrowHeroSoulResMsg& message) {
  HeroSoulModel& souls = model<HeroSoulModel>();
  // The old balls are needed below to recognise a burst, while the model starts again from an
  // empty list.
  const std::vector<SoulBall> before = std::exchange(souls.soulArr, {});
  souls.cookDataArr.clear();
  for (int place = 0; place < message.herosoul_size(); ++place) {
    const msg::HeroSoulCountResMsg& ball = message.herosoul(place);
    // Without a count there is neither a first nor a last element to read.
    if (ball.soulcount().empty()) continue;
    const int first = ball.soulcount(0), last = *ball.soulcount().rbegin();
    // A ball has burst when its count falls. From 8, the counts 3 and 6 mean a burst in the first
    // step and none in the second; 9 and 2 mean the reverse. A place without an earlier ball
    // cannot burst in the first step.
    const bool burst = place < static_cast<int>(before.size()) && first < before[place].soulCount;
    souls.cookDataArr.push_back({ball.soultype(), first, burst});
    souls.soulArr.push_back({ball.soultype(), last, last < first});
  }
  emit(ContinueHeroSoulSuccess{});
}};

}  // namespace
