/*
 * Shows the goods at the store's places, asks the player whether he wants them and sends what he
 * has agreed to. Taps end in order(), which appends to the model's queue; buyNext() works that off
 * one request at a time, and each ending calls it again. An order is an id, or OTHERS for a new
 * set of goods, and is turned into a place only when its turn comes, because the goods can change
 * meanwhile. The queue belongs to the model, so it outlasts the views, which read the goods
 * through goodsAt() and redraw on NewItemsGrounding.
 */
#include <algorithm>

#include "engine/controls/List.h"
#include "engine/render/Markup.h"
#include "game/award/AwardItemInfo.h"
#include "game/award/FloatingGains.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/economy/ItemBuyPopup.h"
#include "game/economy/MysticalStoreItemInfo.h"
#include "game/economy/MysticalStoreModel.h"
#include "game/economy/MysticalStoreTopView.h"
#include "game/item/ItemTips.h"
#include "game/net/Questions.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/TimerText.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/Items.h"
#include "proto/VipFunc.h"
#include "proto/store.pb.h"

namespace {

// Any store message counts as the answer, so buyNext() sends this only while no purchase, refresh
// or request for the goods is under way.
struct BuyMysticalGoods {
  int place;
  auto message() const { return request(Ask::BuyMysticalGoods, {place}); }
  bool isAnswer(const msg::MysticalStoreResMsg&) const { return true; }
};

struct RefreshMysticalGoods {
  auto message() const { return request(Ask::RefreshMysticalGoods); }
  bool isAnswer(const msg::MysticalStoreResMsg& store) const {  // nobody has bought any of the new ones yet
    return std::ranges::none_of(store.list(), &msg::MysticalStoreItem::issold);
  }
};

const Price PRICE_OF_OTHERS = VipFunc::RefreshMysticalGoods;

// Of an amount of something.
struct MSNormalTip : BaseTip {
  // line() takes markup, as the font tag shows, so a "<" in the table's text has to be escaped or
  // it would be read as a tag.
  MSNormalTip(const std::string& name, int64_t number, const std::string& desc) {
    constexpr size_t SHOWN_DIGITS = 6;
    constexpr Color GREEN = 0x00FF00;
    line(escaped(name) + " <font color='#00ff00'>+" + getAb(number, SHOWN_DIGITS) + "</font>", {.size = 14});
    line(escaped(desc), {.size = 14, .color = GREEN});
  }
};

// The overloads serve the alternatives in toolTipsV, and std::visit in goodsAt() picks one. They
// replace the id of the store's row with the item's own, so goods.id no longer finds that row
// afterwards.
void describe(StoreItemVo& goods, const GemstoneVo& gem) {
  goods.itemType = ItemType::Gem;
  goods.id = gem.itemId;
  goods.tip = tip<TipGemstone>(gem);
}
void describe(StoreItemVo& goods, const TalismanVo& talisman) {
  goods.itemType = ItemType::Talisman;
  goods.id = talisman.itemId;
  goods.tip = tip<TipTalisman>(talisman.itemId, talisman, ownFragments(talisman));
}

// Joins the table row for what lies at this place with what the server has told about it. An id
// without a row leaves the result at its defaults, and show() then has nothing to sell. The place
// has to be a valid index into itemV.
StoreItemVo goodsAt(int place) {
  const MysticalStoreModel& store = model<MysticalStoreModel>();
  StoreItemVo goods;
  const auto* info = table<MysticalStoreItemInfo>().find(store.itemV[place].id);
  if (!info) return goods;
  goods.id = info->id;
  goods.name = info->name;
  goods.number = info->number;
  goods.quality = info->quality;
  goods.iconRes = store.iconRes(place);
  // A coin price other than 0 wins: coinCost 50000 with ybCost 20 costs 50000 coins, while
  // coinCost 0 with ybCost 20 costs 20 gold.
  goods.costType = info->coinCost ? CostType::Coin : CostType::GoldCoin;
  goods.cost = info->coinCost ? info->coinCost : info->ybCost;
  if (info->icon.empty()) {  // a gem or a talisman: the server describes it
    if (const auto thing = store.toolTipsV.find(place); thing != store.toolTipsV.end())
      std::visit([&goods](const auto& state) { describe(goods, state); }, thing->second);
  } else if (const AwardItemInfo* kind = getItemByName(info->name)) {
    goods.id = kind->awardType;
    goods.tip = tip<MSNormalTip>(info->name, goods.number, kind->awardDesc);
  }
  return goods;
}

std::optional<int> placeOf(int id) {  // of goods that are still on sale
  const auto& places = model<MysticalStoreModel>().itemV;
  // Goods already sold are passed over even if their id matches: with the ids 7 (sold), 9 and 7,
  // the id 7 gives place 2.
  const auto found =
      std::ranges::find_if(places, [id](const auto& item) { return item.id == id && !item.isSold; });
  return found == places.end() ? std::nullopt : std::optional(static_cast<int>(found - places.begin()));
}

// Others have taken its place while he agreed. What lies there sold is his.
void tellGone(int id) {
  const auto* goods = table<MysticalStoreItemInfo>().find(id);
  // The count includes sold goods, so the alert comes only when no place holds the id any more. An
  // id without a row has no name to tell and passes silently.
  if (goods && !std::ranges::count(model<MysticalStoreModel>().itemV, id, &MysticalStoreItemVo::id))
    alert(mainView(), lang("ms_gone", {{"name", goods->name}}));
}

// Declared ahead because refreshGoods() and buyNext() call each other.
void buyNext();

void refreshGoods() {
  MysticalStoreModel& store = model<MysticalStoreModel>();
  // The price is read when the request is made, so the callback speaks of the one that held then,
  // even if it has changed by the answer.
  ask(store, RefreshMysticalGoods(), [&store, price = PRICE_OF_OTHERS.now()](Ending how) {
    tellLackOfGold(how, price);
    if (how == Ending::Late) store.askForGoods(store);  // nobody knows what lies there
    buyNext();
  });
}

// The player gets what he has agreed to, one after the other, also when he has left the store. The server is
// told a place: nothing that may move the goods is on its way by then.
void buyNext() {
  MysticalStoreModel& store = model<MysticalStoreModel>();
  // order() may call this at any moment. While a request is under way it does nothing, and the
  // callback of that request takes the queue up again.
  if (store.orders.empty() || waiting<BuyMysticalGoods>() || waiting<RefreshMysticalGoods>()) return;
  if (store.orders.front() == MysticalStoreModel::OTHERS) {
    store.orders.pop_front();
    return refreshGoods();
  }
  // Until the goods are known no id can be matched to a place, so the order stays in the queue and
  // is looked at again once they have come.
  if (store.isAsking() || !store.refreshTime)
    return store.askForGoods(store, [&store](bool haveCome) {
      // Clearing also ends the cycle: with orders left, buyNext() would ask for the goods again
      // after every failure.
      if (!haveCome) store.orders.clear();
      buyNext();
    });
  const int id = store.orders.front();
  const std::optional<int> place = placeOf(id);
  // Taken out before buyNext() can run again, or the same order would be handled endlessly. With 7
  // and 9 queued and 7 gone, 7 is dropped and told, and the next call handles 9.
  store.orders.pop_front();
  if (!place) tellGone(id);
  if (!place || !canBuy(store, MYSTICAL_STORE, goodsAt(*place))) return buyNext();
  // What he has wished elsewhere may have taken the money or the room by then.
  ask(store, BuyMysticalGoods{*place}, [&store, goods = goodsAt(*place)](Ending how) {
    // These goods were read before asking, so they still describe the purchase if the place has
    // been filled anew since.
    if (how == Ending::Answered) floatGains({goods});
    if (how == Ending::Refused && !isTold(how)) canBuy(store, MYSTICAL_STORE, goods);
    buyNext();
  });
}

void order(int id) {
  model<MysticalStoreModel>().orders.push_back(id);
  buyNext();
}

// Rounds down: 25,999 becomes 2万.
std::string inTenThousands(int64_t number) { return std::to_string(number / 10'000) + "万"; }

// One place of the store. The handlers are bound once and read place_ when they run, so show() can
// give the view another place without binding them again.
class MysticalStoreItemView : public View {
  static constexpr auto UI_NAME = "UIMysticalStoreItem";
  ELEMENT(Node, img_djkuang);
  ELEMENT(Node, img_lvsedi);
  ELEMENT(Node, img_lansedi);
  ELEMENT(Node, img_zisedi);
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_text1);
  ELEMENT(Label, lb_text2);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_text);
  ELEMENT(Button, btn_1goumaibutton);
  ELEMENT(Button, btn_2goumaibutton);
  ELEMENT(Node, img_yichushou);
  ELEMENT(Node, img_xinzi);

 public:
  explicit MysticalStoreItemView(std::function<void(int)> buys) : View(UI_NAME) {
    lb_text1.outline();
    for (Button* button : {&btn_1goumaibutton, &btn_2goumaibutton})
      button->onTap([this, buys] { buys(place_); });
    // Money can change while the goods stay the same; only the colour of the price depends on it.
    on<UserBaseDataChange>([this](auto&) { colorPrice(lb_text, canPay(goodsAt(place_))); });
  }

  void show(int place) {
    place_ = place;
    const MysticalStoreItemVo& state = model<MysticalStoreModel>().itemV[place];
    const StoreItemVo goods = goodsAt(place);
    const bool isOnSale = goods.id && !state.isSold;
    // The grounds stand for the qualities 2, 3 and 4 in this order, so quality 3 shows img_lansedi
    // alone. When nothing is on sale the && skips the increment, which does not matter because all
    // three are hidden then.
    for (int quality = 2; Node * ground : {&img_lvsedi, &img_lansedi, &img_zisedi})
      ground->visible(isOnSale && goods.quality == quality++);
    showIf(isOnSale, {&img_djkuang, &con_1, &lb_text, &lb_text1, &lb_text2});
    const bool isForCoins = goods.costType == CostType::Coin;
    showIf(isOnSale && isForCoins, {&img_icoqianbi, &btn_2goumaibutton});
    showIf(isOnSale && !isForCoins, {&img_icoyuanbao, &btn_1goumaibutton});
    img_yichushou.visible(state.isSold);
    img_xinzi.visible(isOnSale && state.isXin);
    // The old icon goes in any case, so a place that has been sold keeps none.
    con_1.removeChildren();
    if (isOnSale) tell(goods);
  }

 private:
  void tell(const StoreItemVo& goods) {
    constexpr int SHORT = 10'000;
    con_1.adopt(makeIcon(goods, con_1.width()));
    // 9,999 is written out as ×9999, and 10,000 becomes ×1万.
    lb_text1.text("×" + (goods.number < SHORT ? std::to_string(goods.number) : inTenThousands(goods.number)));
    lb_text2.text(goods.name);
    colorName(lb_text2, colourOf(goods.quality));
    lb_text.text(goods.costType == CostType::Coin ? inTenThousands(goods.cost) : std::to_string(goods.cost));
    colorPrice(lb_text, canPay(goods));
  }

  static Color colourOf(int quality) {
    constexpr Color COLOURS[] = {0x41F015, 0x3168D5, 0xD73AED};
    // Quality 3 reads COLOURS[1]. Anything outside 2 to 4 would leave the array and gets BLACK.
    return quality >= 2 && quality <= 4 ? COLOURS[quality - 2] : BLACK;
  }

  int place_ = 0;
};

class MysticalStoreView : public View {
  static constexpr auto UI_NAME = "UIMysticalStore";
  ELEMENT(Node, con_1);
  ELEMENT(Button, btn_shuaxinbutton);
  ELEMENT(Label, lb_grounding);
  ELEMENT(Label, lb_countDown);

