/*
 * Pages through the adviser's titles with two arrow buttons and shows for each its picture, icon
 * and two values from the level table. It begins at the title that the player's adviser has.
 * show() does the work for the start and both arrows: it keeps the number of the title, counted
 * from 0, turns it into a level and sets which arrows can be used.
 */
#include "game/adviser/ArmyAdviserModel.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"

namespace {

constexpr int STARS = ArmyAdviserVo::STARS;

// All titles of the adviser, one after the other. It leads on to him.
class ArmyAdviserInfoView : public View {
  static constexpr auto UI_NAME = "UIArmyAdviserInfo";
  ELEMENT(Node, con_rankImg);
  ELEMENT(Node, con_icon);
  ELEMENT(Label, lb_heroic);
  ELEMENT(Label, lb_tenac);
  ELEMENT(Button, btn_zuojtbutton);
  ELEMENT(Button, btn_youjtbutton);
  ELEMENT(Button, btn_guanbibutton);

 public:
  ArmyAdviserInfoView() : View(UI_NAME) {
    leaveOut(*this, {"lb_skillName"});
    const auto& adviser = model<ArmyAdviserModel>().adviser;
    btn_zuojtbutton.onTap([this] { show(title_ - 1); });
    btn_youjtbutton.onTap([this] { show(title_ + 1); });
    btn_guanbibutton.onTap([this] {
      remove();
      open(ARMY_ADVISER);
    });
    // The - 1 keeps level 10 in title 0 and puts level 11 into title 1. An adviser who is missing,
    // or whose level the table lacks, begins at title 0.
    show(adviser && adviser->lvInfo() ? (adviser->level - 1) / STARS : 0);
  }

 private:
  // With its first star; the title that everybody begins with, with its last one.
  void show(int title) {
    title_ = title;
    // Title 0 gives level 10, title 1 level 11, title 2 level 21.
    const int level = title ? title * STARS + 1 : STARS;
    rankImg_.load(titleImage(level));
    btn_zuojtbutton.enabled(title > 0);
    // Asks the table for the first level of the next title, so the last title is found without
    // counting them.
    btn_youjtbutton.enabled(table<ArmyAdviserLevelInfo>().ifAny((title + 1) * STARS + 1));
    const auto* info = table<ArmyAdviserLevelInfo>().find(level);
    if (!info) return;
    icon_.load(info->battleIcon);
    lb_heroic.text(info->heroic);
    lb_tenac.text(info->tenacity);
  }

  DisplayImageLoader& rankImg_ = con_rankImg.add<DisplayImageLoader>("", con_rankImg.size());
  DisplayImageLoader& icon_ = con_icon.add<DisplayImageLoader>("", con_icon.size());
  int title_ = 0;
};

const ModuleSpec armyAdviserInfo =
    module<ArmyAdviserInfoView>(ARMY_ADVISER_INFO, {.layouts = {"UIArmyAdviserInfo"}});

}  // namespace
