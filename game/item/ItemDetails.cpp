/*
 * Fills the detail panels for a selected thing and carries out its sale. show() picks the magic
 * weapon or the equipment branch; both end in showPrice(), and whether the cost of a next step is
 * visible decides if the maximum level is announced. Buttons ask EquipModel for the selection when
 * they are tapped and do not keep the item that was shown. A sale passes from sell() through an
 * optional question and a wait for running moves to sellNow(), which checks the thing once more.
 */
#include "game/item/ItemDetails.h"

#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/formation/FormationModel.h"
#include "game/item/EquipInfo.h"
#include "game/item/EquipModel.h"
#include "game/item/ItemFace.h"
#include "game/item/ItemQuestions.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/MagicWeaponStageInfo.h"
#include "game/item/OnTheWay.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "game/ui/NameColor.h"
#include "proto/Items.h"

namespace {

void showIcon(Node& frame, const ItemVo& item, float side) {
  // The icon is found again by its name, so a second call replaces it instead of adding another.
  Node* before = frame.find("icon");
  if (before) before->remove();
  Node& icon = frame.adopt(makeIcon(EasyGet::getItem(item), {side, side}));
  icon.name("icon");
  icon.position((ItemFace::SIDE - side) / 2, (ItemFace::SIDE - side) / 2);
}

void showPrice(Label& caption, Label& label, std::optional<int> price, int64_t owned) {
  constexpr Color PAYABLE = 0xCBCBCB;
  showIf(price.has_value(), {&caption, &label});
  label.text(price.value_or(0));
  // An empty optional compares as less than any number, so without a price the hidden label simply
  // gets the payable colour.
  colorPrice(label, price <= owned, PAYABLE);
}

// 0: what others pay for a magic weapon, nobody tells.
int priceAtDealer(const ItemVo& item) {
  // 0 also results for equipment without a table row; show() then hides the price.
  if (item.itemType == ItemType::MagicWeapon) return hasOurRules() ? MAGIC_WEAPON_PRICE : 0;
  const BaseEquipInfo* info = equipInfo(item.itemType, item.itemId);
  return info ? info->sellPrice : 0;
}

// What has cost the player something already is not sold without a question.
const char* questionBefore(const ItemVo& item) {
  if (item.itemType == ItemType::MagicWeapon)
    return levelOfMagicWeapon(item) > 1 ? "equip_isSellLevelMagicweapon" : nullptr;
  // For weapons and armour itemId doubles as the strengthening level, so 0 means nothing has been
  // spent on it.
  if (!item.itemId) return nullptr;
  return item.itemType == ItemType::Weapon ? "equip_isSellLevelWeapon" : "equip_isSellLevelKuijia";
}

bool isBeingSold(const ItemVo& item) {
  // The two kinds of sale name the thing differently: SellEquip by its cell, ChangeMagicWeapon by
  // its signalId. The latter also carries other actions, so only Sell counts.
  return std::ranges::any_of(onTheirWay<SellEquip>(),
                             [&](const SellEquip& sale) {
                               return sale.container == item.containerId && sale.cell == item.containerIndex;
                             }) ||
         std::ranges::any_of(onTheirWay<ChangeMagicWeapon>(), [&](const ChangeMagicWeapon& change) {
           return change.signalId == item.signalId && change.action == MagicAction::Sell;
         });
}

// It may have been on its way to a hero when the player tapped.
void sellNow(int signalId) {
  // Looked up anew by id, since the thing may have gone or moved while the question was open or a
  // move was running.
  const ItemVo* item = model<ItemModel>().getItem(signalId);
  if (!item) return;
  if (item->containerId != Bag::Equip) return alert(mainView(), lang("equip_isSellGoodOnHero"));
  if (item->itemType == ItemType::MagicWeapon) return ask(ChangeMagicWeapon{signalId, MagicAction::Sell});
  ask(SellEquip{item->containerId, item->containerIndex});
}

}  // namespace

int levelOfMagicWeapon(const ItemVo& item) {
  const MagicWeaponTipVo* state = model<ItemModel>().magicWeapons.find(item.signalId);
  // Without a stored state the level counts as 1, so such a magic weapon is sold without a
  // question.
  return state ? state->level : 1;
}

void showName(Label& label, const ItemVo& item) {
  const BaseItemInfo* info = item.baseItemInfo();
  label.text(info ? info->name : "");
  colorName(label, item.color());
}

void embedGems(const ItemVo* talisman) {
  const bool isWorn = talisman && talisman->containerId != Bag::Talisman;
  // For a worn talisman the container is the hero's id, which opens the screen on him. From the
  // bag, or with no talisman, no hero is given and the screen keeps its selection.
  const std::optional<int> wearer = isWorn ? std::optional(talisman->containerId) : std::nullopt;
  close(STRENGTHEN);
  close(EQUIPMENT);
  open(HUFU, wearer);
}

// ---- Weapons, armour and magic weapons

EquipDetailView::EquipDetailView() : View(UI_NAME) {
  btn_sell.onTap([this] { sell(); });
  btn_qianghuabutton.onTap([] {
    if (const ItemVo* item = model<EquipModel>().selectedItemVo()) open(STRENGTHEN, item->signalId);
  });
}

