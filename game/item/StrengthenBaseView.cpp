/*
 * Shows one thing at a time that a hero of the line-up wears, with what the player has to pay for
 * its growth. The menu writes the chosen hero and kind into StrengthenModel, whose ChooseItemType
 * event has the panel rebuild the stock and the detail; menu and panel share nothing but that
 * model. The panel also follows changes of the squad and of places, and points a running guide at
 * the upgrade button after each rebuild.
 */
#include "engine/controls/List.h"
#include "engine/controls/Tabs.h"
#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/RecruitModel.h"
#include "game/item/EquipModel.h"
#include "game/item/StrengthenModel.h"
#include "game/item/StrengthenTalismanDetail.h"
#include "game/item/UpgradeEquipView.h"
#include "game/item/UpgradeMagicweaponView.h"
#include "game/main/MainButtons.h"
#include "game/player/MoneyUnit.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/GuidActionId.h"
#include "proto/Items.h"

namespace {

// ---- What the player has to pay with

class StrengthenUpMoney : public View {
  static constexpr auto UI_NAME = "UIStrengthenUpMoney";
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_text1);

 public:
  StrengthenUpMoney() : View(UI_NAME) {}

 private:
  MoneyUnit coins_{lb_text, MoneyUnit::COIN, {.falls = true}};
  MoneyUnit stones_{lb_text1, MoneyUnit::STRENGTHEN_STONE, {.falls = true}};
};

class StrengthenUpPiece : public View {
  static constexpr auto UI_NAME = "UIStrengthenUpPiece";
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_text1);

 public:
  StrengthenUpPiece() : View(UI_NAME) {}

 private:
  MoneyUnit fragments_{lb_text, MoneyUnit::PIECE1, {.falls = true}};
  MoneyUnit essence_{lb_text1, MoneyUnit::PIECE2, {.falls = true}};
};

class StrengthenUpGongxun : public View {
  static constexpr auto UI_NAME = "UIStrengthenUpGongxun";
  ELEMENT(Label, lb_text);
  ELEMENT(Button, btn_huoqugxbutton);

 public:
  StrengthenUpGongxun() : View(UI_NAME) {
    btn_huoqugxbutton.visible(isButtonOpen("btn_gongxun"));
    // Both screens are closed before the other one opens. The lambda captures nothing, as this
    // view may be gone once close() has run.
    btn_huoqugxbutton.onTap([] {
      close(STRENGTHEN);
      close(EQUIPMENT);
      open(GONGXUN);
    });
  }

 private:
  MoneyUnit merit_{lb_text, MoneyUnit::GONGXUN, {.falls = true}};
};

// ---- Whose thing it is, and which

class StrengthenMenuItem : public Node {
 public:
  explicit StrengthenMenuItem(std::unique_ptr<Node> frame) {
    // chosen_ and face_ are children by now, so the frame goes in at 0 to lie behind them.
    adopt(std::move(frame), 0);
    chosen_.size(FRAME, FRAME);
    // (88 - 72) / 2 leaves a rim of 8 on each side.
    face_.position((FRAME - FACE) / 2, (FRAME - FACE) / 2);
    // The face was added after it and would cover it.
    chosen_.raise();
  }

  void show(int heroId) {
    face_.removeChildren();
    if (const HeroVo* hero = model<HeroModel>().getHeroVo(heroId))
      face_.add<DisplayImageLoader>(hero->headImageRes(), Size{FACE, FACE});
  }
  void selected(bool selected) { chosen_.visible(selected); }

 private:
  static constexpr float FRAME = 88, FACE = 72;
  Node& chosen_ = adopt(makePicture("img_guang", "UIResCommonMobile"));
  Node& face_ = add();
};

// The faces choose the hero, the four buttons the kind. Tabs count from 0 and kinds from 1, so tab
// 2 is kind 3, and the buttons have to stand in the order of the kinds.
class StrengthenMenuView : public View {
  static constexpr auto UI_NAME = "UIStrengthenMenu";
  ELEMENT(Button, btn_djkuang2button);
  ELEMENT(Button, btn_djkuang2button1);
  ELEMENT(Button, btn_djkuang2button2);
  ELEMENT(Button, btn_djkuang2button3);
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Node, con_3);
  ELEMENT(Node, con_4);

 public:
  StrengthenMenuView()
      : View(UI_NAME),
        list(add<Heroes>(
            [this] { return std::make_unique<StrengthenMenuItem>(spare<Node>("btn_xtxkuangbutton3")); })),
        types_({btn_djkuang2button, btn_djkuang2button1, btn_djkuang2button2, btn_djkuang2button3},
               [](int tab) { model<StrengthenModel>().selectItemType(tab + 1); }) {
    for (Node* icon : {&con_1, &con_2, &con_3, &con_4}) icon->touchable(false);  // its tip would take the tap
    list.position(11, 5);
    list.size(100, 354);  // its bar stands beside the faces
    list.rowSize(88, 88);
    list.thinBar();
    showHeroes();
    showItems();
    types_.choose(model<StrengthenModel>().nowChooseItemType() - 1);
    // Set after showHeroes() has filled the list, so that the first selection does not write into
    // the model again.
    list.onSelect([this](int row) {
      model<StrengthenModel>().selectHero(list.data()[static_cast<size_t>(row)]);
      showItems();
    });
    onSquadChange(*this, [this] {
      showHeroes();
      showItems();
    });
    // A weapon or armour that has grown has another itemId, and so may have another picture.
    on<EquipUpdateSuccess>([this](auto&) { showItems(); });
    on<EquipExchangePositionSuccess>([this](auto&) { showItems(); });
  }

 private:
  using Heroes = List<StrengthenMenuItem, int>;

  void showHeroes() {
    std::vector<int> heroes;
    for (const HeroVo* hero : model<HeroModel>().getUpFormation()) heroes.push_back(hero->id);
    // The model answers with somebody from the line-up, so he is found: with 12 chosen among 7, 12
    // and 30, that is row 1. When nobody fights it says 0, and the row is 0 too.
    const auto chosen = std::ranges::find(heroes, model<StrengthenModel>().getNowChoosedHeroId());
    list.refresh(heroes);
    list.select(static_cast<int>(chosen - heroes.begin()));
  }

  void showItems() {
    for (int slot = 0; Node * place : {&con_1, &con_2, &con_3, &con_4}) {
      // The four places take slots 0 to 3 in turn; slot++ moves on past empty ones as well.
      const ItemVo item = model<ItemModel>().getCell(model<StrengthenModel>().getNowChoosedHeroId(), slot++);
      place->removeChildren();
      if (item.signalId != -1) place->adopt(makeIcon(EasyGet::getItem(item), {49, 49}));
    }
  }

  Heroes& list;
  Tabs types_;
};

