// Gold that comes on top of an order: the more he buys at once, the more.

#include <algorithm>

#include "engine/platform/Time.h"
#include "game/activity/ActiveParamInfo.h"
#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/core/Language.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"

namespace {

// As the table writes them: "60", or "10%".
std::vector<AwardStep> tiers() {
  std::vector<AwardStep> tiers;
  const ActiveParamInfo* info = table<ActiveParamInfo>().find("20131001payaward");
  // Values and counts belong together by their place, and the shorter of the two lists sets the
  // end. `info` is tested first in each round, so without the table row the loop never runs and
  // the result is empty.
  for (size_t i = 0; info && i < std::min(info->values.size(), info->counts.size()); ++i)
    tiers.push_back({lang("e_active_recharge3") + info->values[i] + lang("e_active_recharge5") +
                     "<font color='#ecab33'>" + lang("e_active_recharge4") + info->counts[i] +
                     lang("e_active_recharge6") + "</font>"});
  return tiers;
}

// The text goes down to the hour and drops the minutes: 10:59 is written with hour 10.
std::string textOf(int64_t time) {
  const LocalTime at = localTime(time);
  return lang("e_active_recharge2",
              {{"year", at.year}, {"month", at.month}, {"day", at.day}, {"hour", at.hour}});
}

class RechargeView : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveRecharge";
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_txt);
  ELEMENT(Button, btn_recharge);

 public:
  RechargeView() : View(UI_NAME) {
    auto& rows = con_1.add<AwardSteps>(con_1.size(), "UIAwardStepLine");
    rows.fullBar();
    rows.show(tiers());
    // Written once, when the page is made; later news of the activity doesn't change it. If the
    // activity isn't known, the label keeps what the layout gave it.
    if (const ActiveInfo* info = model<ExcitingActivityModel>().activeInfoHash.find(Activity::RechargeTiers))
      lb_txt.text(lang("e_active_recharge1") + textOf(info->start_time) + "--" + textOf(info->end_time));
    btn_recharge.onTap([] {
      open(FILLMONEY);
      close(EXCITING_ACTIVITY);
    });
  }
};

// `row` names the same layout that the constructor gives to AwardSteps, so the two have to change
// together.
const ShowsActivity recharge({.id = Activity::RechargeTiers,
                              .title = "img_cxflzi",
                              .layout = "UIExcitingActiveRecharge",
                              .row = "UIAwardStepLine",
                              .make = newView<RechargeView>});

}  // namespace
