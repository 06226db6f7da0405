/*
 * Lays out the tip of a hero once, in its constructor: name and level on top, then two columns of
 * captions with their values. Nothing of the hero is kept afterwards, so a changed hero needs a
 * new tip.
 */
#include "game/social/RoleTips.h"

#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/social/RoleInfoModel.h"
#include "game/ui/NameColor.h"

namespace {

// 0.29 × 100 is a little less than 29.
std::string percent(double fraction) {
  // The cast cuts off the fraction, so 0.29 would read 28 without this. It is too small to round
  // up: 0.296 still reads 29.
  constexpr double ROUNDING = 1e-6;
  return std::to_string(static_cast<int>(fraction * 100 + ROUNDING));
}

}  // namespace

RoleTips::RoleTips(const RoleHeroVo& shown, int level) {
  constexpr float LEFT = 12, COLUMN = 124, VALUE = 52, TOP = 42, ROW = 21;
  constexpr Color CAPTION = 0xFFFF33;
  const auto write = [this](Point at, const std::string& text, const TextStyle& style) -> Label& {
    Label& label = add<Label>(text, style);
    label.position(at.x, at.y);
    return label;
  };

  const HeroVo& hero = shown.hero;
  const HeroInfo* info = hero.baseHeroInfo();
  Label& name = write({LEFT, 9}, shown.roleName, {.size = 20, .bold = true});
  // A hero who isn't in the table gets the colour of quality 1.
  colorName(name, getHeroColor(info ? info->quality : 1));
  // Placed by the bounds of the name, which must have its text by then, so the level follows a
  // name of any length.
  write({name.bounds().right() + 10, 13}, std::to_string(level) + lang("label_level_end"), {.size = 14});

  const std::pair<const char*, std::string> rows[] = {
      {"role_power", std::to_string(hero.combatPower)},
      {"wuli", std::to_string(hero.strength + hero.strengthAdd)},
      {"tongshuai", std::to_string(hero.command + hero.commandAdd)},
      {"zhili", std::to_string(hero.intelligence + hero.intelligenceAdd)},
      {"bingli", std::to_string(hero.hp)},
      {"gongji", std::to_string(hero.attack)},
      {"fangyu", std::to_string(hero.defense)},
      {"fali", std::to_string(hero.mp)},
      {"mingzhong", percent(hero.hit)},
      {"shanbi", percent(hero.evade)},
      {"baoji", percent(hero.crit)},
      {"role_noCrit", percent(hero.noCrit)},
      {"didang", percent(hero.parryValue)},
      {"xianzhi", percent(hero.senteValue)},
      {"mianshang", percent(hero.damageDec)},
      {"role_first", std::to_string(hero.firstValue)}};
  constexpr int IN_COLUMN = 8;
  for (int i = 0; const auto& [caption, value] : rows) {
    const Point at{LEFT + COLUMN * static_cast<float>(i / IN_COLUMN),
                   TOP + ROW * static_cast<float>(i % IN_COLUMN)};
    write(at, lang(caption), {.size = 14, .color = CAPTION});
    write(at + Point{VALUE, 0}, value, {.size = 14});
    ++i;
  }
}
