/*
 * Lets the player train one gem, for fragments or for gold, and shows its level, progress and next
 * value. A tap goes through canTrain to the question TrainGem. TrainGemstoneRes then makes
 * showGain compare the gem's total experience with the one remembered in exp_, and praise picks an
 * effect by that difference. So the gain has to be worked out before praise reads it. The outer
 * panel adds the money displays and closes when the gem is gone.
 */
#include "engine/scene/Tween.h"
#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/item/GemstoneGrowInfo.h"
#include "game/item/ItemDetails.h"
#include "game/item/TalismanQuestions.h"
#include "game/player/MoneyUnit.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/AtTheTop.h"
#include "game/ui/Effects.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/GuidActionId.h"
#include "proto/Souls.h"

namespace {

constexpr auto CRITICAL = "UIResMovieBaoji";

// A gem in its hole: what it gives, how far its level has come, and the two ways on.
class GemstoneTrainView : public View {
  static constexpr auto UI_NAME = "UITalismanGemstoneTrain";
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_gemstoneName);
  ELEMENT(Label, lb_level);
  ELEMENT(Label, lb_addProperty);
  ELEMENT(Label, lb_addValue);
  ELEMENT(Node, img_jiantou);
  ELEMENT(Label, lb_nextLevel);
  ELEMENT(Label, lb_nextValue);
  ELEMENT(Label, lb_fullTraining);
  ELEMENT(NineSlice, img_expBar);
  ELEMENT(Label, lb_currentExpTxt);
  ELEMENT(Label, lb_addExp);
  ELEMENT(Label, lb_price_normal);
  ELEMENT(Label, lb_price_extrem);
  ELEMENT(Button, btn_normalTrain);
  ELEMENT(Button, btn_extremTrain);
  ELEMENT(Node, img_double);
  ELEMENT(Node, img_baoji);
  ELEMENT(Node, img_shengjizi);

 public:
  explicit GemstoneTrainView(int gem) : View(UI_NAME), gem_(gem) {
    leaveOut(*this, {"img_expBarMove"});
    const ItemVo item = thingNow(gem);
    con_1.adopt(makeIcon(EasyGet::getItem(item), con_1.size()));
    showName(lb_gemstoneName, item);
    lb_currentExpTxt.outline();
    for (Node* word : {&img_double, &img_baoji, &img_shengjizi}) {
      // Centred so that the tweens below scale them about their middle. They take no touches, and
      // stay hidden until praise needs one of them.
      centerAt(*word, word->bounds().center());
      word->touchable(false);
      word->visible(false);
    }
    offer(btn_normalTrain, "talisman_gemstone_1", GemWay::Plain);
    offer(btn_extremTrain, "talisman_gemstone_2", GemWay::ForGold);
    showPrices();
    on<UserBaseDataChange>([this](auto&) { showPrices(); });
    // Without a state the labels keep their layout texts, and the prices set above show "--".
    if (const GemstoneVo* now = state()) show(*now);
    // The event may concern another gem, hence the comparison.
    on<TrainGemstoneRes>([this](const TrainGemstoneRes& trained) {
      if (trained.signalId == gem_) showGain();
    });
    teach();
  }

 private:
  const GemstoneVo* state() const { return model<ItemModel>().gemstones.find(gem_); }
  static int priceOf(int way) {
    // Plain is paid in fragments, the other way in gold; canPay must divide the ways alike.
    return way == GemWay::Plain ? TrainingPrice::GemFragments : TrainingPrice::GemGold;
  }

  static bool canPay(int way) {
    return (way == GemWay::Plain ? user().piece1 : user().goldCoin) >= priceOf(way);
  }

  // A gem that can no longer be found counts as full, so nothing more is offered for it.
  bool isFull() const { return !state() || state()->level >= GemstoneVo::FULL_LEVEL; }

  void showPrices() {
    showPrice(btn_normalTrain, lb_price_normal, GemWay::Plain);
    showPrice(btn_extremTrain, lb_price_extrem, GemWay::ForGold);
  }

