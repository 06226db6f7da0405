/*
 * Shows side by side what the two ways of taking a gem or talisman apart yield, and passes on the
 * way that the player taps. The plain way goes straight to the caller. The way for gold goes
 * through spendGold first, which gets the caller's function as the thing to do once the price is
 * settled.
 */
#include "game/item/ExchangeStyleView.h"

#include "engine/scene/Gestures.h"
#include "game/core/Language.h"
#include "game/item/EquipModel.h"
#include "game/item/ItemTips.h"
#include "game/player/Spending.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"
#include "proto/Gems.h"
#include "proto/VipFunc.h"

namespace {

class ExchangeStyleView : public View {
  static constexpr auto UI_NAME = "UITalismanExchangeSuipianPop";
  ELEMENT(Label, lb_suipian_normal);
  ELEMENT(Label, lb_jinghua_normal);
  ELEMENT(Label, lb_suipian_money);
  ELEMENT(Label, lb_jinghua_money);
  ELEMENT(Node, img_pic_normal);
  ELEMENT(Node, img_pic_money);
  ELEMENT(Button, btn_close);

 public:
  ExchangeStyleView(int signalId, const std::function<void(int way)>& chosen) : View(UI_NAME) {
    const ItemModel& items = model<ItemModel>();
    // The id is looked up among gems and talismans alike, and the one that knows it fills in the
    // labels.
    if (const GemstoneVo* gem = items.gemstones.find(signalId)) tell(*gem);
    if (const TalismanVo* talisman = items.talismans.find(signalId)) tell(*talisman);
    const auto choose = [this, chosen](int way) {
      remove();
      chosen(way);
    };
    onTap(img_pic_normal, [choose](Touch&) { choose(GemWay::Plain); });
    onTap(img_pic_money, [choose](Touch&) { choose(GemWay::ForGold); });
    btn_close.onTap([this] { remove(); });
    // Once the thing itself changes, the yields shown here are out of date, so the box goes.
    onItemChange(*this, [this, signalId](int changed) {
      if (changed == signalId) remove();
    });
  }

 private:
  template <class State>
  void tell(const State& thing) {
    // Only the fragments differ between the ways. For a gem of level 1 even they are equal, as
    // ownFragments then returns scrap itself.
    lb_suipian_normal.text(ownFragments(thing));
    lb_suipian_money.text(thing.scrap);
    for (Label* essence : {&lb_jinghua_normal, &lb_jinghua_money})
      essence->text(std::to_string(thing.digest));
  }
};

}  // namespace

void chooseExchangeStyle(const Owner& owner, int signalId, std::function<void(int way)> chosen) {
  const Callback<int> next(owner, [&owner, signalId, chosen = std::move(chosen)](int way) {
    if (way == GemWay::Plain) return chosen(way);
    spendGold(
        owner, Price(VipFunc::RemoveGem, GemPrice::TakeApart).orElse("talisman_3"), lang("talisman_2"),
        [chosen, way] { chosen(way); },
        [signalId] { return model<ItemModel>().getItem(signalId) != nullptr; });
  });
  closeWith(popUp<ExchangeStyleView>(signalId, next), owner);
}
