/*
 * Fills the tip with the adviser's two bonuses and a row for each of his skills, up to five. The
 * constructor writes the texts, hides the rows left over and marks the rounds already cast. While
 * the tip is open, it listens to the fight and marks later casts too.
 */
#include "game/battle/AnmyadviserMCTip.h"

#include "game/battle/BattleController.h"
#include "game/ui/DisplayImageLoader.h"

namespace {

constexpr int ROUNDS = 5;

// 125 gives "+12.5%", and 120 gives "+12%" without a decimal.
std::string percentOf(int tenths) {
  const std::string rest = tenths % 10 ? "." + std::to_string(tenths % 10) : "";
  return "+" + std::to_string(tenths / 10) + rest + "%";
}

}  // namespace

AnmyadviserMCTip::AnmyadviserMCTip(const BattleAttributeManager& fight,
                                   const BattleMainArmyadviserMCVo& adviser, const std::set<int>& castRounds)
    : View(UI_NAME) {
  lb_txtName.text(titleOf(adviser));
  const ArmyAdviserLevelInfo level = adviser.lvInfo ? *adviser.lvInfo : ArmyAdviserLevelInfo();
  lb_txt2.text("+" + std::to_string(level.heroic));
  lb_txt4.text(percentOf(level.heroic));
  lb_txt6.text("+" + std::to_string(level.tenacity));
  lb_txt8.text(percentOf(level.tenacity));

  const int skills = std::min(ROUNDS, static_cast<int>(adviser.skills.size()));
  // The tip ends just below the icon of the last row in use; without skills it keeps its default
  // height.
  if (skills > 0) height_ = part(skills, Icon).bounds().bottom() + EDGE;
  for (int round = 1; round <= ROUNDS; ++round) {
    if (round <= skills) showSkill(round, *adviser.skills[static_cast<size_t>(round) - 1]);
    for (const Column column : {Heading, Name, Icon, Description, Used})
      part(round, column).visible(round <= skills && (column != Used || castRounds.contains(round)));
  }
  // Camp and number of skills are copied, so the listener does not need the adviser later. A cast
  // in a round without a row is passed over.
  fight.on<CommanderTipChange>(*this, [this, camp = adviser.camp, skills](const CommanderTipChange& cast) {
    if (cast.camp == camp && cast.round <= skills) part(cast.round, Used).visible(true);
  });
}

Node& AnmyadviserMCTip::part(int round, Column column) {
  const char* kind = column == Icon ? "img_regandaojuk" : "lb_txt";
  // The layout's names are built from round and column: the icon of round 2 is
  // "img_regandaojuk23", its name "lb_txt22". The numbers of Column must therefore match the
  // layout.
  return element<Node>((kind + std::to_string(round) + std::to_string(column)).c_str());
}

void AnmyadviserMCTip::showSkill(int round, const ArmyAdviserSkillInfo& skill) {
  auto label = [&](Column column) -> Label& { return dynamic_cast<Label&>(part(round, column)); };
  label(Name).text(skill.skillName);
  label(Description).text(skill.skillDes);
  label(Description).wrap();

  constexpr float RIM = 3;
  const Rect frame = part(round, Icon).bounds();
  add<DisplayImageLoader>(skill.skillIcon, Size{frame.width - 2 * RIM, frame.height - 2 * RIM})
      .position(frame.x + RIM, frame.y + RIM);
}

std::string titleOf(const BattleMainArmyadviserMCVo& adviser) {
  return adviser.lvInfo ? adviser.lvInfo->name + "  " + adviser.lvInfo->star : "";
}
