/*
 * Names effect packs as resources and hangs their clips on a node, where they run on the stage's
 * clock or a given one.
 */
#include "game/ui/Effects.h"

#include "engine/scene/Stage.h"
#include "game/core/Resources.h"
#include "game/ui/Parts.h"
#include "game/ui/Placing.h"

std::string battleMovie(const std::string& name) {
  return addResource({name, ResourceType::Pack, "battle/" + name});
}

std::string movie(const std::string& name) {
  return addResource({name, ResourceType::Pack, "movie/" + name});
}

Clip& addEffect(Node& to, const std::string& pack, float rate) {
  Clip& clip = to.adopt(makeClip("", pack));
  clip.rate(rate);
  clip.runOn(stage().clock());
  return clip;
}

Clip& addEffect(Node& to, const std::string& pack, Clock& clock, Point middle, float rate) {
  Clip& clip = addEffect(to, pack, rate);
  // Replaces the stage's clock, which the shorter overload has just set.
  clip.runOn(clock);
  centerAt(clip, middle);
  return clip;
}

void playOnce(Clip& clip, std::function<void()> done) {
  clip.touchable(false);
  clip.play();
  clip.onComplete(clip, [&clip, done] {
    // The clip is taken away before done is called, so done must not count on finding it there.
    clip.remove();
    if (done) done();
  });
}
