/*
 * Defines the level-up module, whose node plays a sound, falls onto the screen with a light and
 * words, and removes itself. All of it starts in the constructor.
 */
#include "engine/scene/Tween.h"
#include "game/core/Resources.h"
#include "game/core/Sounds.h"
#include "game/ui/Badges.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Parts.h"
#include "game/ui/Placing.h"

namespace {

constexpr auto PACK = "UIResLevelUp";

// Falls onto the middle of the screen at three times its size, and stays for two seconds. It stops no
// touches.
class LevelUpMovie : public Node {
 public:
  LevelUpMovie() {
    touchable(false);
    position(stage().width() / 2, stage().height() / 2);
    playSound("jueseshengji", 0.5f);
    refreshBadge(CHALLENGE);

    Clip& light = adopt(makeClip("mov_lvUpdate", PACK));
    light.runOn(stage().clock());
    light.onComplete(*this, [&light] { light.rest(); });
    Node& words = adopt(makePicture("img_shengji", PACK));
    // Both are centered on the node's own origin, which stands in the middle of the screen.
    for (Node* part : std::initializer_list<Node*>{&light, &words}) centerAt(*part, {});
    scale(3);
    // The two seconds begin when the fall has ended, so the node goes about 2.1 seconds after it
    // came.
    tween(*this, 100ms).scale(1).then([this] { after(2s, [this] { remove(); }); });
  }
};

}  // namespace

// A const at namespace scope is by itself visible in its own file only; extern opens it to others.
extern const ModuleSpec levelUp =
    module<LevelUpMovie>(LEVEL_UP, {.form = Form::Free,
                                    .optional = [](auto&) { return std::vector{pack(PACK)}; },
                                    .loadsBehind = LoadsBehind::Nothing});
