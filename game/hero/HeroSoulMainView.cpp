/*
 * Runs the training of souls, in which up to eight balls are trained, grown and gathered. A tap in
 * the centre view checks the money where it costs coins, shuts the buttons and asks the server.
 * The events for training and growth then draw what HeroSoulModel holds, while gathering waits for
 * its own answer inside gather(). showTraining() brings the whole view back in line with the
 * model, and so runs at the start, after a login and when a gathering ends. HeroSoulMainView
 * frames all this and steps aside for the exchange and batch panels.
 */
#include <array>

#include "engine/scene/Sequence.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/core/Sounds.h"
#include "game/hero/HeroSoulModel.h"
#include "game/hero/HeroSoulPanels.h"
#include "game/hero/SoulQuestions.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipInfo.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Effects.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "game/ui/UIPanelBase.h"
#include "proto/VipFunc.h"

namespace {

constexpr auto SOUND = "zhaomujianghun";
constexpr auto BLUE_BALL = "UIResMovieBlueBall", PURPLE_BALL = "UIResMoviePurpleBall",
               GAIN = "UIResMovieGainEffectBall", GROW = "UIResMovieGrowEffectBall",
               EXPLODE = "UIResMovieExplodeEffectBall", EXCHANGE = "UIResMovieExchangeEffect";

using Balls = std::vector<SoulBall>;

// Either is enough: the level, or any VIP level above 0.
bool mayTrainPurple() { return user().level >= SoulRule::PurpleLevel || user().vipLevel > 0; }

// Blue is free while its count is below 1. Purple takes its limit from the row of the VIP level:
// with purpleSoul 2, a count of 1 is still free and a count of 2 is not. Without a row nothing
// purple is free.
bool isFree(int kind) {
  const VipModel& vip = model<VipModel>();
  if (kind == SoulKind::Blue) return vip.getVipFunc(VipFunc::BlueSoulTraining) < 1;
  const VipInfo* info = table<VipInfo>().find(user().vipLevel);
  return info && vip.getVipFunc(VipFunc::PurpleSoulTraining) < info->purpleSoul;
}

int priceOf(int kind) {
  return kind == SoulKind::Blue ? TrainingPrice::BlueSouls : TrainingPrice::PurpleSouls;
}

// Adds up the souls, not the balls: blue 3, purple 4 and blue 6 give 9 for blue.
int getCollectSoulCount(const Balls& souls, int kind) {
  int count = 0;
  for (const SoulBall& ball : souls)
    if (ball.soulType == kind) count += ball.soulCount;
  return count;
}

// What gold makes of them.
Balls filled(Balls souls) {
  // Works on a copy, so the balls in the model keep their counts.
  for (SoulBall& ball : souls) ball.soulCount = SoulRule::FullBall;
  return souls;
}

std::unique_ptr<Node> getHeroSoulNumber(int kind, int count) {
  // The picture's name is built from count and kind: 4 blue souls give "img_4lan".
  const char* colour = kind == SoulKind::Blue ? "lan" : kind == SoulKind::Purple ? "zi" : "ch";
  return makePicture("img_" + std::to_string(count) + colour, "UIResHeroSoul");
}

void setScale(Node& ball, int count) {
  constexpr struct {
    int most;
    float scale;
  } SCALES[] = {{3, .55f}, {4, .6f}, {6, .7f}, {10, .8f}, {12, .9f}};
  // Takes the first limit that the count doesn't exceed, so the table must stay in rising order. A
  // count of 5 passes 3 and 4 and gets .7 from the 6; above 12 the ball has its full size.
  const auto fitting = std::ranges::find_if(SCALES, [count](auto& each) { return count <= each.most; });
  ball.scale(fitting == std::end(SCALES) ? 1 : fitting->scale);
}

// What a button does, and what may come of it.
struct TipHeroSoulBtn : BaseTip {
  explicit TipHeroSoulBtn(const std::string& does, const std::string& mayCome = "", const char* color = "") {
    constexpr float WIDTH = 137;
    line(does + "<font color='" + color + "'>" + mayCome + "</font>", {.size = 16}, WIDTH);
  }
};

// Eight balls of souls. The player lets them grow and takes them, before or after they burst.
class HeroSoulMainCenterFrameView : public View {
  static constexpr auto UI_NAME = "UIHeroSoulMainCenterFrame";
  ELEMENT(Label, lb_playerMoney);
  ELEMENT(Label, lb_playerIngot);
  ELEMENT(Label, lb_blueSoulCount);
  ELEMENT(Label, lb_purpleSoulCount);
  ELEMENT(Node, img_iconqianbi);
  ELEMENT(Node, img_iconyuanbao);
  ELEMENT(Node, img_lanse);
  ELEMENT(Node, img_hongse);
  ELEMENT(Node, lb_soul1);
  ELEMENT(Node, lb_soul2);
  ELEMENT(Node, lb_soul3);
  ELEMENT(Node, lb_soul4);
  ELEMENT(Node, lb_soul5);
  ELEMENT(Node, lb_soul6);
  ELEMENT(Node, lb_soul7);
  ELEMENT(Node, lb_soul8);
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Node, img_type_collect);
  ELEMENT(Label, lb_type_collect);
  ELEMENT(Button, btn_blue);
  ELEMENT(Button, btn_purple);
  ELEMENT(Button, btn_continue);
  ELEMENT(Button, btn_gain);
  ELEMENT(Button, btn_oneKey);
  ELEMENT(Node, img_bg_blue);
  ELEMENT(Node, img_icon_blue);
  ELEMENT(Label, lb_needMoney_blue);
  ELEMENT(Node, img_bg_purple);
  ELEMENT(Node, img_icon_purple);
  ELEMENT(Label, lb_needMoney_purple);
  ELEMENT(Node, img_icon_oneKey);
  ELEMENT(Label, lb_oneKey_Ingot);
  ELEMENT(Button, btn_recruit);
  ELEMENT(Button, btn_wenhaobutton);

