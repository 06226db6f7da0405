// A gift for each VIP level, handed out in their order.

#include <algorithm>

#include "game/activity/ActivityPage.h"
#include "game/award/AwardModel.h"
#include "game/award/TakeGift.h"
#include "game/player/UserModel.h"
#include "game/player/VipInfo.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"
#include "proto/Awards.h"

namespace {

// Shows a row for each VIP level that has a gift and lets the player take the first one still
// open, in the order of the table. steps() marks the rows from the player's VIP level and the
// gifts he has received. VipUpView shows them anew when the activities change and finds the row to
// scroll to by its take action, which at most one row has.
bool hasHad(int level) { return model<AwardModel>().isGiftReceived(GiftType::Vip, level); }

// Whoever has had the gift of his level has had those below it.
std::vector<AwardStep> steps() {
  const int reached = user().vipLevel;
  bool isOffered = false;
  std::vector<AwardStep> steps;
  for (const VipInfo& vip : table<VipInfo>()) {
    if (!vip.gift) continue;
    AwardStep& step = steps.emplace_back("VIP" + std::to_string(vip.level), getAwardList(vip.gift));
    // Levels not reached and those after the one on offer stay plain. With a gift at each level, a
    // player of level 5 who has had only the first sees 1 stamped, 2 to be taken, and 3 to 5
    // waiting although he has reached them.
    if (vip.level > reached || isOffered) continue;
    if (hasHad(reached) || hasHad(vip.level)) {
      step.stamp = AwardStep::Stamp::Taken;
      continue;
    }
    step.take = [level = vip.level] { ask(TakeGift{GiftType::Vip, {level}}); };
    isOffered = true;
  }
  return steps;
}

class VipUpView : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveVipUp";
  ELEMENT(Label, lb_vipLevel);
  ELEMENT(Node, con_1);
  ELEMENT(Button, btn_check);
  ELEMENT(Button, btn_recharge);

 public:
  VipUpView() : View(UI_NAME) {
    auto& rows = con_1.add<AwardSteps>(con_1.size(), "UIAwardStepVip");
    rows.thinBar(true);
    followActivities(*this, [this, &rows] {
      lb_vipLevel.text("vip" + std::to_string(user().vipLevel));
      rows.show(steps());
      const auto next =
          std::ranges::find_if(rows.data(), [](const AwardStep& step) { return bool(step.take); });
      const int row = static_cast<int>(next - rows.data().begin());
      // Scrolls only when another row is on offer than before, so a mere refresh leaves the list
      // where the player has moved it. With nothing to take, the search gives the end: that
      // position is remembered but not scrolled to.
      if (std::exchange(offered_, row) != row && next != rows.data().end()) rows.scrollToRow(row);
    });
    btn_check.onTap([] { leaveFor(VIP); });
    btn_recharge.onTap([] { leaveFor(FILLMONEY); });
  }

 private:
  static void leaveFor(const Module<>& place) {
    open(place);
    close(EXCITING_ACTIVITY);
  }

  int offered_ = AnyList::NONE;  // the row whose gift can be taken
};

const ShowsActivity vipLevelGifts({.id = Activity::VipLevelGifts,
                                   .title = "img_viplbzi",
                                   .layout = "UIExcitingActiveVipUp",
                                   .row = "UIAwardStepVip",
                                   .make = newView<VipUpView>,
                                   .replaces = {"img_tu", "img_gou", "btn_get"}});

}  // namespace
