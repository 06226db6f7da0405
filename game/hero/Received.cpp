/*
 * Copies a hero message field by field into a HeroVo, then unpacks the one field that arrives as
 * JSON text, the training.
 */
#include "game/hero/Received.h"

#include "game/core/Bounded.h"
#include "game/core/Json.h"
#include "game/growth/HeroUpStarInfo.h"

namespace {

// Expects an array that begins with the training level and the star: [12, 3] gives trainLevel 12
// and star 3, within their upper bounds. Further entries are ignored.
void readTraining(HeroVo& hero, const std::string& train) {
  const Json steps = readJson(train);
  if (!steps.is_array() || steps.size() < 2) return;
  // Both entries are checked before either is stored, so a malformed text leaves both fields at 0
  // instead of filling one.
  if (!steps[0].is_number_integer() || !steps[1].is_number_integer()) return;
  hero.trainLevel = upTo(MOST_LEVEL, steps[0]);
  hero.star = upTo(TOP_STAR, steps[1]);
}

}  // namespace

HeroVo heroOf(const msg::HeroInfoResMsg& message) {
  HeroVo hero;
  hero.id = message.id();
  hero.combatPower = message.combatpower();
  hero.strength = message.strength();
  hero.strengthAdd = message.strengthadd();
  hero.intelligence = message.intelligence();
  hero.intelligenceAdd = message.intelligenceadd();
  hero.command = message.command();
  hero.commandAdd = message.commandadd();
  hero.attack = message.attack();
  hero.defense = message.defense();
  hero.mp = message.mp();
  hero.hp = message.hp();
  hero.initRage = message.initrage();
  hero.firstValue = message.firstvalue();
  hero.heroic = message.heroic();
  hero.tenacity = message.tenacity();
  hero.senteValue = message.sentevalue();
  hero.evade = message.evade();
  hero.hit = message.hit();
  hero.parryValue = message.parryvalue();
  hero.crit = message.crit();
  hero.noCrit = message.nocrit();
  hero.damageDec = message.damagedec();
  readTraining(hero, message.train());
  return hero;
}
