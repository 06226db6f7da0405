#include "game/hero/HeroSoulPanels.h"

#include "game/core/Language.h"
#include "game/hero/SoulQuestions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/CountInput.h"
#include "game/ui/Effects.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/NameColor.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"

namespace {

constexpr auto RISING = 800ms;

// ---- Blue souls for purple ones

class ExchangePurpleView : public View {
  static constexpr auto UI_NAME = "UIHeroSoulExchangePurple";

 public:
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
    showSouls();
  }

 private:
  void exchange() {
    if (waiting<ExchangeHeroSouls>()) return;
    if (user().blueSoul < SoulRule::BlueExchanged)
      return alert(*this, lang("heroSoul_pop_notEnoughBlueSoul"));
    ask(*this, ExchangeHeroSouls(), [this](Ending how) {
      if (how != Ending::Answered) return;
      constexpr float TOP = 5, START = 30;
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
    btn_batchTrain.onTap([this] { buy(); });
    btn_close.onTap([this] { remove(); });
    on<UserBaseDataChange>([this](auto&) { showPrice(); });
    batches_.onChoose([this] { showPrice(); });
    batches_.most(SoulRule::MostBatches);
  }

 private:
  int gain() const { return batches_.count() * SoulRule::Balls * SoulRule::FullBall; }
  int coins() const { return batches_.count() * TrainingPrice::PurpleSouls; }
  int gold() const { return batches_.count() * TrainingPrice::AllSouls; }

  void showPrice() {
    lb_gainCount.text(gain());
    lb_needMoney.text(coins());
    colorPrice(lb_needMoney, coins() <= user().coin);
    lb_needIngot.text(gold());
    colorPrice(lb_needIngot, gold() <= user().goldCoin);
  }

  void buy() {
    if (coins() > user().coin || gold() > user().goldCoin)
      return alert(*this, lang("heroSoul_batchExchange_notEnough"));
    if (waiting<BuyHeroSouls>()) return;
    ask(*this, BuyHeroSouls{batches_.count()}, [this, gained = gain()](Ending how) {
      if (how != Ending::Answered) return;
      floatNumber(*this, gained, {{150, 30}, 15, RISING}, Icon::HongHunQiu);
      batches_.choose(1);
    });
  }

  CountInput& batches_ = add<CountInput>(lb_trainCount, btn_minus, btn_plus);
};

}  // namespace

Node& openExchange() { return popUp<HeroSoulExchangeView>(); }
Node& openBatchTrain() { return popUp<HeroSoulBatchTrainView>(); }
