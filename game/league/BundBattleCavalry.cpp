/*
 * Plays one rider of a duel: his clip, his shadow and the bar above him. charge() and attack() are
 * sequences that wait on the clip's frames, and attack() calls beenAttack() on the enemy in the
 * middle of each blow. The outcome is fixed beforehand by endHp, and the blows only spread the
 * loss.
 */
#include "game/league/BundBattleCavalry.h"

#include <algorithm>
#include <array>

#include "engine/scene/Stage.h"
#include "game/core/Random.h"
#include "game/ui/NameColor.h"

namespace {

constexpr float RATE = 20;  // frames a second

struct Blow {
  int lands;    // frames after its first
  float share;  // of all that the duel costs who is hit
};
// Indexed by type - 1. The shares add up to 0.5, so two rounds of them cost exactly the whole
// loss. With endHp 0.4 the blows take 0.06, 0.12 and 0.12, twice, and the bar goes from 1 to 0.4.
constexpr Blow BLOWS[] = {{10, 0.1f}, {19, 0.2f}, {19, 0.2f}};  // each falls twice

}  // namespace

BundBattleBar::BundBattleBar(const std::string& name, Color color) {
  lb_txtName.text(name);
  colorName(lb_txtName, color);
}

void BundBattleBar::hp(float share) {
  hp_ = std::clamp(share, 0.f, 1.f);
  img_hpValue.picture(whole_.part({0, 0, whole_.size.width * hp_, whole_.size.height}));
}

BundBattleCavalry::BundBattleCavalry(const std::string& name, Color nameColor, bool isMan, Face facing,
                                     double endHp)
    : endHp_(static_cast<float>(std::clamp(endHp, 0., 1.))),
      clip_(add<DisplayAvatarClip>(isMan ? MAN : WOMAN, facing, RATE)),
      bar_(add<BundBattleBar>(name, nameColor)) {
  constexpr Point SHADOW{-53, 0}, BAR{-25, -60};
  adopt(bar_.spare("img_yingzi"), 0).position(SHADOW.x, SHADOW.y);
  bar_.position(BAR.x, BAR.y);
  clip_.runOn(stage().clock());
  clip_.currentFrame(clip_.currentFrame() + randomBelow(8));  // they don't breathe in step
}

Sequence BundBattleCavalry::charge() {
  constexpr float WAY = 120;
  clip_.move();
  const int frames = clip_.lastFrame() - clip_.currentFrame() + 1;
  // The ride lasts as long as the frames left in the clip: 12 frames take 600 ms. A mirrored clip
  // rides to the left.
  tween(*this, frames * 1000ms / RATE).x(x() + (clip_.scaleX() < 0 ? -WAY : WAY));
  co_await over(clip_);
}

Sequence BundBattleCavalry::attack(BundBattleCavalry& enemy) {
  std::array types = {1, 2, 3, 1, 2, 3};
  shuffle(types);
  for (const int type : types) {
    clip_.attack(type);
    co_await shows(clip_, clip_.currentFrame() + BLOWS[type - 1].lands);
    enemy.beenAttack(type);
    co_await over(clip_);
  }
}

void BundBattleCavalry::beenAttack(int type) {
  // Starts from what the bar shows now, so the 150 ms tween must be done before the next blow
  // lands, at least 10 frames or 500 ms later.
  const float left = bar_.hp() - BLOWS[type - 1].share * (1 - endHp_);
  tween(*this, 150ms).number(bar_.hp(), left, [this](float hp) { bar_.hp(hp); });
}
