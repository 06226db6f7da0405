/*
 * Keeps soldiers, anger, states and life of each hero, and tells listeners by signals what has
 * changed. Lists of results are filtered by their time, and seats where nobody lives are passed
 * over. Values are stored before their signal goes out, so a listener that asks back gets the new
 * ones. Losing the last soldier does not yet end a life: that takes fall, which has no signal of
 * its own.
 */
#include "game/battle/BattleAttributeManager.h"

#include <algorithm>
#include <cstdlib>

#include "proto/Battle.h"

namespace {

constexpr int64_t MOST = 2'000'000'000;

bool isOf(const BattleSkillVo& result, int time) {
  return time == BattleAttributeManager::ANY_TIME || result.time == time;
}

int changeIn(const std::string& text) {
  // An empty text gives 0, and "9999999999" is cut to 2000000000, so the result fits an int.
  return static_cast<int>(std::clamp<int64_t>(std::strtoll(text.c_str(), nullptr, 10), -MOST, MOST));
}

}  // namespace

BattleAttributeManager::BattleAttributeManager(const BattleResList& fight) {
  // Whoever comes with no soldiers counts as fallen from the start, and anger above his maximum is
  // cut.
  for (const BattleHeroVo& hero : fight.heroes)
    fighters_.push_back({hero, hero.health, std::min(hero.rage, hero.maxAnger()), {}, hero.health > 0});
}

const BattleAttributeManager::Fighter* BattleAttributeManager::fighter(BattleSeat at) const {
  const auto found =
      std::ranges::find_if(fighters_, [at](const Fighter& each) { return each.hero.at == at; });
  return found == fighters_.end() ? nullptr : &*found;
}

bool BattleAttributeManager::lives(BattleSeat at) const {
  const Fighter* known = fighter(at);
  return known && known->lives;
}

bool BattleAttributeManager::has(BattleSeat at, int buffId) const {
  const Fighter* known = fighter(at);
  return known && std::ranges::count(known->buffs, buffId, &BuffVo::id) > 0;
}

std::vector<BattleSeat> BattleAttributeManager::living(int camp) const {
  std::vector<BattleSeat> seats;
  for (const Fighter& each : fighters_)
    if (each.lives && each.hero.at.camp == camp) seats.push_back(each.hero.at);
  return seats;
}

int64_t BattleAttributeManager::hpOf(int camp) const {
  // Wider than the single numbers, as a whole army may add up to more than an int holds.
  int64_t all = 0;
  for (const Fighter& each : fighters_)
    if (each.hero.at.camp == camp) all += each.hp;
  return all;
}

std::vector<BattleAttributeManager::HitRecord> BattleAttributeManager::changeHeroAttribute(
    const std::vector<BattleSkillVo>& results, int time, const std::vector<BattleSeat>& spared) {
  std::vector<HitRecord> struck;
  for (const BattleSkillVo& result : results) {
    // Asked anew for each result: once he has fallen, later entries of the same list no longer
    // reach him.
    if (!isOf(result, time) || !lives(result.at)) continue;
    // Comes before the test for a dodge, so anger changes even for one who dodges.
    changeAnger(result.at, result.rage);
    if (result.skillStatus == HitStatus::Dodge || result.skillStatus == HitStatus::Strong)
      emit(HeroStatusWord{*this, result.at, result.skillStatus});
    if (result.skillStatus == HitStatus::Dodge) continue;

    const int change = changeIn(result.hp);
    // changeHp must stand before the test for the spared, so that they lose their soldiers too. An
    // empty text changes nothing and kills nobody, but the hero is still recorded, with a change
    // of 0.
    const bool isDead = !result.hp.empty() && changeHp(result.at, change, result.skillStatus) &&
                        std::ranges::count(spared, result.at) == 0;
    if (isDead) fall(result.at);
    struck.push_back({result.at, change, isDead});
  }
  return struck;
}

void BattleAttributeManager::changeAnger(BattleSeat at, int change) {
  Fighter* hero = find(at);
  if (!hero || change == 0) return;
  // Anger 3 with a change of 5 and a maximum of 4 becomes 4 and is told; one more point then
  // changes nothing and is not. The sum is made in 64 bits so that it cannot overflow.
  const int before = std::exchange(
      hero->anger,
      static_cast<int>(std::clamp<int64_t>(int64_t{hero->anger} + change, 0, hero->hero.maxAnger())));
  if (hero->anger != before) emit(HeroAngerChange{*this, at});
}

