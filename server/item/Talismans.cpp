/*
 * Works out what the gems in a talisman are worth, both for a hero's values and for what the
 * client is told. The same gems are summed up twice: by their own properties, and by their
 * colours, which are held against SET to find the set bonuses. bonusOfTalisman adds both sums into
 * one HeroValues. stateOf instead writes them out for the client, and talismanTold packs that
 * state into a message. Nothing is remembered between calls, so the gems are gone through anew
 * each time.
 */
#include <array>

#include "game/item/GemstoneInfo.h"
#include "game/item/TalismanInfo.h"
#include "proto/Gems.h"
#include "proto/Items.h"
#include "proto/item.pb.h"
#include "server/Welcome.h"
#include "server/hero/Heroes.h"
#include "server/item/Gems.h"
#include "server/item/Items.h"

namespace {

// What a talisman gives when the gems of these colours are in it.
struct SetBonus {
  int property, value;  // for each grade of the talisman
  std::array<int, 3> purpleOrangeBlue;
};
// The colours wanted are minimums, and the rows add up. Counts of 2, 2 and 2 meet all five rows:
// at grade 3 that makes 30 * 3 + 80 * 3 = 330 attack, 90 defence, 90 magic and 750 troops.
constexpr SetBonus SET[] = {{GemProperty::Attack, 30, {1, 0, 0}},
                            {GemProperty::Defence, 30, {0, 1, 0}},
                            {GemProperty::Magic, 30, {0, 0, 1}},
                            {GemProperty::Troops, 250, {1, 1, 1}},
                            {GemProperty::Attack, 80, {2, 2, 2}}};

std::array<int, 3> colours(const Player& player, const Item& talisman) {
  std::array<int, 3> counts{};
  for (const Item* gem : gemsIn(player, talisman.id)) {
    const GemstoneInfo* info = table<GemstoneInfo>().find(gem->row);
    // One gem can count for several colours: "110" adds one to purple and one to orange. A gem
    // without a row in the table adds nothing, and a shorter text leaves the remaining colours as
    // they are.
    for (size_t i = 0; info && i < counts.size() && i < info->color.size(); ++i)
      counts[i] += info->color[i] - '0';
  }
  return counts;
}

bool isActive(const SetBonus& bonus, const std::array<int, 3>& counts) {
  for (size_t i = 0; i < counts.size(); ++i)
    if (counts[i] < bonus.purpleOrangeBlue[i]) return false;
  return true;
}

int gradeOf(const Item& talisman) {
  const TalismanInfo* info = table<TalismanInfo>().find(talisman.row);
  // A grade of 0 turns the set bonuses into 0 as well, since their values are multiplied by it.
  return info ? info->quality : 0;
}

// What its gems give together, and the fully trained ones more.
GemProperties gemsOf(const Player& player, const Item& talisman) {
  GemProperties sum;
  for (const Item* gem : gemsIn(player, talisman.id)) {
    sum += propertiesOf(*gem);
    if (gem->level >= FULL_GEM_LEVEL) sum.attack += table<GemstoneInfo>().find(gem->row)->addition;
  }
  return sum;
}

void add(HeroValues& bonus, int property, int value) {
  if (property == GemProperty::Attack) bonus.attack += value;
  if (property == GemProperty::Defence) bonus.defence += value;
  if (property == GemProperty::Magic) bonus.magic += value;
  if (property == GemProperty::Troops) bonus.troops += value;
}

}  // namespace

HeroValues bonusOfTalisman(const Player& player, const Item& item) {
  const GemProperties gems = gemsOf(player, item);
  HeroValues bonus{.force = gems.force,
                   .command = gems.command,
                   .intelligence = gems.intelligence,
                   .attack = gems.attack,
                   .defence = gems.defence,
                   .magic = gems.magic,
                   .troops = gems.hp,
                   .initiative = gems.firstValue,
                   .heroic = gems.heroic,
                   .tenacity = gems.tenacity,
                   .crit = gems.critValue,
                   .noCrit = gems.noCritValue};
  const auto counts = colours(player, item);
  for (const SetBonus& each : SET)
    if (isActive(each, counts)) add(bonus, each.property, each.value * gradeOf(item));
  return bonus;
}

TalismanState stateOf(const Player& player, const Item& talisman) {
  const int grade = gradeOf(talisman);
  const auto counts = colours(player, talisman);
  TalismanState state{.gemEffect = effectOf(gemsOf(player, talisman)),
                      .materials = materialsOfTalisman(grade),
                      .colors = counts[0] * 100 + counts[1] * 10 + counts[2]};
  // Every row is written, active or not, as property, value, 0 or 1, and the wanted colours as one
  // number. At grade 2 with an orange gem the Defence row has 60, 1 and 10: {0, 1, 0} gives 0 *
  // 100 + 1 * 10 + 0, without leading zeros.
  for (const SetBonus& bonus : SET) {
    const auto [purple, orange, blue] = bonus.purpleOrangeBlue;
    for (const int number : {bonus.property, bonus.value * grade, int(isActive(bonus, counts))})
      state.effect += std::to_string(number) + ",";
    state.effect += std::to_string(purple * 100 + orange * 10 + blue) + ";";
  }
  for (const Item* gem : gemsIn(player, talisman.id)) {
    ++state.gems;
    // The talisman's own materials are in there already; those of its gems come on top.
    state.materials.fragments += materialsOf(*gem).fragments;
    state.materials.essence += materialsOf(*gem).essence;
  }
  return state;
}

msg::ProtectItemDescResMsg talismanTold(const Player& owner, const Item& item) {
  msg::ProtectItemDescResMsg told;
  told.set_signalid(item.id);
  describe(stateOf(owner, item), told);
  return told;
}

void tellTalismans(Session& session) {
  msg::ProtectItemDescListResMsg talismans;
  for (const Item& item : session.player.items)
    if (item.type == ItemType::Talisman)
      *talismans.add_protectitemdesc() = talismanTold(session.player, item);
  session.send(talismans);
}
