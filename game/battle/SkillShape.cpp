#include "game/battle/SkillShape.h"

#include <cmath>

#include "game/battle/BattlePosition.h"
#include "game/battle/SkillScope.h"

namespace {

constexpr int IN_A_ROW = 4;
constexpr int ENEMY = 2;

// EffectInfo::…Type and …Dir
enum { OnEachSeat = 1, OnTheRow = 2, OnTheTarget = 3, InTheCentre = 4, OnlyOnTheTarget = 5 };
enum { OneForBoth = 0, OneForEach = 1, Mirrored = 2 };

// Who must be on a seat for a clip to lie there: nobody, somebody who may have fallen, somebody who stands.
// Whoever helps his own side reaches nobody who has fallen with a square.
enum Finds { All, Fighters, Living, AllOrOwnLiving };

enum Anchor { Each, Target, Front, RowBegin, RowEnd, Centre, Actor };

// Whose camp says whether a clip is the enemy's, and so has the second place or is turned around.
enum Side { OfActor, OfTarget, OfNobody };

struct Place {
  Anchor at;
  float lift = 0;  // of its middle, from the ground
  float drop = 0;  // of a clip that looks the other way for the enemy
  Side side = OfActor;
};

struct Shape {
  int scope;
  Finds finds;
  bool isSeeThrough;      // as much as the row says
  Place area, otherArea;  // on each seat, and for any other type
  Place hit, otherHit;
  int framesToSpare;
  int ownType = -1;  // of area, that no other shape knows
  Place ownArea = {Each};
};

constexpr Place ON_EACH{Each, -50}, ON_TARGET{Target, -50}, STRIKING{Each, -40};
constexpr Place TURNING{Each, -50, 80}, TURNING_ONE{Target, -50, 80};
constexpr Place TURNING_STRIKE{Each, -40, 80}, TURNING_ONE_STRIKE{Target, -40, 80};
constexpr Place FACING{Each, -40, 0, OfTarget}, FACING_ALL{Centre, 0, 0, OfTarget};
constexpr Place FIXED{Each, 0, 0, OfNobody}, FIXED_STRIKE{Each, -40, 0, OfNobody},
    BESIDE{Actor, 0, 0, OfNobody};
constexpr Shape SHAPES[] = {
    {SkillScope::Single, All, true, ON_EACH, ON_EACH, STRIKING, STRIKING, 0},
    {SkillScope::Cross, All, true, TURNING, TURNING_ONE, FACING, FACING, 1, OnlyOnTheTarget, TURNING_ONE},
    {SkillScope::Row, Living, true, {Each}, {RowEnd}, {Each}, {Each}, 3, OnTheRow, {RowBegin}},
    {SkillScope::Column, All, false, ON_EACH, ON_TARGET, STRIKING, {Front}, 1},
    {SkillScope::Through, Fighters, false, ON_EACH, ON_TARGET, STRIKING, {Front}, 1},
    {SkillScope::NineSquare, AllOrOwnLiving, false, TURNING, TURNING_ONE, TURNING_STRIKE, TURNING_ONE_STRIKE,
     1},
    {SkillScope::All, Living, false, FIXED, BESIDE, FIXED_STRIKE, FACING_ALL, 1, InTheCentre, {Centre}},
};

// An X is shown as a square, and whoever is left out only narrows the whole side.
int shownScope(int scope) {
  switch (scope) {
    case SkillScope::LargeNineSquare:
    case SkillScope::X:
      return SkillScope::NineSquare;
    case SkillScope::AllOthers:
      return SkillScope::All;
  }
  return scope;
}

const Shape& shapeOf(const SkillInfo& skill) {
  const auto* shape = std::ranges::find(SHAPES, shownScope(skill.effectScope), &Shape::scope);
  return shape == std::end(SHAPES) ? SHAPES[0] : *shape;
}

bool finds(const SkillHit& hit, BattleSeat at, Finds whom) {
  const bool isHelp = hit.blow.who.camp == at.camp;
  if (whom == Living || (isHelp && whom == AllOrOwnLiving)) return hit.heroes.lives(at);
  return whom != Fighters || hit.heroes.fighter(at);
}

// Whoever has run up to the middle of a cross stands on the seat before it.
bool isInTheWay(const SkillHit& hit, BattleSeat at) {
  return hit.skill.effectScope == SkillScope::Cross && hit.blow.standsBeside &&
         at.seat == hit.blow.target.seat - IN_A_ROW;
}

std::vector<Point> seatPoints(const SkillHit& hit, const Shape& shape) {
  std::vector<Point> points;
  for (const int seat : getSkillScope(shape.scope, hit.blow.target.seat - 1)) {
    const BattleSeat at{hit.blow.target.camp, seat};
    const bool isLeftOut = hit.skill.effectScope == SkillScope::AllOthers && at == hit.blow.who;
    if (!isLeftOut && !isInTheWay(hit, at) && finds(hit, at, shape.finds))
      points.push_back(battlePosition(at.camp, seat));
  }
  return points;
}

std::vector<Point> anchors(const SkillHit& hit, const Shape& shape, Anchor anchor) {
  const auto [camp, seat] = hit.blow.target;
  const int inRow = (seat - 1) % IN_A_ROW;
  switch (anchor) {
    case Each:
      return seatPoints(hit, shape);
    case Target:
      return {battlePosition(camp, seat)};
    case Front:
      return {battlePosition(camp, 1 + inRow)};
    case RowBegin:
      return {getlineCenterCoord(hit.blow.target)};
    case RowEnd:
      return {battlePosition(camp, seat - inRow + (hit.blow.who.camp == ENEMY ? IN_A_ROW - 1 : 0))};
    case Centre:
      return {CENTRE_COORD[camp - 1]};
    case Actor:
      return {hit.actor};
  }
  return {};
}

// One of the up to three clips of an effect, as its row says.
struct Looks {
  const std::vector<std::string>& names;
  const std::array<int, 2>& size;
  const std::array<int, 4>& offsets;
  double alpha;
  int direction;
  int layer = 1;
};

std::vector<EffectClip> lay(const SkillHit& hit, const Looks& looks, const Place& place) {
  std::vector<EffectClip> clips;
  if (looks.names.empty()) return clips;
  const int camp = hit.blow.who.camp;
  const int decides = place.side == OfActor ? camp : place.side == OfTarget ? hit.blow.target.camp : 0;
  const bool isEnemys = decides == ENEMY && looks.direction != OneForBoth;
  const float drop = isEnemys && looks.direction >= Mirrored ? place.drop : 0;
  const bool hasOwnPlace = isEnemys && place.at != Centre;
  for (const Point anchor : anchors(hit, shapeOf(hit.skill), place.at)) {
    EffectClip& clip = clips.emplace_back(nameFor(camp, looks.names), looks.size, looks.offsets, hasOwnPlace,
                                          anchor + Point{0, place.lift + drop});
    clip.alpha = static_cast<float>(looks.alpha);
    clip.isMirrored = isEnemys && looks.direction == Mirrored;
    clip.isAbove = looks.layer == 1;
    if (looks.direction == Mirrored) clip.slope = static_cast<float>(hit.effect.slope * M_PI / 180);
  }
  return clips;
}

}  // namespace

