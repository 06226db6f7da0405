#pragma once

#include <sstream>

#include "game/core/Table.h"

// What gems and talismans add to
namespace GemProperty {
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

// What a gem gives its wearer: its own values and those of its level together.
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

// Both together as messages write them, the main property first: "1,40;8,2;" Shares become percentages.
inline std::string effectOf(const GemProperties& own, const GemProperties& grown) {
  constexpr std::pair<int, int GemProperties::*> AMOUNTS[] = {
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
  constexpr std::pair<int, double GemProperties::*> SHARES[] = {
      {GemProperty::Crit, &GemProperties::critValue}, {GemProperty::NoCrit, &GemProperties::noCritValue}};
  std::ostringstream text;
  for (const auto& [property, value] : AMOUNTS)
    if (const int sum = own.*value + grown.*value; sum > 0) text << property << ',' << sum << ';';
  for (const auto& [property, value] : SHARES)
    if (const double sum = own.*value + grown.*value; sum > 0) text << property << ',' << sum * 100 << ';';
  return text.str();
}
