#include "game/app/StandIns.h"

#include <deque>

#include "game/app/Backdrop.h"
#include "game/core/Language.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/ModuleSpec.h"

namespace {

class EmptyScene : public Node {
 public:
  EmptyScene() {
    addBackdrop(*this, "denglu.jpg");
    after(500ms, [] { moveCharacter(lang("stillToBuild")); });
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