 public:
  ELEMENT(Button, btn_exchange);
  ELEMENT(Button, btn_batchCollect);

  HeroSoulMainCenterFrameView() : View(UI_NAME) {
    for (Node* layer : {&con_1, &numbers_, &con_2}) layer->touchable(false);
    // These nodes only mark where the balls go: showBalls() and middleOf() read their positions.
    for (Node* place : places_) place->visible(false);
    explain();
    btn_blue.onTap([this] { train(SoulKind::Blue); });
    btn_purple.onTap([this] { train(SoulKind::Purple); });
    btn_continue.onTap([this] { grow(); });
    btn_gain.onTap([this] { gain({SoulGain::Take}); });
    btn_oneKey.onTap([this] { gainAll(); });
    btn_recruit.onTap([] {
      close(HEROSOUL);
      open(RECRUIT);
    });
    // showTraining() also opens the buttons that shutAndAsk() has left shut.
    on<TrainBlueSoulSuccess>([this](auto&) {
      playSound(SOUND);
      showTraining();
    });
    on<ContinueHeroSoulSuccess>([this](auto&) { play(*this, showGrowth()); });
    on<GainHeroSoulSuccess>([this](auto&) {
      // While a gathering is under way the old totals stay, and showTraining() at its end shows
      // the new ones.
      if (!waiting<GainHeroSouls>()) showSouls();  // else only what has arrived counts
    });
    on<UserBaseDataChange>([this](auto&) {
      showMoney();
      showWhatIsOpen();
    });
    on<VipCountUpData>([this](auto&) { showMoney(); });
    on<UserLoginDataOk>([this](auto&) { showTraining(); });  // an answer may have been lost
    showTraining();
    // What he has asked for before he came back.
    for (const auto& wish : onTheirWay<TrainHeroSouls>()) shutAndAsk(wish);
    for (const auto& wish : onTheirWay<GrowHeroSouls>()) shutAndAsk(wish);
    for (const auto& wish : onTheirWay<GainHeroSouls>()) gain(wish);
  }

 private:
  enum class State { Collect, Gain, Gathering };  // a new training may begin; one lies there; it flies away

  void explain() {
    for (Node* coin : {&img_iconqianbi, &img_icon_blue, &img_icon_purple}) setIconTip(*coin, "money");
    for (Node* gold : {&img_iconyuanbao, &img_icon_oneKey}) setIconTip(*gold, "goldCoin");
    setIconTip(img_lanse, "lanhun");
    setIconTip(img_hongse, "zihun");
    setHelp(btn_wenhaobutton, 8);
    toolTip(btn_blue, tip<TipHeroSoulBtn>(lang("heroSoul_bluetip")), TipSide::Up);
    // The tip is chosen inside the function, so each call goes by his level at that moment.
    toolTip(
        btn_purple,
        [] {
          return mayTrainPurple() ? tip<TipHeroSoulBtn>(lang("heroSoul_purpletip"))()
                                  : tip<RedTxtTip>(lang("heroSoul_openConditionTip"))();
        },
        TipSide::Up);
    toolTip(btn_continue,
            tip<TipHeroSoulBtn>(lang("heroSoul_continuetip1"), lang("heroSoul_continuetip2"), "#ff6050"),
            TipSide::Up);
  }

