// The subjects have no city of their own yet: in their tests it is an empty one with the main screen.

#include "game/main/MainUIView.h"
#include "game/main/OnHookManage.h"
#include "game/ui/ModuleSpec.h"

namespace {

struct City : Node {
  City() { add<MainUIView>(); }
};

const ModuleSpec city =
    module<City>(HOME, {.form = Form::Scene, .layouts = MainUIView::getLoadUIResList(), .closed = [] {
                          model<OnHookManage>().end();
                        }});

}  // namespace
