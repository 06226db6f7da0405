/*
 * Shows the player's prestige level, his progress to the next one and a list of what the levels
 * bring. refresh() does the work: it runs once at the end of the set-up and again when the user's
 * data or the VIP counts change. The two buttons only send questions, so the view itself changes
 * when those events arrive. getReputationLvs() supplies the list, and each entry is drawn by a
 * ReputationLvView.
 */
#include <algorithm>

#include "engine/controls/List.h"
#include "engine/controls/ProgressBar.h"
#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/economy/ReputationLvInfo.h"
#include "game/economy/ReputationLvVo.h"
#include "game/economy/Salary.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/player.pb.h"

namespace {

constexpr auto PACK = "UIResReputation";

struct RaisePrestige {
  // The question carries no target level, and whatever a PropertiesResMsg holds, it counts as the
  // answer.
  auto message() const { return request(Ask::RaisePrestige); }
  bool isAnswer(const msg::PropertiesResMsg&) const { return true; }
};

// Whatever is neither Location nor Fabao is taken for a formation, so None must be ruled out
// before the call, as show() does with hasItem.
std::unique_ptr<Node> iconOf(const ReputationLvVo& level) {
  constexpr Size ICON{55, 55};
  if (level.itemAwardType == ReputationLvVo::Award::Location) {
    auto seat = makePicture("img_1tupian", "UIResCommon");
    seat->size(ICON.width, ICON.height);
    return seat;
  }
  if (level.itemAwardType == ReputationLvVo::Award::Fabao)
    return makeIcon(EasyGet::getFabao(level.itemAwardRes), ICON);
  return makeIcon(EasyGet::getFormation(level.itemAwardRes), ICON);
}

// A level, what it asks for and what it brings.
class ReputationLvView : public View {
  static constexpr auto UI_NAME = "UIReputationLv";
  ELEMENT(Node, con_num1);
  ELEMENT(Node, con_num2);
  ELEMENT(Node, img_swji);
  ELEMENT(Node, img_vkji);
  ELEMENT(Node, img_yikaiqizi);
  ELEMENT(Node, img_weikaiqizi);
  ELEMENT(Label, lb_need);
  ELEMENT(Label, lb_slavry);
  ELEMENT(Node, img_djkuang2);
  ELEMENT(Node, con_item);
  ELEMENT(Node, img_czrszjzi);
  ELEMENT(Node, img_hdxzxzi);
  ELEMENT(Node, img_hdxfbzi);
  ELEMENT(Node, img_yilingquzi);

 public:
  ReputationLvView() : View(UI_NAME) {}

  void show(const ReputationLvVo& level) {
    // Splits the level into two digits, each with its own picture: an open level 7 gives "img_sw0"
    // and "img_sw7", a closed 12 gives "img_vk1" and "img_vk2". From 100 on the first part would
    // no longer be a single digit.
    put(con_num1, level.lv / 10, level.isOpen);
    put(con_num2, level.lv % 10, level.isOpen);
    showIf(level.isOpen, {&img_swji, &img_yikaiqizi});
    showIf(!level.isOpen, {&img_vkji, &img_weikaiqizi});
    lb_need.text(level.openRequire);
    lb_slavry.text(level.dailyAwardMoney);

    using Award = ReputationLvVo::Award;
    const bool hasItem = level.itemAwardType != Award::None;
    img_djkuang2.visible(hasItem);
    img_yilingquzi.visible(hasItem && level.isOpen);
    img_czrszjzi.visible(level.itemAwardType == Award::Location);
    img_hdxzxzi.visible(level.itemAwardType == Award::Formation);
    img_hdxfbzi.visible(level.itemAwardType == Award::Fabao);
    // Emptied even when the level has no award, or the icon of a level shown here before would
    // stay.
    con_item.removeChildren();
    if (hasItem) con_item.adopt(iconOf(level));
  }

 private:
  static void put(Node& place, int digit, bool isOpen) {
    place.removeChildren();
    place.adopt(makePicture((isOpen ? "img_sw" : "img_vk") + std::to_string(digit), PACK));
  }
};

// How far the player's name reaches, and what it pays. Above the last level nothing is left to reach.
class ReputationView : public View {
  static constexpr auto UI_NAME = "UIReputation";
  ELEMENT(Label, lb_lv);
  ELEMENT(Label, lb_reputation);
  ELEMENT(Label, lb_dailyAward);
  ELEMENT(Label, lb_progress);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Node, img_shengwangtu);
  ELEMENT(Node, img_jindutiaodi2);
  ELEMENT(NineSlice, img_jindutiao);
  ELEMENT(Button, btn_shengjibutton);
  ELEMENT(Button, btn_lqflbutton);
  ELEMENT(Node, con_2);

