// A whole screen as a subject writes it: what it shows, what its buttons ask for, and when it looks again.

#include "game/core/Model.h"
#include "game/core/Resources.h"
#include "game/core/ServerTime.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/TimerText.h"
#include "game/ui/Tips.h"
#include "game/ui/View.h"
#include "tests/ui/WithCommonParts.h"

namespace {

// Carries no numbers: whoever hears it reads the model again.
struct GrainTraded {};
struct GranaryModel : Model {
  int grain = 100, coins = 60;
};
constexpr Module<> GRANARY{"GRANARY"};

// Ten grain cost one coin, and a negative amount sells: -100 takes 100 grain and gives 10 coins.
// Whether the stock suffices is the caller's concern, and the view switches its buttons off for
// that. The event comes last, when both numbers are new.
void tradeGrain(int amount) {  // a real one asks the server
  auto& granary = model<GranaryModel>();
  granary.grain += amount;
  granary.coins -= amount / 10;
  emit(GrainTraded{});
}

// A tap changes the model through tradeGrain, the event comes back, and refresh() sets the labels
// and buttons from the model. The view keeps no copy of the numbers.
class GranaryView : public View {
  static constexpr auto UI_NAME = "UIGranary";
  ELEMENT(Node, img_grain);
  ELEMENT(Label, lb_grain);
  ELEMENT(Label, lb_coins);
  ELEMENT(Label, lb_closes);
  ELEMENT(Button, btn_buy);
  ELEMENT(Button, btn_sell);

 public:
  GranaryView() : View(UI_NAME) {
    setIconTip(img_grain, "liangcao");
    btn_buy.onTap([] { tradeGrain(100); });
    btn_sell.onTap([] { tradeGrain(-100); });
    on<GrainTraded>([this](auto&) { refresh(); });
    closing_.countDownTo(serverTime() + 10 * MINUTE);
    refresh();
  }

 private:
  void refresh() {
    auto& granary = model<GranaryModel>();
    lb_grain.text(std::to_string(granary.grain));
    lb_coins.text(std::to_string(granary.coins));
    // Each trade moves 100 grain for 10 coins, so these are the least amounts that keep both
    // numbers from going below zero.
    btn_buy.enabled(granary.coins >= 10);
    btn_sell.enabled(granary.grain >= 100);
  }

  // Declared after lb_closes, which it writes to, as members are built in that order. At zero it
  // removes the view, and itself with it.
  TimerText closing_{lb_closes, [this] { remove(); }};
};

const ModuleSpec granary = module<GranaryView>(GRANARY, {.layouts = {"UIGranary"}});

constexpr auto LAYOUT = R"(<UICoord uiName="UIGranary" uiWidth="400" uiHeight="220"><uis>
  <ui name="img_back" x="0" y="0" width="400" height="220" textureId="UIResCommonMobile" textureType="img_panelDark"/>
  <ui name="lb_title" x="0" y="12" width="400" height="26" size="20" color="0xFFE0A0" align="center" label="粮仓"/>
  <ui name="img_grain" x="40" y="60" width="33" height="33" textureId="UIResCommonMobile" textureType="img_liangcao"/>
  <ui name="lb_grain" x="80" y="66" width="100" height="22" size="16" color="0xFFF2D0"/>
  <ui name="img_coins" x="220" y="60" width="33" height="33" textureId="UIResCommonMobile" textureType="img_icoqianbi"/>
  <ui name="lb_coins" x="260" y="66" width="100" height="22" size="16" color="0xFFF2D0"/>
  <ui name="lb_until" x="40" y="116" width="100" height="22" size="16" color="0xFFF2D0" label="距离关仓"/>
  <ui name="lb_closes" x="140" y="116" width="100" height="22" size="16" color="0xFFF2D0"/>
  <ui name="btn_buy" x="60" y="160" width="112" height="36" textureId="UIResCommonMobile" textureType="btn_jade" label="买 进"/>
  <ui name="btn_sell" x="228" y="160" width="112" height="36" textureId="UIResCommonMobile" textureType="btn_red" label="卖 出"/>
</uis></UICoord>)";

using ScreenTest = WithCommonParts;

TEST_F(ScreenTest, aWholeScreenIsAPageOfCode) {
  // The sums below rest on a new model with 100 grain and 60 coins.
  forgetModels();
  folder.write("ui/UIGranary.xml", LAYOUT);
  open(GRANARY);
  stage.pass(500ms);
  auto text = [&](const char* label) { return dynamic_cast<Label&>(*stage.find(label)).text(); };
  EXPECT_EQ(text("lb_closes"), "00:10:00");
  tapOn("btn_buy");
  EXPECT_EQ(text("lb_grain") + " " + text("lb_coins"), "200 50");
  // Grain goes from 200 to 100 to 0: two sales bring 20 coins, and the third tap meets a disabled
  // button, so the coins stay at 70.
  for (int i = 0; i < 3; ++i) tapOn("btn_sell");  // the third finds an empty granary
  EXPECT_EQ(text("lb_grain") + " " + text("lb_coins"), "0 70");
}

}  // namespace
