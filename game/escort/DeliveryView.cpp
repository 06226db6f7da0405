/*
 * Puts the road, its bars and the small menu together as one scene and registers it as DELIVERY.
 * The carts are forgotten before the road is asked for anew, and the scene waits for the answer to
 * EnterRoad, so the road finds them in the model when it is built. Closing the scene clears the
 * model.
 */
#include "game/battle/FightModel.h"
#include "game/core/Sounds.h"
#include "game/escort/DeliveryBars.h"
#include "game/escort/DeliveryQuestions.h"
#include "game/escort/DeliveryRoad.h"
#include "game/main/MainUIView.h"
#include "game/ui/ModuleSpec.h"

namespace {

// The road on which carts bring coins home, or are robbed.
class DeliveryBaseView : public Node {
 public:
  DeliveryBaseView() {
    // Made first, because the bars take a reference to it and the later nodes lie over it.
    auto& road = add<DeliveryRoad>();
    addDeliveryBars(*this, road);
    auto& buttons = add<MiniMainUI>(Hidden{"btn_zhengzhan", "news"});
    buttons.foldRow();
    buttons.moveTask({200, 49});
    on<BattleLeft>([](auto&) { playBgSound("zhengzhan"); });  // until then the road is quiet
  }

 private:
  // The counterpart of playBgSound(): without it the sound would go on after he has left the road.
  void left() override { stopBgSound(); }
};

const ModuleSpec delivery = module<DeliveryBaseView>(
    DELIVERY, {.form = Form::Scene,
               .layouts = MainUIView::getLoadUIResList(
                   {"UIDeliverySceneTop", "UIDeliverySceneBottom", "UIDeliverySceneLeft", "UIDeliveryBar",
                    "UIDeliveryCars", "UIDeliveryCar", "UIFastFriend", "UIDeliveryMode", "UIDeliveryRanks",
                    "UIDeliveryRank"}),
               .optional = [](auto&) { return DeliveryRoad::pictures(); },
               // Nobody has told him elsewhere which of them have gone.
               .asks = [](auto&) { model<DeliveryModel>().forgetCarts(); },
               .waitsFor = answer<EnterRoad>(),
               .entersAgain = true,
               .again = Again::Nothing,
               .blanksFirst = false,
               .closed = [] { model<DeliveryModel>().clear(); }});

}  // namespace
