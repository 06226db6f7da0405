/*
 * Holds the bonuses of gems and talismans as named fields, adds them up, raises them by level and
 * writes them as text. Two tables link property numbers to fields, one for whole amounts and one
 * for shares, and the functions below work through these tables instead of naming fields. A gem's
 * own values go through raised first and then through effectOf, which turns shares into
 * percentages only while writing.
 */
#pragma once

#include <sstream>

#include "game/core/Table.h"

// What gems and talismans add to
namespace GemProperty {
// The numbers stand in the written text, and getGemstonePropertyName uses them as an index, so
// they can't be reordered freely. From Hit on, valueOf shows a value as a percentage.
enum {
  Attack = 1,
  Defence = 2,
  Magic = 3,
  Troops = 4,
  FirstStrike = 5,
  Tenacity = 6,
  Heroic = 7,
  Force = 8,
  Intelligence = 9,
  Command = 10,
  Hit = 11,
  Dodge = 12,
  PreEmption = 13,
  Block = 14,
  Crit = 15,
  NoCrit = 16,
};
}

// What a gem gives its wearer, or what a level adds to that.
struct GemProperties : Row {
  int attack = column("attack");
  int defence = column("defence");
  int magic = column("magic");
  int hp = column("hp");
  int firstValue = column("firstValue");  // initiative
  int heroic = column("heroic");
  int tenacity = column("tenacity");
  int force = column("force");
  int intelligence = column("intelligence");
  int command = column("command");
  double critValue = column("critValue");  // a share: 0.01 is one percent
  double noCritValue = column("nocritValue");
};

// A field that is missing here and in GEM_SHARES would be neither added, raised nor written. The
// order is also that of the written text, so Heroic comes before Tenacity although its number is
// higher.
inline constexpr std::pair<int, int GemProperties::*> GEM_AMOUNTS[] = {
    {GemProperty::Attack, &GemProperties::attack},
    {GemProperty::Defence, &GemProperties::defence},
    {GemProperty::Magic, &GemProperties::magic},
    {GemProperty::Troops, &GemProperties::hp},
    {GemProperty::FirstStrike, &GemProperties::firstValue},
    {GemProperty::Heroic, &GemProperties::heroic},
    {GemProperty::Tenacity, &GemProperties::tenacity},
    {GemProperty::Force, &GemProperties::force},
    {GemProperty::Intelligence, &GemProperties::intelligence},
    {GemProperty::Command, &GemProperties::command}};
inline constexpr std::pair<int, double GemProperties::*> GEM_SHARES[] = {
    {GemProperty::Crit, &GemProperties::critValue}, {GemProperty::NoCrit, &GemProperties::noCritValue}};

inline GemProperties& operator+=(GemProperties& sum, const GemProperties& more) {
  for (const auto& [property, value] : GEM_AMOUNTS) sum.*value += more.*value;
  for (const auto& [property, value] : GEM_SHARES) sum.*value += more.*value;
  return sum;
}

// A level raises only what the gem gives by itself.
inline GemProperties raised(GemProperties gem, const GemProperties& growth) {
  // With attack 40 and defence 0, a growth of 8 and 5 gives attack 48, while defence stays 0.
  for (const auto& [property, value] : GEM_AMOUNTS)
    if (gem.*value) gem.*value += growth.*value;
  for (const auto& [property, value] : GEM_SHARES)
    if (gem.*value > 0) gem.*value += growth.*value;
  return gem;
}

// As messages write them: "1,40;8,2;" Shares become percentages. A gem's main property comes first, that of
// the hole which it fits.
inline std::string effectOf(const GemProperties& gem, int hole = 0) {
  // Indexed by hole, and not in the order of the enum: hole 6 is Heroic (7), hole 7 is Tenacity
  // (6), hole 8 is Crit (15). Entry 0 equals no property, so without a valid hole nothing is moved
  // to the front.
  constexpr int OF_HOLES[] = {0,
                              GemProperty::Attack,
                              GemProperty::Defence,
                              GemProperty::Magic,
                              GemProperty::Troops,
                              GemProperty::FirstStrike,
                              GemProperty::Heroic,
                              GemProperty::Tenacity,
                              GemProperty::Crit};
  const int first = hole > 0 && hole < std::ssize(OF_HOLES) ? OF_HOLES[hole] : 0;
  std::ostringstream main, others;
  // Zero and negative values are left out of the text.
  const auto write = [&](int property, auto value) {
    if (value > 0) (property == first ? main : others) << property << ',' << value << ';';
  };
  for (const auto& [property, value] : GEM_AMOUNTS) write(property, gem.*value);
  // A gem for hole 8 with attack 40 and critValue 0.01 becomes "15,1;1,40;", the share first
  // although the amounts were written before it.
  for (const auto& [property, value] : GEM_SHARES) write(property, gem.*value * 100);
  return main.str() + others.str();
}
