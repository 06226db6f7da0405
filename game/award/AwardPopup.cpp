/*
 * Builds the popups for an AwardNotice: one for what was gained, and one that serves both salary
 * and arena, with pictures and buttons switched by the kind. The notice comes in as a std::any,
 * makePopup() picks the class by its kind, and either class shows the items as an AwardList. A tap
 * on the taking button removes the popup and calls the notice's taken.
 */
#include "game/award/AwardPopup.h"

#include "game/award/AwardList.h"
#include "game/award/ItemIcon.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"

namespace {

class AwardPopup : public View {
  static constexpr auto UI_NAME = "UIAwardPopup";
  ELEMENT(Button, btn_quedingbutton);

 public:
  explicit AwardPopup(const AwardNotice& notice) : View(UI_NAME) {
    leaveOut(*this, {"img_jindutiaodi", "img_jindutiao", "img_exp"});
    constexpr float GAP = 23;
    auto& list =
        add<AwardList>(notice.items, Size{320, 76}, AwardLooks(), strip({.gap = GAP, .along = Spot::Middle}));
    list.position(40, 62);
    btn_quedingbutton.onTap([this, taken = notice.taken] {
      remove();
      taken();
    });
  }
};

class SalaryAwardPopup : public View {
  static constexpr auto UI_NAME = "UISalary";
  ELEMENT(Node, img_fengluzi);
  ELEMENT(Node, img_jianglizi);
  ELEMENT(Button, btn_lqflbutton);
  ELEMENT(Button, btn_quedingbutton);
  ELEMENT(Button, btn_guanbibutton);
  ELEMENT(Node, con_1);

 public:
  explicit SalaryAwardPopup(const AwardNotice& notice) : View(UI_NAME) {
    const bool isSalary = notice.kind == AwardNotice::Kind::Salary;
    img_fengluzi.visible(isSalary);
    img_jianglizi.visible(!isSalary);
    btn_lqflbutton.visible(isSalary);
    btn_quedingbutton.visible(!isSalary);
    // Only one of the two is visible, but both do the same, each with its own copy of taken.
    for (Button* takes : {&btn_lqflbutton, &btn_quedingbutton})
      takes->onTap([this, taken = notice.taken] {
        remove();
        taken();
      });
    // Closing doesn't call taken: this is how the player leaves without taking.
    btn_guanbibutton.onTap([this] { remove(); });
    showAwards(notice.items);
  }

 private:
  // Empty frames fill the row.
  void showAwards(std::vector<ItemShowVo> items) {
    constexpr size_t PLACES = 4;
    // The row is filled up but never cut: two items get two default ones beside them, while six
    // stay six and the row scrolls, as an entry is a quarter of its width.
    items.resize(std::max(items.size(), PLACES));
    const AwardLooks looks{.frame = 71, .icon = 59, .width = con_1.width() / PLACES};
    con_1.add<AwardList>(std::move(items), con_1.size(), looks, strip());
  }
};

std::unique_ptr<Node> makePopup(const std::any& argument) {
  const auto& notice = std::any_cast<const AwardNotice&>(argument);
  if (notice.kind == AwardNotice::Kind::Gained) return std::make_unique<AwardPopup>(notice);
  return std::make_unique<SalaryAwardPopup>(notice);
}

const ModuleSpec popup{AWARD_POPUP.name,
                       {.layouts = {"UIAwardPopup", "UISalary"}, .again = Again::Next, .isNews = true},
                       makePopup,
                       argumentOf<AwardNotice>};

}  // namespace
