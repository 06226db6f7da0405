/*
 * Two pop-ups spend what the player owns on souls: one exchanges blue souls for purple ones, the
 * other buys full purple trainings in batches for coins and gold. In both, a tap is dropped while
 * a request is under way or the player cannot pay, and is sent to the server otherwise. A refusal
 * that has not been explained runs the same payment check again, which tells the player what is
 * missing. The numbers shown come from the user's data and are redrawn on UserBaseDataChange.
 */
#include "game/hero/HeroSoulPanels.h"

#include "game/core/Language.h"
#include "game/hero/HeroSoulModel.h"
#include "game/hero/SoulQuestions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/CountInput.h"
#include "game/ui/Effects.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/MainView.h"
#include "game/ui/NameColor.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"

namespace {

constexpr auto RISING = 800ms;

// Else the player reads what he lacks, also after a refusal: what he has may have been on its way elsewhere.

bool canExchange(const Owner& reader) {
  // While the model's areUntold is set, areEnough accepts every amount, so this neither stops the
  // exchange nor alerts, and the server decides.
  const bool isEnough = model<HeroSoulModel>().areEnough(user().blueSoul, SoulRule::BlueExchanged);
  if (!isEnough) alert(reader, lang("heroSoul_pop_notEnoughBlueSoul"));
  return isEnough;
}

int coinsFor(int batches) { return batches * TrainingPrice::PurpleSouls; }
int goldFor(int batches) { return batches * TrainingPrice::AllSouls; }

bool canBuy(const Owner& reader, int batches) {
  // A batch costs coins and gold together, so both purses must cover it: enough coins with too
  // little gold still fails.
  const bool isEnough = coinsFor(batches) <= user().coin && goldFor(batches) <= user().goldCoin;
  if (!isEnough) alert(reader, lang("heroSoul_batchExchange_notEnough"));
  return isEnough;
}

// ---- Blue souls for purple ones

class ExchangePurpleView : public View {
  static constexpr auto UI_NAME = "UIHeroSoulExchangePurple";

 public:
  // Public because the panel around it attaches the tap; this view has no exchange logic of its
  // own.
  ELEMENT(Button, btn_exchange);
  ExchangePurpleView() : View(UI_NAME) {}
};

// Nobody knows yet what orange souls will cost: the button waits for it.
class ExchangeOrangeView : public View {
  static constexpr auto UI_NAME = "UIHeroSoulExchangeOrange";
  ELEMENT(Button, btn_exchange);
  ELEMENT(Node, img_zhezhao);

 public:
  ExchangeOrangeView() : View(UI_NAME) {
    // The level is read once, while the view is built, so reaching OrangeLevel shows after the
    // panel is opened again.
    const bool isOpen = user().level >= SoulRule::OrangeLevel;
    btn_exchange.enabled(isOpen);
    img_zhezhao.visible(!isOpen);
  }
};

class HeroSoulExchangeView : public View {
  static constexpr auto UI_NAME = "UIHeroSoulExchange";
  ELEMENT(Label, lb_blue);
  ELEMENT(Label, lb_purple);
  ELEMENT(Label, lb_orange);
  ELEMENT(Button, btn_cancel);
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);

 public:
  HeroSoulExchangeView() : View(UI_NAME) {
    btn_cancel.onTap([this] { remove(); });
    con_1.add<ExchangePurpleView>().btn_exchange.onTap([this] { exchange(); });
    con_2.add<ExchangeOrangeView>();
    on<UserBaseDataChange>([this](auto&) { showSouls(); });
    on<GainHeroSoulSuccess>([this](auto&) { shine(); });
    // The event reports later changes, so the first numbers have to be drawn here.
    showSouls();
  }

