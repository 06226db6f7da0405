/*
 * Shows how far the player's payments have brought him towards the next VIP level, and lets him
 * leaf through the levels with their privileges and gifts. Two levels are kept apart: the player's
 * own, read from user() by showPlayer(), and the one looked at, kept in VipModel and drawn by
 * showLevel(). The selector links them, for when the player's level rises it is scrolled there,
 * and its change handler stores the new level and redraws. VipBaseView only sets this view into a
 * panel.
 */
#include <algorithm>

#include "engine/controls/List.h"
#include "engine/controls/ProgressBar.h"
#include "engine/scene/Gestures.h"
#include "game/activity/ActiveHelp.h"
#include "game/activity/ActivityPage.h"
#include "game/award/ItemIcon.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/core/PlatformRun.h"
#include "game/core/Split.h"
#include "game/player/UserModel.h"
#include "game/player/VipInfo.h"
#include "game/player/VipModel.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Modules.h"
#include "game/ui/NumberHelp.h"
#include "game/ui/SelectorMobile.h"
#include "game/ui/UIPanelBase.h"
#include "game/welfare/FillMoney.h"
#include "proto/Activities.h"

namespace {

// The number of tabs, the end for the right arrow, and the level from which the note about the
// next one is hidden.
constexpr int HIGHEST = 10;

// "VIP 7" in pictures.
std::unique_ptr<Node> makeTab(int level) {
  static constexpr const char* DIGITS[] = {"img_azero", "img_aone", "img_atwo",   "img_athree", "img_afour",
                                           "img_afive", "img_asix", "img_aseven", "img_aeight", "img_anine"};
  std::vector<std::string> parts = {"img_viptqdjzi"};
  // One picture for each digit: level 10 appends img_aone and img_azero. The level must not be
  // negative, since a minus sign has no place in DIGITS.
  for (const char digit : std::to_string(level)) parts.emplace_back(DIGITS[digit - '0']);
  return pictureRow(parts, "UIResVip", 6);
}

struct Privilege : Label {
  Privilege() : Label("", {.size = 14, .color = 0xFFE9C4, .outline = 1}) {}
  void show(const std::string& words) { text(words); }
};

class GiftCell : public Node {
 public:
  // The frame becomes child 0, on which show() relies.
  explicit GiftCell(std::unique_ptr<Node> frame) { adopt(std::move(frame)); }

  // Can be called again for another item: everything after the frame is removed first. The amount
  // is placed after its text is set, because its width decides where it starts: at 20 wide, x is 3
  // + 57 - 20 = 40, flush with the icon's right edge.
  void show(const ItemShowVo& item) {
    constexpr float ICON = 57, EDGE = 3;
    constexpr size_t SHORTENED = 5;
    while (children() > 1) child(1).remove();
    adopt(makeIcon(item, {ICON, ICON})).position(EDGE, EDGE);
    Label& amount = add<Label>("×" + getAb(item.number, SHORTENED), TextStyle{.size = 13, .outline = 1});
    amount.position(EDGE + ICON - amount.width(), EDGE + ICON - amount.height());
    amount.touchable(false);
  }
};

// What the player's VIP level is worth, and what the others would be. A recharge shows at once.
class VipView : public View {
  static constexpr auto UI_NAME = "UIVip";
  ELEMENT(Label, lb_nowLv);
  ELEMENT(Node, img_jindutiaodi);
  ELEMENT(NineSlice, img_jindutiaoh);
  ELEMENT(Label, lb_bar);
  ELEMENT(Label, lb_noteLevelUp);
  ELEMENT(Button, btn_chongzhihbutton);
  ELEMENT(Button, btn_dxczbutton);
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Node, img_zhezhao);
  ELEMENT(Button, btn_zuojtbutton);
  ELEMENT(Button, btn_youjtbutton);
  ELEMENT(Label, lb_txt);
  ELEMENT(Node, con_3);
  ELEMENT(Node, img_lipin);
  ELEMENT(Label, lb_t4);  // says that it leads to the gifts

 public:
  VipView() : View(UI_NAME) {
    leaveOut(*this, {"btn_yjlqbutton"});  // gifts are taken elsewhere
    for (Label* words : {&lb_nowLv, &lb_bar, &lb_noteLevelUp, &lb_txt}) words->outline();
    btn_chongzhihbutton.onTap([] { platformPay(); });
    btn_dxczbutton.onTap([] { duanxinchongzhi(); });
    const bool isBySms = platformRun().isShowDuanxinChongzhi();
    btn_dxczbutton.visible(isBySms);
    // The recharge button moves only where the second one is shown as well.
    if (isBySms) btn_chongzhihbutton.y(77);
    // arrangeLists() comes first, since offerLevels() ends by filling both lists.
    arrangeLists();
    offerLevels();
    showPlayer();
    on<UserBaseDataChange>([this](auto&) {
      showPlayer();
      const int level = user().vipLevel;
      // Stores the new level and compares the old one: from 3 to 5 the selector goes to index 4, a
      // second notice at 5 does nothing. A fall is stored too, so that a later rise counts from
      // there.
      if (std::exchange(reached_, level) < level) levels_.scrollToIndex(level - 1);
    });
    onTap(img_lipin, [](Touch&) {
      open(EXCITING_ACTIVITY, Activity::VipLevelGifts);
      close(VIP);
    });
    // The way to the gifts is open only while their activity is: otherwise img_lipin takes no
    // touch and its label is hidden.
    followActivities(*this, [this] {
      const bool areThere = isActivityOpen(Activity::VipLevelGifts);
      img_lipin.touchable(areThere);
      lb_t4.visible(areThere);
    });
  }

