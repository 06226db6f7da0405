/*
 * Lines up framed icons with shortened amounts on a strip sized to fit them, then plays a
 * coroutine that pops the row up, holds it, lifts it while it fades and removes it. A new row
 * first pushes up the one held in latest, which also answers whether gains are in sight.
 */
#include "game/award/FloatingGains.h"

#include "engine/controls/Label.h"
#include "engine/scene/Sequence.h"
#include "engine/scene/Stage.h"
#include "game/award/ItemIcon.h"
#include "game/core/Format.h"
#include "game/ui/Parts.h"

namespace {

constexpr float HEIGHT = 72;

Node& addGain(Node& to, const ItemShowVo& gain, float x) {
  constexpr float FRAME = 52, ICON = 44, GAP = 8;
  constexpr size_t SHORTENED = 6;  // "10万"
  Node& entry = to.add();
  entry.position(x, (HEIGHT - FRAME) / 2);
  entry.adopt(makePicture("img_djkuang", "UIResCommonMobile")).size(FRAME, FRAME);
  entry.adopt(makeIcon(gain, {ICON, ICON})).position((FRAME - ICON) / 2, (FRAME - ICON) / 2);
  Label& amount = entry.add<Label>("+" + getAb(gain.number, SHORTENED),
                                   TextStyle{.size = 22, .color = 0xFFE27A, .bold = true, .outline = 1});
  amount.position(FRAME + GAP, std::round((FRAME - amount.height()) / 2));
  return entry;
}

Ref<Node> latest;

Sequence riseAndGo(Node& row) {
  row.scale(0.6f);
  co_await over(tween(row, 150ms, Ease::Out).scale(1.1f));
  co_await over(tween(row, 100ms).scale(1));
  co_await pause(900ms);
  // The target is worked out after the pause, so a row pushed up in the meantime rises on from its
  // new place.
  co_await over(tween(row, 400ms, Ease::InOut).y(row.y() - HEIGHT).alpha(0));
  row.remove();
}

}  // namespace

void floatGains(const std::vector<ItemShowVo>& gains) {
  constexpr float GAP = 28, FADING_END = 80;
  if (gains.empty()) return;
  if (latest) latest->y(latest->y() - HEIGHT);

  Node& row = stage().add();
  latest = row;
  row.name("gains");
  row.touchable(false);
  // It goes in before the gains, so that it lies beneath them. Its size has to wait until they are
  // placed.
  Node& strip = row.adopt(makePicture("img_gainStrip", "UIResCommon"));
  float x = FADING_END;
  for (const ItemShowVo& gain : gains) x += addGain(row, gain, x).bounds().width + GAP;
  // The loop leaves x one GAP too far. A single gain 120 wide gives x = 80 + 120 + 28 = 228 and a
  // width of 228 - 28 + 80 = 280.
  const float width = x - GAP + FADING_END;
  strip.size(width, HEIGHT);
  row.pivot(width / 2, HEIGHT / 2);
  // Above the announcements, and the middle, where a gain of experience may celebrate a new level.
  row.position(std::round(stage().width() / 2), std::round(stage().height() * 0.22f));
  play(row, riseAndGo(row));
}

bool areGainsInSight() { return bool(latest); }
