#include "game/app/StandIns.h"

#include <deque>

#include "engine/controls/Label.h"
#include "game/ui/Backdrop.h"
#include "game/core/Language.h"
#include "game/ui/Anchors.h"
#include "game/ui/ModuleSpec.h"

namespace {

class EmptyScene : public Node {
 public:
  EmptyScene() {
    addBackdrop(*this, "denglu.jpg");
    Label& notice = add<Label>(lang("stillToBuild"),
                               TextStyle{.size = 24, .color = 0xFFEEC2, .bold = true, .outline = 2});
    notice.position(std::round((Stage::BASE_WIDTH - notice.width()) / 2), 330);
    anchor(notice, Anchor::Center);
    stage().announceSize();
  }
};

template <class Argument>
void standInFor(const Module<Argument>& scene) {
  static std::deque<ModuleSpec> standIns;
  if (isModuleThere(scene.name)) return;
  standIns.emplace_back(
      scene.name, ModuleOptions{.form = Form::Scene},
      [](const std::any&) { return std::make_unique<EmptyScene>(); }, argumentOf<Argument>);
}

}  // namespace

void standInForUnbuiltScenes() {
  standInFor(STORYLINE);
  standInFor(HOME);
}
