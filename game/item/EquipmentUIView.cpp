/*
 * Builds the equipment screen from a hero list, a bag and a detail pane, and points the tutorial
 * arrow into them. The parts share one state, the selection in EquipModel: showDetail reads it to
 * pick one of three detail views, moved fills it when nothing is selected, and close resets it.
 * Nothing is passed from view to view. Events for money, squad, selection and items make the
 * screen read the models afresh, and teach looks for its target again when the squad, the
 * selection or the tutorial itself has changed.
 */
#include <algorithm>

#include "engine/controls/List.h"
#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/formation/FormationModel.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/RecruitModel.h"
#include "game/item/BagView.h"
#include "game/item/BestItem.h"
#include "game/item/EquipModel.h"
#include "game/item/HeroListRenderer.h"
#include "game/item/ItemDetails.h"
#include "game/item/Strengthening.h"
#include "game/player/UserModel.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/GuidActionId.h"
#include "proto/Items.h"

namespace {

// All heroes with what they wear, the bags, and the thing that the player touched last.
class EquipmentUIView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIEquipMain";
  ELEMENT(Label, lb_money);
  ELEMENT(Label, lb_strenghtenStone);
  ELEMENT(Label, lb_gongxun);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Node, img_icoqianghuashi);
  ELEMENT(Node, img_icogongxun);
  ELEMENT(Node, con_hero);
  ELEMENT(Node, con_detail);
  ELEMENT(Node, con_bag);

 public:
  // The list and the three detail views are added by their member initialisers, so they already
  // exist when this body fills them.
  EquipmentUIView() : UIPanelBase(UI_NAME) {
    setIconTip(img_icoqianbi, "money");
    setIconTip(img_icoqianghuashi, "qianghuashi");
    setIconTip(img_icogongxun, "gongxun");
    createHeroList();
    con_bag.add<BagView>();
    updatePlayBaseData();
    on<UserBaseDataChange>([this](auto&) { updatePlayBaseData(); });
    // A row may hold another hero afterwards, so the lesson has to look for its target again.
    onSquadChange(*this, [this] {
      hero_list.refresh(heroesInOrder());
      teach();
    });

    // The selection also decides whether a strengthening lesson is at its first or its second
    // stage, see teach.
    on<UpdateSelectedItemSuccess>([this](auto&) {
      showDetail();
      teach();
    });
    on<EquipExchangePositionSuccess>([this](auto& move) { moved(move.places.back()); });
    onItemChange(*this, [this](int) { showDetail(); });
    nextFrame([this] { teach(); });  // the heroes are there by then
    on<GuidListChanged>([this](auto&) { teach(); });
  }

 private:
  static constexpr size_t IN_SIGHT = 4;  // heroes

  // Whoever goes on from here to the gems finds selected what he has left when he is back.
  void close() override {
    UIPanelBase::close();
    model<EquipModel>().select(EquipModel::NOTHING);
  }

  void createHeroList() {
    hero_list.position(10, 5);
    // Exactly IN_SIGHT rows high, which showUnarmed counts on.
    hero_list.size(con_hero.width() - 10, IN_SIGHT * HeroListRenderer::ROW.height);
    hero_list.rowSize(HeroListRenderer::ROW.width, HeroListRenderer::ROW.height);
    hero_list.data(heroesInOrder());
    // Asked first, since the search in showUnarmed would end one past the last row if it found
    // nobody.
    if (isSomebodyUnarmed()) showUnarmed();
  }

  // Those who fight come first, but whoever has nothing yet is the last of them.
  void showUnarmed() {
    const std::vector<int>& heroes = hero_list.data();
    const auto row = static_cast<size_t>(std::ranges::find_if(heroes, isUnarmed) - heroes.begin());
    // Rows count from 0: row 3 is the fourth and already in view, row 4 needs scrolling.
    if (row >= IN_SIGHT) hero_list.scrollToRow(static_cast<int>(row));
  }

  void updatePlayBaseData() {
    lb_money.text(user().getCoin());
    lb_strenghtenStone.text(user().strengthenStone);
    lb_gongxun.text(user().minStone);
    showDetail();
  }

  void showDetail() {
    const ItemVo* item = model<EquipModel>().selectedItemVo();
    // False for no selection too, so exactly one of the three views below is visible: nothing_ for
    // null, talisman_ for a talisman, equip_ for the rest. The hidden ones keep their old
    // contents.
    const bool isTalisman = item && item->itemType == ItemType::Talisman;
    nothing_.visible(!item);
    equip_.visible(item && !isTalisman);
    talisman_.visible(isTalisman);
    if (item) isTalisman ? talisman_.show(*item) : equip_.show(*item);
  }

  void moved(const ItemPlace& last) {
    // A selection that still leads to an item is kept. Only if there is none does the last place
    // of the move become the selected one.
    if (!model<EquipModel>().selectedItemVo()) model<EquipModel>().select(last.signalId);
    showDetail();
  }

  // ---- The lessons of the tutorial

  struct Step {
    int task;
    const char* text;
    // The first of the types that the lesson accepts; lastTypeOf gives the last.
    int itemType;
    bool grows = false;  // else it is to be put on
  };

  // The first running step that finds a target wins, and a running step without one lets the next
  // have its turn. A step that grows has two stages: with nothing fitting selected the arrow
  // points at the item, and once the player taps it the selection event leads back here and the
  // arrow goes to the button.
  void teach() {
    constexpr Step STEPS[] = {
        {GuidActionId::WearEquipment, "guidZhuangb1", ItemType::Weapon},
        {GuidActionId::StrengthenEquipment, "guidZhuangbQiangHua1", ItemType::Weapon, true},
        {GuidActionId::WearMagicWeapon, "guid_fabao1", ItemType::MagicWeapon},
        {GuidActionId::UpgradeMagicWeapon, "guidZhuangbFaBaoQiangHua1", ItemType::MagicWeapon, true}};
    for (const Step& step : STEPS) {
      if (!model<GuideModel>().isRunning(step.task)) continue;
      if (step.grows && isSelected(step))
        return openGuid(*this, *equip_.find("btn_qianghuabutton"), lang("guidZhuangbQiangHua2"), step.task);
      if (const Node* target = targetOf(step)) return openGuid(*this, *target, lang(step.text), step.task);
    }
    closeGuid(*this);
  }

  static bool isSelected(const Step& step) {
    const ItemVo* item = model<EquipModel>().selectedItemVo();
    // Relies on the numeric order of ItemType: the weapon lesson takes the types from Weapon up to
    // Armor, the one for magic weapons just its own.
    return item && item->itemType >= step.itemType && item->itemType <= lastTypeOf(step) && canGrow(*item);
  }
  static bool canGrow(const ItemVo& item) {  // the others have no button for it
    return model<FormationModel>().isUpFormation(item.containerId) && canStrengthen(item);
  }
  // Weapons and armour are one lesson.
  static int lastTypeOf(const Step& step) {
    return step.itemType == ItemType::Weapon ? ItemType::Armor : step.itemType;
  }

  // On the first hero in sight: the arrow that puts such a thing on, or the one that is to grow.
  const Node* targetOf(const Step& step) {
    // A row can be without a renderer. The inner loop then ends at once and the search goes on
    // with the next row.
    for (int row = 0; row < hero_list.count(); ++row) {
      const HeroListRenderer* hero = hero_list.row(row);
      for (int type = step.itemType; hero && type <= lastTypeOf(step); ++type) {
        const HeroEquipmentUI& slot = hero->slotFor(type);
        const Node* target = !step.grows             ? slot.find("btn_xiangshangjtbutton")
                             : canGrow(slot.place()) ? &slot
                                                     : nullptr;
        if (target) return target;
      }
    }
    return nullptr;
  }

  // Made inside con_hero and con_detail, so these members must stay declared below those two.
  List<HeroListRenderer, int>& hero_list = con_hero.add<List<HeroListRenderer, int>>();
  DetailBgView& nothing_ = con_detail.add<DetailBgView>();
  EquipDetailView& equip_ = con_detail.add<EquipDetailView>();
  TalismanDetailView& talisman_ = con_detail.add<TalismanDetailView>();
};

const ModuleSpec equipment =
    module<EquipmentUIView>(EQUIPMENT, {.layouts = {"UIEquipMain", "UIEquipBag", "UIEquipDetailBg",
                                                    "UIEquipEquipDetail", "UIEquipTalismanDetail"}});

}  // namespace