 public:
  MysticalStoreView() : View(UI_NAME) {
    for (Label* label : {&lb_grounding, &lb_countDown}) {
      label->outline();
      label->touchable(false);
    }
    btn_shuaxinbutton.onTap([this] { refreshForGold(); });
    goods_.size(con_1.size());
    goods_.arrange(tiles({.gap = 7}));
    refresh();
    on<NewItemsGrounding>([this](auto&) {
      newsCame_ = stage().clock().now();
      refresh();
    });
  }

 private:
  void refresh() {
    std::vector<int> places(MysticalStoreModel::PLACES);
    // The list is fed with the numbers 0 to PLACES - 1; show() reads the goods themselves from the
    // model.
    std::ranges::generate(places, [place = 0]() mutable { return place++; });
    goods_.refresh(places);
    untilNews_.countDownTo(store_.refreshTime);
  }

  void buy(int place) {
    // The id is kept and not the place: new goods may come while the question stands, and the
    // player must not get whatever lies at the same place by then.
    const int id = store_.itemV[place].id;
    Node* question = offer(*this, MYSTICAL_STORE, goodsAt(place), [id] { order(id); });
    if (!question) return;
    question->on<NewItemsGrounding>([=](auto&) {
      // The question stays as long as the id is on sale at any place, even if it has moved.
      if (placeOf(id)) return;
      question->remove();
      tellGone(id);
    });
  }

