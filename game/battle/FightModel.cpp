/*
 * Holds the one battle on show and queues those that come meanwhile. enter() begins a fight or
 * lets it wait, over() marks how its replay ended, and leave() clears it, tells the listeners and
 * begins the next. Awards stay in the pool while a fight is shown or asked for; handOut() opens
 * them when neither is so. The free functions below answer what views ask about a fight: names,
 * models, and which fights are between players.
 */
#include "game/battle/FightModel.h"

#include "engine/platform/Files.h"
#include "game/award/RewardVo.h"
#include "game/battle/BattleReader.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/Closed.h"
#include "game/ui/Modules.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/Strongholds.h"

std::function<std::string()> untilBattleBegins(std::string question) {
  return [question = std::move(question)] { return model<FightModel>().hasBegun() ? "" : question; };
}

FightModel::FightModel() {
  // If the answer did bring a fight, the check in handOut() holds the awards back until he leaves
  // it.
  on<Ended<BattleRequest>>([this](auto&) { handOut(); });  // nothing may have come of it
}

bool FightModel::isFight() const { return hasBegun() || waiting<BattleRequest>(); }

const BattleResList& FightModel::battleResList() const {
  static const BattleResList none;  // whoever tests can open the field without a fight
  return fight_ ? *fight_ : none;
}

void FightModel::enter(BattleResList fight) {
  if (hasBegun()) {
    waiting_.push_back(std::move(fight));
  } else {
    begin(std::move(fight));
  }
}

void FightModel::begin(BattleResList fight) {
  isAbandon_ = false;
  // The result is read before the fight is moved away in the next step. A report leaves it alone,
  // since it is no battle of his now.
  if (!fight.isReport) model<InstanceModel>().result = battleInfo(fight);
  fight_ = std::move(fight);
  emit(BattleBegins{});
  open(BATTLE);
}

void FightModel::over(bool isAbandon) {
  isAbandon_ = isAbandon;
  if (auto& result = model<InstanceModel>().result) {
    result->isAbandon = isAbandon;
    // Giving up turns a win into a loss, but seeing the fight to its end never turns a loss into a
    // win.
    result->isWin &= !isAbandon;
  }
  emit(BattleOver{isAbandon});
}

void FightModel::leave() {
  if (!fight_) return;
  // Copied now, because the fight is gone before the listeners hear of it. They must find
  // hasBegun() false.
  const BattleLeft left{fight_->battleType, fight_->isWon() && !isAbandon_, isAbandon_, fight_->isReport,
                        fight_->place.stronghold};
  fight_.reset();
  model<InstanceModel>().result.reset();   // what is won from now on has nothing to do with it
  RewardPool& pool = model<RewardPool>();  // nor has the next fight with what is left of this one
  while (const Reward reward = pool.take(RewardPool::BATTLE)) pool.keep(AwardShowType::Campaign, reward);
  emit(left);
  // A listener may have entered a new fight just now. Then the queue waits until that one is left.
  if (!hasBegun() && !waiting_.empty()) {
    BattleResList next = std::move(waiting_.front());
    waiting_.pop_front();
    begin(std::move(next));
  }
  handOut();
}

// What was won meanwhile, and no fight has shown, is his where he has come back to.
void FightModel::handOut() const {
  if (isFight()) return;
  // The plus signs make plain integers of the enumerators, so that the list has one type.
  for (const int award :
       {RewardPool::BATTLE, +AwardShowType::Campaign, +AwardShowType::Training, +AwardShowType::GoldMine,
        +AwardShowType::Palace, +AwardShowType::BoardGame, +AwardShowType::WorldBoss})
    while (const Reward reward = model<RewardPool>().take(award))
      open(REWARD, inPanel(RewardPanelType::Ordinary, reward));
}

Sequence untilNoFight() {
  // The next fight in the queue may begin as soon as one closes, so the question is asked again
  // after each pause. Without a fight this returns at once.
  while (model<FightModel>().isFight()) {
    co_await untilClosed(BATTLE);
    co_await pause(500ms);
  }
}

bool FightModel::openResultBtn(bool isRefight) const {
  const int vip = user().vipLevel;
  if (isRefight || battleResList().isReport) return true;
  switch (battleResList().battleType) {
    case BattleType::Storyline:
    case BattleType::Training:
    case BattleType::Palace:
    case BattleType::Arena:
    case BattleType::GoldMine:
    case BattleType::Escort:
      return true;
    case BattleType::Challenge:
      return false;
    case BattleType::WorldBoss:
      return vip >= 3;
  }
  // For the types not named above, Merit and Tournament among them.
  return vip >= 1;
}

// No fight offers both buttons from the start: a Challenge never shows the result button, and
// Merit shows it from VIP 1, just where this one goes.
bool FightModel::openAbandonBtn(bool isRefight) const {
  if (isRefight || battleResList().isReport) return false;
  return battleResList().battleType == BattleType::Challenge ||
         (battleResList().battleType == BattleType::Merit && user().vipLevel < 1);
}

BattleInfo battleInfo(const BattleResList& fight) {
  // This is the share of health that is left: 2000 in total with 500 lost gives 0.75. A total of 0
  // gives 0 and avoids the division.
  const auto whole = static_cast<double>(fight.mine.totalHP);
  return {.isWin = fight.isWon(),
          .battleDamageRatio = whole > 0 ? 1 - static_cast<double>(fight.mine.lossHP) / whole : 0,
          .attacker = fight.isDefence ? enemyName(fight) : fight.mine.name,
          .defender = fight.isDefence ? fight.mine.name : enemyName(fight)};
}

std::string enemyName(const BattleResList& fight) {
  return fight.enemy.strongholdId ? fight.place.strongholdName : fight.enemy.name;
}

void registerOnceBattle(const std::string& battleMapUrl) {
  if (model<FightModel>().hasBegun()) return;
  // If the table lacks the point, the name stays empty and the level 0, and the fight still
  // begins.
  const StorylinePointInfo* point = table<StorylinePointInfo>().find(FirstStronghold::Point);
  BattleResList fight = readFirstBattle(readFile("config/firstBattle.json").value_or(""));
  fight.place = {.type = BattleType::Storyline,
                 .stronghold = FirstStronghold::Point,
                 .mapId = FirstStronghold::Map,
                 .strongholdName = point ? point->pointName : "",
                 .pointLevel = point ? point->pointLevel : 0,
                 .battleMapUrl = battleMapUrl};
  model<FightModel>().enter(std::move(fight));
}

bool isBetweenPlayers(int battleType) {
  switch (battleType) {
    case BattleType::Arena:
    case BattleType::Tournament:
    case BattleType::GoldMine:
    case BattleType::Escort:
    case BattleType::BoardRival:
      return true;
  }
  return false;
}

// A role takes the sex of the player in mine, whichever camp it stands in, unless two players
// fight; then each camp has its own. In Training the second camp's is a man's. Anything but "m"
// gives the woman's model.
std::string setRoleModelRes(const BattleResList& fight, const BattleHeroVo& hero) {
  if (!hero.heroInfo) return "";
  if (!hero.isRole()) return hero.heroInfo->modelRes;
  std::string sex = fight.mine.sex;
  if (isBetweenPlayers(fight.battleType)) sex = fight.side(hero.at.camp).sex;
  if (fight.battleType == BattleType::Training && hero.at.camp == 2) sex = "m";
  return (sex == "m" ? "M" : "W") + hero.heroInfo->modelRes;
}
