/*
 * Shows a weapon or armour beside its next level and raises it, by single taps or for as long as
 * the button is held. upgrade checks coins and stones, then strengthen sends the request. The
 * screen does not change until EquipUpdateSuccess arrives: then show reads the item anew and
 * celebrate plays if the level has risen. Only the signalId is kept between these steps, so each
 * of them looks the item up again and stops if it is gone.
 */
#include "game/item/UpgradeEquipView.h"

#include "engine/scene/Tween.h"
#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/item/EquipInfo.h"
#include "game/item/ItemModel.h"
#include "game/item/ItemQuestions.h"
#include "game/item/OnTheWay.h"
#include "game/item/Strengthening.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/NameColor.h"
#include "game/ui/Tips.h"

namespace {

const BaseEquipInfo* nextLevelOf(const ItemVo& item) { return nextEquipInfo(item.itemType, item.itemId); }

// Else he reads what he lacks.
bool canPay(const Owner& reader, const ItemVo& item) {
  // At the top there is no price, and he gets no message either.
  const BaseEquipInfo* next = nextLevelOf(item);
  if (!next) return false;
  const bool hasCoins = user().coin >= next->coinConsume,
             hasStones = user().strengthenStone >= next->stoneConsume;
  // Coins come first: who lacks both coins and stones reads only about the coins. A weapon has its
  // own alert for that.
  if (!hasCoins && item.itemType == ItemType::Weapon)
    alertLackOfCoins(reader);
  else if (!hasCoins || !hasStones)
    alert(reader, lang(hasCoins ? "equip_equipStoneUpgrade_fail" : "equip_equipMoneyUpgrade_fail"));
  return hasCoins && hasStones;
}

// What he has may be on its way to another thing: then the refusal finds it gone.
void strengthen(int signalId) {
  const ItemVo* item = model<ItemModel>().getItem(signalId);
  if (!item) return;
  // The callback keeps only the signalId and reports on the main view, so it does not depend on
  // this view being open. canPay is called for its message; if he can still pay, it says nothing.
  ask(model<ItemModel>(), StrengthenEquip{item->containerId, item->containerIndex}, [signalId](Ending how) {
    const ItemVo* now = model<ItemModel>().getItem(signalId);
    if (how == Ending::Refused && now) canPay(mainView(), *now);
  });
}

void showCost(Label& label, int cost, int64_t owned) {
  label.text(cost);
  colorPrice(label, cost <= owned);
}

}  // namespace

UpgradeEquipView::UpgradeEquipView(const ItemVo& item) : View(UI_NAME), signalId_(item.signalId) {
  setIconTip(img_icoqianbi, "money");
  setIconTip(img_icoqianghuashi, "qianghuashi");
  btn_upgrade.onTap([this] {
    // A hold that has already raised the item must not add one more level when the finger lifts.
    if (!goesOn_) upgrade();
  });
  btn_upgrade.onTouch([this](const Touch& touch) { hold(touch); });

  img_stopMovie.alpha(0.5f);
  tween(img_stopMovie, 500ms).alpha(1).toAndFro().repeat();
  img_successUpgrade.visible(false);
  mov_upgrade.touchable(false);
  mov_upgrade.visible(false);
  mov_upgrade.stop();
  mov_upgrade.onComplete(*this, [this] {
    mov_upgrade.stop();
    mov_upgrade.visible(false);
  });

  show(item);
  on<UserBaseDataChange>([this](auto&) { showPrice(); });
  on<EquipUpdateSuccess>([this](const EquipUpdateSuccess& changed) {
    const ItemVo* now = model<ItemModel>().getItem(signalId_);
    if (changed.signalId != signalId_ || !now) return;
    // Must be read before show, which overwrites level_ with the new level.
    const bool hasRisen = now->itemId > level_;
    show(*now);
    if (!hasRisen) return;
    const BaseEquipInfo* info = equipInfo(now->itemType, level_);
    // Here level_ is already the new one. On a rise from 19 to 20 the clip plays only if the row
    // found for 20 has itemLevel 20.
    celebrate(info && info->itemLevel == level_);
  });
}