bool BattleAttributeManager::changeHp(BattleSeat at, int change, int skillStatus) {
  Fighter* hero = find(at);
  if (!hero) return false;
  hero->hp = static_cast<int>(std::clamp<int64_t>(int64_t{hero->hp} + change, 0, hero->hero.maxHealth));
  // The signal bears the full change: 100 soldiers hit by -150 are left with 0, but listeners read
  // -150.
  emit(HeroHpChange{*this, at, change, skillStatus});
  return hero->hp == 0;
}

void BattleAttributeManager::fall(BattleSeat at) {
  if (Fighter* hero = find(at)) hero->lives = false;
}

// ---- States

void BattleAttributeManager::changeHeroBuff(const std::vector<BattleSkillVo>& results, int time) {
  for (const BattleSkillVo& result : results) {
    if (!isOf(result, time) || !lives(result.at)) continue;
    // The sign tells which: 12 gives state 12, -12 takes it away, and 0 does neither.
    if (result.buffId > 0) addBufferVo(result);
    if (result.buffId < 0) removeBuffer(result.at, -result.buffId);
  }
}

void BattleAttributeManager::addBufferVo(const BattleSkillVo& result) {
  const BufferInfo* info = table<BufferInfo>().find(result.buffId);
  if (!info) return;
  // The caller has made sure that somebody lives at this seat, so find is not null here.
  std::vector<BuffVo>& buffs = find(result.at)->buffs;
  // A new state with rule "0" takes the place of one of its type. With another rule it is added
  // beside it, even if the same state is already there.
  const auto former = std::ranges::find_if(buffs, [info](const BuffVo& buff) {
    return info->buffRule == "0" && buff.info->buffType == info->buffType;
  });
  if (former != buffs.end() && former->id == result.buffId) {
    // The same state again just gets its new number of turns; nothing is told, as nothing looks
    // different.
    former->turns = result.round;
    return;
  }
  // Taken before the erase, which makes former invalid. Both signals wait until the list is
  // complete.
  const BufferInfo* replaced = former == buffs.end() ? nullptr : former->info;
  if (replaced) buffs.erase(former);
  buffs.push_back({result.buffId, result.round, info});
  if (replaced) emit(BuffWent{*this, result.at, *replaced, true});
  emit(BuffCame{*this, result.at, *info});
}

// What cleans a hero is seen on him also when there was nothing to clean.
void BattleAttributeManager::removeBuffer(BattleSeat at, int id) {
  Fighter* hero = find(at);
  const BufferInfo* info = table<BufferInfo>().find(id);
  if (!hero || !info) return;
  const auto first = std::ranges::find(hero->buffs, id, &BuffVo::id);
  // Of several equal states the earliest goes and the others stay.
  if (first != hero->buffs.end()) hero->buffs.erase(first);
  emit(BuffWent{*this, at, *info, false});
}

void BattleAttributeManager::setBufferTime(BattleSeat at) {
  Fighter* hero = find(at);
  if (!hero) return;
  // A state with 1 turn goes to 0 at his next turn and still holds; at the one after it falls
  // below 0 and ends.
  for (BuffVo& buff : hero->buffs) --buff.turns;
  auto isOver = [](const BuffVo& buff) { return buff.turns < 0; };
  // Searched from the start each time, because the erase, or a listener to the signal, may have
  // changed the list.
  for (auto over = std::ranges::find_if(hero->buffs, isOver); over != hero->buffs.end();
       over = std::ranges::find_if(hero->buffs, isOver)) {
    const BufferInfo& info = *over->info;
    hero->buffs.erase(over);
    emit(BuffWent{*this, at, info, false});
  }
}

// ----

void BattleAttributeManager::settle(const BattleResList& fight) {
  for (Fighter& each : fighters_) {
    // Who is not among the survivors is dead, whatever the replay has shown so far. Survivors keep
    // the states they have; the single signal at the end stands for all the changes.
    const BattleHeroVo* survivor = fight.survivor(each.hero.at);
    each.lives = survivor != nullptr;
    each.hp = survivor ? survivor->health : 0;
    each.anger = survivor ? std::min(survivor->rage, each.hero.maxAnger()) : 0;
    if (!survivor) each.buffs.clear();
  }
  emit(FieldSettled{*this});
}