void EquipDetailView::show(const ItemVo& item) {
  showIcon(btn_wqkuangbutton, item, 60);
  showName(lb_equipName, item);
  // Only magic weapons add a star, so the last one's must not stay when a weapon follows.
  star_.removeChildren();
  item.itemType == ItemType::MagicWeapon ? showMagicWeapon(item) : showEquip(item);
  // Depends on the branch above having set the label: no cost for a next step means the highest
  // level is reached.
  lb_maxLevel.visible(!lb_needStrenghthenStone.visible());

  // The container is taken as a hero's id. Things on heroes in the line-up can be strengthened,
  // others sold.
  const bool isInLineUp = model<FormationModel>().isUpFormation(item.containerId);
  btn_qianghuabutton.visible(isInLineUp);
  showIf(!isInLineUp, {&btn_sell, &lb_btnInfo});
  const int price = priceAtDealer(item);
  lb_price.visible(!isInLineUp && price);
  lb_price.text(lang("equip_equipTip_sell", {{"price", price}}));
}

void EquipDetailView::showEquip(const ItemVo& item) {
  const BaseEquipInfo* info = equipInfo(item.itemType, item.itemId);
  // The player's level caps the strengthening: at level 30 a thing with itemId 29 still has a next
  // step, one with 30 has none, and its costs are hidden.
  const BaseEquipInfo* next =
      item.itemId < user().level ? nextEquipInfo(item.itemType, item.itemId) : nullptr;
  lb_level.text(info ? info->levelName : "");
  lb_strenghthenLevel.markup(lang("equip_equipDetail_addValue", {{"value", item.itemId}}));
  lb_titleNeedStrenghthenStone.text(lang("equip_equipDetail_strenghthenStoneTitle"));
  // The pointer to member lets one function read either cost, and both are empty when there is no
  // next step.
  const auto price = [next](int BaseEquipInfo::*cost) {
    return next ? std::optional(next->*cost) : std::nullopt;
  };
  showPrice(lb_titleNeedMoney, lb_needMoney, price(&BaseEquipInfo::coinConsume), user().coin);
  showPrice(lb_titleNeedStrenghthenStone, lb_needStrenghthenStone, price(&BaseEquipInfo::stoneConsume),
            user().strengthenStone);
}

void EquipDetailView::showMagicWeapon(const ItemVo& item) {
  const int level = levelOfMagicWeapon(item);
  const auto& stages = table<MagicWeaponStageInfo>();
  const auto* stage = stages.find(level);
  // At the highest level no next stage is looked up, which hides the cost and so brings up the
  // notice in show().
  const auto* next =
      level < getOneMagicWeaponMaxLevelByItemId(item.itemId) ? stages.find(level + 1) : nullptr;
  lb_level.text(stage ? lang("equip_equipDetail_levelName",
                             {{"quality", stage->quality}, {"starLevel", stage->starLevel}})
                      : "");
  lb_strenghthenLevel.text(lang("equipDetail_magicStarLevel", {{"value", getStar(level)}}));
  star_.adopt(makeStar(level)).size(18, 18);
  // Measured after the text is set, because the star stands 4 to the right of that text's width.
  star_.position(lb_strenghthenLevel.x() + lb_strenghthenLevel.layout().size().width + 4,
                 lb_strenghthenLevel.y());
  lb_titleNeedStrenghthenStone.text(lang("equip_equipDetail_minStoneTitle"));
  // No coins are asked for here, so the labels that equipment may have left visible are hidden.
  showPrice(lb_titleNeedMoney, lb_needMoney, std::nullopt, 0);
  showPrice(lb_titleNeedStrenghthenStone, lb_needStrenghthenStone,
            next ? std::optional(next->needMingStone) : std::nullopt, user().minStone);
}

void EquipDetailView::sell() {
  const ItemVo* selected = model<EquipModel>().selectedItemVo();
  // A second tap while the first sale is on its way must not send another.
  if (!selected || isBeingSold(*selected)) return;
  if (selected->containerId != Bag::Equip) return alert(*this, lang("equip_isSellGoodOnHero"));
  const char* question = questionBefore(*selected);
  // Only the id is kept, since the item behind the pointer may change before the player answers.
  // The same function serves both ways: called at once without a question, or by the dialog on
  // consent.
  const auto agreed = [id = selected->signalId] { onceAllLie([id] { sellNow(id); }); };
  if (!question) return agreed();
  alert(*this, lang(question), {.mode = AlertMode::ButtonOkAndCancel, .agreed = agreed});
}

// ---- Talismans

TalismanDetailView::TalismanDetailView() : View(UI_NAME) {
  // Passes on null if nothing is selected, which embedGems() accepts.
  btn_insert.onTap([] { embedGems(model<EquipModel>().selectedItemVo()); });
}

void TalismanDetailView::show(const ItemVo& item) {
  // The panel is used again for one talisman after another, so the old face goes first.
  con_4.removeChildren();
  con_4.add<ItemFace>(item);
  showName(lb_talisman_name, item);
}
