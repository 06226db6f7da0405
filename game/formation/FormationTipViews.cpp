/*
 * Lays out the tips that pop up for a hero or enemy in a line-up, for a formation and for a lead
 * skill. A tip is complete once its constructor has run: it looks its subject up, then puts labels
 * and pictures at fixed places or down a running height. The helpers above the constructors place
 * a label and turn numbers into short text. Where a table or model does not know the id, the tip
 * stays empty or shows its captions alone.
 */
#include "game/formation/FormationTipViews.h"

#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/formation/FormationTypeInfo.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/HeroModel.h"
#include "game/hero/SkillInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/NameColor.h"
#include "game/ui/Parts.h"

namespace {

constexpr Color YELLOW = 0xFFFF00, GREEN = 0x69C92A, PALE = 0xD9FEF6;

// Gives the label back so that the caller can colour it, fill it or measure its height for the
// next row. A wrapAt of 0 leaves the text on one line at its natural width.
Label& write(Node& tip, Point at, const std::string& text, const TextStyle& style, float wrapAt = 0) {
  Label& label = tip.add<Label>(text, style);
  label.position(at.x, at.y);
  if (wrapAt > 0) {
    label.wrap();
    label.width(wrapAt);
  }
  return label;
}

// As short as it can be written: 0.07 × 100 is 7.
double plain(double number) {
  constexpr double TEN_DIGITS = 1e10;
  return std::round(number * TEN_DIGITS) / TEN_DIGITS;
}

// The percentage without its sign: 0.125 becomes 12.5. The caller adds "%".
std::string rate(double fraction) { return LangValue("", plain(fraction * 100)).text; }

}  // namespace

FormationTip::FormationTip(const FormationTipsVo& unit) {
  constexpr float TEXT = 14;
  Label& name = write(*this, {10, 10}, unit.name, {.size = 20, .bold = true});
  colorName(name, getHeroColor(unit.quality));
  // The stars start 6 behind the end of the name, so the name has to be written before them. The
  // second star stands 6 + 18 = 24 behind it.
  for (int star = 0; star < unit.star; ++star) {
    Node& picture = adopt(makePicture("img_xx", "UIResCommonMobile"));
    picture.size(18, 18);
    picture.position(name.x() + name.width() + 6 + 18 * static_cast<float>(star), 13);
  }

  const struct {
    std::string caption, text;
    Color color;
  } rows[] = {{lang("dengji"), std::to_string(unit.level) + lang("instance_enemyInfo5"), WHITE},
              {lang("bingli"), std::to_string(unit.bingLi), WHITE},
              {lang("gongji"), unit.gongjiDes, WHITE},
              {lang("zhanji"), unit.zhanJi + "  " + unit.rage, GREEN}};
  // Rows have no fixed height: a text that wraps pushes down whatever follows, the skill's
  // description included.
  float y = 40;
  for (const auto& [caption, text, color] : rows) {
    write(*this, {10, y}, caption + "：", {.size = TEXT, .color = YELLOW});
    // A row that starts above 80 stands beside the head, so its text wraps at 150 and ends at 54 +
    // 150 = 204, short of the frame at 224. Lower rows may run on to 284. With texts 17 high the
    // rows start at 40, 60, 80 and 100, and only the first two are narrow.
    const bool besideHead = y < 80;
    y += write(*this, {54, y}, text, {.size = TEXT, .color = color}, besideHead ? 150 : 230).height() + 3;
  }
  write(*this, {23, y}, unit.zhanJiDes, {.size = TEXT}, 258);

  Node& frame = adopt(makePicture("img_regandaojuk53", "UIResCommon"));
  frame.position(224, 10);
  add<DisplayImageLoader>(unit.headImageRes, Size{55, 55}).position(227, 13);
}

FormationTip::FormationTip(const std::string& text) {
  if (!text.empty()) line(text, {.size = 16, .color = 0x9999FF});
}

