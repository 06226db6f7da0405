/*
 * Shows the store's four tabs of goods and sends what the player buys. Tabs and side lists write
 * the choice into StoreModel; shelves() then turns the model's rows into StoreItemVo entries, pads
 * them with empty places and hands them to the list. A tap on a buy button goes through offer()
 * and order() into the model's queue, from which buyNext() sends one question at a time. Choice
 * and queue live in the model, so they outlast the view.
 */
#include <algorithm>

#include "engine/controls/List.h"
#include "engine/controls/Tabs.h"
#include "game/award/FloatingGains.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/economy/ItemBuyPopup.h"
#include "game/economy/StoreModel.h"
#include "game/item/ItemTips.h"
#include "game/net/Questions.h"
#include "game/player/MoneyUnit.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/Items.h"
#include "proto/player.pb.h"
#include "proto/store.pb.h"

namespace {

struct BuyGoods {
  std::vector<int> order;
  auto message() const { return request(Ask::BuyGoods, order); }

  // What can be bought back comes at the end. Others tell only that it is paid.
  bool isAnswer(const Message& news) const {
    // With our rules only a StoreResMsg is an answer. Otherwise a PropertiesResMsg will do as
    // well, if one of the three currencies has fallen: coin at -500 counts, a pure gain does not.
    const auto* paid = hasOurRules() ? nullptr : dynamic_cast<const msg::PropertiesResMsg*>(&news);
    return dynamic_cast<const msg::StoreResMsg*>(&news) ||
           (paid && (paid->coin() < 0 || paid->yuanbao() < 0 || paid->piece2() < 0));
  }
};

// Whoever buys faster than the server answers gets all of it, also when he has left the store: the same
// question twice at once would be one.
void buyNext() {
  StoreModel& store = model<StoreModel>();
  if (store.orders.empty() || waiting<BuyGoods>()) return;
  // Copied before the pop, which would leave a reference dangling; the callback needs the goods
  // once more when the answer comes.
  const StoreItemVo goods = store.orders.front();
  store.orders.pop_front();
  // Goods that can no longer be bought are dropped and the next order gets its turn, until the
  // queue is empty.
  if (!canBuy(store, STORE, goods)) return buyNext();
  ask(store, BuyGoods{goods.order}, [&store, goods](Ending how) {
    if (how == Ending::Answered) floatGains({goods});
    // Clears what is still queued and sends nothing more; the other endings go on to the next
    // order.
    if (how == Ending::Lost) return store.orders.clear();
    // Something else has taken the money or the room by then, or he has bought it back already.
    if (how == Ending::Refused && !isTold(how) && canBuy(store, STORE, goods))
      alert(store, lang("ms_gone", {{"name", goods.name}}));
    buyNext();
  });
}

void order(const StoreItemVo& goods) {
  model<StoreModel>().orders.push_back(goods);
  buyNext();
}

// ---- What lies on the shelves

// Of coloured gems and talismans: what it is called, and what it is good for, sentence by sentence.
struct MarkTip : BaseTip {
  explicit MarkTip(const std::string& text) {
    TextStyle style{.size = 14, .color = getHeroColor(4), .bold = true};
    constexpr std::string_view END = "。";
    // The first sentence becomes the bold title, the others follow in green. A text without a
    // closing mark works too: find() then gives npos, which min() cuts to the length, and the next
    // step leaves the loop. The mark has several bytes in UTF-8, hence END.size() and not 1.
    // "AB。CD" gives the lines "AB" and "CD".
    for (size_t from = 0, to; from < text.size(); from = to + END.size()) {
      to = std::min(text.find(END, from), text.size());
      line(text.substr(from, to - from), style);
      style = {.size = 14, .color = 0x00FF00};
    }
  }
};

struct GemColour {
  std::string_view icon;
  char letter;  // in the names of the texts
};
// Their order is also that of the columns in byColour(), which takes them by index, so there must
// be at least COLUMNS of them.
constexpr GemColour GEM_COLOURS[] = {
    {"img_BS_Hong3.png", 'r'}, {"img_BS_Huang3.png", 'y'}, {"img_BS_Lan3.png", 'b'}};

std::string aboutGems(const StoreItemInfo& info, int star) {
  const auto* colour = std::ranges::find(GEM_COLOURS, info.icon, &GemColour::icon);
  if (colour == std::end(GEM_COLOURS)) return info.name;
  // The second colour with star 4 gives the key "store_gem_y4".
  return lang("store_gem_" + std::string(1, colour->letter) + std::to_string(star));
}

// As the player will have it in his bag.
void showGem(StoreItemVo& goods, const GemstoneInfo* gem) {
  goods.itemType = ItemType::Gem;
  // Without a gem the name and icon from the store's row stay, which is why onSale() sets those
  // first.
  if (!gem) return;
  goods.id = gem->id;
  goods.name = gem->name;
  goods.iconRes = gem->icon;
}

StoreItemVo onSale(const StoreItemInfo& info) {
  // The star goes into the texts, the gem and the order, so entries built for one star are out of
  // date when another is chosen; fill() then builds them anew.
  const int star = model<StoreModel>().selectedXing;
  StoreItemVo goods;
  goods.itemType = info.type;
  goods.name = info.name;
  goods.iconRes = info.icon;
  goods.costType = static_cast<CostType>(info.costType);
  goods.cost = info.cost;
  // The row's id comes first and its type second. Only a gem of colour adds a third number, the
  // star: row 5 with star 4 is ordered as {5, 999, 4}.
  goods.order = {info.id, info.type};
  switch (info.type) {
    case ItemType::Weapon:
    case ItemType::Armor:
      goods.tip = tip<TipEquip>(info.type, 0);
      break;
    case ItemType::Talisman:
      goods.tip = tip<MarkTip>(info.name);
      break;
    case StoreItemInfo::GEM:
      showGem(goods, table<GemstoneInfo>().find(info.ids));
      goods.tip = tip<TipGemstone>(getGemstoneVo(info.ids, 1), info.name);
      break;
    case StoreItemInfo::GEM_OF_COLOUR:
      showGem(goods, plainGem(info.ids, star));
      goods.tip = tip<MarkTip>(aboutGems(info, star));
      goods.order.push_back(star);
  }
  return goods;
}

StoreItemVo toBuyBack(int magicWeapon) {
  StoreItemVo goods{EasyGet::getFabao(magicWeapon)};
  // One price for all magic weapons, in coins, since costType keeps its default. The order names
  // the weapon itself and not a row of the store.
  goods.cost = MAGIC_WEAPON_PRICE;
  goods.tip = tip<TipMinLevelMagicweapon>(magicWeapon);
  goods.order = {magicWeapon, ItemType::MagicWeapon};
  return goods;
}

using Place = std::optional<StoreItemVo>;  // of the shelves, where nothing may lie
constexpr size_t COLUMNS = 3, PLACES = 9;

std::vector<Place> inOrder(const StoreModel::Goods& goods) {
  std::vector<Place> places;
  for (const StoreItemInfo* info : goods) places.emplace_back(onSale(*info));
  return places;
}

// Each colour has a column of its own.
std::vector<Place> byColour(const StoreModel::Goods& gems) {
  std::vector<Place> places;
  for (size_t column = 0; column < COLUMNS; ++column) {
    // Walks down one column in steps of COLUMNS. The resize always adds whole rows: the second gem
    // of column 1 goes to place 4, so the shelves grow to 4 - 1 + 3 = 6. Columns with fewer gems
    // leave empty places, and an icon of no listed colour is left out.
    size_t place = column;
    for (const StoreItemInfo* info : gems) {
      if (info->icon != GEM_COLOURS[column].icon) continue;
      if (places.size() <= place) places.resize(place - column + COLUMNS);
      places[place] = onSale(*info);
      place += COLUMNS;
    }
  }
  return places;
}

std::vector<Place> soldByPlayer() {
  std::vector<Place> places;
  // Until the server has sent the list the shelves are simply empty; BuyBackUpdate fills them
  // later.
  for (const int magicWeapon : model<StoreModel>().buyBackList.value_or(std::vector<int>()))
    places.emplace_back(toBuyBack(magicWeapon));
  return places;
}

// ---- How it looks

class StoreItemView : public View {
  static constexpr auto UI_NAME = "UIStoreItem";
  ELEMENT(Node, img_sdkongdi);
  ELEMENT(Node, img_kongzi);
  ELEMENT(Node, img_sdliangdi);
  ELEMENT(Node, img_djkuang);
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_name);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Node, img_zi2);
  ELEMENT(Label, lb_text);
  ELEMENT(Button, btn_goumai1button);

 public:
  explicit StoreItemView(std::function<void(const StoreItemVo&)> buys) : View(UI_NAME) {
    btn_goumai1button.onTap([this, buys = std::move(buys)] {
      if (goods_) buys(*goods_);
    });
    // The money can change while the goods stay on the shelf, so the colour of the price has to
    // follow. An empty place counts as payable.
    on<UserBaseDataChange>([this](auto&) { colorPrice(lb_text, !goods_ || canPay(*goods_)); });
  }

  void show(const Place& goods) {
    // Kept as a copy for the two handlers above, which run long after this call.
    goods_ = goods;
    const bool isThere = goods.has_value();
    showIf(!isThere, {&img_sdkongdi, &img_kongzi});
    showIf(isThere, {&img_sdliangdi, &img_djkuang, &con_1, &lb_name, &lb_text, &btn_goumai1button});
    constexpr CostType TYPES[] = {CostType::Coin, CostType::GoldCoin, CostType::Piece2};
    // The icons run in the same order as TYPES; i leads through both, so a new currency needs an
    // entry in each.
    for (int i = 0; Node * icon : {&img_icoqianbi, &img_icoyuanbao, &img_zi2})
      icon->visible(isThere && goods->costType == TYPES[i++]);
    con_1.removeChildren();
    if (!isThere) return;
    constexpr size_t SHOWN_DIGITS = 5;
    con_1.adopt(makeIcon(*goods, con_1.width()));
    lb_name.text(goods->name);
    lb_text.text(getAb(goods->cost, SHOWN_DIGITS));
    colorPrice(lb_text, canPay(*goods));
  }

 private:
  Place goods_;
};

