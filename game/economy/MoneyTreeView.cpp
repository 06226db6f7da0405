/*
 * Trades gold for coins in a number of exchanges that the player chooses, showing price and gain
 * as he changes it. The exchange button runs the checks in exchange(), then spendGold with shake()
 * as its callback, which plays the effects and sends the request. Limits and prices come from
 * VipModel, the gain from coinsOfTree. MoneyTreeMainView puts this view in a panel with the gold
 * display and is what the module opens.
 */
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/core/Sounds.h"
#include "game/economy/MoneyTree.h"
#include "game/net/Questions.h"
#include "game/player/MoneyUnit.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/CountInput.h"
#include "game/ui/Effects.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/SmallPanel.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "proto/player.pb.h"

namespace {

constexpr auto COINS_FALL = "UIResMoneyTreeMov";

struct ShakeMoneyTree {
  int exchanges;
  auto message() const { return request(Ask::ExchangeMoneyTree, {exchanges}); }
  bool isAnswer(const msg::PropertiesResMsg&) const { return true; }
};

// Turns gold into coins, so often a day.
class MoneyTreeView : public View {
  static constexpr auto UI_NAME = "UIMoneyTree";
  ELEMENT(Node, con_2);
  ELEMENT(Label, lb_txt2);
  ELEMENT(Label, lb_txt4);
  ELEMENT(Label, lb_txt5);
  ELEMENT(Node, img_ci);
  ELEMENT(Button, btn_jianbutton);
  ELEMENT(Button, btn_jiabutton);
  ELEMENT(Button, btn_duihuanbutton);

 public:
  MoneyTreeView() : View(UI_NAME) {
    btn_duihuanbutton.onTap([this] { exchange(); });
    exchanges_.onChoose([this] { showPrice(); });
    on<UserBaseDataChange>([this](auto&) { showLeft(); });
    on<VipCountUpData>([this](auto&) { showLeft(); });  // a new day has begun
    showLeft();
  }

 private:
  static int exchangesLeft() {
    return model<VipModel>().usesLeft(VipFunc::MoneyTree, &VipInfo::moneyTreeNum);
  }
  int gold() const {
    return model<VipModel>().calcGoldCoin(VipFunc::MoneyTree, exchanges_.count()).value_or(0);
  }
  // For 2 exchanges at 20 gold and level 10: 2 × 11000 is 22000, and 12500 × (4 − 2) × 0.05 adds
  // 1250, which makes 23250 coins.
  int coins() const { return coinsOfTree(exchanges_.count(), gold(), user().level); }

  void showLeft() {
    // The label stops at 0, while exchange() needs the negative number to tell its two refusals
    // apart.
    lb_txt2.text(std::max(0, exchangesLeft()));
    exchanges_.most(exchangesLeft());
  }
  void showPrice() {
    lb_txt4.text(gold());
    lb_txt5.text(coins());
  }

  void exchange() {
    // A second tap while the first request waits must not spend again.
    if (waiting<ShakeMoneyTree>()) return;
    if (exchangesLeft() < 0)
      return openSmallPanel(lang("exchange_not_enough"));  // a higher VIP level has run out
    if (!exchanges_.count()) return openSmallPanel(lang("moneytree_exchange_count"));
    // The price is a function, worked out whenever it is called. The count at the tap is kept in
    // wanted: if 5 were chosen and a new limit has cut them to 3, it gives 0, not the price of 3.
    const auto price = [this, wanted = exchanges_.count()] {
      return exchanges_.count() == wanted ? gold() : 0;  // else there are fewer left
    };
    spendGold(*this, {VipFunc::MoneyTree, price}, lang("moneytree_1"), [this] { shake(); });
  }

  void shake() {
    rain();
    playSound("zhaocaishengyin", 0.5f);
    const ShakeMoneyTree wish{exchanges_.count()};
    // Turned into stage coordinates now, because the number floats on the stage and this view may
    // be gone when the answer comes.
    const Rise rise{.from = toStage({179, 151}), .to = toStage({179, 100}).y, .time = 1200ms};
    // Gain and price are copied at the time of asking, since the count and the level can change
    // before the answer.
    ask(mainView(), wish, [rise, gain = coins(), price = gold()](Ending how) {  // he may have left by then
      if (how == Ending::Answered) floatNumber(stage(), gain, rise, Icon::Coin);
      tellLackOfGold(how, price);
    });
    exchanges_.asked();
    // This callback touches exchanges_, so it belongs to this view. The one above belongs to the
    // main view and captures nothing of this one.
    ask(*this, wish, [this](Ending how) {
      if (how == Ending::Answered) exchanges_.answered();
    });
  }

  void rain() {
    con_2.removeChildren();
    playOnce(addEffect(con_2, COINS_FALL));
  }

  // Declared after the elements because its initialiser uses them, and members are built in the
  // order of their declaration.
  CountInput& exchanges_ = add<CountInput>(img_ci.bounds(), btn_jianbutton, btn_jiabutton);
};

class MoneyTreeMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIMoneyTrees";
  ELEMENT(Node, con_1);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_yuanbao);
  ELEMENT(Button, btn_wenhaobutton);

 public:
  MoneyTreeMainView() : UIPanelBase(UI_NAME) {
    setIconTip(img_icoyuanbao, "goldCoin");
    setHelp(btn_wenhaobutton, 4);
    con_1.add<MoneyTreeView>();
  }

 private:
  MoneyUnit gold_{lb_yuanbao, MoneyUnit::GOLDCOIN};
};

const ModuleSpec moneyTree =
    module<MoneyTreeMainView>(MONEY_TREE, {.layouts = {"UIMoneyTrees", "UIMoneyTree"},
                                           .optional = [](auto&) { return std::vector{pack(COINS_FALL)}; }});

}  // namespace
