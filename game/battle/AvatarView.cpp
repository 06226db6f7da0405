/*
 * Draws one hero in four layers, from the glow at his feet to the hits on him, and runs his
 * movements on the field's clock. An action starts a movement of the figure, waits for it and lets
 * him hold again, unless another action has taken over meanwhile. Slides move the figure inside
 * this view and not the view itself, which can therefore be put elsewhere between vanish and
 * appear.
 */
#include "game/battle/AvatarView.h"

#include <algorithm>

#include "game/ui/Effects.h"

namespace {

constexpr float ANGER_RATE = 8, BUFF_RATE = 10;
constexpr Point MIDDLE{3, -20}, AT_THE_FEET{2, -6};  // of the figure, of his glow

// How high a state's clip lies on somebody who walks or rides.
float liftOf(const BufferInfo& buff, const HeroInfo* hero) {
  enum { OverTheHead = 1, OnTheBody = 2 };
  const bool rides = hero && hero->cavalry != 0;
  switch (buff.position) {
    case OverTheHead:
      return rides ? -120 : -70;
    case OnTheBody:
      return rides ? -48 : -28;
  }
  // Other positions stay at the view's own origin, the point of the seat.
  return 0;
}

}  // namespace

AvatarView::AvatarView(const BattleHeroVo& hero, const std::string& modelRes, Clock& clock)
    : heroVo(hero),
      downBuffSprite(add()),
      avatarMC(add<DisplayAvatarClip>(modelRes, hero.at.camp == 1 ? FACE_UP_LEFT : FACE_DOWN_RIGHT)),
      buffSprite(add()),
      hitSprite(add()),
      clock_(clock),
      ahead_(Point{22, 10} * (hero.at.camp == 1 ? -1.f : 1.f)) {
  avatarMC.position(MIDDLE.x, MIDDLE.y);
  avatarMC.runOn(clock);
  // An army does not breathe in step.
  const int frames = avatarMC.lastFrame() - avatarMC.currentFrame() + 1;
  // With 8 frames left, seat 3 starts 9 % 8 = 1 frame further on. The remainder keeps the start
  // within the movement.
  avatarMC.currentFrame(avatarMC.currentFrame() + hero.at.seat * 3 % frames);
  for (Node* part : std::initializer_list<Node*>{&downBuffSprite, &avatarMC, &buffSprite, &hitSprite})
    part->touchable(false);
}

Sequence AvatarView::finish(Color tint) {
  avatarMC.tint(tint);
  const bool played = co_await over(avatarMC);
  // Whatever cut this short now rules tint and pose, so neither is touched.
  if (!played) co_return;
  avatarMC.tint(WHITE);
  avatarMC.hold();
}

Sequence AvatarView::strike(int blow, std::function<void()> lands, int frames) {
  constexpr int FRAMES_AFTER = 2;
  avatarMC.tint(WHITE);
  avatarMC.attack(blow);
  int begun = avatarMC.begun();
  // If the movement stands at frame 1 of 12, the blow lands after 9 frames. Asked for 20, he waits
  // for the other 11, which at a rate of 10 is 1100 ms.
  const int early = frames - (avatarMC.lastFrame() - FRAMES_AFTER - avatarMC.currentFrame());
  if (early > 0) {
    avatarMC.pause();
    co_await pause(clock_, milliseconds(std::lround(1000 * static_cast<float>(early) / avatarMC.rate())));
    // A changed begun() means that another movement started during the wait; beginning the blow
    // again would cut that one off.
    if (avatarMC.begun() == begun) {
      avatarMC.attack(blow);
      begun = avatarMC.begun();
    }
  }
  co_await shows(avatarMC, avatarMC.lastFrame() - FRAMES_AFTER);
  lands();
  if (avatarMC.begun() == begun) co_await finish();  // else he has fallen by it himself
}

Sequence AvatarView::vanish(Way way) {
  if (way == Way::Back) {
    co_await over(slide(MIDDLE, MIDDLE - ahead_, 0));
  } else {
    avatarMC.move();
    co_await finish();
  }
}

Tween& AvatarView::appear(Way way) {
  avatarMC.alpha(0);
  // He comes in along his direction of travel: for Ahead from behind his place, for Back from
  // before it.
  return slide(way == Way::Ahead ? MIDDLE - ahead_ : MIDDLE + ahead_, MIDDLE, 1);
}

Tween& AvatarView::slide(Point from, Point to, float alpha) {
  avatarMC.position(from.x, from.y);
  Tween& slide = tween(clock_, avatarMC, 200ms, Ease::Out).x(to.x).y(to.y).alpha(alpha);
  // Kept for reset, which has to stop it first: a running slide would go on moving and fading the
  // figure after it has been put right.
  slide_ = slide;
  return slide;
}

void AvatarView::reset() {
  hitSprite.removeChildren();
  if (slide_) slide_->stop();
  avatarMC.position(MIDDLE.x, MIDDLE.y);
  avatarMC.alpha(1);
  avatarMC.tint(WHITE);
  avatarMC.hold();
}

void AvatarView::showAnger(bool isFull) {
  if (!isFull) return downBuffSprite.removeChildren();
  // When told again that anger is full, the running glow is left alone and does not start anew.
  if (downBuffSprite.children() == 0) addClip(downBuffSprite, ANGER_GLOW, ANGER_RATE, AT_THE_FEET);
}

// Two states that look alike are one clip, which stays until both have gone.
void AvatarView::showBuffs(const std::vector<BuffVo>& buffs) {
  auto shows = [](const std::string& clip) {
    return [&clip](const BuffVo& buff) { return buff.info->buffMovUrl == clip; };
  };
  // Counted from the end, as each removal shifts the clips behind it.
  for (int i = buffSprite.children(); i-- > 0;)
    if (Node& clip = buffSprite.child(i); std::ranges::none_of(buffs, shows(clip.name()))) clip.remove();
  for (const BuffVo& buff : buffs) {
    const std::string& name = buff.info->buffMovUrl;
    // The clip bears its movie's name, by which both loops recognise it the next time.
    if (!name.empty() && !buffSprite.find(name)) addBuffClip(buffSprite, name, *buff.info).name(name);
  }
}

void AvatarView::clean(const BufferInfo& buff) {
  if (!buff.buffCleanUrl.empty()) playOnce(addBuffClip(hitSprite, buff.buffCleanUrl, buff));
}

Clip& AvatarView::addBuffClip(Node& to, const std::string& name, const BufferInfo& buff) {
  return addClip(to, name, BUFF_RATE, {0, liftOf(buff, heroVo.heroInfo)});
}

Clip& AvatarView::addClip(Node& to, const std::string& name, float rate, Point middle) {
  return addEffect(to, battleMovie(name), clock_, middle, rate);
}