  void showPrice(Button& button, Label& label, int way) {
    label.text(isFull() ? "--" : std::to_string(priceOf(way)));
    // The "--" of a full gem takes the colour of a price that can be paid, not that of a lack.
    colorPrice(label, isFull() || canPay(way));
    restAtTheTop(button, isFull());
  }

  void offer(Button& button, const char* words, int way) {
    toolTip(button, tip<TxtTip>(lang(words, {{"price", priceOf(way)}})), TipSide::Up);
    button.onTap([this, way] { train(way); });
  }

  // Else the player reads why not.
  bool canTrain(int way) {
    if (isFull())
      alert(*this, lang("talisman_maxLevelGemstone"));
    else if (!canPay(way))
      way == GemWay::Plain ? alert(*this, lang("talisman_notEnoughSuipian"))
                           : alertLackOfGold(*this, priceOf(way), "talisman_notEnoughIngot");
    return !isFull() && canPay(way);
  }

  void train(int way) {
    if (!canTrain(way)) return;
    // Refusal runs canTrain again for the sake of its message: the state may have changed since
    // the tap, for example because the fragments were spent.
    ask(*this, TrainGem{gem_, way}, [this, way](Ending how) {
      if (how == Ending::Answered) praise(way);
      if (how == Ending::Refused) canTrain(way);  // the other way was quicker
    });
  }

  void show(const GemstoneVo& gem) {
    constexpr Color REACHED = 0x41F015, AHEAD = 0x999999;
    const GemstoneInfo* info = gem.gemstoneInfo();
    const GemstoneGrowInfo* grown = info ? getGemstoneGrow(gem.level, info->quality) : nullptr;
    // A gem without a row in the growth table is shown as full too, which keeps grown from being
    // read when null. The local name hides the method, hence this->.
    const bool isFull = this->isFull() || !grown;
    lb_level.text("Lv." + std::to_string(gem.level));
    if (!gem.properties.empty()) {
      lb_addProperty.text(getGemstonePropertyName(gem.properties.front().type));
      lb_addValue.text("+" + valueOf(gem.properties.front()));
    }
    lb_currentExpTxt.text(isFull ? lang("talisman_maxLevelGemstoneTxt")
                                 : std::to_string(gem.exp) + "/" + std::to_string(grown->exp));
    // At least 1 as divisor, so a row with exp 0 doesn't divide by zero.
    fill(isFull ? 1 : static_cast<float>(gem.exp) / static_cast<float>(std::max(1, grown->exp)));
    lb_addExp.text("+" + std::to_string(isFull ? 0 : gain_));
    lb_fullTraining.text(lang("talisman_title_attackAdd") + std::to_string(gem.maxTrainValue));
    lb_fullTraining.color(isFull ? REACHED : AHEAD);
    showNext(gem, isFull ? 0 : gem.level + 1);
    showPrices();
    // Must come last in the chain: showGain needs the old total until it has taken the difference.
    exp_ = gem.totalExp();
  }

  // Of what the gem shows now, which needn't be the first in the tables. 0: there is no next level.
  void showNext(const GemstoneVo& gem, int level) {
    const int shown = gem.properties.empty() ? 0 : gem.properties.front().type;
    // Built from the tables as the same gem one level higher. Level 0 has no row, so its
    // properties are empty, nothing is found and the arrow and both labels are hidden.
    const GemstoneVo next = getGemstoneVo(thingNow(gem_).itemId, level);
    const auto value = std::ranges::find(next.properties, shown, &ItemProperty::type);
    const bool isKnown = value != next.properties.end();
    showIf(isKnown, {&img_jiantou, &lb_nextLevel, &lb_nextValue});
    if (!isKnown) return;
    lb_nextLevel.text("Lv." + std::to_string(level));
    lb_nextValue.text("+" + valueOf(*value));
  }

  void fill(float share) {
    constexpr float SHORTEST = 16;  // less would be all ends
    // From the full width, not the present one, or the bar would shrink with each call. At a full
    // width of 200, a share of 0.5 gives 100, while 0.05 gives 10 and hides the bar.
    const float width = bar_ * std::clamp(share, 0.f, 1.f);
    img_expBar.visible(width >= SHORTEST);
    if (width >= SHORTEST) img_expBar.width(width);
  }

