/*
 * Works out the values of the heroes anew whenever they are sent; no result is stored here.
 * bonusOf() adds up what the player has, such as war souls and stars, and what belongs to the
 * single hero, such as training and worn items. valuesOf() puts that on top of the hero's base row
 * and the growth by the player's level. After a change to any of these, tellHeroes() has to run
 * for the player to see it.
 */
#include "server/Heroes.h"

#include "game/hero/HeroInfo.h"
#include "game/item/ArmorInfo.h"
#include "game/item/WeaponInfo.h"
#include "server/Welcome.h"

namespace {

// What a point of force, command or intelligence adds at each level to attack, defence and magic.
constexpr double GROWTH = 0.05;

void add(Bonus& bonus, const Player& player, const Item& item) {
  if (item.type == ItemType::MagicWeapon) bonus += bonusOfMagicWeapon(item);
  if (item.type == ItemType::Talisman) bonus += bonusOfTalisman(player, item);
  const WeaponInfo* weapon = item.type == ItemType::Weapon ? table<WeaponInfo>().find(item.row) : nullptr;
  const ArmorInfo* armor = item.type == ItemType::Armor ? table<ArmorInfo>().find(item.row) : nullptr;
  if (weapon) bonus.attack += weapon->attack;
  if (armor) bonus.defence += armor->defense;
  // Weapon and armour rows share this base. The cast gives both branches one type, and for other
  // items the pointer is null.
  if (const BaseEquipInfo* equip = weapon ? static_cast<const BaseEquipInfo*>(weapon) : armor) {
    bonus.magic += equip->magic;
    bonus.troops += equip->hp;
  }
}

Bonus bonusOf(const Player& player, const Hero& hero) {
  const auto soul = [&](int id) { return static_cast<int>(warSoul(player, id)); };
  Bonus bonus{soul(WarSoul::Attack), soul(WarSoul::Defence), soul(WarSoul::Magic), soul(WarSoul::Troops)};
  bonus += bonusOfStars(player);
  bonus += bonusOfTraining(hero);
  bonus += bonusOfLines(player, hero.id);
  for (const Item& item : player.items)
    if (item.container == hero.id) add(bonus, player, item);
  return bonus;
}

}  // namespace

msg::HeroInfoResMsg valuesOf(const Player& player, const Hero& hero) {
  static const HeroInfo nobody;
  // The player's own figure is kept under ROLE_HERO, but its row is that of the hero in roleHero.
  // The id sent below stays ROLE_HERO.
  const HeroInfo* known = table<HeroInfo>().find(hero.id == ROLE_HERO ? player.roleHero : hero.id);
  const HeroInfo& row = known ? *known : nobody;
  const Bonus bonus = bonusOf(player, hero);
  // The fraction is dropped: a talent of 83 at level 30 gives 83 * 30 * 0.05 = 124.5, so 124.
  auto grown = [&](int talent) { return static_cast<int>(talent * player.level * GROWTH); };

  msg::HeroInfoResMsg values;
  values.set_id(hero.id);
  values.set_strength(row.initForce);
  values.set_command(row.initCommand);
  values.set_intelligence(row.initIntelligence);
  values.set_attack(row.initAttack + grown(row.initForce) + bonus.attack);
  values.set_defense(row.initDefence + grown(row.initCommand) + bonus.defence);
  values.set_mp(row.initMagic + grown(row.initIntelligence) + bonus.magic);
  values.set_hp(row.initHp + row.growthHp * player.level + bonus.troops);
  // Reads back the four values set above, so it must come after them. Attack 100, defence 80,
  // magic 60 and 1000 troops make 100 + 80 + 60 + 250 = 490.
  values.set_combatpower(values.attack() + values.defense() + values.mp() + values.hp() / 4);
  values.set_firstvalue(player.level);
  values.set_sentevalue(0.05);
  values.set_evade(0.03);
  values.set_hit(1);
  values.set_parryvalue(0.05);
  values.set_crit(0.05 + warSoul(player, WarSoul::Crit));
  values.set_damagedec(0);
  values.set_nocrit(warSoul(player, WarSoul::NoCrit));
  values.set_heroic(static_cast<int>(warSoul(player, WarSoul::Heroic)));
  values.set_tenacity(static_cast<int>(warSoul(player, WarSoul::Tenacity)));
  values.set_train("[" + std::to_string(hero.training) + "," + std::to_string(hero.star) + "]");
  return values;
}

void tellHeroes(Session& session) {
  msg::HeroListResMsg heroes;
  for (const Hero& hero : session.player.heroes) *heroes.add_hero() = valuesOf(session.player, hero);
  session.send(heroes);
}