void UpgradeEquipView::show(const ItemVo& item) {
  // For weapons and armour the itemId serves as the level.
  level_ = item.itemId;
  con_equipIcon.removeChildren();
  con_equipIcon.adopt(makeIcon(EasyGet::getItem(item), {60, 60}));
  lb_strenghthenLel.text("+" + std::to_string(level_));
  write({lb_name, lb_levelName, lb_title_attackOrDef, lb_attackOrDef, lb_magic, lb_hp}, item.itemType,
        equipInfo(item.itemType, level_));
  write(
      {lb_nextName, lb_nextLevelName, lb_title_nextAttackOrDef, lb_nextAttackOrDef, lb_nextMagic, lb_nextHp},
      item.itemType, nextLevelOf(item));
  showPrice();
}

// Above the top there is nothing to tell.
void UpgradeEquipView::write(const Lines& lines, int itemType, const BaseEquipInfo* info) {
  const bool isWeapon = itemType == ItemType::Weapon;
  const auto number = [info](int amount) { return info ? std::to_string(amount) : "--"; };
  lines.name.text(info ? info->name : "--");
  lines.levelName.text(info ? info->levelName : "");
  lines.title.text(lang(isWeapon ? "equip_equipUpgrade_attack" : "equip_equipUpgrade_defence"));
  // The casts rely on info having been looked up with this same itemType; whatever is no weapon is
  // read as armour. Without a row the 0 is never seen, as number writes dashes.
  lines.strength.text(number(!info      ? 0
                             : isWeapon ? static_cast<const WeaponInfo*>(info)->attack
                                        : static_cast<const ArmorInfo*>(info)->defense));
  lines.magic.text(number(info ? info->magic : 0));
  lines.hp.text(number(info ? info->hp : 0));
}

// Nothing rises above the level of its owner.
void UpgradeEquipView::showPrice() {
  const ItemVo* item = model<ItemModel>().getItem(signalId_);
  if (!item) return;
  const BaseEquipInfo* next = nextLevelOf(*item);
  showIf(next, {&img_icoqianbi, &lb_needMoney, &img_icoqianghuashi, &lb_needStone});
  if (next) {
    showCost(lb_needMoney, next->coinConsume, user().coin);
    showCost(lb_needStone, next->stoneConsume, user().strengthenStone);
  }
  // At player level 30 an item at 29 can rise and one at 30 cannot. The price stays visible in
  // that case, since only a missing next level hides it.
  const bool canRise = next && item->itemId < user().level;
  btn_upgrade.visible(canRise);
  img_maxLvl.visible(!canRise);
}

void UpgradeEquipView::upgrade() {
  const ItemVo* item = model<ItemModel>().getItem(signalId_);
  if (item && canPay(*this, *item)) onceAllLie([id = signalId_] { strengthen(id); });
}

bool UpgradeEquipView::canRise() const {
  const ItemVo* item = model<ItemModel>().getItem(signalId_);
  return item && canStrengthen(*item);
}

// Ten levels need no ten taps: while the button is held down, it goes on. Whoever slides off it means no.
void UpgradeEquipView::hold(const Touch& touch) {
  // Began does not count as held, so a new touch also removes a sequence left from the one before.
  const bool isHeld = (touch.phase == Phase::Moved || touch.phase == Phase::Stationary) &&
                      btn_upgrade.bounds(::stage()).contains(touch.at);
  if (rise_ && !isHeld) rise_->remove();
  if (touch.phase != Phase::Began) return;
  // Reset only when a touch begins, so the flag still stands when the tap of that touch is
  // handled.
  goesOn_ = false;
  rise_ = play(*this, goOn());
}

Sequence UpgradeEquipView::goOn() {
  // A press shorter than this remains a tap. Held for 1.1 seconds, the button gives about three
  // upgrades, at 0.6, 0.8 and 1.0 seconds; canRise is tested before each.
  co_await pause(600ms);
  for (; canRise(); co_await pause(200ms)) {
    goesOn_ = true;
    upgrade();
  }
}

void UpgradeEquipView::celebrate(bool isNewKind) {
  if (isNewKind) {
    mov_upgrade.visible(true);
    mov_upgrade.playFrames(0, mov_upgrade.frames() - 1);
  }
  constexpr Point MIDDLE{265, 78};
  constexpr float RISE = 20;
  // Place, scale and alpha are set afresh each time, because the last run left the picture faded,
  // smaller and moved up to y 58.
  img_successUpgrade.visible(true);
  centerAt(img_successUpgrade, MIDDLE);
  img_successUpgrade.scale(1.5f);
  img_successUpgrade.alpha(1);
  tween(img_successUpgrade, 1s, Ease::InOut).scale(1).alpha(0.5f).y(MIDDLE.y - RISE).then([this] {
    img_successUpgrade.visible(false);
  });
}