 private:
  // A reference into the model, so writing through it changes showLv itself and the choice
  // outlives this view. Counts from 1, while the selector's indexes count from 0.
  static int& shown() { return model<VipModel>().showLv; }

  void arrangeLists() {
    privileges_.size(con_2.size());
    privileges_.rowSize(520, 18);
    privileges_.arrange(column({.gap = 3, .padding = {.left = 20, .top = 3}}));
    privileges_.thinBar(true);
    gift_.size(150, 300);
    gift_.arrange(tiles({.gap = 14, .across = Spot::Middle, .pages = Pages::Sideways}));
  }

  // A finger that moves sideways over the privileges turns to the next level, too.
  void offerLevels() {
    for (int level = 1; level <= HIGHEST; ++level) levels_.addItem(makeTab(level));
    // Taken before con_2 changes its parent, as its position is relative to that. With con_1 at
    // (10, 20) and con_2 at (40, 90) it becomes (30, 70) within the selector.
    const Point place = con_2.position() - con_1.position();
    con_2.moveTo(levels_);
    con_2.position(place.x, place.y);
    img_zhezhao.touchable(false);
    btn_zuojtbutton.onTap([this] { levels_.turnLeft(); });
    btn_youjtbutton.onTap([this] { levels_.turnRight(); });
    levels_.onChange([this](int index) {
      // Redraws only if the level differs from the one stored.
      if (std::exchange(shown(), index + 1) != index + 1) showLevel();
    });
    levels_.scrollToIndex(shown() - 1, true);
    // Needed for the first drawing: scrolling to the level already stored counts as no change in
    // the handler above.
    showLevel();
  }

  void showPlayer() {
    const auto& levels = table<VipInfo>();
    const VipInfo* now = levels.find(user().vipLevel);
    // At the highest row there is no next one; `to` then equals `from` and the span is 0.
    const VipInfo* next = levels.ifAny(user().vipLevel + 1);
    if (!now) return;
    const int from = now->needPayAmount, to = next ? next->needPayAmount : from;
    // Both are measured from the start of the current level. If it needs 100 and the next 300, 180
    // paid give 80 of 200: the bar stands at 0.4, the text is 80/200 and the note asks for 120
    // more. Somebody who has paid less than his level needs gets a negative `paid`, shown as 0.
    const int paid = user().payAmount - from, span = to - from;
    lb_nowLv.text(user().vipLevel);
    // Without a span there is nothing to divide by: the bar is full if the level's amount is paid,
    // else empty.
    bar_.value(span ? std::clamp(static_cast<float>(paid) / static_cast<float>(span), 0.f, 1.f)
                    : static_cast<float>(paid >= 0));
    lb_bar.text(std::to_string(std::max(paid, 0)) + (next ? "/" + std::to_string(span) : ""));
    lb_noteLevelUp.visible(user().vipLevel < HIGHEST);
    lb_noteLevelUp.text(lang("vip_nextRequire", {{"payAmount", std::max(to - user().payAmount, 0)},
                                                 {"nextLv", user().vipLevel + 1}}));
  }

  void showLevel() {
    lb_txt.text(shown());
    btn_zuojtbutton.enabled(shown() > 1);
    btn_youjtbutton.enabled(shown() < HIGHEST);
    std::vector<std::string> privileges;
    // Kept in a variable because the pieces from split() are views into it; each is copied into a
    // string of its own below.
    const std::string words = lang("vip_lvInfo" + std::to_string(shown()));
    for (const std::string_view each : split(words, ';')) privileges.push_back(std::string(each) + "；");
    privileges_.data(std::move(privileges));
    const VipInfo* level = table<VipInfo>().find(shown());
    // A level without a row, or a gift without one, leaves the list empty, so nothing stays from
    // the level shown before.
    const AwardInfo* gift = level ? table<AwardInfo>().find(level->gift) : nullptr;
    gift_.data(gift ? EasyGet::analysisAwards(*gift) : std::vector<ItemShowVo>());
  }

  // The player's level at the last notice, by which the handler of UserBaseDataChange tells a
  // rise.
  int reached_ = user().vipLevel;
  // These references are initialised in the order of declaration, after the elements they build
  // on. The bar takes the place of img_jindutiaodi among its siblings.
  ProgressBar& bar_ =
      adopt(std::make_unique<ProgressBar>(img_jindutiaoh, img_jindutiaodi), img_jindutiaodi.index());
  SelectorMobile& levels_ = con_1.add<SelectorMobile>(532.f, 300.f, 225.f);
  List<Privilege, std::string>& privileges_ = con_2.add<List<Privilege, std::string>>();
  // Hands every new cell a frame of its own.
  List<GiftCell, ItemShowVo>& gift_ = con_3.add<List<GiftCell, ItemShowVo>>(
      [this] { return std::make_unique<GiftCell>(spare("img_djkuang")); });
};

class VipBaseView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIVipBase";
  ELEMENT(Node, con_1);

 public:
  VipBaseView() : UIPanelBase(UI_NAME) { con_1.add<VipView>(); }
};

// Names both layouts, since the panel builds VipView inside itself.
const ModuleSpec vip = module<VipBaseView>(VIP, {.layouts = {"UIVipBase", "UIVip"}});

}  // namespace
