// Who has robbed the player's cart, and how the fight went.

#include "game/campaign/WatchReport.h"
#include "game/core/Language.h"
#include "game/escort/DeliveryModel.h"
#include "game/net/Notes.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"
#include "proto/Battle.h"

namespace {

class DeliveryPopView : public View {
  static constexpr auto UI_NAME = "UIDeliveryPop";
  ELEMENT(Label, lb_txt);
  ELEMENT(Button, btn_chakanbutton);
  ELEMENT(Button, btn_guanbibutton);

 public:
  explicit DeliveryPopView(const DeliveryLogVo& robbery) : View(UI_NAME) {
    lb_txt.wrap();
    lb_txt.markup(
        lang("yunbiao_beijieShu", {{"name", escaped(robbery.relatedName)}, {"num", robbery.robcoin}}));
    // Both handlers copy the report's number, because the robbery is only borrowed for as long as
    // the constructor runs and its entry leaves the logs in leave().
    btn_chakanbutton.onTap([report = robbery.reportId] {
      watchReport(mainView(), {std::to_string(report), {BattleType::Escort}});
      leave(report);
    });
    btn_guanbibutton.onTap([report = robbery.reportId] {
      leaveNote(deliveryRequest(EscortAction::RobberySeen, {std::to_string(report)}));
      leave(report);
    });
  }

 private:
  // Static and working from the number alone, so that nothing of the view is needed once close()
  // has run. The entry is removed before DeliveryPop is emitted, so a listener that looks at the
  // logs no longer finds it.
  static void leave(int64_t report) {
    close(DELIVERY_POP);
    model<DeliveryModel>().logs.remove(report);
    emit(DeliveryPop{});
  }
};

const ModuleSpec deliveryPop = module<DeliveryPopView>(DELIVERY_POP, {.layouts = {"UIDeliveryPop"}});

}  // namespace