  // While it is shut, a tap is enough to learn why.
  void explainOneKey() {
    if (user().vipLevel > 0) {
      // He may have become a VIP while the view is open, so the tip for the shut button has to go
      // first.
      removeToolTipTouch(btn_oneKey);
      toolTip(btn_oneKey,
              tip<TipHeroSoulBtn>(lang("heroSoul_onekeytip1"), lang("heroSoul_onekeytip2"), "#88ff64"),
              TipSide::Up);
    } else {
      toolTipTouch(btn_oneKey, tip<RedTxtTip>(lang("heroSoul_onekeyTip")));
    }
  }

  // ---- What the player does

  template <class Question>
  void shutAndAsk(const Question& question) {
    // Shut before asking, so that no second training or growth starts meanwhile. After an answer,
    // showTraining() or showGrowth() opens them.
    setBtnEnable(false);
    ask(*this, question, [this](Ending how) {
      if (how != Ending::Answered) setBtnEnable(true);  // else whatever shows the answer goes on
    });
  }

  void train(int kind) {
    if (!isFree(kind) && user().coin < priceOf(kind))
      return alert(*this, lang("heroSoul_pop_notEnoughMoneyTrain"));
    // Remembered because grow() sends this kind along with its question.
    model<HeroSoulModel>().currentTrainType = kind;
    shutAndAsk(TrainHeroSouls{kind});
  }

  void grow() {
    // Growing costs the same for either kind.
    if (user().coin < TrainingPrice::SoulsAgain)
      return alert(*this, lang("heroSoul_pop_notEnoughMoneyContinueTrain"));
    shutAndAsk(GrowHeroSouls{model<HeroSoulModel>().currentTrainType});
  }

  // The question belongs to the model, so the balls are cleared even if this view has gone.
  // Comparing them with the copy taken at the tap keeps a newer training from being wiped.
  void gain(const GainHeroSouls& wish) {
    HeroSoulModel& souls = model<HeroSoulModel>();
    // The player may have left by then, or train others.
    ask(souls, wish, [&souls, way = wish.way, balls = souls.soulArr](Ending how) {
      if ((how == Ending::Answered || how == Ending::Late) && souls.soulArr == balls) souls.soulArr.clear();
      if (way == SoulGain::TakeAllForGold)
        tellLackOfGold(how, TrainingPrice::AllSouls, "heroSoul_pop_oneKeyIngot");
    });
    setBtnEnable(false);
    // The sequence gets its own copies: the wish may be a temporary of the tap, and the callback
    // above empties the model's list.
    play(*this, gather(wish, souls.soulArr));
  }

  // Nothing is asked before spendGold() calls back. The last function passed to it holds only
  // while there are balls to take.
  void gainAll() {
    spendGold(
        *this,
        Price(VipFunc::TakeAllSouls, TrainingPrice::AllSouls).orElse("heroSoul_onekeyTrainIngotNotEnough"),
        lang("heroSoul_costIngotBatchCollect"), [this] { gain({SoulGain::TakeAllForGold}); },
        [] { return !model<HeroSoulModel>().soulArr.empty(); });
  }

  // ---- What he sees

  void showTraining() {
    const Balls& souls = model<HeroSoulModel>().soulArr;
    // Visibility comes before setBtnEnable(), which ends in showWhatIsOpen(), and that shows the
    // batch button only beside a visible purple one.
    showBtnState(souls.empty() ? State::Collect : State::Gain);
    setBtnEnable(true);
    showBalls(souls);
    showCollectSoulCount(souls);
    showSouls();
    showMoney();
  }

  Sequence showGrowth() {
    playSound(SOUND);
    // Shut for the second between both steps, so that nothing is asked about balls that are still
    // changing.
    setBtnEnable(false);
    showStep(model<HeroSoulModel>().cookDataArr);
    co_await pause(1s);
    // Read from the model again after the pause, not kept from before it.
    showStep(model<HeroSoulModel>().soulArr);
    showCollectSoulCount(model<HeroSoulModel>().soulArr);
    setBtnEnable(true);
  }

  void showStep(const Balls& souls) {
    showBalls(souls);
    // Stops at the shorter of both lists, so a ninth ball would be left out instead of reaching
    // past places_.
    for (size_t place = 0; place < std::min(souls.size(), places_.size()); ++place)
      playOnce(addEffect(con_2, souls[place].isFull ? EXPLODE : GROW, stage().clock(), middleOf(place)));
  }