  void showGain() {
    constexpr Rise RISE{.from = {500, 140}, .to = 116, .time = 800ms};
    // Totals, because exp starts again with a new level. If level 1 needs 100, a gem that goes
    // from 90 to level 2 with 10 has gained 110 - 90 = 20.
    gain_ = state()->totalExp() - exp_;
    show(*state());
    if (gain_) floatNumber(*this, gain_, RISE, Icon::Exp);
  }

  // For the training that was answered, whatever the player has tapped meanwhile.
  void praise(int way) {
    constexpr int DOUBLE = 20;
    // Below 20 there is no effect. From 20 on, training for gold shows img_shengjizi. Plain
    // training shows img_double at exactly 20 and the burst above that, so 10, 20 and 50 give
    // nothing, the double and the burst.
    if (gain_ < DOUBLE) return;
    if (way == GemWay::ForGold) return shrink(img_shengjizi);
    if (gain_ == DOUBLE) return shrink(img_double);
    burst();
  }

  static void shrink(Node& word) {
    begin(word, 1.5f);
    // The word ends half transparent and is hidden only then; begin restores its alpha for the
    // next time.
    tween(word, 1s, Ease::InOut).scale(1).alpha(0.5f).then([&word] { word.visible(false); });
  }

  void burst() {
    Clip& light = addEffect(*this, CRITICAL, ::stage().clock(), img_baoji.position());
    // The light takes the word's own place among the children instead of the one that addEffect
    // gave it.
    light.index(img_baoji.index());
    playOnce(light);
    begin(img_baoji, 1);
    // Grows to one and a half in half a second, then shrinks back in another half, and only after
    // that disappears.
    tween(img_baoji, 500ms, Ease::InOut).scale(1.5f).alpha(0.5f).then([this] {
      tween(img_baoji, 500ms, Ease::InOut).scale(1).then([this] { img_baoji.visible(false); });
    });
  }

  static void begin(Node& word, float scale) {
    word.visible(true);
    word.scale(scale);
    word.alpha(1);
  }

  void teach() {
    if (model<GuideModel>().isRunning(GuidActionId::TrainGem))
      openGuid(*this, btn_normalTrain, lang("guidbtnhufu10"), GuidActionId::TrainGem);
  }

  const int gem_;
  // Read while the members are initialised, before fill changes the width for the first time. It
  // must stay below img_expBar.
  const float bar_ = img_expBar.width();
  int exp_ = 0, gain_ = 0;  // of all its levels, and what the last training has added
};

class GemstoneTrainMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UITalismanGemstoneTrains";
  ELEMENT(Label, lb_suipian);
  ELEMENT(Label, lb_yuanbao);
  ELEMENT(Node, img_lv2);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Node, con_1);

 public:
  explicit GemstoneTrainMainView(int gem) : UIPanelBase(UI_NAME) {
    setIconTip(img_lv2, "baoshisuipian");
    setIconTip(img_icoyuanbao, "goldCoin");
    con_1.add<GemstoneTrainView>(gem);
    // A gem that is gone can't be trained, so the panel closes with it.
    on<EquipSellSuccess>([this, gem](const EquipSellSuccess& gone) {
      if (gone.signalId == gem) close();
    });
  }

 private:
  MoneyUnit fragments_{
      lb_suipian, MoneyUnit::PIECE1, {.falls = true, .rises = false}, MoneyUnit::Digits::All};
  MoneyUnit gold_{lb_yuanbao, MoneyUnit::GOLDCOIN, {.rises = false}};
};

const ModuleSpec gemstoneTrain = module<GemstoneTrainMainView>(
    GEMSTONE_TRAIN, {.layouts = {"UITalismanGemstoneTrains", "UITalismanGemstoneTrain"},
                     .optional = [](auto&) { return std::vector{pack(CRITICAL)}; }});

}  // namespace
