// Gold that is spent comes back in lucky bags.

#include "game/activity/ActiveParamInfo.h"
#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/TakeActivityAward.h"
#include "game/award/AwardList.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/ui/Alert.h"
#include "proto/Activities.h"
#include "proto/ActivityGifts.h"

namespace {

// Puts the items of all awards in the row together, in the table's order and without merging equal
// ones. Without the row it is empty.
std::vector<ItemShowVo> whatABagCanHold() {
  std::vector<ItemShowVo> all;
  if (const ActiveParamInfo* info = table<ActiveParamInfo>().find(LuckyBag::ROW))
    for (const std::string& award : info->values)
      std::ranges::move(getAwardList(Cell(award)), std::back_inserter(all));
  return all;
}

// Shows the gold spent as a bar and as bags that light up. The model's costIngot is the only
// state: refresh() reads it anew each time, and opening a bag changes nothing here until the model
// changes.
class IngotCostView : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveIngotCost";
  ELEMENT(NineSlice, img_jindutiao);
  ELEMENT(Label, lb_cost);
  ELEMENT(Label, lb_last);
  ELEMENT(Label, lb_txt);
  ELEMENT(Node, con_1);

 public:
  IngotCostView() : View(UI_NAME) {
    lb_txt.visible(false);
    img_jindutiao.fixEdges();
    lb_cost.outline();
    con_1.add<AwardList>(whatABagCanHold(), con_1.size(), AwardLooks{.width = 76},
                         strip({.gap = 14, .along = Spot::Middle}));
    for (int bag = 1; bag <= BAGS; ++bag) bagAt(bag).onTap([this] { open(); });
    followActivities(*this, [this] { refresh(); });
  }

 private:
  static constexpr int BAGS = 10;

  // The layout must have btn_1 to btn_10, since the names are put together from the number.
  Button& bagAt(int number) { return element<Button>(("btn_" + std::to_string(number)).c_str()); }

  // Whichever he touches is the next one.
  void open() {
    // Checked on the tap because the bags stay touchable when they are dim. The claim names no
    // bag.
    if (spent() < LuckyBag::GOLD) return alert(*this, lang("e_active_100"));
    ask(TakeActivityAward{Activity::GoldSpent});
  }

  void refresh() {
    // Whole bags only: if a bag took 100 gold, 250 spent would make 2 ready. The label shows the
    // full number even when it is above the ten bags on the page.
    const int ready = spent() / LuckyBag::GOLD;
    lb_cost.text(std::to_string(spent()) + "/" + std::to_string(LuckyBag::GOLD));
    lb_last.text(ready);
    // The bar measures the way to one bag and stays full beyond it, as the amount is held between
    // 0 and LuckyBag::GOLD. In the example above, 40 spent fill two fifths of it.
    const float filled =
        std::round(whole_ * static_cast<float>(std::clamp(spent(), 0, LuckyBag::GOLD)) / LuckyBag::GOLD);
    img_jindutiao.visible(filled > 0);
    img_jindutiao.width(filled);
    for (int bag = 1; bag <= BAGS; ++bag) bagAt(bag).alpha(bag <= ready ? 1 : 0.5f);
  }

  // The full width as the layout has it. It must be read before the first refresh() sets the bar's
  // width, or the bar would be measured against an already shortened one.
  const float whole_ = img_jindutiao.width();
  static int spent() { return model<ExcitingActivityModel>().costIngot; }
};

const ShowsActivity luckyBags({.id = Activity::GoldSpent,
                               .title = "img_xfflzi",
                               .layout = "UIExcitingActiveIngotCost",
                               .make = newView<IngotCostView>});

}  // namespace