 private:
  void exchange() {
    if (waiting<ExchangeHeroSouls>() || !canExchange(*this)) return;
    // This handler belongs to the model and alerts on the main view: it uses nothing of the panel,
    // which may be closed before the refusal arrives. canExchange is called for its alert, and its
    // result is dropped.
    ask(model<HeroSoulModel>(), ExchangeHeroSouls(), [](Ending how) {
      if (how == Ending::Refused && !isTold(how)) canExchange(mainView());
    });
    // The floating numbers are drawn on the panel, so this handler belongs to the panel and
    // captures it.
    ask(*this, ExchangeHeroSouls(), [this](Ending how) {
      if (how != Ending::Answered) return;
      constexpr float TOP = 5, START = 30;
      // The price floats up as a negative number on the left, the gain as a positive one on the
      // right.
      floatNumber(*this, -SoulRule::BlueExchanged, {{40, START}, TOP, RISING}, Icon::LanHunQiu);
      floatNumber(*this, SoulRule::PurpleForThem, {{150, START}, TOP, RISING}, Icon::HongHunQiu);
    });
  }

  void showSouls() {
    lb_blue.text(user().blueSoul);
    lb_purple.text(user().purpleSoul);
    lb_orange.text(user().orangeSoul);
  }

  void shine() {
    // A clip still playing from the last exchange is removed first, so that two never lie on top
    // of each other.
    if (effect_) effect_->remove();
    Clip& effect = addEffect(*this, "UIResMovieExchangeEffect", stage().clock(), con_1.bounds().center());
    effect_ = effect;
    playOnce(effect);
  }

  Ref<Clip> effect_;
};

// ---- Many full trainings at once

class HeroSoulBatchTrainView : public View {
  static constexpr auto UI_NAME = "UIHeroSoulBatchTrain";
  ELEMENT(Button, btn_close);
  ELEMENT(Button, btn_batchTrain);
  ELEMENT(Button, btn_minus);
  ELEMENT(Button, btn_plus);
  ELEMENT(Label, lb_gainCount);
  ELEMENT(Label, lb_trainCount);
  ELEMENT(Label, lb_needMoney);
  ELEMENT(Label, lb_needIngot);

 public:
  HeroSoulBatchTrainView() : View(UI_NAME) {
    lb_trainCount.text("");
    btn_batchTrain.onTap([this] { buy(); });
    btn_close.onTap([this] { remove(); });
    on<UserBaseDataChange>([this](auto&) { showPrice(); });
    batches_.onChoose([this] { showPrice(); });
    batches_.most(SoulRule::MostBatches);
  }

 private:
  int gain() const { return batches_.count() * SoulRule::Balls * SoulRule::FullBall; }

  void showPrice() {
    lb_gainCount.text(gain());
    const int coins = coinsFor(batches_.count()), gold = goldFor(batches_.count());
    lb_needMoney.text(coins);
    colorPrice(lb_needMoney, coins <= user().coin);
    lb_needIngot.text(gold);
    colorPrice(lb_needIngot, gold <= user().goldCoin);
  }

  void buy() {
    // The count is fixed here. The check, the request and the handler of a refusal share it, even
    // if the player chooses another number meanwhile.
    const BuyHeroSouls wish{batches_.count()};
    if (waiting<BuyHeroSouls>() || !canBuy(*this, wish.batches)) return;
    ask(model<HeroSoulModel>(), wish, [wish](Ending how) {
      if (how == Ending::Refused && !isTold(how)) canBuy(mainView(), wish.batches);
    });
    batches_.asked();
    // gained is worked out now and kept with the handler, so the floating number does not depend
    // on what the input holds when the answer comes.
    ask(*this, wish, [this, gained = gain()](Ending how) {
      if (how != Ending::Answered) return;
      floatNumber(*this, gained, {{150, 30}, 15, RISING}, Icon::HongHunQiu);
      batches_.answered();
    });
  }

  // Placed relative to the label, so the elements above must exist first: with the label at 100,
  // 50 the input starts at 80, 44.
  CountInput& batches_ =
      add<CountInput>(Rect{lb_trainCount.x() - 20, lb_trainCount.y() - 6, 100, 31}, btn_minus, btn_plus);
};

}  // namespace

Node& openExchange() { return popUp<HeroSoulExchangeView>(); }
Node& openBatchTrain() { return popUp<HeroSoulBatchTrainView>(); }