  void refreshForGold() {
    constexpr double LOOK = 500;  // the tap may have been meant for the goods that have just gone
    // With news at 10,000 ms, a tap at 10,400 is ignored and one at 10,500 counts.
    if (stage().clock().now() - newsCame_ < LOOK) return;
    constexpr int OTHERS = MysticalStoreModel::OTHERS;
    // buyNext() takes OTHERS out of the queue before it asks, so a refresh is either still queued
    // or under way, and both have to be checked to prevent a second one.
    if (waiting<RefreshMysticalGoods>() || std::ranges::count(store_.orders, OTHERS)) return;
    // The refresh queues behind purchases already agreed to, so those are handled before the goods
    // are replaced.
    spendGold(*this, PRICE_OF_OTHERS, lang("ms_refreshGoods"), [] { order(OTHERS); });
  }

  MysticalStoreModel& store_ = model<MysticalStoreModel>();
  List<MysticalStoreItemView, int>& goods_ = con_1.add<List<MysticalStoreItemView, int>>(
      [this] { return std::make_unique<MysticalStoreItemView>([this](int place) { buy(place); }); });
  TimerText untilNews_{lb_countDown};
  // Far enough below 0 that a tap is not ignored before any news has come, even with the clock at
  // 0.
  double newsCame_ = -1000;  // on the display clock
};

class MysticalStoreBaseView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIMysticalStoreBaseView";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);

 public:
  MysticalStoreBaseView() : UIPanelBase(UI_NAME) {
    con_1.add<MysticalStoreView>();
    con_2.add<MysticalStoreTopView>();
  }
};

// Lets the panel open at once when goods are known, which a refreshTime other than 0 stands for.
// Otherwise it asks for them first, and the opening is given up if none come.
void waitForGoods(const Owner& opening, const std::any&, const Continue& go, const GiveUp& giveUp) {
  MysticalStoreModel& store = model<MysticalStoreModel>();
  store.remember();
  if (store.refreshTime) return go();
  store.askForGoods(opening, [go, giveUp](bool haveCome) { haveCome ? go() : giveUp(false); });
}

const ModuleSpec mysticalStore = module<MysticalStoreBaseView>(
    MYSTICAL_STORE, {.layouts = {"UIMysticalStoreBaseView", "UIMysticalStore", "UIMysticalStoreItem",
                                 "UIMysticalStoreTop", "UIItemBuy"},
                     .waitsFor = waitForGoods,
                     .closed = [] { model<MysticalStoreModel>().seen(); }});

}  // namespace
