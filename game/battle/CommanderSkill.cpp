/*
 * Plays an adviser's cast as one sequence. The two tables give the skill and its animation row;
 * the banner with the skill's name comes first, then up to two kinds of clip, and the hit is
 * reported through lands at its frame. aimOf() settles the centre and the seats, lay() spreads a
 * clip over them, and show() starts what lay() returns. The waits before the second clip and the
 * hit, like the banner's, go through the field, so all keep its time.
 */
#include "game/battle/CommanderSkill.h"

#include "game/adviser/ArmyAdviserModel.h"
#include "game/adviser/ArmyAdviserSkillEffectInfo.h"
#include "game/battle/BattlePosition.h"
#include "game/battle/SkillEffect.h"
#include "game/battle/SkillScope.h"
#include "game/battle/SkillShape.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Effects.h"
#include "game/ui/Placing.h"

namespace {

enum { OnOwnSeats = 1, InTheCentre = 4 };  // ArmyAdviserSkillEffectInfo::…Type

constexpr auto INK = "SKTJSShuiMoDi", GLOW = "SKTJSShuiMoDiFaGuang";

const ArmyAdviserSkillEffectInfo* effectOf(const CommanderVo& cast) {
  const ArmyAdviserSkillInfo* skill = table<ArmyAdviserSkillInfo>().find(cast.skillId);
  return skill ? table<ArmyAdviserSkillEffectInfo>().find(skill->skillEffectId) : nullptr;
}

// Of any other type it is none.
std::string secondOf(const ArmyAdviserSkillEffectInfo& row) {
  const bool isKnown = row.effectTwoType == OnOwnSeats || row.effectTwoType == InTheCentre;
  return isKnown ? row.effectTwoName : "";
}

// Ink comes in from the caster's edge, then his skill's name is stamped on it, sign by sign.
Sequence showBanner(BattleSceneView& field, int camp, std::vector<std::string> signs) {
  // A cast that comes when the clock stands below 500 waits the full 500 ms, so at 200 it begins
  // at about 700. Later casts go straight on.
  constexpr milliseconds OPENING = 500ms;  // in which the field is seen first
  constexpr milliseconds SLIDE = 300ms, STAMP = 130ms, BETWEEN = 110ms, READING = 600ms, FADE = 200ms;
  constexpr float FROM_AFAR = 590, STEP = 90;
  Clock& clock = field.clock();
  if (clock.now() < OPENING.count()) co_await pause(clock, OPENING);
  const Point rest = CENTRE_COORD[camp - 1];
  const float side = camp == 1 ? 1 : -1;

  Node& banner = field.commanderLayer.add();
  banner.position(rest.x + side * FROM_AFAR, rest.y);
  addEffect(banner, battleMovie(INK), clock, {}).scaleX(side);
  Clip& glow = addEffect(banner, battleMovie(GLOW), clock, {});
  glow.scaleX(side);
  playOnce(glow);
  co_await over(tween(clock, banner, SLIDE, Ease::Out).x(rest.x));
  // The row of signs is centred on the banner. Four of them stand at -135, -45, 45 and 135, a
  // single one at 0.
  float x = -STEP * static_cast<float>(signs.size() - 1) / 2;
  for (const std::string& sign : signs) {
    Node& stamp = banner.add<DisplayImageLoader>(sign);
    centerAt(stamp, {std::exchange(x, x + STEP), 0});
    stamp.scale(2);
    tween(clock, stamp, STAMP).scale(1);
    co_await pause(clock, BETWEEN);
  }
  co_await pause(clock, READING);
  // Nobody waits for this fade: the sequence ends here and the skill's clips start while the
  // banner still goes. So its removal hangs on the tween.
  tween(clock, banner, FADE).alpha(0).then([&banner] { banner.remove(); });
}

// Where a cast works: on a whole side, or on those whom its results name.
struct Aim {
  // The middle of the side, unless the results name seats; then the first of these.
  Point centre;
  std::vector<BattleSeat> seats;
};

Aim aimOf(const CommanderVo& cast, const ArmyAdviserSkillInfo& skill, const BattleAttributeManager& heroes) {
  const int camp = skill.effectObject == SkillSide::Own ? cast.camp : 3 - cast.camp;
  Aim aim{CENTRE_COORD[camp - 1], {}};
  if (skill.effectScope == SkillScope::All) {
    aim.seats = heroes.living(camp);
  } else {
    for (const auto* results : {&cast.skillRes, &cast.skillsEx})
      for (const BattleSkillVo& result : *results) aim.seats.push_back(result.at);
    if (!aim.seats.empty()) aim.centre = battlePosition(aim.seats.front().camp, aim.seats.front().seat);
  }
  return aim;
}

// One clip in the centre, or the same on each seat.
std::vector<EffectClip> lay(EffectClip clip, int type, Point centre, const std::vector<BattleSeat>& seats) {
  if (clip.name.empty()) return {};
  // In the centre the clip lies above the figures and is not mirrored, whatever its row says.
  if (type == InTheCentre) {
    clip.middle = clip.middle + centre;
    clip.isMirrored = false;
    clip.isAbove = true;
    return {clip};
  }
  // With no seats this gives no clips, and show() then returns none.
  std::vector<EffectClip> clips(seats.size(), clip);
  for (size_t i = 0; i < seats.size(); ++i)
    clips[i].middle = clip.middle + battlePosition(seats[i].camp, seats[i].seat);
  return clips;
}

}  // namespace

