/*
 * Works out what a hero is worth in battle and tells the client. The values start from the troops'
 * own, take up the bonuses of souls, stars, training, lines, adviser and equipment, grow with the
 * player's level and are raised by percentages at the end. They are computed anew on each call and
 * not stored, so whoever changes one of these sources has to call tellHeroes for the client to see
 * it.
 */
#include "server/hero/Heroes.h"

#include <algorithm>
#include <cmath>

#include "game/formation/FormationTypeInfo.h"
#include "game/hero/CorpsInfo.h"
#include "game/hero/HeroInfo.h"
#include "game/item/ArmorInfo.h"
#include "game/item/WeaponInfo.h"
#include "proto/Items.h"
#include "proto/Souls.h"
#include "server/Welcome.h"

namespace {

// What a hero can do without troops.
constexpr HeroValues NATURE{.hit = 0.95, .dodge = 0.03, .block = 0.03, .crit = 0.05};

void add(HeroValues& bonus, const Player& player, const Item& item, int corps) {
  if (item.type == ItemType::MagicWeapon) bonus += bonusOfMagicWeapon(item, corps);
  if (item.type == ItemType::Talisman) bonus += bonusOfTalisman(player, item);
  const WeaponInfo* weapon = item.type == ItemType::Weapon ? table<WeaponInfo>().find(item.row) : nullptr;
  const ArmorInfo* armor = item.type == ItemType::Armor ? table<ArmorInfo>().find(item.row) : nullptr;
  if (weapon) bonus.attack += weapon->attack;
  if (armor) bonus.defence += armor->defense;
  // Weapons and armour share this base, so magic and troops are added in one place; for other
  // items both pointers are null and the block is skipped.
  if (const BaseEquipInfo* equip = weapon ? static_cast<const BaseEquipInfo*>(weapon) : armor) {
    bonus.magic += equip->magic;
    bonus.troops += equip->hp;
  }
}

HeroValues bonusOf(const Player& player, const Hero& hero, int corps) {
  // Cut to whole numbers just as tellWarSouls does, so the panel shows what the heroes get. The
  // two crit values stay fractions.
  const auto soul = [&](int id) { return static_cast<int>(warSoul(player, id)); };
  HeroValues bonus{.attack = soul(WarSoul::Attack),
                   .defence = soul(WarSoul::Defence),
                   .magic = soul(WarSoul::Magic),
                   .troops = soul(WarSoul::Troops),
                   .heroic = soul(WarSoul::Heroic),
                   .tenacity = soul(WarSoul::Tenacity),
                   .crit = warSoul(player, WarSoul::Crit),
                   .noCrit = warSoul(player, WarSoul::NoCrit)};
  bonus += bonusOfStars(player);
  bonus += bonusOfTraining(hero);
  bonus += bonusOfLines(player, hero.id);
  bonus += bonusOfAdviser(player);
  // An item is worn by the hero whose id its container holds.
  for (const Item& item : player.items)
    if (item.container == hero.id) add(bonus, player, item, corps);
  return bonus;
}

// What the hero and his troops bring themselves, as they grow: his talents count by the level.
void grow(HeroValues& values, const HeroInfo& row, int level) {
  // The talents are completed first, because attack, defence and magic are computed from them,
  // bonuses included. With force 100 and command 80 at level 40, attack grows by (75 + 40) * 40 /
  // 20 = 230.
  values.force += row.initForce;
  values.command += row.initCommand;
  values.intelligence += row.initIntelligence;
  const auto grown = [level](double talents) { return static_cast<int>(talents * level / 20); };
  values.attack += row.initAttack + grown(0.75 * values.force + 0.5 * values.command);
  values.defence +=
      row.initDefence + grown(0.25 * values.force + 0.5 * values.command + 0.25 * values.intelligence);
  values.magic += row.initMagic + grown(0.75 * values.intelligence);
  // Keeps at least one man, whatever the row and the bonuses add up to.
  values.troops = std::max(1, values.troops + row.initHp + row.growthHp * level);
}

HeroValues bonusOf(const FormationTypeInfo& formation) {
  // Rounded, since a plain cast can lose a point: 0.29 * 100 as a double lies just below 29 and
  // would become 28.
  const int percent = static_cast<int>(std::lround(formation.attributeValue * 100));
  return {.moreAttack = percent, .moreDefence = percent, .moreMagic = percent};
}

void addPercentages(HeroValues& values) {
  constexpr std::pair<int HeroValues::*, int HeroValues::*> ALL[] = {
      {&HeroValues::attack, &HeroValues::moreAttack},
      {&HeroValues::defence, &HeroValues::moreDefence},
      {&HeroValues::magic, &HeroValues::moreMagic},
      {&HeroValues::troops, &HeroValues::moreTroops}};
  for (const auto& [value, percent] : ALL)
    values.*value += static_cast<int>(int64_t{values.*value} * (values.*percent) / 100);
}

const HeroInfo& rowOf(const Player& player, const Hero& hero) {
  // An unknown id gets this shared empty row; being static, it may be returned by reference.
  static const HeroInfo nobody;
  // The player's own figure has a fixed id in the squad, while its row is the one chosen in
  // player.roleHero.
  const HeroInfo* row = table<HeroInfo>().find(hero.id == ROLE_HERO ? player.roleHero : hero.id);
  return row ? *row : nobody;
}

}  // namespace

