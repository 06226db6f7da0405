/*
 * Registers a scene in place of HOME when no module of that name is there: a backdrop, a notice
 * and the MainUIView with two buttons hidden.
 */
#include "game/app/StandIns.h"

#include "engine/controls/Label.h"
#include "game/core/Language.h"
#include "game/main/MainUIView.h"
#include "game/main/OnHookManage.h"
#include "game/ui/Anchors.h"
#include "game/ui/Backdrop.h"
#include "game/ui/ModuleSpec.h"

namespace {

class EmptyCity : public Node {
 public:
  EmptyCity() {
    addBackdrop(*this, "zhucheng.jpg");
    Label& notice = add<Label>(lang("stillToBuild"),
                               TextStyle{.size = 24, .color = 0xFFEEC2, .bold = true, .outline = 2});
    // Half of the free width, rounded: with a base of 800 and a notice of 301, 249.5 becomes 250.
    notice.position(std::round((Stage::BASE_WIDTH - notice.width()) / 2), 330);
    anchor(notice, Anchor::Center);
    add<MainUIView>(Hidden{"btn_home", "btn_guanqia"});
  }
};

}  // namespace

void standInForTheCity() {
  if (isModuleThere(HOME.name)) return;
  // Static, so the spec is made once and outlives this call.
  static const ModuleSpec city = module<EmptyCity>(HOME, {.form = Form::Scene,
                                                          .layouts = MainUIView::getLoadUIResList(),
                                                          .music = "main_scene",
                                                          .closed = [] { model<OnHookManage>().end(); }});
}