// The cast is taken by value because the sequence is suspended and must still own it when it goes
// on.
Sequence playCommanderSkill(BattleSceneView& field, CommanderVo cast, std::function<void()> lands) {
  const ArmyAdviserSkillInfo* skill = table<ArmyAdviserSkillInfo>().find(cast.skillId);
  const ArmyAdviserSkillEffectInfo* row = effectOf(cast);
  // A row is found only through its skill, so past this line skill is not null either.
  if (!row) co_return;
  co_await showBanner(field, cast.camp, getSkillName(row->id));

  const Aim aim = aimOf(cast, *skill, field.heroes());
  // The flag picks the second pair of offsets for both clips, but only the first clip is mirrored
  // by it.
  const bool isEnemys = cast.camp == 2 && row->effectOneDir == 1;
  EffectClip one{row->effectOneName, row->imgSizeOne, row->positionOne, isEnemys, {}};
  one.isMirrored = isEnemys;
  one.isAbove = row->effectOneLayer == 1;
  EffectClip two{secondOf(*row), row->imgSizeTwo, row->positionTwo, isEnemys, {}};
  two.isAbove = row->effectTwoLayer == 1;

  field.sound(skill->skillSound);
  Ref<Clip> lasting = show(field, field.commanderLayer, lay(one, row->effectOneType, aim.centre, aim.seats));
  if (!two.name.empty()) {
    if (lasting) co_await frames(field, row->effectFrame);
    // Laid by seat, the second clip goes on the caster's own living heroes, even when the cast
    // aims at the other camp.
    const Ref<Clip> second = show(field, field.commanderLayer,
                                  lay(two, row->effectTwoType, aim.centre, field.heroes().living(cast.camp)));
    if (!lasting) lasting = second;
  }
  if (row->attackedFrame > 0) {
    // Counted from the start of the second clip if there is one. With effectFrame 10 and
    // attackedFrame 5, and both clips shown, lands comes 15 frames after the first.
    co_await frames(field, row->attackedFrame);
    lands();
  }
  if (lasting) co_await gone(*lasting);
}

// A row may lack a name, and a second clip of another type has none, so empty strings can be among
// these.
std::vector<std::string> clipsOf(const CommanderVo& cast) {
  const ArmyAdviserSkillEffectInfo* row = effectOf(cast);
  if (!row) return {};
  return {INK, GLOW, row->effectOneName, secondOf(*row)};
}
