/*
 * Shows the progress of one production and lets the player harvest it or finish it for gold. The
 * panel keeps a copy of the product as it was on opening; time, price and harvest go by that copy,
 * while the yield is read from the model. showProgress() runs on opening, on TimeUpdate and from
 * the countdown, and sets bar and buttons together. When the model holds another production for
 * the building, the panel removes itself.
 */
#include "game/city/Harvest.h"
#include "game/city/Yield.h"
#include "game/core/Countdowns.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/economy/ProduceModel.h"
#include "game/economy/ProductInfo.h"
#include "game/main/OnHookManage.h"
#include "game/player/Spending.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/TimerText.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "game/ui/View.h"
#include "proto/Buildings.h"
#include "proto/VipFunc.h"

namespace {

// How far a building is. Gold ends its work at once; the farm gives by the piece instead.
class ProductionView : public View {
  static constexpr auto UI_NAME = "UIProduction";
  ELEMENT(Node, con_icon);
  ELEMENT(Label, numLab);
  ELEMENT(Node, img_meifenzzjzi);
  ELEMENT(Label, producNumLab);
  ELEMENT(NineSlice, img_jindutiao);
  ELEMENT(Label, textTime);
  ELEMENT(Button, btn_jiasuwancbutton);
  ELEMENT(Button, btn_shouhuo2button);
  ELEMENT(Button, btn_guanbibutton);

 public:
  // The product is dereferenced at once; isAtWork() below admits only buildings that have one.
  explicit ProductionView(int building)
      : View(UI_NAME), product_(*model<ProduceModel>().getCurrentProduct(building)) {
    btn_guanbibutton.onTap([this] { remove(); });
    btn_jiasuwancbutton.onTap([this] { speedUp(); });
    btn_shouhuo2button.onTap([this] { bringIn(); });
    toolTip(btn_jiasuwancbutton, tip<TxtTip>(lang("home_12", {{"num", price_}})), TipSide::Down);
    con_icon.add<DisplayImageLoader>(yieldOf(building).picture, con_icon.size());
    tellYield();
    img_jindutiao.fixEdges();
    time_.countDownTo(end());
    on<TimeUpdate>([this](auto&) { showProgress(); });
    on<ProductStateChange>([this](auto&) {
      // The same event comes for a mere rise of the building and for the end of this production.
      // The first changes only the yield, the second closes the panel.
      isRunning() ? tellYield() : remove();  // which rises with the building
    });
    showProgress();
  }

 private:
  bool isFarm() const { return product_.itemId == Building::Anima; }
  bool isRunning() const {  // it may have ended before the line was whole again
    const ProductVo* now = model<ProduceModel>().getCurrentProduct(product_.itemId);
    // The start time tells one production from the next, even when both make the same product.
    return now->produceStartTime == product_.produceStartTime;
  }
  int amount() const {
    return model<ProduceModel>().getCurrentProductNum(product_.productId, product_.itemId);
  }
  // The farm's bar and countdown run to a separate end of their own, while its harvest button goes
  // by produceEndTime().
  int64_t end() const { return isFarm() ? product_.nongTianEndTime() : product_.produceEndTime(); }
  int64_t remaining() const { return std::max<int64_t>(0, end() - serverTime()); }

  void tellYield() {
    showIf(isFarm(), {&img_meifenzzjzi, &producNumLab});
    if (!isFarm()) return numLab.text("×" + std::to_string(amount()));
    const ProductInfo* info = table<ProductInfo>().find(product_.productId);
    // The farm's yield is told for one piece of the time: with an amount of 120, a piece of 60 and
    // a limit of 3600 it is 2. The cast keeps fractions, and max() avoids a division by zero.
    const double each =
        info ? static_cast<double>(amount()) * info->piece() / std::max(1, info->timeLimit) : 0;
    producNumLab.text(lang("home_18", {{"num", each}}));
  }

  void showProgress() {
    constexpr int64_t FULL = 198;
    const int64_t run = end() - product_.produceStartTime;
    // With a run of 600000 and 150000 remaining, 198 * 450000 / 600000 gives 148. A run of 0 or
    // less counts as full, and the clamp holds the bar within 0 to 198 when the clocks disagree.
    const int64_t width = run > 0 ? std::clamp<int64_t>(FULL * (run - remaining()) / run, 0, FULL) : FULL;
    img_jindutiao.visible(width > 0);
    img_jindutiao.width(static_cast<float>(width));
    // The farm always shows the harvest button, which is enabled once produceEndTime() is reached.
    // Other buildings show the button for gold until no time remains, then the one for the
    // harvest.
    const bool canHarvest = isFarm() || remaining() == 0;
    btn_shouhuo2button.visible(canHarvest);
    btn_shouhuo2button.enabled(serverTime() >= product_.produceEndTime());
    btn_jiasuwancbutton.visible(!canHarvest);
  }

  void speedUp() {
    // The last function lets the purchase be checked against the time, since the production may
    // end by itself while the player is still deciding.
    spendGold(
        *this, Price(VipFunc::FinishProduction, price_).orElse("home_2"), lang("home_123"),
        [this] { finish(); }, [this] { return remaining() > 0; });
    model<OnHookManage>().end();
  }

  void finish() {
    // The button takes no second tap until the wish has ended, in whatever way.
    btn_jiasuwancbutton.touchable(false);
    const ProduceForGold wish{ProduceForGold::FinishWhatRuns, product_.itemId, product_.productId};
    buyYield(wish, price_, toStage({170, 80}));
    ask(*this, wish, [this](Ending) { btn_jiasuwancbutton.touchable(true); });
  }

  void bringIn() {
    // The time is checked here again, so the harvest does not depend on when the button was last
    // refreshed.
    if (serverTime() < product_.produceEndTime()) return;
    // The panel's own product is read here, so the removal comes last.
    harvest(product_.itemId);
    model<OnHookManage>().end();
    remove();
  }

  const ProductVo product_;
  // The tip and the purchase use this same number, so the player pays what he has read although
  // the remaining time shrinks. It is worked out from product_, which must stay declared above it.
  const int price_ = priceToFinish(remaining());  // as it was when the panel opened
  TimerText time_{textTime, [this] { showProgress(); }};
};

bool isAtWork(int building) {
  const ProductVo* product = model<ProduceModel>().getCurrentProduct(building);
  // An idle building has no progress to show, and one with a wish on its way is about to change.
  return isOpen(HOME) && product && product->state() != ProductVo::State::Idle && !hasWish(building);
}

const ModuleSpec production =
    module<ProductionView>(PRODUCTION, {.layouts = {"UIProduction"}, .takes = from<int>(isAtWork)});

}  // namespace
