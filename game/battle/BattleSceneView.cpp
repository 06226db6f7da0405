/*
 * Builds the field of a battle and redraws it whenever BattleAttributeManager tells of a change.
 * The constructor stacks the layers, spreads the map, enters a body, shadow and bar for each hero
 * in fighters_, and only then subscribes to the events. A change of hp, anger or states is looked
 * up by seat with find and drawn from what heroes_ holds by then, so the manager has to change its
 * own state before it tells. FieldSettled ends all movement, and resetFormationSeat brings
 * everything to rest.
 */
#include "game/battle/BattleSceneView.h"

#include "engine/scene/Image.h"
#include "game/battle/BattleNumberHelp.h"
#include "game/battle/BattlePosition.h"
#include "game/battle/FightModel.h"
#include "game/battle/HeroTip.h"
#include "game/core/Resources.h"
#include "game/ui/Anchors.h"
#include "game/ui/Placing.h"
#include "game/ui/ToolTip.h"
#include "proto/Battle.h"

// What lies on the field, and what shows how the heroes fare. What they do is in BattleActions.cpp.

namespace {

constexpr Point SHADOW{-55, -25}, BAR{-25, -78};  // seen from the seat
constexpr float BOSS_HEIGHT = 63;
// Measured on the screen, not on the field: y() is subtracted before it is compared with a height
// on the field. With the field at y 16 the strip ends at 22.
constexpr float STRIP = 38;  // at the top of the screen, which hides what lies behind it
constexpr float LOWER = 16;  // than in the middle of the screen, so that the last row stands below the strip
constexpr float OVER_BARS = 31;  // names and states

// The nearer to the player, the later he is drawn: the enemy's last row comes first.
std::vector<const BattleAttributeManager::Fighter*> byDepth(const BattleAttributeManager& heroes) {
  std::vector<const BattleAttributeManager::Fighter*> sorted;
  for (const auto& fighter : heroes.fighters()) sorted.push_back(&fighter);
  // The smallest key is drawn first. Camp 2, row 2 gives (-2, -2, seat) and row 1 gives (-2, -1,
  // seat), so the rear row comes first; camp 1 starts with -1 and goes by seat alone.
  std::ranges::sort(sorted, {}, [](const BattleAttributeManager::Fighter* fighter) {
    const BattleSeat at = fighter->hero.at;
    return std::tuple(-at.camp, at.camp == 2 ? -at.row() : 0, at.seat);
  });
  return sorted;
}

}  // namespace

// Members are made in the order of the header, whatever the order here, and that order decides
// which layer covers which. So touches_ enters avatarLayer before the two armies do and lies below
// their figures.
BattleSceneView::BattleSceneView(const BattleResList& fight, const BattleAttributeManager& heroes,
                                 Clock& clock, const std::string& mapPicture, FieldExtras extras)
    : mapLayer(add()),
      shadowLayer(add()),
      skillDownLayer(add()),
      avatarLayer(add()),
      skillUPLayer(add()),
      outLayer(add()),
      pointOutFloat(add()),
      commanderLayer(add()),
      fight_(fight),
      heroes_(heroes),
      clock_(clock),
      extras_(extras) {
  position(0, LOWER);
  anchor(*this, Anchor::Center);  // first: how high it lies decides where its bars hang
  for (int i = 0; i < children(); ++i) child(i).touchable(&child(i) == &avatarLayer);
  showMap(mapPicture);
  // The enemies' nodes are added first, so ours cover them, among the bodies and among the bars.
  const Army enemies{avatarLayer.add(), outLayer.add()}, ours{avatarLayer.add(), outLayer.add()};
  for (const auto* fighter : byDepth(heroes))
    addFighter(*fighter, fighter->hero.at.camp == 1 ? ours : enemies);
  listen();
}

