/*
 * Builds clips from table values and starts them together on the field's clock, each on the layer
 * that it asks for. Waits are counted in frames on that same clock.
 */
#include "game/battle/EffectClip.h"

#include "game/ui/Effects.h"

EffectClip::EffectClip(std::string name, const std::array<int, 2>& size, const std::array<int, 4>& offsets,
                       bool isEnemys, Point anchor)
    : name(std::move(name)), size{static_cast<float>(size[0]), static_cast<float>(size[1])} {
  // An enemy's pair starts at index 2: offsets 10, -20, -10, -20 with the anchor 300, 200 give
  // 290, 180.
  const size_t x = isEnemys ? 2 : 0;
  middle = anchor + Point{static_cast<float>(offsets[x]), static_cast<float>(offsets[x + 1])};
}

Ref<Clip> show(BattleSceneView& field, Node& above, const std::vector<EffectClip>& clips) {
  Ref<Clip> last;
  for (const EffectClip& each : clips) {
    Clip& clip = addEffect(each.isAbove ? above : field.skillDownLayer, battleMovie(each.name), field.clock(),
                           each.middle);
    clip.size(each.size.width, each.size.height);
    // Turning the sign keeps whatever scale the clip has by now.
    if (each.isMirrored) clip.scaleX(-clip.scaleX());
    clip.rotation(each.slope);
    clip.alpha(each.alpha);
    playOnce(clip);
    last = clip;
  }
  return last;
}

Wait<> frames(const BattleSceneView& field, int count) {
  constexpr float FRAME_MS = 1000 / Clip::USUAL_RATE;
  return pause(field.clock(), milliseconds(static_cast<int>(FRAME_MS * static_cast<float>(count))));
}
