// The tree that a league waters together.

#include <algorithm>

#include "engine/controls/List.h"
#include "game/core/Language.h"
#include "game/league/LeagueQuestions.h"
#include "game/league/MembersPanel.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/social/Speaking.h"
#include "game/ui/Alert.h"
#include "game/ui/ButtonLineItem.h"
#include "game/ui/ModuleSpec.h"
#include "proto/VipFunc.h"

namespace {

enum Waterer { Myself = 1, Immortal = 2 };

// To the league's panel, also for who has come from elsewhere.
void leaveTree() {
  open(BUND);
  close(OPEN_BUND_WATER);
}

class BundWaterItem : public ButtonLineItem {
 public:
  static constexpr Size SIZE{175, 52};

  BundWaterItem() : ButtonLineItem(SIZE.width, SIZE.height) {
    name_.align(Align::Center);
    name_.width(178);
    name_.y(15);
  }
  void show(int64_t member) { name_.text(model<BundModel>().nameOf(member)); }

 private:
  Label& name_ = add<Label>("", TextStyle{.size = 16, .bold = true});
};

class BundWaterView : public View {
  static constexpr auto UI_NAME = "UIBundWater";
  ELEMENT(Button, btn_djggbutton);
  ELEMENT(Button, btn_zhxrbutton);
  ELEMENT(Button, btn_zhmybutton);
  ELEMENT(Node, con_list);
  ELEMENT(Label, lb_fruit);
  ELEMENT(Label, lb_left);

 public:
  BundWaterView() : View(UI_NAME) {
    btn_djggbutton.onTap([] { ask(WaterTree{{Myself}}); });
    btn_zhxrbutton.onTap([this] { callImmortal(); });
    btn_zhmybutton.onTap([] { callToWater(); });
    lb_fruit.visible(false);
    lb_fruit.wrap();
    list_.size(con_list.size());
    list_.rowSize(BundWaterItem::SIZE.width, BundWaterItem::SIZE.height);
    list_.choice(Choice::None);
    list_.thinBar();
    on<BundAction>([this](const BundAction& done) {
      tellFruit(done.action);
      refresh();
    });
    on<BundWaterSuc>([this](auto&) { tellWatering(); });
    refresh();
  }

 private:
  static constexpr int FULL = 8;  // it bears fruit, and begins anew

  void callImmortal() {
    spendGold(*this, {VipFunc::WaterLeagueTree, 10},
              lang("bund_ccc1") + (hasOurRules() ? lang("bund_waterAward") : ""), WaterTree{{Immortal}});
  }

  // Only a watering that leaves nobody in the list has brought it: midnight empties that as well. Others'
  // trees bear none.
  void tellFruit(int action) {
    if (!hasOurRules()) return;
    const bool isEmpty = model<BundModel>().bundInfo.watering.empty();
    if (!isEmpty || action == LeagueAction::Open) lb_fruit.visible(false);
    if (isEmpty && action == LeagueAction::Water) lb_fruit.visible(true);
  }

  // One for each who has watered it, and all while it has just borne them.
  void ripen(int peaches) {
    for (int i = 1; i <= FULL; ++i)
      element<Node>(("img_xiantao" + std::to_string(i)).c_str()).visible(i <= peaches);
  }

  void refresh() {
    const BundModel& bund = model<BundModel>();
    const int watered = static_cast<int>(bund.bundInfo.watering.size());
    if (watered >= FULL) return leaveTree();
    lb_left.text(hasOurRules() ? lang("bund_untilFruit", {{"left", FULL - watered}}) : "");
    const bool isDone = bund.isJiaoGuan(user().userId);
    btn_djggbutton.visible(!isDone);
    btn_zhxrbutton.x(isDone ? (btn_djggbutton.x() + beside_) / 2 : beside_);
    ripen(lb_fruit.visible() ? FULL : watered);
    list_.refresh(bund.bundInfo.watering);
  }

  const float beside_ = btn_zhxrbutton.x();  // the other button; alone it stands in the middle
  List<BundWaterItem, int64_t>& list_ = con_list.add<List<BundWaterItem, int64_t>>();
};

class BundWaterMainView : public MembersPanel {
  static constexpr auto UI_NAME = "UIBundWaters";
  ELEMENT(Node, con_1);

 public:
  BundWaterMainView() : MembersPanel(UI_NAME) { con_1.add<BundWaterView>(); }

 private:
  void close() override { leaveTree(); }
};

const ModuleSpec bundWater = module<BundWaterMainView>(
    OPEN_BUND_WATER, {.layouts = {"UIBundWaters", "UIBundWater"}, .takes = isMember});

}  // namespace