void BattleSceneView::listen() {
  heroes_.on<HeroHpChange>(*this, [this](const HeroHpChange& change) { showHp(change); });
  heroes_.on<HeroStatusWord>(*this, [this](const HeroStatusWord& word) { showWord(word); });
  heroes_.on<HeroAngerChange>(*this, [this](const HeroAngerChange& change) { showAnger(change.at); });
  heroes_.on<BuffCame>(*this, [this](const BuffCame& buff) { showBuffs(buff.at); });
  heroes_.on<BuffWent>(*this, [this](const BuffWent& buff) {
    showBuffs(buff.at);
    // Null once his body is hidden: then there is nothing to clean. A buff that another replaces
    // is not cleaned away either.
    AvatarView* body = getAvatarView(buff.at);
    if (body && !buff.isReplaced) body->clean(buff.info);
  });
  heroes_.on<FieldSettled>(*this, [this](const FieldSettled&) { resetFormationSeat(); });
}

// It fills the screen, also when it shakes. What stands in the landscape stands at its upper edge.
void BattleSceneView::showMap(const std::string& picture) {
  Node& map = mapLayer.add<Image>(pictureOf(picture));
  const Size size = map.size();
  if (size.width <= 0) return;
  auto fillScreen = [&map, size] {
    // The larger scale wins, so no edge stays bare. On a stage of 800 × 450 a picture of 1000 ×
    // 500 needs 0.828 for the width and 0.956 for the height, and takes 0.956. Its top lies at -30
    // on the field: 14 for the shake and 16 for LOWER.
    const float width = stage().width() + 2 * WIDEST_SHAKE, height = stage().height() + 2 * WIDEST_SHAKE;
    map.scale(std::max(width / size.width, height / size.height));
    map.position((Stage::BASE_WIDTH - map.width()) / 2, (Stage::BASE_HEIGHT - height) / 2 - LOWER);
  };
  stage().onResize(map, fillScreen);
  fillScreen();
}

// ---- The heroes

void BattleSceneView::addFighter(const BattleAttributeManager::Fighter& hero, const Army& army) {
  const BattleSeat at = hero.hero.at;
  AvatarView& body = army.bodies.add<AvatarView>(hero.hero, setRoleModelRes(fight_, hero.hero), clock_);
  OuterView& bar = army.bars.add<OuterView>(hero, setHeroTipVo(fight_, hero.hero));
  // Taken out of the bar's layout, so that it lies on the ground below every figure instead of
  // among the bars.
  Node& shadow = shadowLayer.adopt(bar.spare("img_yingzi"));
  for (Node* part : std::initializer_list<Node*>{&body, &shadow, &bar}) part->name(at.key());
  put(fighters_.try_emplace(at, Fighter{body, shadow, bar}).first->second, seatPoint(at));
  // Needs the entry in fighters_ made just above; without it find gives null and nothing is shown.
  showAnger(at);

  constexpr Point BODY{-25, -62};
  Node& touched = touches_.add<Fill>(50.f, 70.f);
  const Point place = seatPoint(at) + BODY;
  touched.position(place.x, place.y);
  touched.alpha(0);
  toolTipTouch(touched, [this, at] { return std::make_unique<HeroTip>(fight_, heroes_, at); });
  heroes_.on<FieldSettled>(touched,
                           [&touched](auto&) { removeToolTipTouch(touched); });  // it would cover the result
}

const BattleSceneView::Fighter* BattleSceneView::find(BattleSeat at) const {
  const auto known = fighters_.find(at);
  return known == fighters_.end() ? nullptr : &known->second;
}

AvatarView* BattleSceneView::getAvatarView(BattleSeat at) const {
  const Fighter* fighter = find(at);
  return fighter && fighter->body.visible() ? &fighter->body : nullptr;
}

Point BattleSceneView::seatPoint(BattleSeat at) { return battlePosition(at.camp, at.seat); }

void BattleSceneView::put(const Fighter& fighter, Point place) const {
  const bool isBoss = fight_.battleType == BattleType::WorldBoss && fighter.body.at().camp == 2;
  const Point shadow = place + SHADOW;
  Point bar = place + BAR - Point{0, isBoss ? BOSS_HEIGHT : 0};
  // Keeps room for names and states below the strip. With the field at y 16 the limit is 53: on a
  // seat at 100 the bar would hang at 22 and is pushed down to 53, while a boss at 200 keeps his
  // 59.
  bar.y = std::max(bar.y, STRIP + OVER_BARS - y());
  fighter.body.position(place.x, place.y);
  fighter.shadow.position(shadow.x, shadow.y);
  fighter.bar.position(bar.x, bar.y);
}

void BattleSceneView::fade(Node& part, float alpha) const { tween(clock_, part, 150ms).alpha(alpha); }

