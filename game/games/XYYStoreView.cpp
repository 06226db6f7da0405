// The merchant on the board: up to six goods, each to be had once.

#include "game/award/AwardItemInfo.h"
#include "game/core/Language.h"
#include "game/economy/ItemBuyPopup.h"
#include "game/games/XYYPopUps.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"

namespace {

// Slots count from 0 here. Goods news counts as the answer whatever slot was asked for, since it
// brings the whole list anew.
struct BuyFromMerchant {
  int slot, goods;
  auto message() const { return request(Ask::BoardGame, {BoardAction::BuyGoods, slot, goods}); }
  bool isAnswer(const msg::MyZillionaireResMsg& news) const { return news.type() == BoardNews::Goods; }
};

// Shows the model's goods by their place in the list and keeps no copy. News of the goods or of
// the player's data redraws all slots, and an empty list closes the view.
class XYYStoreView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIXYYStore";
  static constexpr size_t SLOTS = 6;

 public:
  XYYStoreView() : UIPanelBase(UI_NAME) {
    // Both buttons of a slot buy the same good; show() leaves at most one of them visible.
    for (size_t slot = 0; slot < SLOTS; ++slot)
      for (const char* button : {"btn_goldCoin", "btn_coin"})
        part<Button>(button, slot).onTap([this, slot] { buy(slot); });
    on<XYYRefreshStore>([this](auto&) { refresh(); });
    on<UserBaseDataChange>([this](auto&) { refresh(); });
    refresh();
  }

 private:
  template <class Element>
  Element& part(const std::string& name, size_t slot) {
    // The layout counts from 1: slot 0 has "btn_coin1", slot 5 has "btn_coin6".
    return element<Element>((name + std::to_string(slot + 1)).c_str());
  }

  const XYYStoreInfo* onSale(size_t slot) const {
    // A slot beyond the list, a good already sold and an id missing from storeInfos all give null,
    // which show() draws as an empty slot.
    const bool isOpen = slot < game_.goods.size() && game_.goods[slot].status == 0;
    return isOpen ? game_.storeInfos.find(game_.goods[slot].id) : nullptr;
  }

  static bool canPay(const XYYStoreInfo& goods) {
    // A coin price above 0 decides the currency, and ybCost is then ignored. show() and canBuy()
    // choose by the same test, so change them together.
    return goods.coinCost > 0 ? user().coin >= goods.coinCost : user().goldCoin >= goods.ybCost;
  }

  void refresh() {
    if (game_.goods.empty()) return remove();
    // show() adds a currency picture for each good on sale, so the old ones must go first or they
    // would pile up.
    currencies_.removeChildren();
    for (size_t slot = 0; slot < SLOTS; ++slot) show(slot, onSale(slot));
  }

  void show(size_t slot, const XYYStoreInfo* goods) {
    constexpr Color PAYABLE = 0x4A2A14;
    Node& icon = part<Node>("img_icon", slot);
    Label& price = part<Label>("lb_money", slot);
    const bool costsCoins = goods && goods->coinCost > 0;
    part<Button>("btn_coin", slot).visible(costsCoins);
    part<Button>("btn_goldCoin", slot).visible(goods && !costsCoins);
    part<Node>("img_banjia", slot).visible(goods && hasOurRules());
    icon.visible(goods);
    part<Node>("img_di", slot).visible(goods);
    icon.removeChildren();
    part<Label>("lb_name", slot).text(goods ? goods->name : "");
    part<Label>("lb_num", slot).text(goods ? "x" + std::to_string(goods->number) : "");
    price.text(goods ? std::to_string(costsCoins ? goods->coinCost : goods->ybCost) : "");
    if (!goods) return;
    colorPrice(price, canPay(*goods), PAYABLE);
    icon.add<DisplayImageLoader>(goods->icon, Size{40, 40}).position(6, 7);
    // Needs the price's text set before, as its width decides the place: a price at x 50 that is
    // 30 wide puts the coin at 80 and the gold at 83.
    currencies_.adopt(makePicture(costsCoins ? "img_icoqianbi" : "img_icoyuanbao", "UIResCommonMobile"))
        .position(price.x() + price.layout().size().width + (costsCoins ? 0.f : 3.f), price.y() - 5);
  }

  // The request belongs to mainView(), because refresh() may remove this view before the answer
  // comes; for the same reason the good is copied into the callback. After a refusal canBuy() runs
  // again just for its message, and its result is dropped.
  void buy(size_t slot) {
    const XYYStoreInfo* goods = onSale(slot);
    if (!goods || !canBuy(*this, *goods)) return;
    // What he has just wished besides has taken the money or the room by then.
    ask(mainView(), BuyFromMerchant{static_cast<int>(slot), goods->id}, [wanted = *goods](Ending how) {
      if (how == Ending::Refused) canBuy(mainView(), wanted);
    });
  }

  // Or he reads why not.
  static bool canBuy(const Owner& owner, const XYYStoreInfo& goods) {
    // An item unknown by name skips the test for room. Lack of money is told before a full bag, so
    // one message appears at a time.
    const AwardItemInfo* kind = getItemByName(goods.name);
    const char* full = kind ? fullBagFor(EasyGet::getAward(kind->awardType, goods.number)) : nullptr;
    if (!canPay(goods))
      goods.coinCost > 0 ? alertLackOfCoins(owner) : alertLackOfGold(owner, goods.ybCost);
    else if (full)
      alert(owner, lang(full));
    else
      return true;
    return false;
  }

  const XiaoYaoYouModel& game_ = model<XiaoYaoYouModel>();
  Node& currencies_ = add();  // beside the prices
};

const ModuleSpec xyyStore = module<XYYStoreView>(XYY_STORE, {.layouts = {"UIXYYStore"}});

}  // namespace
