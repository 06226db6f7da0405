#include <algorithm>

#include "engine/controls/List.h"
#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/formation/FormationModel.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroModel.h"
#include "game/item/BagView.h"
#include "game/item/BestItem.h"
#include "game/item/EquipModel.h"
#include "game/item/HeroListRenderer.h"
#include "game/item/ItemDetails.h"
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
  EquipmentUIView() : UIPanelBase(UI_NAME) {
    setIconTip(img_icoqianbi, "money");
    setIconTip(img_icoqianghuashi, "qianghuashi");
    setIconTip(img_icogongxun, "gongxun");
    createHeroList();
    con_bag.add<BagView>();
    updatePlayBaseData();
    on<UserBaseDataChange>([this](auto&) { updatePlayBaseData(); });

    on<UpdateSelectedItemSuccess>([this](auto&) {
      showDetail();
      const ItemVo* item = model<EquipModel>().selectedItemVo();
      const bool isMagic = step_.itemType == ItemType::MagicWeapon;
      if (step_.leadsOn && item && (item->itemType == ItemType::MagicWeapon) == isMagic)
        openGuid(con_detail, {85, -50}, lang("guidZhuangbQiangHua2"), {.isUp = false});
    });
    on<EquipExchangePositionSuccess>([this](auto& move) { moved(move.places.back()); });
    onItemChange(*this, [this](int) { showDetail(); });
    after(300ms, [this] { teach(); });
  }

 private:
  static constexpr size_t IN_SIGHT = 4;  // heroes

  void left() override { deleteGuid(); }

  void createHeroList() {
    hero_list.position(10, 5);
    hero_list.size(con_hero.width() - 10, IN_SIGHT * HeroListRenderer::ROW.height);
    hero_list.rowSize(HeroListRenderer::ROW.width, HeroListRenderer::ROW.height);
    hero_list.choice(Choice::None);
    hero_list.data(heroesInOrder());
  }

  void updatePlayBaseData() {
    const UserVo& user = model<UserModel>().userVo;
    lb_money.text(user.getCoin());
    lb_strenghtenStone.text(std::to_string(user.strengthenStone));
    lb_gongxun.text(std::to_string(user.minStone));
    showDetail();
  }

  void showDetail() {
    const ItemVo* item = model<EquipModel>().selectedItemVo();
    const bool isTalisman = item && item->itemType == ItemType::Talisman;
    nothing_.visible(!item);
    equip_.visible(item && !isTalisman);
    talisman_.visible(isTalisman);
    if (item) isTalisman ? talisman_.show(*item) : equip_.show(*item);
  }

  void moved(const ItemPlace& last) {
    if (!model<EquipModel>().selectedItemVo()) model<EquipModel>().select(last.signalId);
    showDetail();
  }

  // ---- The lessons of the tutorial

  struct Step {
    int task = 0;
    const char* text = nullptr;
    int itemType = 0;
    bool leadsOn = false;  // to the button that strengthens what the player selects
  };

  void teach() {
    static constexpr Step STEPS[] = {
        {GuidActionId::WearEquipment, "guidZhuangb1", ItemType::Weapon},
        {GuidActionId::StrengthenEquipment, "guidZhuangbQiangHua1", ItemType::Weapon, true},
        {GuidActionId::WearMagicWeapon, "guid_fabao1", ItemType::MagicWeapon},
        {GuidActionId::UpgradeMagicWeapon, "guidZhuangbFaBaoQiangHua1", ItemType::MagicWeapon, true}};
    const auto running = std::ranges::find_if(
        STEPS, [](const Step& step) { return model<GuideModel>().isRunning(step.task); });
    if (running == std::end(STEPS) || !pointAtSlot(*running)) return;
    step_ = *running;
    on<GuidListChanged>([this](auto&) {
      if (!step_.task || model<GuideModel>().isRunning(step_.task)) return;
      step_ = {};
      deleteGuid();
    });
  }

  // At the first hero in sight who can put on such a thing, or who wears the one that is to grow. Weapons and
  // armour are one lesson.
  bool pointAtSlot(const Step& step) {
    constexpr float PITCH = ItemFace::SIDE + 3;
    const std::vector<int> heroes = heroesInOrder();
    const int lastType = step.itemType == ItemType::Weapon ? ItemType::Armor : step.itemType;
    for (size_t row = 0; row < std::min(heroes.size(), IN_SIGHT); ++row)
      for (int type = step.itemType; type <= lastType; ++type) {
        const bool isWorn = model<ItemModel>().getCell(heroes[row], type - 1).signalId != -1;
        if (step.leadsOn ? !isWorn : isWorn || !getBestBagItem(type, heroes[row])) continue;
        const Point corner{110 + PITCH * static_cast<float>(type - 1),
                           60 + HeroListRenderer::ROW.height * static_cast<float>(row)};
        openGuid(*this, con_hero.position() + corner, lang(step.text), {.pointsLeft = true});
        return true;
      }
    return false;
  }

  List<HeroListRenderer, int>& hero_list = con_hero.add<List<HeroListRenderer, int>>();
  DetailBgView& nothing_ = con_detail.add<DetailBgView>();
  EquipDetailView& equip_ = con_detail.add<EquipDetailView>();
  TalismanDetailView& talisman_ = con_detail.add<TalismanDetailView>();
  Step step_;
};

const ModuleSpec equipment =
    module<EquipmentUIView>(EQUIPMENT, {.layouts = {"UIEquipMain", "UIEquipBag", "UIEquipDetailBg",
                                                    "UIEquipEquipDetail", "UIEquipTalismanDetail"},
                                        .closed = [] { model<EquipModel>().select(EquipModel::NOTHING); }});

}  // namespace