// ---- The panel

std::unique_ptr<Node> makeStock(int itemType) {
  if (itemType == ItemType::MagicWeapon) return std::make_unique<StrengthenUpGongxun>();
  if (itemType == ItemType::Talisman) return std::make_unique<StrengthenUpPiece>();
  return std::make_unique<StrengthenUpMoney>();
}

// Weapons and armour share the last view, as they share the last stock in makeStock().
std::unique_ptr<Node> makeDetail(const ItemVo& item) {
  if (item.itemType == ItemType::MagicWeapon) return std::make_unique<UpgradeMagicweaponView>(item);
  if (item.itemType == ItemType::Talisman) return std::make_unique<StrengthenTalismanDetail>(item);
  return std::make_unique<UpgradeEquipView>(item);
}

// What the heroes of the line-up wear, one thing at a time, and how it grows.
class StrengthenBaseView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIStrengthenBase";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Node, con_3);

 public:
  explicit StrengthenBaseView(std::optional<int64_t> signalId) : UIPanelBase(UI_NAME) {
    // Has to come before the menu is made, which reads hero and kind from the model. Without a
    // signalId, or when the thing is not found, the last choice stands.
    if (const ItemVo* item = signalId ? model<ItemModel>().getItem(static_cast<int>(*signalId)) : nullptr) {
      model<StrengthenModel>().selectItemType(item->itemType);
      model<StrengthenModel>().selectHero(item->containerId);
    }
    con_3.add<StrengthenMenuView>();
    // The selections above were told before the panel listened, so it fills itself here.
    refresh();
    on<ChooseItemType>([this](auto&) { refresh(); });
    onSquadChange(*this, [this] { follow(); });
    on<EquipExchangePositionSuccess>([this](auto&) { follow(); });
    on<GuidListChanged>([this](auto&) { teach(); });
  }

 private:
  static int chosen() {
    const ItemVo* item = model<StrengthenModel>().nowChoosedItemVo();
    return item ? item->signalId : EquipModel::NOTHING;
  }

  void follow() {
    // A change that leaves the same thing in view does not rebuild the detail.
    if (chosen() != shown_) refresh();
  }

  void refresh() {
    // Kept for follow() to compare; NOTHING when the hero wears none of that kind.
    shown_ = chosen();
    con_1.removeChildren();
    con_1.adopt(makeStock(model<StrengthenModel>().nowChooseItemType()));
    con_2.removeChildren();
    if (const ItemVo* item = model<StrengthenModel>().nowChoosedItemVo()) {
      model<EquipModel>().select(item->signalId);  // so that the equipment screen tells of it
      con_2.adopt(makeDetail(*item));
    }
    // The old button went with the old detail, so the guide has to be pointed at the new one.
    teach();
  }

  void teach() {
    const bool isMagic = model<StrengthenModel>().nowChooseItemType() == ItemType::MagicWeapon;
    const int task = isMagic ? GuidActionId::UpgradeMagicWeapon : GuidActionId::StrengthenEquipment;
    const Node* button = model<GuideModel>().isRunning(task) ? con_2.find("btn_upgrade") : nullptr;
    if (button)
      openGuid(*this, *button, lang(isMagic ? "guidZhuangbFaBaoQiangHua3" : "guidZhuangbQiangHua3"), task);
  }

  int shown_ = EquipModel::NOTHING;
};

const ModuleSpec strengthen = module<StrengthenBaseView>(
    STRENGTHEN,
    {.layouts = {"UIStrengthenBase", "UIStrengthenMenu", "UIStrengthenUpGongxun", "UIStrengthenUpMoney",
                 "UIStrengthenUpPiece", "UIEquipEquipUpgrade", "UIEquipMagicweaponUpgrade",
                 "UIStrengthenTalismanDetail", "UIEquipMagicweaponDegrade"}});

}  // namespace
