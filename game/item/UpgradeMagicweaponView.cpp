/*
 * Raises a magic weapon with merit, shows page by page what its levels give, and opens the box
 * that takes it back to the first level. refresh draws everything from the item model and turns to
 * the page of the present stage; showPrice alone follows changes of the user's data. Both
 * directions send ChangeMagicWeapon with the signalId, and the screen follows when the item
 * changes, not when the button is tapped.
 */
#include "game/item/UpgradeMagicweaponView.h"

#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/item/EquipModel.h"
#include "game/item/ItemDetails.h"
#include "game/item/ItemModel.h"
#include "game/item/ItemQuestions.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/MagicWeaponStageInfo.h"
#include "game/item/Strengthening.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/AtTheTop.h"
#include "game/ui/NameColor.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/Tips.h"
#include "proto/VipFunc.h"

namespace {

// Also fixes the labels of a page: captions are lb_text4 to lb_text11, amounts lb_text12 to
// lb_text19.
constexpr int LEVELS_PER_PAGE = 8;

// Works in tenths to stay exact: 125 gives 1125 tenths, written 112.5, and 120 gives 108 without a
// point. The 64 bits keep the product from overflowing.
std::string nineTenthsOf(int amount) {
  const int64_t tenths = int64_t{amount} * 9;
  const std::string whole = std::to_string(tenths / 10);
  return tenths % 10 ? whole + "." + std::to_string(tenths % 10) : whole;
}

// Takes a magic weapon back to its first level, for most of the merit that it has cost or for all of it.
class DegradeMagicweaponView : public View {
  static constexpr auto UI_NAME = "UIEquipMagicweaponDegrade";
  ELEMENT(Label, lb_freeReturn);
  ELEMENT(Label, lb_goldReturn);
  ELEMENT(Button, btn_freeDegrade);
  ELEMENT(Button, btn_goldDegrade);
  ELEMENT(Button, btn_close);

 public:
  explicit DegradeMagicweaponView(const ItemVo& item) : View(UI_NAME), signalId_(item.signalId) {
    const int merit = meritIn(levelOfMagicWeapon(item));
    lb_freeReturn.text(nineTenthsOf(merit));
    lb_goldReturn.text(merit);
    btn_close.onTap([this] { remove(); });
    btn_freeDegrade.onTap([this] { degrade(MagicDowngrade::Free); });
    btn_goldDegrade.onTap([this] { degradeForGold(); });
    // The amounts are worked out once, when the box opens. Any change to the weapon closes it, so
    // they are not left standing for another level.
    onItemChange(*this, [this](int changed) {
      if (changed == signalId_) remove();
    });
  }

 private:
  void degrade(int way) { ask(ChangeMagicWeapon{signalId_, MagicAction::Downgrade, way}); }

  void degradeForGold() {
    spendGold(*this,
              Price(VipFunc::DowngradeMagicWeapon, MagicDowngrade::GOLD)
                  .orElse("equip_magicweaponMoneyDegrade_fail"),
              lang("equip_degradeMagic11"), [this] { degrade(MagicDowngrade::ForGold); });
  }

  int signalId_;
};

}  // namespace

UpgradeMagicweaponView::UpgradeMagicweaponView(const ItemVo& item) : View(UI_NAME), signalId_(item.signalId) {
  setIconTip(img_icogongxun, "gongxun");
  btn_shangyijiebutton.onTap([this] { showPage(page_ - 1); });
  btn_xiayijiebutton.onTap([this] { showPage(page_ + 1); });
  btn_upgrade.onTap([this] { upgrade(); });
  btn_jiangjibutton.onTap([this] { degrade(); });
  lb_des.wrap();
  refresh();
  on<UserBaseDataChange>([this](auto&) { showPrice(); });
  // Whichever item has changed, all is drawn again, and a page that the player had turned to gives
  // way to that of the present stage.
  onItemChange(*this, [this](int) { refresh(); });
}

