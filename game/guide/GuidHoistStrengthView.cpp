/*
 * Builds the panel of ways to a stronger army from what the models say when it opens. The
 * constructor hands each way to lead with three answers: whether its button is open, whether it
 * would bring something now, and where it goes. The marks are worked out once, so a panel left
 * open does not follow later changes. A tap on a way removes the panel and opens the room, while
 * the close button may pass on to remindOfStronghold.
 */
#include <algorithm>

#include "game/growth/BookModel.h"
#include "game/growth/HeroStars.h"
#include "game/guide/GuidRemindView.h"
#include "game/guide/Guide.h"
#include "game/hero/HeroModel.h"
#include "game/hero/Recruiting.h"
#include "game/item/BestItem.h"
#include "game/item/ItemModel.h"
#include "game/item/Strengthening.h"
#include "game/main/IconBadges.h"
#include "game/main/MainButtons.h"
#include "game/training/TrainingModel.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Placing.h"
#include "game/ui/View.h"
#include "proto/Items.h"

namespace {

// ---- What would help now

bool ownsMagicWeapon() {
  return std::ranges::any_of(model<ItemModel>().allItemList(),
                             [](const auto& item) { return item.second.itemType == ItemType::MagicWeapon; });
}

// Somebody who fights has none, though one lies in the bag, or his own could be stronger.
bool canImprove(int itemType) {
  return std::ranges::any_of(model<HeroModel>().getUpFormation(), [itemType](const HeroVo* hero) {
    // Cells are numbered one below the item types, and a signalId of -1 marks an empty one. For a
    // filled cell canStrengthen alone decides, so a better piece in the bag brings no mark by
    // itself.
    const ItemVo worn = model<ItemModel>().getCell(hero->id, itemType - 1);
    return worn.signalId == -1 ? getBestBagItem(itemType, hero->id) != nullptr : canStrengthen(worn);
  });
}

// Eight ways to a stronger army, with a mark on those that would bring something at once. Those that the
// player does not have yet are empty frames.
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
  ELEMENT(Node, img_pywjtu);
  ELEMENT(Node, img_yanwutu);
  ELEMENT(Node, lb_gbzx);
  ELEMENT(Node, lb_tsts);
  ELEMENT(Node, lb_qhzb);
  ELEMENT(Node, lb_qhfb);
  ELEMENT(Node, lb_zmjl);
  ELEMENT(Node, lb_bshf);
  ELEMENT(Node, lb_pywj);
  ELEMENT(Node, lb_yanwu);

 public:
  GuidHoistStrengthView() : View(UI_NAME) {
    // Both equipment ways hang on this one button. The second asks for ownsMagicWeapon too, so it
    // can be an empty frame while the first works.
    const bool hasEquipment = isButtonOpen("btn_zhuangbei");
    lead({btn_zhenxing, img_gbzxtu, lb_gbzx}, isButtonOpen("btn_zhenxing"), isSomebodyIdle(),
         [] { open(ZHENGFA, FormationMode::EditOnly); });
    lead({btn_tianshu, img_tststu, lb_tsts}, isButtonOpen("btn_tianshu"), model<BookModel>().canLightStar(),
         [] { open(BOOK); });
    lead({btn_zhuangbei, img_qhzbtu, lb_qhzb}, hasEquipment,
         canImprove(ItemType::Weapon) || canImprove(ItemType::Armor), [] { open(EQUIPMENT); });
    lead({btn_zhuangbei1, img_qhfbtu, lb_qhfb}, hasEquipment && ownsMagicWeapon(),
         canImprove(ItemType::MagicWeapon), [] { open(EQUIPMENT); });
    lead({btn_zhaomu, img_zmjltu, lb_zmjl}, isButtonOpen("btn_zhaomu"),
         std::ranges::any_of(table<RecruitHeroInfo>(), canRecruit), [] { open(RECRUIT); });
    lead({btn_hufu, img_bshftu, lb_bshf}, isButtonOpen("btn_hufu"), canImprove(ItemType::Talisman),
         [] { open(HUFU); });
    lead({btn_djkuangbutton7, img_pywjtu, lb_pywj}, isButtonOpen("btn_wjbutton"), canSomebodyGrow(),
         [] { open(HERO_UP_STAR); });
    lead({btn_djkuangbutton8, img_yanwutu, lb_yanwu}, isButtonOpen("btn_xunlian"),
         model<TrainingModel>().fightsLeft() > 0, [] { open(TRAINING_UI); });
    btn_guanbibutton.onTap([this] {
      remove();
      // Reached by closing alone: whoever chooses a way gets no reminder on top of it.
      if (isBetweenTasks()) remindOfStronghold();
    });
  }

 private:
  struct Way {
    Button& slot;
    Node &picture, &caption;
  };
  void lead(const Way& way, bool isThere, bool helps, std::function<void()> go) {
    constexpr Point CORNER{78, 12};
    way.slot.enabled(isThere);
    showIf(isThere, {&way.picture, &way.caption});
    // The picture moves into the slot, so its place is first reckoned from the slot's corner: at x
    // 130 over a slot at x 100 it becomes 30. Slot and picture must still share a parent here,
    // hence the sum before the move.
    way.picture.position(way.picture.x() - way.slot.x(), way.picture.y() - way.slot.y());
    way.picture.moveTo(way.slot);  // where the arrow lies over it
    // A way can help before the player has it, as when the bag holds a talisman but its button is
    // not open yet. An empty frame gets no arrow.
    if (isThere && helps) addArrow(way.slot, CORNER);
    way.slot.onTap([this, go = std::move(go)] {
      remove();
      go();
    });
  }
};

const ModuleSpec hoist = module<GuidHoistStrengthView>(GUID_HOIST, {.layouts = {"UIGuidHoistStrength"}});

}  // namespace