 public:
  ReputationView() : View(UI_NAME) {
    setIconTip(img_icoqianbi, "money");
    setIconTip(img_shengwangtu, "prestige");
    btn_shengjibutton.onTap([] { ask(RaisePrestige()); });
    btn_lqflbutton.onTap([] { takeSalary(); });
    showProgressWhileHeld();
    levels_.size(700, 253);
    levels_.arrange(column({.gap = 12}));
    levels_.rowSize(648, 83);
    levels_.thinBar();
    refresh();
    on<VipCountUpData>([this](auto&) { refresh(); });
    on<UserBaseDataChange>([this](auto&) { refresh(); });
    // Comes after refresh(), which decides whether the button that the guide points to is visible.
    if (model<GuideModel>().isRunning(GuidActionId::RaiseReputation))
      openGuid(*this, btn_shengjibutton, lang("guid_shengwang1"), GuidActionId::RaiseReputation);
  }

 private:
  void showProgressWhileHeld() {
    lb_progress.visible(false);
    // The label takes no touches itself, so that it does not catch those meant for the bar.
    lb_progress.touchable(false);
    for (Node* part : {static_cast<Node*>(&img_jindutiaodi2), static_cast<Node*>(&img_jindutiao)})
      part->onTouch([this](const Touch& touch) {
        if (touch.phase == Phase::Began) lb_progress.visible(true);
        // A cancelled touch counts as released too, or the numbers would stay on the screen.
        if (touch.phase == Phase::Ended || touch.phase == Phase::Cancelled) lb_progress.visible(false);
      });
  }

  void refresh() {
    const auto& levels = table<ReputationLvInfo>();
    const ReputationLvInfo* now = levels.find(user().prestigeLevel);
    const ReputationLvInfo* next = levels.ifAny(user().prestigeLevel + 1);
    if (!now) return;
    lb_lv.text(user().prestigeLevel);
    lb_reputation.text(user().prestige);
    lb_dailyAward.text(now->rev);

    // Progress counts from the threshold of the present level. With thresholds 100 and 300 and 150
    // prestige the label reads 50/200. On the last level there is no next threshold, so the
    // level's own one serves as the span.
    const int64_t gained = user().prestige - now->pre, span = next ? next->pre - now->pre : now->pre;
    lb_progress.text(std::to_string(gained) + "/" + std::to_string(span));
    constexpr float BAR = 377;
    // A span of 0 gives a full bar instead of a division by zero. The clamp keeps the bar within
    // its frame when prestige lies below the present threshold or beyond the next; the label still
    // shows the real numbers. A share of 0.25 makes 94.25, rounded to 94.
    const double share =
        span > 0 ? std::clamp(static_cast<double>(gained) / static_cast<double>(span), 0., 1.) : 1;
    const float width = std::round(BAR * static_cast<float>(share));
    img_jindutiao.visible(width > 0);
    if (width > 0) img_jindutiao.width(width);

    // Without a next level there is no rise. While a rise is possible its button hides the one for
    // the salary, so both are never visible together.
    const bool canRise = next && user().prestige >= next->pre;
    btn_shengjibutton.visible(canRise);
    btn_lqflbutton.visible(!canRise && isSalaryDue());
    if (std::exchange(level_, user().prestigeLevel) == level_ && levels_.count()) return;
    levels_.refresh(getReputationLvs());
    // The rows must be filled before count() is asked. Rows and levels both count from 0: with ten
    // rows, level 3 scrolls to row 4, the next to reach, and level 9 stays at row 9.
    levels_.scrollToRow(std::min(level_ + 1, levels_.count() - 1));
  }

  // Only a reference to a list that is added to con_2, which therefore has to be declared above
  // it: members are initialised in the order of their declaration.
  List<ReputationLvView, ReputationLvVo>& levels_ = con_2.add<List<ReputationLvView, ReputationLvVo>>();
  int level_ = -1;
};

class ReputationBaseView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIReputationBaseView";
  ELEMENT(Node, con_1);

 public:
  ReputationBaseView() : UIPanelBase(UI_NAME) { con_1.add<ReputationView>(); }
};

const ModuleSpec reputation = module<ReputationBaseView>(
    REPUTATION, {.layouts = {"UIReputationBaseView", "UIReputation", "UIReputationLv"}});

}  // namespace
