/*
 * Takes a purchase from the player's wish to his consent. offer lets canBuy check the money and
 * the room, and what is lacking is told in an alert. Otherwise a popup shows the icon, name and
 * price, and its buy button calls agreed, where the caller does the buying. The popup is held in
 * one shared reference, so that a new offer can replace the one before.
 */
#include "game/economy/ItemBuyPopup.h"

#include "game/award/ItemIcon.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/item/Bags.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"
#include "proto/Awards.h"

namespace {

constexpr size_t SHOWN_DIGITS = 5;

std::string priceOf(const StoreItemVo& goods) {
  switch (goods.costType) {
    case CostType::Coin:
      return lang("ms_coinBuy", {{"value", getAb(goods.cost, SHOWN_DIGITS)}});
    case CostType::GoldCoin:
      return lang("ms_goldCoinBuy", {{"value", goods.cost}});
    case CostType::Piece2:
      return lang("ms_piece2Buy", {{"value", goods.cost}});
  }
  return "";
}

class ItemBuyPopup : public View {
  static constexpr auto UI_NAME = "UIItemBuy";
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_item);
  ELEMENT(Label, lb_notice);
  ELEMENT(Button, btn_quedingbutton);
  ELEMENT(Button, btn_2quedingbutton);
  ELEMENT(Button, btn_quxiaobutton);

 public:
  ItemBuyPopup(const StoreItemVo& goods, const std::function<void()>& agreed) : View(UI_NAME) {
    con_1.adopt(makeIcon(goods, con_1.width()));
    lb_item.text(goods.number > 1 ? goods.name + " × " + std::to_string(goods.number) : goods.name);
    lb_notice.text(priceOf(goods));
    for (Label* label : {&lb_item, &lb_notice}) {
      label->outline();
      label->touchable(false);
    }
    // Both buttons do the same work, but only one is visible: the second for gold, the first for
    // coins and pieces.
    const bool isForGold = goods.costType == CostType::GoldCoin;
    btn_quedingbutton.visible(!isForGold);
    btn_2quedingbutton.visible(isForGold);
    for (Button* buys : {&btn_quedingbutton, &btn_2quedingbutton})
      buys->onTap([this, agreed] {
        remove();
        agreed();
      });
    btn_quxiaobutton.onTap([this] { remove(); });
  }
};

// Only a lack of coins can lead out of the store: if the player agrees, it closes and the money
// tree opens in its place.
void tellLack(const Owner& owner, const Module<>& store, const StoreItemVo& goods) {
  switch (goods.costType) {
    case CostType::Coin:
      return alert(owner, lang("ms_coinLack"), {.mode = AlertMode::ButtonOkAndCancel, .agreed = [store] {
                                                  close(store);
                                                  open(MONEY_TREE);
                                                }});
    case CostType::GoldCoin:
      return alertLackOfGold(owner, goods.cost);
    case CostType::Piece2:
      return alert(owner, lang("store_leckPiece2"), {.mode = AlertMode::ButtonOkAndCancel});
  }
}

Ref<Node> shown;

}  // namespace

std::unique_ptr<Node> makeIcon(const StoreItemVo& goods, float side) {
  auto icon = makeIcon(goods, Size{side, side});
  if (goods.tip) toolTipTouch(*icon, goods.tip);
  return icon;
}

const char* fullBagFor(const ItemShowVo& goods) {
  const bool isAnima = goods.itemType == 0 && goods.id == AwardKind::Anima;
  // The sum is checked, so the purchase has to fit as a whole: at 10 below the maximum, 10 more
  // are allowed and 11 are not. Other goods with itemType 0 are amounts that fill no bag, and give
  // null.
  if (isAnima && user().anima + goods.number > UserVo::MAX_ANIMA) return "ms_fullAnima";
  return goods.itemType ? fullBagText(goods.itemType) : nullptr;
}

bool canPay(const StoreItemVo& goods) {
  const int64_t has = goods.costType == CostType::Coin       ? user().coin
                      : goods.costType == CostType::GoldCoin ? user().goldCoin
                                                             : user().piece2;
  return has >= goods.cost;
}

bool canBuy(const Owner& owner, const Module<>& store, const StoreItemVo& goods) {
  const char* full = fullBagFor(goods);
  // Money comes before room: a player who lacks both hears only of the money.
  if (!canPay(goods))
    tellLack(owner, store, goods);
  else if (full)
    alert(owner, lang(full));
  else
    return true;
  return false;
}

Node* offer(const Owner& owner, const Module<>& store, const StoreItemVo& goods,
            std::function<void()> agreed) {
  // Checked before the older popup is removed, so a refused offer leaves the earlier question
  // standing.
  if (!canBuy(owner, store, goods)) return nullptr;
  if (shown) shown->remove();  // the later wish counts
  shown = popUp<ItemBuyPopup>(goods, agreed);
  closeWith(*shown, owner);
  return &*shown;
}
