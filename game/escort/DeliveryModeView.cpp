// The rest of the day's carts go off by themselves.

#include <algorithm>

#include "engine/controls/TickBox.h"
#include "game/core/Language.h"
#include "game/escort/DeliveryPanels.h"
#include "game/escort/DeliveryQuestions.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"
#include "proto/Escorts.h"

namespace {

class DeliveryModeView : public View {
  static constexpr auto UI_NAME = "UIDeliveryMode";
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_txt);
  ELEMENT(Node, con_2);
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_text2);
  ELEMENT(Button, btn_quedingbutton);
  ELEMENT(Button, btn_guanbibutton);

 public:
  DeliveryModeView() : View(UI_NAME) {
    describe(lb_txt, lang("yunbiao_miaoshu1"));
    describe(lb_txt1, lang("yunbiao_miaoshu2") + (hasOurRules() ? lang("yunbiao_bestPrice") : ""));
    lb_text2.text(priceOfBest());
    // Flipping one box clears the other, so at most one is ticked; both may be empty.
    check1.onFlip([this] { check2.ticked(false); });
    check2.onFlip([this] { check1.ticked(false); });
    btn_quedingbutton.onTap([this] { confirm(); });
    btn_guanbibutton.onTap([this] { remove(); });
  }

 private:
  static void describe(Label& words, const std::string& text) {
    // The middle is taken before wrapping, as the height changes with the number of lines. Around
    // a middle of 100, a text 40 high starts at 80.
    const float middle = words.bounds().center().y;
    words.wrap();
    words.text(text);
    words.y(std::round(middle - words.layout().size().height / 2));
  }

  // The best carts cost no more than they would one by one, and one may stand ready. Who has paid today pays
  // less: the server knows.
  static int priceOfBest() {
    if (!hasOurRules()) return PRICE_OF_AUTOMATIC_BEST;  // others have one price
    const DeliveryModel& road = model<DeliveryModel>();
    const bool standsReady = road.baseVo.vehicleid == TOP_CART && !road.baseVo.transcd;
    // The cart that stands ready counts as 1: with 3 to come at 200 each, (3 - 1) * 200 = 400,
    // then held between the two limits. With none to come one is still counted, and a result of 0
    // rises to the lower limit.
    return std::clamp((std::max(1, road.cartsToCome()) - standsReady) * priceOfTopCart(), PRICE_OF_AUTOMATIC,
                      PRICE_OF_AUTOMATIC_BEST);
  }

  void confirm() {
    const int option = check1.ticked() ? 1 : check2.ticked() ? 2 : 0;
    // With nothing ticked there is nothing to ask, so the panel just closes.
    if (!option) return remove();
    // After any other ending the panel stays open with his choice still ticked.
    ask(*this, EscortDeed<EscortAction::SetAutomatic>{{std::to_string(option)}}, [this](Ending how) {
      if (how == Ending::Answered || how == Ending::Late) remove();
    });
  }

  TickBox &check1 = con_1.add<TickBox>(), &check2 = con_2.add<TickBox>();
};

}  // namespace

void openAutomaticEscort(const Owner& opener) { layOverRoad(popUp<DeliveryModeView>(), opener); }