// Of the lists beside the shelves
class StoreButton : public View {
  static constexpr auto UI_NAME = "UIStoreButton";

 public:
  explicit StoreButton(const std::string& words) : View(UI_NAME) {
    name(words);
    Node& picture = adopt(makePicture(words, "UIResStore"));
    centerAt(picture, {width() / 2, height() / 2});
  }
  ELEMENT(Button, btn_anniubutton);
};

class StoreView : public View {
  static constexpr auto UI_NAME = "UIStore";
  ELEMENT(Button, btn_zhuangbeibutton);
  ELEMENT(Button, btn_baoshibutton);
  ELEMENT(Button, btn_hufubutton);
  ELEMENT(Button, btn_huigoubutton);
  ELEMENT(Node, con_1);
  ELEMENT(Node, img_zhanggui);
  ELEMENT(Node, img_bubble);
  ELEMENT(Label, lb_huanying);
  ELEMENT(Node, con_2);
  ELEMENT(Node, con_req);
  ELEMENT(Node, img_suo);
  ELEMENT(Node, img_digong);
  ELEMENT(Label, lb_text);
  ELEMENT(Node, img_ceng);

 public:
  StoreView() : View(UI_NAME) {
    // Moves the four parts into con_req without shifting them on the screen: at x 120, with
    // con_req at 100, a part gets x 20. After that hiding con_req hides them all.
    for (Node* part : std::initializer_list<Node*>{&img_suo, &img_digong, &lb_text, &img_ceng}) {
      part->position(part->x() - con_req.x(), part->y() - con_req.y());
      part->moveTo(con_req);
    }
    lb_text.outline();
    goods_.size(con_2.size());
    goods_.arrange(tiles({.gap = 6}));
    goods_.thinBar();
    // The model holds real numbers, the lists count from 0: star 1 and two holes are both entry 0.
    xingList_.choose(store_.selectedXing - FIRST_STAR);
    kongList_.choose(store_.selectedKong - FEWEST_HOLES);
    tabs_.choose(store_.selectedItemType);
    on<BuyBackUpdate>([this](auto&) {
      // The other tabs do not depend on this list.
      if (store_.selectedItemType == StoreModel::BuyBack) goods_.refresh(shelves());
    });
  }