  // They fly into the cauldron, and only what has arrived counts.
  Sequence gather(GainHeroSouls wish, Balls souls) {
    constexpr Point CAULDRON{320, 190};
    constexpr int BALLS_ARRIVE = 5;
    const Ending how = co_await answered(wish);
    // Without an answer nothing flies, and the view returns to what the model still holds.
    if (how != Ending::Answered) co_return showTraining();
    if (wish.way == SoulGain::TakeAllForGold) {
      playSound(SOUND);
      // For gold each ball counts as full, so the numbers and the gain are raised before they are
      // drawn.
      souls = filled(std::move(souls));
    }
    // Drawn anew from the copy, as the model's list may be empty by now.
    showBalls(souls);
    showCollectSoulCount(souls);
    showBtnState(State::Gathering);
    // The buttons for training are hidden in this state, so this opens the others, such as the one
    // for recruiting.
    setBtnEnable(true);
    for (int i = 0; i < numbers_.children(); ++i) tween(numbers_.child(i), 800ms).alpha(0);
    for (int i = 0; i < con_1.children(); ++i)
      tween(con_1.child(i), 500ms).x(CAULDRON.x).y(CAULDRON.y).scale(0);
    // Added after the loop, or the light would fly and shrink along with the balls.
    Clip& light = addEffect(con_1, GAIN, stage().clock(), CAULDRON);
    light.index(0);
    light.currentFrame(BALLS_ARRIVE);
    // The gain floats up, and the totals change, only when the light has played to its end.
    co_await over(light);
    floatGain(getCollectSoulCount(souls, SoulKind::Blue), img_lanse, Icon::LanHunQiu);
    floatGain(getCollectSoulCount(souls, SoulKind::Purple), img_hongse, Icon::HongHunQiu);
    showTraining();
  }

  void floatGain(int gain, const Node& from, Icon icon) {
    constexpr float WAY = 50;
    // A kind that brought nothing shows no number.
    if (gain) floatNumber(*this, gain, {from.position(), from.y() - WAY, 800ms}, icon);
  }

  Point middleOf(size_t place) const { return places_[place]->position() + Point{9, -5}; }

  void showBalls(const Balls& souls) {
    constexpr float CALM = 8;
    // Both layers are emptied first, so each call replaces the former balls.
    con_1.removeChildren();
    numbers_.removeChildren();
    for (size_t place = 0; place < std::min(souls.size(), places_.size()); ++place) {
      const auto& [kind, count, isFull] = souls[place];
      const Point corner = places_[place]->position() - Point{9, 20};
      numbers_.adopt(getHeroSoulNumber(kind, count)).position(corner.x, corner.y);
      // A ball of another kind keeps its number but gets no moving picture.
      if (kind != SoulKind::Blue && kind != SoulKind::Purple) continue;
      const bool isBlue = kind == SoulKind::Blue;
      setScale(addEffect(con_1, isBlue ? BLUE_BALL : PURPLE_BALL, stage().clock(), middleOf(place),
                         isBlue ? CALM : Clip::USUAL_RATE),
               count);
    }
  }

  // With 3 blue and 4 purple both parts appear with a comma between them. With one kind there is
  // no comma, and with none the text asked for is heroSoul_selectType.
  void showCollectSoulCount(const Balls& souls) {
    const int blue = getCollectSoulCount(souls, SoulKind::Blue);
    const int purple = getCollectSoulCount(souls, SoulKind::Purple);
    std::string text = blue ? lang("heroSoul_blueSoul") + std::to_string(blue) : "";
    if (blue && purple) text += ",";
    if (purple) text += lang("heroSoul_purpleSoul") + std::to_string(purple);
    lb_type_collect.text(text.empty() ? lang("heroSoul_selectType") : text);
  }

  void showSouls() {
    lb_blueSoulCount.text(user().blueSoul);
    lb_purpleSoulCount.text(user().purpleSoul);
  }

