#include "game/city/HomeMapView.h"
#include "game/main/MainUIView.h"
#include "game/main/OnHookManage.h"
#include "game/ui/DragScrollSprite.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/ScreenBorder.h"

namespace {

// The player's own city: the way to all that he has, and where he comes back to.
class HomeView : public Node {
 public:
  HomeView() {
    constexpr Size SIZE{1039, 646};
    auto& land = add<DragScrollSprite>(SIZE, Point{SIZE.width / 2 + 100, SIZE.height / 2 - 10});
    land.takesOver(false);  // its buildings know a tap by themselves
    land.add<HomeMapView>();
    buildScreenBorder(*this);
    add<MainUIView>(Hidden{"btn_home", "btn_guanqia"}).moveTask({0, 25});  // below the mansion's sign
  }
};

const ModuleSpec home = module<HomeView>(
    HOME, {.form = Form::Scene,
           .layouts = MainUIView::getLoadUIResList(
               {"UIHomeMap", "UIBuildingState", "UIProduce", "UIProduceItem", "UIProduction"}),
           .music = "main_scene",
           .closed = [] { model<OnHookManage>().end(); }});

}  // namespace