std::vector<EffectClip> firstClip(const SkillHit& hit) {
  const EffectInfo& row = hit.effect;
  const int direction = std::max<int>(row.effectOneDir, OneForEach);  // actors have their own place anyway
  auto clips =
      lay(hit, {row.attEffectOneName, row.imgSizeOne, row.attPositionOne, row.imgAlphaOne, direction},
          {Actor, -80});
  for (EffectClip& clip : clips) clip.middle.x += 10;
  return clips;
}

std::vector<EffectClip> areaClips(const SkillHit& hit) {
  const EffectInfo& row = hit.effect;
  const Shape& shape = shapeOf(hit.skill);
  Place place = row.attEffectTwoType == OnEachSeat ? shape.area : shape.otherArea;
  if (row.attEffectTwoType == shape.ownType) place = shape.ownArea;
  return lay(hit,
             {row.attEffectTwoName, row.imgSizeTwo, row.attPositionTwo,
              shape.isSeeThrough ? row.imgAlphaTwo : 1, row.effectTwoDir, row.attEffectTwoLayer},
             place);
}

std::vector<EffectClip> hitClips(const SkillHit& hit) {
  const EffectInfo& row = hit.effect;
  const Shape& shape = shapeOf(hit.skill);
  Place place = row.attedEffectType == OnEachSeat ? shape.hit : shape.otherHit;
  const bool isHisAlone = row.attEffectTwoType == OnlyOnTheTarget && shape.ownType == OnlyOnTheTarget;
  if (isHisAlone || (row.attedEffectType == OnTheTarget && place.at == Front)) place.at = Target;
  return lay(hit,
             {row.attedEffectName, row.imgSizeThree, row.attedPosition,
              shape.isSeeThrough ? row.imgAlphaThree : 1, row.effectThreeDir, row.attedEffectLayer},
             place);
}

int lastFrameAwaited(const SkillHit& hit, int lastFrame) {
  const int frame = lastFrame - shapeOf(hit.skill).framesToSpare;
  return frame > hit.effect.attackedFrame ? frame : lastFrame;
}

Point getlineCenterCoord(BattleSeat at) {
  return battlePosition(at.camp, at.seat - (at.seat - 1) % IN_A_ROW);
}

std::string nameFor(int camp, const std::vector<std::string>& names) {
  if (names.empty()) return "";
  return camp == ENEMY ? names.back() : names.front();
}