  void showMoney() {
    constexpr Color LIGHT = 0xFFFF66, GREY = 0x666666;
    lb_playerMoney.text(user().getCoin());
    lb_playerIngot.text(user().getGold());
    const auto price = [](Label& label, int coins, bool isFree = false) {
      label.text(isFree ? lang("heroSoul_freeTrainTxt") : std::to_string(coins));
      colorPrice(label, isFree || user().coin >= coins, isFree ? WHITE : LIGHT);
    };
    // The label beside the blue button serves the continue button too, so with balls lying there
    // it shows the price of growing them.
    if (model<HeroSoulModel>().soulArr.empty())
      price(lb_needMoney_blue, TrainingPrice::BlueSouls, isFree(SoulKind::Blue));
    else
      price(lb_needMoney_blue, TrainingPrice::SoulsAgain);
    price(lb_needMoney_purple, TrainingPrice::PurpleSouls, isFree(SoulKind::Purple));
    // Replaces the price set just before, so the condition must be written after it.
    if (!mayTrainPurple()) {
      lb_needMoney_purple.text(lang("heroSoul_openCondition"));
      colorPrice(lb_needMoney_purple, false);
    }
    lb_oneKey_Ingot.text(int{TrainingPrice::AllSouls});
    const bool isForSale = user().vipLevel > 0;
    // Without VIP the price counts as payable and is grey, so that a lack of gold isn't marked on
    // something he can't buy yet.
    colorPrice(lb_oneKey_Ingot, !isForSale || user().goldCoin >= TrainingPrice::AllSouls,
               isForSale ? LIGHT : GREY);
  }

  void showBtnState(State state) {
    // Gathering is neither of the two, so everything listed below is hidden while the balls fly.
    const bool begins = state == State::Collect, goesOn = state == State::Gain;
    showIf(begins, {&btn_blue, &btn_purple, &lb_needMoney_purple});
    showIf(goesOn, {&btn_continue, &btn_gain, &btn_oneKey, &img_icon_oneKey, &lb_oneKey_Ingot});
    showIf(begins || goesOn,
           {&img_type_collect, &img_bg_blue, &img_icon_blue, &lb_needMoney_blue, &img_bg_purple});
  }

  // The purple and the one-key button are missing from the list because they also depend on level
  // or VIP; showWhatIsOpen() derives them from their neighbours.
  void setBtnEnable(bool enabled) {
    for (Button* button :
         {&btn_blue, &btn_continue, &btn_gain, &btn_recruit, &btn_exchange, &btn_batchCollect})
      button->enabled(enabled);
    showWhatIsOpen();
  }

  // By his level, which may rise meanwhile.
  void showWhatIsOpen() {
    // The blue button tells whether the buttons are open at present, so a rise in level can't open
    // the purple one during a question.
    btn_purple.enabled(btn_blue.enabled() && mayTrainPurple());
    showIf(btn_purple.visible() && mayTrainPurple(), {&btn_batchCollect, &img_icon_purple});
    btn_oneKey.enabled(btn_gain.enabled() && user().vipLevel > 0);
    explainOneKey();
  }

  // The index is the ball's place in soulArr: ball 0 lies at lb_soul1, ball 7 at lb_soul8.
  const std::array<Node*, SoulRule::Balls> places_{&lb_soul1, &lb_soul2, &lb_soul3, &lb_soul4,
                                                   &lb_soul5, &lb_soul6, &lb_soul7, &lb_soul8};
  Node& numbers_ = add();
};

class HeroSoulMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIHeroSoulMain";
  ELEMENT(Node, con_centerFrame);

 public:
  HeroSoulMainView() : UIPanelBase(UI_NAME) {
    centerFrame.btn_exchange.onTap([this] { makeWayFor(openExchange()); });
    centerFrame.btn_batchCollect.onTap([this] { makeWayFor(openBatchTrain()); });
  }

 private:
  // Hides this panel instead of closing it, so the centre view lives on and shows again when the
  // other one leaves.
  void makeWayFor(Node& panel) {
    visible(false);
    closeWith(panel, *this);
    panel.onLeft(*this, [this] { visible(true); });
  }

  // Built inside con_centerFrame, so that element must be set up first. The constructor then wires
  // two of its public buttons.
  HeroSoulMainCenterFrameView& centerFrame = con_centerFrame.add<HeroSoulMainCenterFrameView>();
};

// Turns the names of the effects into packs for the module's optional list.
std::vector<std::string> movies(const std::any&) {
  std::vector<std::string> packs;
  for (const char* movie : {BLUE_BALL, PURPLE_BALL, GAIN, GROW, EXPLODE, EXCHANGE})
    packs.push_back(pack(movie));
  return packs;
}

const ModuleSpec heroSoul = module<HeroSoulMainView>(
    HEROSOUL, {.layouts = {"UIHeroSoulMain", "UIHeroSoulMainCenterFrame", "UIHeroSoulExchange",
                           "UIHeroSoulExchangePurple", "UIHeroSoulExchangeOrange", "UIHeroSoulBatchTrain"},
               .optional = movies});

}  // namespace