 private:
  using Buttons = std::vector<std::reference_wrapper<Button>>;
  static constexpr int FIRST_STAR = 1, FEWEST_HOLES = 2, MOST = 8;  // of the holes, and of the stars

  // Their pictures are called "img_1x" and so on.
  static Buttons makeList(Node& list, int first, char kind) {
    constexpr float STEP = 41;
    Buttons buttons;
    for (int number = first; number <= MOST; ++number) {
      auto& entry = list.add<StoreButton>("img_" + std::to_string(number) + kind);
      // The height follows from the buttons made so far and not from the number, so the holes,
      // which begin at 2, also start at the top: 2 at 0, 3 at 41.
      entry.y(STEP * static_cast<float>(buttons.size()));
      buttons.emplace_back(entry.btn_anniubutton);
    }
    return buttons;
  }

  void showTab(int tab) {
    const bool isBehindPalace = tab == StoreModel::Gems || tab == StoreModel::Talismans;
    if (isBehindPalace && !store_.isBtnGemClickable()) {
      alert(*this, lang("store_require_digong"));
      // Goes back to the tab that was open before. If the refused tab is itself the remembered
      // one, going back would choose it again, so Equipment takes its place.
      return tabs_.choose(store_.selectedItemType == tab ? StoreModel::Equipment : store_.selectedItemType);
    }
    store_.selectedItemType = tab;
    fill();
  }

