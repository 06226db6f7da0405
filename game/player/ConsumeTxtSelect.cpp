/*
 * Shows a list with one tick box for each group of functions that can cost gold, where the player
 * chooses which of them ask first. The centre frame builds the rows from what VipModel says, and a
 * flipped box goes through choose() into both the list and the model. When UpdateStateRes arrives,
 * keepAsking() clears the tip entries of the ticked groups.
 */
#include <array>

#include "engine/controls/List.h"
#include "engine/controls/TickBox.h"
#include "game/core/Language.h"
#include "game/player/VipModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/UIPanelBase.h"
#include "proto/VipFunc.h"

namespace {

// Whatever asks before it costs gold, each function once. The n-th line is called consumeTxtTip<n>.
const std::array<std::vector<int>, 16> FUNCTIONS = {{
    {VipFunc::MoneyTree},
    {VipFunc::CollectMerit},
    {VipFunc::ForgeSoul},
    {VipFunc::GoldHoe},
    {VipFunc::OfferGold},
    {VipFunc::BuyPalaceAttempt},
    {VipFunc::BuyWorldBossAttempt, VipFunc::CheerWorldBoss},
    {VipFunc::BuyBoardEnergy, VipFunc::BuyTeleport},
    {VipFunc::BuyTrainingEnergy},
    {VipFunc::BuyArenaAttempt, VipFunc::ClearArenaPause, VipFunc::ArenaAward},
    {VipFunc::TreasuryForGold, VipFunc::TreasuryCard},
    {VipFunc::TakeAllSouls, VipFunc::TrainHeroLine},
    {VipFunc::RemoveGem, VipFunc::DowngradeMagicWeapon},
    {VipFunc::WaterLeagueTree},
    {VipFunc::FinishProduction, VipFunc::RefreshMysticalGoods},
    {VipFunc::AskToDrawCart, VipFunc::CheerEscort},
}};

// `group` is the index into FUNCTIONS and also the row's place in the list, because the rows are
// pushed in that order. choose() relies on both.
struct ConsumeTxtVo {
  size_t group;
  bool isOpen;  // it asks
};

// Works on its own copy of the row, so a flip reaches the list only through the callback.
class ConsumeTxtRender : public Node {
 public:
  static constexpr Size SIZE{596, 38};

  explicit ConsumeTxtRender(std::function<void(const ConsumeTxtVo&)> chosen) {
    icon_.position(10, 9);
    lb_txt_.position(42, 10);
    icon_.onFlip([this, chosen = std::move(chosen)] {
      row_.isOpen = icon_.ticked();
      chosen(row_);
    });
  }

  void show(const ConsumeTxtVo& row) {
    row_ = row;
    // Groups count from 0 and texts from 1: group 0 shows consumeTxtTip1, group 15
    // consumeTxtTip16. Moving a line of FUNCTIONS therefore means moving its text too.
    lb_txt_.text(lang("consumeTxtTip" + std::to_string(row.group + 1)));
    icon_.ticked(row.isOpen);
  }

 private:
  ConsumeTxtVo row_{};
  TickBox& icon_ = add<TickBox>();
  Label& lb_txt_ = add<Label>("", TextStyle{.size = 16, .color = 0xFFF9A0});
};

class ConsumeTxtMainViewCenterFrame : public View {
  static constexpr auto UI_NAME = "UIConsumeTxtSelectCenterFrame";
  ELEMENT(Button, btn_anniubutton);
  ELEMENT(Node, img_xftxzi);
  ELEMENT(Node, con_1);

 public:
  ConsumeTxtMainViewCenterFrame() : View(UI_NAME) {
    btn_anniubutton.touchable(false);
    list_txt.size(con_1.size());
    list_txt.rowSize(ConsumeTxtRender::SIZE.width, ConsumeTxtRender::SIZE.height);
    list_txt.name("list_txt");
    list_txt.thinBar();
    // One asking function is enough to tick its whole group, so a row can start ticked while
    // another of its functions doesn't ask yet.
    std::vector<ConsumeTxtVo> rows;
    for (size_t group = 0; group < FUNCTIONS.size(); ++group)
      rows.push_back({group, std::ranges::any_of(FUNCTIONS[group], [](int function) {
                        return model<VipModel>().isHasTips(function);
                      })});
    list_txt.data(rows);
    on<UpdateStateRes>([this](auto&) { keepAsking(); });
  }

 private:
  // A row keeps what the player chose, also while it is out of sight.
  void choose(const ConsumeTxtVo& row) {
    // keepAsking() reads the list's rows, so without this it would go by the choice before the
    // flip.
    list_txt.replace(static_cast<int>(row.group), row);
    model<VipModel>().askBeforeSpending(row.isOpen, FUNCTIONS[row.group]);
  }

  // A group asks with all of its functions, whatever the server still says of one.
  void keepAsking() {
    // Unticked rows are passed over, and their entries stay as they are.
    for (const ConsumeTxtVo& row : list_txt.data())
      if (row.isOpen)
        for (const int function : FUNCTIONS[row.group]) model<VipModel>().funcTipMap.erase(function);
  }

  using Rows = List<ConsumeTxtRender, ConsumeTxtVo>;
  // Has to stay below con_1: members are initialised in the order of declaration, and this one is
  // created inside con_1.
  Rows& list_txt = con_1.add<Rows>([this] {
    return std::make_unique<ConsumeTxtRender>([this](const ConsumeTxtVo& row) { choose(row); });
  });
};

class ConsumeTxtMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIConsumeTxtSelect";

 public:
  ConsumeTxtMainView() : UIPanelBase(UI_NAME) {
    anchor(add<ConsumeTxtMainViewCenterFrame>(), Anchor::Center);
  }
};

const ModuleSpec consumeTxtSelect = module<ConsumeTxtMainView>(
    CONSUME_TXTSELECT, {.layouts = {"UIConsumeTxtSelect", "UIConsumeTxtSelectCenterFrame"}});

}  // namespace
