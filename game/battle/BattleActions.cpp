/*
 * Shows what heroes do on the field: their ways, blows, hurts and falls, with sounds and shaking.
 * A hero is looked up by his seat, and his step ends at once if nobody is found. runUp leaves him
 * beside his target and dims whoever hides him; the way home, or a blow struck from elsewhere,
 * ends the dimming. Soldiers and anger are not changed here: a blow reports its moment through
 * lands, and the caller applies the results.
 */
#include "engine/scene/Image.h"
#include "game/battle/BattleSceneView.h"
#include "game/battle/GlobalBattleInfo.h"
#include "game/battle/SkillEffect.h"
#include "game/core/Sounds.h"

// What the heroes do on the field, and what is heard of it.

namespace {

constexpr Point BESIDE{55, 25};  // whom a hero of camp 1 strikes
constexpr Color STRUCK = 0xFF7966;

// Some shout with the first blow of an action only.
std::string shoutOf(const HeroInfo* hero, bool isSkill, int attackNumber) {
  constexpr int ONCE = 1;
  if (!hero) return "";
  const int rule = isSkill ? hero->manySkillAttack : hero->manyAttack;
  // Skills and plain blows are numbered apart, each from 1, so the first plain blow after a skill
  // is still heard.
  if (rule == ONCE && attackNumber > 1) return "";
  return isSkill ? hero->skillSound : hero->attackSound;
}

// A role has two voices, the man's and the woman's.
std::string cryOf(const BattleResList& fight, const BattleHeroVo& hero) {
  if (!hero.heroInfo || hero.heroInfo->dieSound.empty()) return "";
  const auto& voices = hero.heroInfo->dieSound;
  // The man's voice comes first and the woman's last; if there is one voice, both choices give it.
  return hero.isRole() && fight.side(hero.at.camp).sex != "m" ? voices.back() : voices.front();
}

const SkillInfo* skillOf(int id) { return id > 0 ? table<SkillInfo>().find(id) : nullptr; }

}  // namespace

bool BattleSceneView::showsEffects() const { return extras_.skills && globalBattleInfo().openSkillEffect; }

void BattleSceneView::sound(const std::string& name) {
  constexpr float VOLUME = 0.5f;
  if (!extras_.sounds || name.empty()) return;
  playSound(name, VOLUME);
  // Remembered so that hush can stop it when the field is left or silenced.
  heard_.insert(name);
}

void BattleSceneView::hush() const {
  for (const std::string& name : heard_) killSound(name);
}

// ---- Ways

Sequence BattleSceneView::runUp(BattleSeat who, BattleSeat target) {
  const Fighter* actor = find(who);
  if (!actor) co_return;
  for (Node* part : std::initializer_list<Node*>{&actor->body, &actor->bar}) part->parent()->raise();
  fadeBelongings(*actor, 0);
  co_await actor->body.vanish(AvatarView::Way::Ahead);
  // An actor of camp 1 stands at +55, +25 from the target's seat, one of camp 2 at -55, -25. He is
  // moved between vanishing and appearing, so that no jump is seen.
  put(*actor, seatPoint(target) + BESIDE * (who.camp == 1 ? 1.f : -1.f));
  fadeBelongings(*actor, 1);
  giveSight(*actor, target);
  co_await over(actor->body.appear(AvatarView::Way::Ahead));
}

Sequence BattleSceneView::spring(BattleSeat who) {
  // goHome returns while he is still coming into sight. Here that is begun once more and waited
  // for, so the next blow finds him standing.
  co_await goHome(who);
  if (const Fighter* actor = find(who)) co_await over(actor->body.appear(AvatarView::Way::Back));
}

// He is still to come into sight when the next one begins.
Sequence BattleSceneView::goHome(BattleSeat who) {
  const Fighter* actor = find(who);
  if (!actor) co_return;
  fadeBelongings(*actor, 0);
  co_await actor->body.vanish(AvatarView::Way::Back);
  put(*actor, seatPoint(who));
  endSight();
  fadeBelongings(*actor, 1);
  actor->body.appear(AvatarView::Way::Back);
}

