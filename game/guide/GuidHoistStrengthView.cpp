#include "game/guide/GuidRemindView.h"
#include "game/main/MainButtons.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"

namespace {

// Six ways to a stronger army. Those that the player does not have yet are empty frames.
class GuidHoistStrengthView : public View {
  static constexpr auto UI_NAME = "UIGuidHoistStrength";
  ELEMENT(Button, btn_guanbibutton);
  ELEMENT(Button, btn_zhenxing);
  ELEMENT(Button, btn_tianshu);
  ELEMENT(Button, btn_zhuangbei);
  ELEMENT(Button, btn_zhuangbei1);
  ELEMENT(Button, btn_zhaomu);
  ELEMENT(Button, btn_hufu);
  ELEMENT(Button, btn_djkuangbutton7);
  ELEMENT(Button, btn_djkuangbutton8);
  ELEMENT(Node, img_gbzxtu);
  ELEMENT(Node, img_tststu);
  ELEMENT(Node, img_qhzbtu);
  ELEMENT(Node, img_qhfbtu);
  ELEMENT(Node, img_zmjltu);
  ELEMENT(Node, img_bshftu);
  ELEMENT(Node, lb_gbzx);
  ELEMENT(Node, lb_tsts);
  ELEMENT(Node, lb_qhzb);
  ELEMENT(Node, lb_qhfb);
  ELEMENT(Node, lb_zmjl);
  ELEMENT(Node, lb_bshf);

 public:
  GuidHoistStrengthView() : View(UI_NAME) {
    lead(btn_zhenxing, img_gbzxtu, lb_gbzx, "btn_zhenxing", [] { open(ZHENGFA, FormationMode::EditOnly); });
    lead(btn_tianshu, img_tststu, lb_tsts, "btn_tianshu", [] { open(BOOK); });
    lead(btn_zhuangbei, img_qhzbtu, lb_qhzb, "btn_zhuangbei", [] { open(EQUIPMENT); });
    lead(btn_zhuangbei1, img_qhfbtu, lb_qhfb, "btn_zhuangbei", [] { open(EQUIPMENT); });
    lead(btn_zhaomu, img_zmjltu, lb_zmjl, "btn_zhaomu", [] { open(RECRUIT); });
    lead(btn_hufu, img_bshftu, lb_bshf, "btn_hufu", [] { open(HUFU); });
    for (Button* button : {&btn_guanbibutton, &btn_djkuangbutton7, &btn_djkuangbutton8})
      button->onTap([this] {
        remove();
        remindOfStronghold();
      });
  }

 private:
  void lead(Button& slot, Node& picture, Node& caption, const char* function, std::function<void()> go) {
    const bool isThere = isButtonOpen(function);
    slot.enabled(isThere);
    for (Node* part : {&picture, &caption}) {
      part->visible(isThere);
      part->touchable(false);
    }
    slot.onTap([this, go = std::move(go)] {
      remove();
      go();
    });
  }
};

const ModuleSpec hoist = module<GuidHoistStrengthView>(GUID_HOIST, {.layouts = {"UIGuidHoistStrength"}});

}  // namespace
