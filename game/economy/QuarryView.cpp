/*
 * Runs the panel where the player digs with silver or gold shovels. A tap goes through begin() to
 * dig(), which fills a bar for a second before hear() sends the request. The answer updates
 * QuarryModel, whose QuarryDugRes leads to follow(): it lets the player choose, or shows the find
 * and perhaps digs on. shovel_ is set from take() to rest() and marks a dig in progress, while
 * filling_ marks the part of it that can still be stopped.
 */
#include "engine/controls/ProgressBar.h"
#include "engine/scene/Sequence.h"
#include "game/award/FloatingGains.h"
#include "game/core/Language.h"
#include "game/economy/LongmaiPopupView.h"
#include "game/economy/QuarryModel.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/net/Questions.h"
#include "game/player/MoneyUnit.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/ComboList.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "game/ui/UIFloatGrabber.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "proto/item.pb.h"

namespace {

// A dig and a choice get the same kind of answer and each accepts any, so they must not be under
// way together. showWork() therefore shuts both shovels while isSelect is set.
struct DigForStones {
  QuarryType shovel;
  auto message() const { return request(Ask::Dig, {static_cast<int>(shovel)}); }
  bool isAnswer(const msg::MiningResMsg&) const { return true; }
};

struct ChooseAfterDig {
  QuarryChoice choice;
  auto message() const { return request(Ask::ChooseAfterDig, {static_cast<int>(choice)}); }
  bool isAnswer(const msg::MiningResMsg&) const { return true; }
};

constexpr std::array TARGETS{4, 8, 16, 32};  // multipliers at which silver shovels rest

QuarryModel& quarry() { return model<QuarryModel>(); }
int price() { return model<VipModel>().calcGoldCoin(VipFunc::GoldHoe).value_or(0); }
int goldDigsLeft() { return model<VipModel>().usesLeft(VipFunc::GoldHoe, &VipInfo::goldHoeBuyNum); }

// The player digs for strengthening stones: for a second with the shovel that he touched, which he may stop,
// and then the server tells what he found. With a target, silver shovels dig on by themselves.
class QuarryView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIQuarry";
  ELEMENT(Node, img_icoqianghuashi);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_stoneNum);
  ELEMENT(Label, lb_yuanbao);
  ELEMENT(Button, btn_wenhaobutton);
  ELEMENT(Label, lb_text1);
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_restS);
  ELEMENT(Button, btn_yincbutton);
  ELEMENT(Node, btn_jinctip);
  ELEMENT(Label, lb_restG);
  ELEMENT(Label, lb_castG);
  ELEMENT(Button, btn_jincbutton);
  ELEMENT(Node, img_jinzhitu);
  ELEMENT(Node, img_faguang);
  ELEMENT(Label, lb_text4);
  ELEMENT(Node, con_loadBar);
  ELEMENT(Node, img_yinc);
  ELEMENT(Node, img_jinc);
  ELEMENT(Node, img_jindutiaodi2);
  ELEMENT(NineSlice, img_jindutiao2);

 public:
  QuarryView() : UIPanelBase(UI_NAME) {
    setIconTip(img_icoqianghuashi, "qianghuashi");
    setIconTip(img_icoyuanbao, "goldCoin");
    setHelp(btn_wenhaobutton, 3);
    toolTipTouch(btn_jinctip, tip<TxtTip>(lang("quarry_reqVip")));
    btn_yincbutton.onTap([this] { digSilver(); });
    btn_jincbutton.onTap([this] { digGold(); });
    for (Node* shown : {&img_jinzhitu, &img_faguang, &con_loadBar}) shown->touchable(false);
    groupBar();
    centreGlow();
    offerTargets();

    lb_stoneNum.text(stones_);
    lb_text4.outline();
    lb_text4.text(quarry().multi);
    showShovels();
    // Has to come before resume(), which sets shovel_ for a dig still under way; the other way
    // round the panel would look idle.
    rest();
    // A choice left open when the panel was closed is offered again, unless it has been sent and
    // only its answer is awaited.
    if (quarry().isSelect && !waiting<ChooseAfterDig>()) letChoose();
    for (const DigForStones& dig : onTheirWay<DigForStones>()) resume(dig);
    on<UserBaseDataChange>([this](auto&) {
      showShovels();
      showStones();
    });
    on<VipCountUpData>([this](auto&) { showShovels(); });
    on<QuarryDugRes>([this](auto&) { follow(); });
    // An answered choice reaches follow() through QuarryDugRes. This brings the popup back for one
    // that ended without settling anything.
    on<Ended<ChooseAfterDig>>([this](auto&) {
      if (quarry().isSelect) follow();  // he still has to
    });
  }

 private:
  // ---- How it begins

  void groupBar() {
    for (Node* shovel : {&img_yinc, &img_jinc}) {
      // Worked out before the move, so that the shovel stays where it was: at x 300, with the
      // container at 120, it gets 180 inside it. Grouped like this, shovels and bar fade together
      // through the container's alpha.
      const Point place = shovel->position() - con_loadBar.position();
      shovel->moveTo(con_loadBar);
      shovel->position(place.x, place.y);
    }
    bar_.position(bar_.x() - con_loadBar.x(), bar_.y() - con_loadBar.y());
    con_loadBar.alpha(0);
  }

  void centreGlow() {
    centerAt(img_faguang, img_faguang.bounds().center());
    img_faguang.visible(false);
  }

  void offerTargets() {
    lb_text1.wrap();
    lb_text1.text(lang("quarry_target"));
    std::vector<std::string> options;
    for (const int target : TARGETS) options.push_back(lang("quarry_goldPopUp", {{"value", target}}));
    targets_.size(con_1.size());
    targets_.data(options);
    // Without a target dragUntilMuti is 0, which is not in TARGETS, so no row is selected. The
    // handler is set last, so restoring the row can't run aimFor().
    const auto kept = std::ranges::find(TARGETS, quarry().dragUntilMuti);
    if (kept != TARGETS.end()) targets_.select(static_cast<int>(kept - TARGETS.begin()));
    targets_.onSelect([this](int row) { aimFor(row); });
  }

  void guide() {
    if (model<GuideModel>().isRunning(GuidActionId::DigInQuarry))
      openGuid(*this, btn_yincbutton, lang("guidcaishi1"), GuidActionId::DigInQuarry);
  }

  // ---- What the player does

  // Whoever taps twice to begin does not want to stop.
  bool hasJustBegun() const { return shovel_ && stage().clock().now() - begun_ < 300; }

  void digSilver() {
    if (hasJustBegun()) return;
    // Cleared before looking at shovel_: a tap during a run ends the run even when this dig has
    // already been sent and can't be stopped.
    digsOn_ = false;
    if (shovel_) return stop();
    digsOn_ = quarry().dragUntilMuti > 0;
    begin(QuarryType::Silver);
  }

  void digGold() {
    if (hasJustBegun()) return;
    if (shovel_) return stop();
    if (!user().vipLevel) return alert(*this, lang("quarry_reqVip"));
    if (goldDigsLeft() <= 0) return tellNoneLeft();
    spendGold(*this, VipFunc::GoldHoe, lang("quarry_mutiToStopText"), [this] { begin(QuarryType::Gold); });
  }

  void tellNoneLeft() {
    const VipModel& vip = model<VipModel>();
    const std::string why = vip.whyNoneLeft("quarry_vipLevelUp", &VipInfo::goldHoeBuyNum);
    // The way to the VIP panel is offered only if a higher level could bring more digs; otherwise
    // the alert just gives the reason.
    if (!vip.canRise(&VipInfo::goldHoeBuyNum)) return alert(*this, why);
    alert(*this, why, {.mode = AlertMode::ButtonOkAndCancel, .agreed = [] {
                         ::close(QUARRY);
                         open(VIP);
                       }});
  }

  // Only a tap comes through here. follow() calls dig() directly and leaves begun_ alone, so a dig
  // that began by itself can be stopped at once.
  void begin(QuarryType shovel) {
    begun_ = stage().clock().now();
    dig(shovel);
  }

  // While the shovel is still in the ground. What the server has heard of can't be undone.
  void stop() {
    if (filling_) giveUp();
  }

  // Without a row the target is 0, so follow() no longer finds the multiplier below it and the run
  // ends after this dig. A new target ends the run at once and stops the bar if it is still
  // filling; the player has to tap again.
  void aimFor(int row) {
    quarry().dragUntilMuti = row == AnyList::NONE ? 0 : TARGETS[static_cast<size_t>(row)];
    if (row == AnyList::NONE) return;  // this dig is the last one
    digsOn_ = false;
    stop();
  }

  // ---- A dig

  void dig(QuarryType shovel) {
    con_loadBar.alpha(0.4f);
    take(shovel);
    // The request is sent only when the bar is full, so a dig stopped before that never reaches
    // the server.
    filling_ = tween(bar_, 1s).number(0, 1, [this](float share) { bar_.value(share); }).then([this, shovel] {
      hear({shovel});
    });
  }

  // He has closed the quarry and come back before he knows what was found.
  void resume(const DigForStones& dig) {
    take(dig.shovel);
    // The bar is shown full and filling_ stays empty, so a tap can't stop this dig.
    bar_.value(1);
    hear(dig);
  }

  void take(QuarryType shovel) {
    closeGuid(*this);  // another tap would stop it
    shovel_ = shovel;
    stones_ = user().strengthenStone;
    showWork();
    tween(con_loadBar, 300ms).alpha(1);
  }

  void hear(const DigForStones& dig) {
    const int gold = dig.shovel == QuarryType::Gold ? price() : 0;
    // This callback belongs to the model and uses nothing of the view. The one below calls
    // giveUp() and so belongs to the view.
    ask(quarry(), dig, [gold](Ending how) {  // the player may have left by then
      const int64_t found = quarry().found;
      // While the panel is open showFind() floats the number, so it is done here only when the
      // panel is closed.
      if (how == Ending::Answered && found > 0 && !isOpen(QUARRY))
        floatGains({EasyGet::getAward(AwardKind::StrengthenStone, found)});
      tellLackOfGold(how, gold);
    });
    ask(*this, dig, [this](Ending how) {
      if (how != Ending::Answered) giveUp();
    });
  }

  // Returns the panel to the state without a dig, also when none was running. shovel_ has to be
  // reset before showWork(), which reads it.
  void rest() {
    if (filling_) filling_->stop();
    shovel_.reset();
    showWork();
    guide();
    tween(con_loadBar, 300ms, Ease::Out).alpha(0);
  }

  void giveUp() {
    digsOn_ = false;
    // Comes before showStones(), which does nothing while shovel_ is set.
    rest();
    showStones();
  }

  // What a dig or a choice has led to.
  void follow() {
    rest();
    if (choice_) choice_->remove();
    // digsOn_ stays as it is, so a run goes on after the choice if the multiplier is still below
    // the target.
    if (quarry().isSelect) return letChoose();
    // Has to come before dig(), because take() sets stones_ to the present total and the
    // difference would be lost.
    showFind();
    const QuarryModel& vein = quarry();
    // With the target 8, a multiplier of 4 digs on and one of 8 rests; running out of silver
    // shovels ends the run too.
    digsOn_ = digsOn_ && vein.multi < vein.dragUntilMuti && user().hoe > 0;
    if (digsOn_) dig(QuarryType::Silver);
  }

  void letChoose() {
    choice_ = add<LongmaiPopupView>(quarry().stone, [](QuarryChoice choice) { ask(ChooseAfterDig{choice}); });
    grabFloat(*choice_, {.middleX = 0, .middleY = 0});
  }

  // ---- What he sees

  void showFind() {
    lb_text4.text(quarry().multi);
    if (quarry().multi != 1) {
      // A glow still playing is removed first, or two sequences would move the same image.
      if (shine_) shine_->remove();
      shine_ = play(*this, shine());
    }
    // With 500 stones before the dig and 512 now, found is 12 and stones_ becomes 512. The label
    // gets the new total through show, handed to floatNumber(), or at once if nothing was found.
    const int64_t stones = user().strengthenStone, found = stones - std::exchange(stones_, stones);
    const auto show = [this, stones] { lb_stoneNum.text(stones); };
    if (!found) return show();
    const Point icon = img_icoqianghuashi.position();
    floatNumber(*this, found, {.from = icon + Point{5, 70}, .to = icon.y + 20}, Icon::StrengthenStone, show);
  }

  Sequence shine() {
    // The starting values are set each time, because a glow cut short leaves the image wherever it
    // was.
    img_faguang.visible(true);
    img_faguang.alpha(0.4f);
    img_faguang.scale(0.4f);
    co_await over(tween(img_faguang, 600ms, Ease::Out).alpha(1).scale(1.4f));
    co_await over(tween(img_faguang, 200ms).scale(0.8f));
    co_await over(tween(img_faguang, 200ms, Ease::Out).alpha(0).scale(0.4f));
    img_faguang.visible(false);
  }

  // What a dig or a choice brings rises first.
  void showStones() {
    // The new total can arrive before QuarryDugRes does. Taking it over here would leave
    // showFind() a difference of 0, and no number would rise.
    if (shovel_ || waiting<ChooseAfterDig>()) return;
    stones_ = user().strengthenStone;
    lb_stoneNum.text(stones_);
  }

  void showShovels() {
    const bool hasSilver = user().hoe > 0;
    btn_yincbutton.enabled(hasSilver);
    if (hasSilver)
      lb_restS.markup(lang("quarry_restS", {{"value", inWhite(user().hoe)}}));
    else
      lb_restS.markup("<font color='#aaaaaa'>" + lang("quarry_restS", {{"value", 0}}) + "</font>");
    lb_restG.markup(lang("quarry_restG", {{"value", inWhite(std::max(0, goldDigsLeft()))}}));
    lb_castG.markup(lang("quarry_castG", {{"value", inWhite(price())}}));
    btn_jinctip.visible(!user().vipLevel);
  }
  static std::string inWhite(int64_t number) {
    return "<font color='#ffffff'>" + std::to_string(number) + "</font>";
  }

  // The button in use stays open, to stop. Neither is while the player has to choose.
  void showWork() {
    const auto isFree = [this](QuarryType shovel) {
      return !quarry().isSelect && (!shovel_ || *shovel_ == shovel);
    };
    btn_yincbutton.touchable(isFree(QuarryType::Silver));
    btn_jincbutton.touchable(isFree(QuarryType::Gold));
    img_jinzhitu.visible(shovel_.has_value());
    // The pictures are left alone when the dig is over, so the shovel stays visible while rest()
    // fades the bar out.
    if (!shovel_) return;
    const bool isSilver = *shovel_ == QuarryType::Silver;
    img_yinc.visible(isSilver);
    img_jinc.visible(!isSilver);
    const Point button = (isSilver ? btn_yincbutton : btn_jincbutton).position() - Point{4, 4};
    img_jinzhitu.position(button.x, button.y);
  }

  ComboList& targets_ = con_1.add<ComboList>();
  ProgressBar& bar_ = con_loadBar.add<ProgressBar>(img_jindutiao2, img_jindutiaodi2);
  MoneyUnit gold_{lb_yuanbao, MoneyUnit::GOLDCOIN};
  std::optional<QuarryType> shovel_;         // in use, until the answer
  double begun_ = 0;                         // when the player last did; milliseconds
  Ref<Tween> filling_;                       // the bar, before the server is asked
  bool digsOn_ = false;                      // by itself, with silver shovels
  int64_t stones_ = user().strengthenStone;  // before the last dig or choice
  Ref<Node> choice_, shine_;
};

const ModuleSpec quarryPanel =
    module<QuarryView>(QUARRY, {.layouts = {"UIQuarry", "UILongmaiPopup", "UIComboListItem"}});

}  // namespace