// All but his figure, which shows by itself how he runs.
void BattleSceneView::fadeBelongings(const Fighter& fighter, float alpha) const {
  for (Node* part : std::initializer_list<Node*>{&fighter.shadow, &fighter.bar, &fighter.body.downBuffSprite,
                                                 &fighter.body.buffSprite})
    fade(*part, alpha);
}

// ---- How they fare

void BattleSceneView::showAnger(BattleSeat at) const {
  const Fighter* fighter = find(at);
  if (!fighter) return;
  // The result of fighter(at) is used unchecked, so heroes_ has to know everybody in fighters_.
  // The constructor fills the one from the other.
  fighter->bar.showAnger(heroes_.fighter(at)->anger);
  fighter->body.showAnger(heroes_.fighter(at)->isAngerFull());
}

void BattleSceneView::showBuffs(BattleSeat at) const {
  const Fighter* fighter = find(at);
  if (!fighter) return;
  fighter->bar.showBuffs(heroes_.fighter(at)->buffs);
  fighter->body.showBuffs(heroes_.fighter(at)->buffs);
}

void BattleSceneView::showHp(const HeroHpChange& change) {
  constexpr float RISE = 50, LESS = 0.8f, NUMBER = 30, HIP = 24;
  const Fighter* fighter = find(change.at);
  if (!fighter) return;
  fighter->bar.showHp(heroes_.fighter(change.at)->hp);
  fade(fighter->bar, 1);  // whoever is struck is to be seen
  Node& number = pointOutFloat.adopt(setNumberRes(change.change, change.skillStatus));
  float from = fighter->bar.y(), to = from - RISE;
  const float top = STRIP - y() + NUMBER;
  if (change.at.camp == 2 || to < top) {  // right below the strip, where each still needs a height of its own
    from = fighter->body.y() - HIP;
    // The rise is a fifth of the way to top, but 50 at most. With the field at y 16 top is 52:
    // from 176 a number rises 24.8 to 151.2, from 76 only 4.8 to 71.2. So numbers from different
    // rows don't all end on one line.
    to = std::max(from - RISE, top + (from - top) * LESS);
  }
  number.position(fighter->bar.x(), from);
  tween(clock_, number, 800ms).y(to).then([&number] { number.remove(); });
}

void BattleSceneView::showWord(const HeroStatusWord& word) {
  const Fighter* fighter = find(word.at);
  if (!fighter) return;
  Node& shown = pointOutFloat.adopt(getTypeFaceRes(word.skillStatus));
  // A word doesn't rise like a number; it stands at the bar's height, but never above the strip's
  // lower edge.
  shown.position(fighter->bar.x(), std::max(fighter->bar.y(), STRIP - y()));
  clock_.after(shown, word.skillStatus == HitStatus::Dodge ? 300ms : 400ms, [&shown] { shown.remove(); });
}

// ---- At the end, wherever it comes

void BattleSceneView::resetFormationSeat() {
  for (Node* layer : {&skillDownLayer, &skillUPLayer, &pointOutFloat, &commanderLayer})
    layer->removeChildren();
  // A shake cut off halfway can't bring the field back, so the pivot is reset by hand after it.
  if (shaking_) shaking_->remove();
  pivot(0, 0);
  for (const auto& [at, fighter] : fighters_) {
    // The fallen stay in fighters_ and are only hidden, which is what getAvatarView goes by.
    const bool lives = heroes_.lives(at);
    showIf(lives, {&fighter.body, &fighter.shadow, &fighter.bar});
    put(fighter, seatPoint(at));
    // The sprites of the states are listed beside the body because fadeBelongings fades them
    // without it.
    for (Node* part : std::initializer_list<Node*>{&fighter.body, &fighter.shadow, &fighter.bar,
                                                   &fighter.body.downBuffSprite, &fighter.body.buffSprite}) {
      tween(clock_, *part, 0ms).alpha(1).stop();  // nothing fades it any more
      part->alpha(1);
    }
    // Comes before anger and states are shown, so that these have the last word on how the body
    // looks.
    fighter.body.reset();
    fighter.bar.showHp(heroes_.fighter(at)->hp);
    showAnger(at);
    showBuffs(at);
  }
}