// A hero whom the model does not know gets the captions without values.
FormationAttributeTip::FormationAttributeTip(int heroId) {
  const HeroVo* known = model<HeroModel>().getHeroVo(heroId);
  // An empty hero stands in for an unknown one so that the rows can be built all the same. His
  // zeros never show, since the loop below checks known.
  const HeroVo hero = known ? *known : HeroVo{};
  const int strength = hero.strength + hero.strengthAdd, command = hero.command + hero.commandAdd,
            intelligence = hero.intelligence + hero.intelligenceAdd;
  // A strength of 81 is told as shares of 60.75 and 20.25; plain removes what binary fractions
  // would add to the digits.
  auto share = [](int value, double part) { return plain(value * part); };
  auto comment = [&](const char* id, double num, double num1 = 0) {
    return lang(id, {{"num", num}, {"num1", num1}});
  };
  // A negative number brings its own minus, so only the others get a sign: 0.07 becomes "+7%", 0
  // becomes "+0%".
  auto more = [](double fraction) { return (fraction < 0 ? "" : "+") + rate(fraction) + "%"; };

  constexpr Color CAPTION = 0xFFFF33, BONUS = 0x66FF33;
  // The level is that of the player, not of the hero. An empty comment leaves the third column
  // blank. Heroic is divided by 40. and not by 40 to keep the fraction: 50 gives 1.25.
  const struct {
    const char* caption;
    std::string value;
    Color color;
    std::string comment;
  } rows[] = {
      {"dengji", std::to_string(user().level), WHITE, ""},
      {"wuli", std::to_string(strength), WHITE,
       comment("formationTipWuli", share(strength, 0.75), share(strength, 0.25))},
      {"tongshuai", std::to_string(command), WHITE,
       comment("formationTipTongShuai", share(command, 0.5), share(command, 0.5))},
      {"zhili", std::to_string(intelligence), WHITE,
       comment("formationTipZhili", share(intelligence, 0.75), share(intelligence, 0.25))},
      {"gongji", std::to_string(hero.attack), WHITE, ""},
      {"fangyu", std::to_string(hero.defense), WHITE, ""},
      {"fali", std::to_string(hero.mp), WHITE, ""},
      {"bingli", std::to_string(hero.hp), WHITE, ""},
      {"mingzhong", more(hero.hit), BONUS, ""},
      {"shanbi", more(hero.evade), BONUS, ""},
      {"baoji", more(hero.crit), BONUS, ""},
      {"didang", more(hero.parryValue), BONUS, ""},
      {"xianzhi", more(hero.senteValue), BONUS, ""},
      {"mianshang", more(hero.damageDec), BONUS, ""},
      {"yingyong", std::to_string(hero.heroic), BONUS,
       comment("formationTipYingYong", plain(hero.heroic / 40.))},
      {"renxing", std::to_string(hero.tenacity), BONUS, comment("formationTipRenXIng", hero.tenacity)},
  };
  // The rows keep a fixed pitch of 22, since nothing here wraps: the sixteenth and last starts at
  // 10 + 15 × 22 = 340.
  float y = 10;
  for (const auto& [caption, value, color, comment] : rows) {
    write(*this, {15, y}, lang(caption), {.size = 16, .color = CAPTION, .bold = true});
    if (known) {
      write(*this, {70, y}, value, {.size = 16, .color = color, .bold = true});
      // The comment goes in by markup and not as plain text, so the label is made empty first.
      write(*this, {130, y + 1}, "", {.size = 14, .color = BONUS, .bold = true}).markup(comment);
    }
    y += 22;
  }
}

ZhenFaTip::ZhenFaTip(int formation) {
  const FormationTypeInfo* info = table<FormationTypeInfo>().find(formation);
  if (!info) return;
  line(info->name, {.color = PALE, .bold = true});
  line(info->desc, {.color = PALE}, 339);
}

SkillTip::SkillTip(int skillId) {
  const SkillInfo* skill = table<SkillInfo>().find(skillId);
  if (!skill) return;
  write(*this, {10, 12}, skill->skillName, {.size = 20, .color = PALE, .bold = true});
  // Only a skill with a lead entry has an icon; name and description need no more than its row in
  // the skill table.
  if (const HeroAllSkillInfo* lead = getHeroSkillInfo(skillId))
    add<DisplayImageLoader>(lead->openIcon, Size{40, 40}).position(150, 7);
  write(*this, {10, 54}, skill->skillDes, {.size = 14, .color = 0xD8C89A}, 183);
}