void UpgradeMagicweaponView::refresh() {
  const ItemVo* item = model<ItemModel>().getItem(signalId_);
  const MagicWeaponInfo* info = item ? table<MagicWeaponInfo>().find(item->itemId) : nullptr;
  // When the item is gone or has no row, the view keeps what it last showed.
  if (!info) return;
  con_1.removeChildren();
  con_1.adopt(makeIcon(EasyGet::getItem(*item), {60, 60}));
  showName(lb_text1, *item);
  lb_des.text(info->desc1);
  const int level = levelOfMagicWeapon(*item);
  if (const MagicWeaponStageInfo* stage = table<MagicWeaponStageInfo>().find(level))
    lb_text.text(
        lang("equip_upgradeMagicweapon_levelName", {{"stage", stage->quality}, {"star", stage->starLevel}}));
  showPrice();
  showPage(getStage(level));
}

void UpgradeMagicweaponView::showPrice() {
  const ItemVo* item = model<ItemModel>().getItem(signalId_);
  if (!item) return;
  const MagicWeaponStageInfo* next = nextStageOf(*item);
  const int price = next ? next->needMingStone : 0;
  // Dashes stand both for a missing next level and for a price of 0.
  lb_text2.text(price ? std::to_string(price) : "--");
  colorPrice(lb_text2, price <= user().minStone);
  restAtTheTop(btn_upgrade, !next);
}

void UpgradeMagicweaponView::showPage(int page) {
  constexpr uint32_t REACHED = 0x41F015, AHEAD = 0x999999;
  const ItemVo* item = model<ItemModel>().getItem(signalId_);
  const MagicWeaponInfo* info = item ? table<MagicWeaponInfo>().find(item->itemId) : nullptr;
  if (!info) return;
  page_ = page;
  const int owned = levelOfMagicWeapon(*item);
  for (int slot = 0; slot < LEVELS_PER_PAGE; ++slot) {
    // Page 2 covers levels 9 to 16: its first slot gives 1 * 8 + 0 + 1 = 9, found at index 8 of
    // levels. The page must be at least 1, or the index would be negative.
    const int level = (page - 1) * LEVELS_PER_PAGE + slot + 1;
    const auto [type, value] = info->levels[level - 1];
    Label& caption = element<Label>(("lb_text" + std::to_string(slot + 4)).c_str());
    Label& amount = element<Label>(("lb_text" + std::to_string(slot + 12)).c_str());
    caption.text(getPropertyName(type));
    amount.text(getPropertyValue({type, std::to_string(value)}));
    for (Label* label : {&caption, &amount}) label->color(level <= owned ? REACHED : AHEAD);
  }
  int stage = 1;
  for (Node* title : {&img_lvsepzjc, &img_lansepzjczi, &img_zisepzjc, &img_chengsepzjc})
    title->visible(stage++ == page);
  btn_shangyijiebutton.visible(page > 1);
  // The last page is one less than the quality: with quality 5 the button shows on page 3 and is
  // gone on page 4.
  btn_xiayijiebutton.visible(page < info->quality - 1);
}

// Not a silent test: when the answer is no, he is told whether the top is reached or merit is
// lacking. upgrade uses it before asking and again after a refusal, to give the reason.
bool UpgradeMagicweaponView::canUpgrade() {
  const ItemVo* item = model<ItemModel>().getItem(signalId_);
  if (!item) return false;
  const MagicWeaponStageInfo* next = nextStageOf(*item);
  // next is tested first, as there is no price to read at the top.
  const bool hasMerit = next && user().minStone >= next->needMingStone;
  if (!hasMerit)
    alert(*this,
          lang(next ? "equip_magicweaponGongxunUpgrade_fail" : "equip_magicweaponMaxlevelUpgrade_fail"));
  return hasMerit;
}

void UpgradeMagicweaponView::upgrade() {
  if (!canUpgrade()) return;
  ask(*this, ChangeMagicWeapon{signalId_, MagicAction::Upgrade}, [this](Ending how) {
    if (how == Ending::Refused) canUpgrade();  // another one has had the merit
  });
}

void UpgradeMagicweaponView::degrade() {
  const ItemVo* item = model<ItemModel>().getItem(signalId_);
  if (!item) return;
  // At the first level there is nothing to take back, so the box is not opened.
  if (levelOfMagicWeapon(*item) <= 1) return alert(*this, lang("equip_magicweaponNormalDegrade_fail"));
  closeWith(popUp<DegradeMagicweaponView>(*item), *this);
}