HeroValues valuesOf(const CorpsInfo* troops) {
  if (!troops) return NATURE;
  // The table holds whole percents and HeroValues fractions: a hitValue of 3 lifts the hit from
  // 0.95 to 0.98.
  const auto share = [](int percent) { return percent / 100.0; };
  HeroValues values = NATURE;
  values += {.hit = share(troops->hitValue),
             .dodge = share(troops->dodgeValue),
             .block = share(troops->withstandValue),
             .crit = share(troops->critValue),
             .noCrit = share(troops->noCritValue),
             .firstStrike = share(troops->preemptiveValue),
             .moreHarm = share(troops->harmValue),
             .lessHarm = share(troops->noHarmValue)};
  return values;
}

HeroValues valuesOf(const Player& player, const Hero& hero) {
  const HeroInfo& row = rowOf(player, hero);
  HeroValues values = valuesOf(table<CorpsInfo>().find(row.corpsId));
  values += bonusOf(player, hero, row.corpsId);
  // Has to follow the bonuses, because added force, command and intelligence also count by the
  // level.
  grow(values, row, player.level);
  if (const auto* formation = table<FormationTypeInfo>().find(player.formation))
    values += bonusOf(*formation);
  // Comes after every source of percentages, so that they are summed and applied once: 10 and 15
  // make 25 percent, not 26.5.
  addPercentages(values);
  values.initiative += player.level;
  return values;
}

msg::HeroInfoResMsg heroTold(const Player& player, const Hero& hero) {
  const HeroInfo& row = rowOf(player, hero);
  const HeroValues values = valuesOf(player, hero);
  msg::HeroInfoResMsg told;
  told.set_id(hero.id);
  told.set_strength(row.initForce);
  // The row's own share is taken off again, which leaves what the bonuses added.
  told.set_strengthadd(values.force - row.initForce);
  told.set_command(row.initCommand);
  told.set_commandadd(values.command - row.initCommand);
  told.set_intelligence(row.initIntelligence);
  told.set_intelligenceadd(values.intelligence - row.initIntelligence);
  told.set_attack(values.attack);
  told.set_defense(values.defence);
  told.set_mp(values.magic);
  told.set_hp(values.troops);
  told.set_combatpower(powerOf(values));
  told.set_initrage(values.anger);
  told.set_firstvalue(values.initiative);
  told.set_sentevalue(values.firstStrike);
  told.set_evade(values.dodge);
  told.set_hit(values.hit);
  told.set_parryvalue(values.block);
  told.set_crit(values.crit);
  told.set_damagedec(values.lessHarm);
  told.set_nocrit(values.noCrit);
  told.set_heroic(values.heroic);
  told.set_tenacity(values.tenacity);
  told.set_train("[" + std::to_string(hero.training) + "," + std::to_string(hero.star) + "]");
  return told;
}

void tellHeroes(Session& session) {
  // Leaves early, before the costly work of valuing each hero.
  if (!session.isHeard()) return;
  msg::HeroListResMsg heroes;
  for (const Hero& hero : session.player.heroes) *heroes.add_hero() = heroTold(session.player, hero);
  heroes.set_whole(true);
  session.send(heroes);
}