// Whoever stands before the target would hide him, and so would the bars of those around him.
void BattleSceneView::giveSight(const Fighter& actor, BattleSeat target) const {
  constexpr float SEEN_THROUGH = 0.7f, HINTED = 0.25f;
  const Point place = actor.body.position();
  const bool isAway = place != seatPoint(actor.body.at());
  const Rect figure{place.x - 24, place.y - 70, 48, 72};
  for (const auto& [at, other] : fighters_) {
    if (&other == &actor || !heroes_.lives(at)) continue;
    const bool isBefore = isAway && at == target.before();
    // An actor at 100, 200 takes up 76 to 124 across and 130 to 202 down. A bar at 120, 150 spans
    // 115 to 185 and 134 to 164, so it overlaps him and is dimmed.
    const Rect bar{other.bar.x() - 5, other.bar.y() - 16, 70, 30};
    // The target's own bar stays clear, since the blow is to be read from it.
    const bool covers = at != target && !figure.common(bar).empty();
    // Those who hide nothing are set back to 1, which undoes the dimming for an earlier target.
    fade(other.body, isBefore ? SEEN_THROUGH : 1);
    fade(other.shadow, isBefore ? SEEN_THROUGH : 1);
    fade(other.bar, isBefore || covers ? HINTED : 1);
  }
}

// The fallen are left out, as fading them in would work against their disappearance.
void BattleSceneView::endSight() const {
  for (const auto& [at, fighter] : fighters_)
    if (heroes_.lives(at))
      for (Node* part : std::initializer_list<Node*>{&fighter.body, &fighter.shadow, &fighter.bar})
        fade(*part, 1);
}

// ---- Blows

Sequence BattleSceneView::attack(Blow blow, std::function<void()> lands) {
  AvatarView* actor = getAvatarView(blow.who);
  if (!actor) co_return;
  const SkillInfo* skill = skillOf(blow.skillId);
  const int action = skill ? skill->skillAttack : 1;
  const bool isSpecial = skill && getEffectInfo(*skill);
  giveSight(*find(blow.who), blow.target);
  sound(shoutOf(actor->heroVo.heroInfo, isSpecial, blow.attackNumber));
  // Without effects the figure strikes by itself. For a special skill it then holds back until the
  // frame at which the unseen effect would have hit.
  if (isSpecial && showsEffects()) {
    co_await playSkillEffect(*this, blow, std::move(lands));
  } else {
    // A skill's own sound goes by its effects, also when they are not seen.
    const int frames = isSpecial && extras_.skills ? framesToHit(*getEffectInfo(*skill)) : 0;
    co_await actor->strike(action, std::move(lands), frames);
  }
  // If he stands beside the target, the view stays clear for a further blow; his way home ends it.
  if (!blow.standsBeside) endSight();
}

Sequence BattleSceneView::suffer(BattleSeat who, int skillId) {
  AvatarView* struck = getAvatarView(who);
  if (!struck) co_return;
  const SkillInfo* skill = skillOf(skillId);
  if (skill && showsEffects()) addCommonHit(*struck, *skill);
  const Color tint = skillId == POISON ? WHITE : STRUCK;
  struck->avatarMC.attacked();
  co_await struck->finish(tint);
}

Sequence BattleSceneView::fall(BattleSeat who, int skillId) {
  const Fighter* fallen = find(who);
  if (!fallen) co_return;
  AvatarView& body = fallen->body;
  if (skillId != POISON) sound(cryOf(fight_, body.heroVo));
  // A hurt that the fall cuts short leaves its tint behind, so it is cleared here.
  body.avatarMC.tint(WHITE);
  body.avatarMC.die();
  co_await over(body.avatarMC);
  fallen->shadow.visible(false);
  fallen->bar.visible(false);
  body.showAnger(false);
  body.showBuffs({});
  // He fell away from his seat, where he may have had others dimmed, and no way home will follow
  // to undo it.
  if (body.position() != seatPoint(who)) endSight();
  // Not waited for: the fight goes on while the body fades.
  tween(clock_, body, 500ms).alpha(0).then([&body] { body.visible(false); });
}

Sequence BattleSceneView::cast(CommanderVo cast, std::function<void()> lands) {
  co_await playCommanderSkill(*this, std::move(cast), std::move(lands));
}

// ---- The ground

void BattleSceneView::cameraShake(int kind) {
  if (!extras_.shaking || kind == 0) return;
  // Two shakes at once would both set the pivot.
  if (shaking_) shaking_->remove();
  shaking_ = play(*this, shake(kind));
}

Sequence BattleSceneView::shake(int kind) {
  enum { UpAndDown = 1, Sideways = 2 };
  static constexpr std::array<Point, 7> WAYS{
      {{3, 11}, {WIDEST_SHAKE, 5}, {2, 2}, {6, 5}, {13, 8}, {6, 4}, {9, 2}}};
  for (const Point way : WAYS) {
    // The first step moves the pivot to 0, -11 for kind 1 and to -3, 0 for kind 2.
    pivot(kind == Sideways ? -way.x : 0, kind == UpAndDown ? -way.y : 0);
    co_await pause(clock_, 1ms);  // one step
  }
  pivot(0, 0);
}