  void fill() {
    const int tab = store_.selectedItemType;
    stars_.visible(tab == StoreModel::Gems);
    holes_.visible(tab == StoreModel::Talismans);
    showIf(!stars_.visible() && !holes_.visible(), {&img_zhanggui, &img_bubble, &lb_huanying});
    // Tabs without a side list want 0, which passes the test below even when selectable() finds
    // nothing. With star 4 chosen and 3 the last on sale, the goods are hidden and the floor for
    // star 4 is shown instead.
    const int wanted = stars_.visible() ? store_.selectedXing : holes_.visible() ? store_.selectedKong : 0;
    const bool isOpen = wanted <= store_.selectable();
    con_req.visible(!isOpen);
    lb_text.text(store_.getLvReq(wanted));
    goods_.visible(isOpen);
    goods_.data(shelves());
  }

  std::vector<Place> shelves() const {
    std::vector<Place> places =
        store_.selectedItemType == StoreModel::Equipment   ? inOrder(store_.getWeaponAndArmor())
        : store_.selectedItemType == StoreModel::Gems      ? byColour(store_.getGemsByPosition())
        : store_.selectedItemType == StoreModel::Talismans ? inOrder(store_.getProtectItem())
                                                           : soldByPlayer();
    // Fills up to nine places so that the empty ones are drawn too, and never cuts: two goods get
    // seven empty places, twelve stay twelve.
    places.resize(std::max(places.size(), PLACES));
    return places;
  }

  void buy(const StoreItemVo& goods) {
    // The goods are captured by value, so the order does not depend on the shelf entry still being
    // there.
    offer(*this, STORE, goods, [goods] { order(goods); });
  }

  StoreModel& store_ = model<StoreModel>();
  // These must stay above the side lists: members are initialised from top to bottom, and
  // makeList() adds its buttons to these nodes.
  Node &stars_ = con_1.add(), &holes_ = con_1.add();
  List<StoreItemView, Place>& goods_ = con_2.add<List<StoreItemView, Place>>(
      [this] { return std::make_unique<StoreItemView>([this](const StoreItemVo& goods) { buy(goods); }); });
  Tabs xingList_{makeList(stars_, FIRST_STAR, 'x'), [this](int chosen) {
                   store_.selectedXing = FIRST_STAR + chosen;
                   fill();
                 }};
  Tabs kongList_{makeList(holes_, FEWEST_HOLES, 'k'), [this](int chosen) {
                   store_.selectedKong = FEWEST_HOLES + chosen;
                   fill();
                 }};
  Tabs tabs_{{btn_zhuangbeibutton, btn_baoshibutton, btn_hufubutton, btn_huigoubutton},
             [this](int tab) { showTab(tab); }};
};

// All that its goods are sold for
class StoreTopView : public View {
  static constexpr auto UI_NAME = "UIStoreTop";
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Label, lb_text);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_yuanbao);
  ELEMENT(Node, img_zi2);
  ELEMENT(Label, lb_jinghua);

 public:
  StoreTopView() : View(UI_NAME) {
    setIconTip(img_icoqianbi, "money");
    setIconTip(img_icoyuanbao, "goldCoin");
    setIconTip(img_zi2, "baoshijinghua");
  }

 private:
  MoneyUnit coins_{lb_text, MoneyUnit::COIN, {.falls = true}};
  MoneyUnit gold_{lb_yuanbao, MoneyUnit::GOLDCOIN, {.falls = true}};
  MoneyUnit essence_{lb_jinghua, MoneyUnit::PIECE2, {.falls = true}};
};

class StoreBaseView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIStoreBase";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);

 public:
  StoreBaseView() : UIPanelBase(UI_NAME) {
    con_1.add<StoreView>();
    con_2.add<StoreTopView>();
  }
};

const ModuleSpec store = module<StoreBaseView>(
    STORE, {.layouts = {"UIStoreBase", "UIStore", "UIStoreItem", "UIStoreButton", "UIStoreTop", "UIItemBuy"},
            .asks = [](auto&) { model<StoreModel>().askForBuyBackList(); }});

}  // namespace
