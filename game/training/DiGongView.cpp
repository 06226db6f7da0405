// The underground palace: its floors on a track that the player scrolls, and a box at every tenth.

#include <algorithm>

#include "engine/controls/Scroller.h"
#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"
#include "game/battle/FightModel.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/main/MainUIView.h"
#include "game/net/Questions.h"
#include "game/player/MoneyUnit.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/training/DiGongConfigInfo.h"
#include "game/training/DiGongModel.h"
#include "game/training/DiGongPointInfo.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/Backdrop.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/ScreenBorder.h"
#include "game/ui/Tips.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/Palace.h"
#include "proto/VipFunc.h"
#include "proto/campaign.pb.h"

namespace {

// The division drops any floors past the last full stretch, so no box stands for them. The length
// of the road, the limit in showWhereHeIs() and the highest floor shown all follow from this
// number.
constexpr int BOXES = LAST_PALACE_FLOOR / PALACE_BOX_EVERY;

// This request and the two after it are answered by the palace message itself, so any TempleResMsg
// counts. Its handler fills DiGongModel and emits DiGongUpdate, and only that redraws boxes and
// buttons.
struct OpenBox {
  int floor;
  auto message() const { return request(Ask::OpenPalaceBox, {floor}); }
  bool isAnswer(const msg::TempleResMsg&) const { return true; }
};
struct BuyAttempts {
  auto message() const { return request(Ask::BuyPalaceAttempt); }
  bool isAnswer(const msg::TempleResMsg&) const { return true; }
};
struct FillBoxes {
  auto message() const { return request(Ask::RefreshPalaceBoxes); }
  bool isAnswer(const msg::TempleResMsg&) const { return true; }
};

const DiGongModel& palace() { return model<DiGongModel>(); }

class DiGongTopView : public View {
  static constexpr auto UI_NAME = "UIDiGongTop";
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Label, lb_qianbi);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_yuanbao);

 public:
  DiGongTopView() : View(UI_NAME) {
    setIconTip(img_icoqianbi, "money");
    setIconTip(img_icoyuanbao, "goldCoin");
  }

 private:
  MoneyUnit coins_{lb_qianbi, MoneyUnit::COIN, {.rises = false}};
  MoneyUnit gold_{lb_yuanbao, MoneyUnit::GOLDCOIN, {.rises = false}};
};

// Draws what DiGongModel holds and writes nothing back: taps send requests or start a fight, and
// the screen follows when the model has news.
class DiGongView : public View {
  static constexpr auto UI_NAME = "UIDiGong";
  ELEMENT(Label, lb_ceng);
  ELEMENT(Label, lb_shengyucishu);
  ELEMENT(Button, btn_ksbutton);
  ELEMENT(Button, btn_gmcsbutton);
  ELEMENT(Button, btn_sxbxbutton);
  ELEMENT(Button, btn_fhbutton);
  ELEMENT(Node, img_jianbian21);

 public:
  DiGongView() : View(UI_NAME) {
    btn_fhbutton.visible(false);
    btn_ksbutton.onTap([this] { start(); });
    btn_gmcsbutton.onTap([this] { buyAttempts(); });
    btn_sxbxbutton.onTap([this] { fillBoxes(); });
    track_.position(FRAME, 33);
    track_.size(633 - 2 * FRAME, 212);
    // The track begins 3 further right to leave the frame free. Shifting the road back by 3 lets
    // steps and boxes keep the panel's own coordinates.
    road_.x(-FRAME);
    track_.horizontal(true);
    track_.vertical(false);
    // The steps go in before the boxes, so that the boxes lie over the line that joins them.
    for (int i = 0; i < BOXES; ++i) steps_.push_back(&road_.add<Tiao>(*this, i));
    for (int i = 0; i < BOXES; ++i) boxes_.push_back(&road_.add<DiGongBox>(*this, i));
    Node& edge = adopt(spare("img_jianbian21"));
    edge.position(630, 36);
    // The right shade is the left one mirrored: with a scale of -1 it reaches from 630 back to the
    // left. Both lie over the track, so they must let touches through to the boxes.
    edge.scaleX(-1);
    for (Node* shade : {&img_jianbian21, &edge}) shade->touchable(false);
    // track_ was added by its member initialiser, after the nodes of the layout, and would cover
    // this shade. The other one is adopted later and lies above the track already.
    img_jianbian21.raise();
    adopt(makeMark(10)).position(507, 0);
    on<DiGongUpdate>([this](auto&) { refresh(); });
    // refresh() gives up during a fight, so palace news that comes meanwhile has to be caught up
    // on by these two events.
    on<BattleLeft>([this](auto&) { refresh(); });
    on<Ended<BattleRequest>>([this](auto&) { refresh(); });
    refresh();
    showWhereHeIs();
    guide();
  }

 private:
  static constexpr float STEP = 65;  // from one box to the next

  // The way between them.
  class Tiao : public Node {
   public:
    // No line leads on from the last box. There fill_ stays empty, which is why show() has to test
    // it too.
    Tiao(const DiGongView& view, int index) : index_(index) {
      constexpr float WIDTH = 70;
      position(30 + STEP * static_cast<float>(index), 100);
      touchable(false);
      if (index < BOXES - 1) {
        Node& base = adopt(view.spare("img_jindutiaodi"));
        base.position(8, 4);
        fill_ = adopt(view.spare<NineSlice>("img_tiao1"));
      }
      adopt(view.spare("img_jindudian")).y(-2);
      reached_.adopt(view.spare("img_dgdbquan"));
      reached_.position(6, 4);
      // As a member, reached_ was added before the pictures above and would lie beneath them.
      reached_.raise();
      if (!fill_) return;
      fill_->position(reached_.x() + reached_.width(), 7);
      fill_->fixEdges();
      // What remains of the 70 from the ring's right edge on. As steps stand only 65 apart, a full
      // line runs 5 into the next one.
      whole_ = WIDTH - fill_->x();
    }

    // With a box every 10 floors, floor 34 gives the steps 0 to 4 a passed of 3, 2, 1, 0 and -1.
    // The first two lines are full, the third is 4 tenths long, and the rest are empty and
    // unmarked.
    void show(int floor) {
      const int passed = floor / PALACE_BOX_EVERY - index_;  // boxes from here on
      reached_.visible(passed > 0);
      if (!fill_) return;
      const int tenths = passed > 1 ? PALACE_BOX_EVERY : passed > 0 ? floor % PALACE_BOX_EVERY : 0;
      fill_->width(whole_ * static_cast<float>(tenths) / PALACE_BOX_EVERY);
    }

   private:
    int index_;
    Node& reached_ = add();
    Ref<NineSlice> fill_;
    float whole_ = 0;
  };

  class DiGongBox : public Node {
   public:
    DiGongBox(const DiGongView& view, int index) : view_(view), floor_((index + 1) * PALACE_BOX_EVERY) {
      const bool isAbove = index % 2 == 0;  // the track
      name(std::to_string(floor_));
      // state_ is still -1 here, which lets this first call past the comparison in show() and
      // gives the box its picture.
      show(PalaceBox::OutOfReach);
      position(20 + STEP * static_cast<float>(index), isAbove ? 25 : 125);
      Label& words =
          add<Label>(std::to_string(floor_) + "层", TextStyle{.size = 14, .color = 0xFEFE00, .outline = 1});
      words.align(Align::Center);
      words.width(53);
      words.position(2, isAbove ? 55 : -4);
      // state_ is read at the moment of the tap, so this one handler serves the box through all
      // its states.
      onTap(*this, {.distance = 20, .eachAxis = true}, [this](Touch&) {
        if (state_ == PalaceBox::CanOpen) ask(OpenBox{floor_});
      });
    }

    int floor() const { return floor_; }

    void show(int state) {
      // refresh() calls this for every box at each update; only a real change may replace the
      // picture.
      if (state == state_) return;
      state_ = state;
      if (picture_) picture_->remove();
      // Goes in at place 0, so that a picture put in later still lies beneath the floor number.
      picture_ = adopt(view_.spare(state == PalaceBox::CanOpen  ? "img_baoxiangguan"
                                   : state == PalaceBox::Opened ? "img_baoxiangdakai"
                                                                : "img_baoxianghui"),
                       0);
      cursor(state == PalaceBox::CanOpen ? HAND : "");
    }

   private:
    const DiGongView& view_;
    int floor_, state_ = -1;
    Ref<Node> picture_;
  };

  // Whoever fights sees what it has led to when he is back.
  void refresh() {
    if (model<FightModel>().isFight()) return;
    for (Tiao* step : steps_) step->show(palace().passLevel);
    for (DiGongBox* box : boxes_) box->show(palace().canBoxState(box->floor()));
    btn_ksbutton.visible(palace().leaveTimes > 0);
    btn_gmcsbutton.visible(palace().leaveTimes <= 0);
    // passLevel names the floor to be fought next and may lie beyond the last box, so the label
    // stops at that box's floor.
    lb_ceng.text(std::min(palace().passLevel, BOXES * PALACE_BOX_EVERY));
    lb_shengyucishu.text(palace().leaveTimes);
  }

  // Centres the box he is heading for: floor 34 gives 34 / 10 = 3, the box of floor 40. For the
  // first boxes the middle comes out negative and for the last ones too large, hence the clamp to
  // the ends of the track.
  void showWhereHeIs() {
    const int next = std::clamp(palace().passLevel / PALACE_BOX_EVERY, 0, BOXES - 1);
    track_.settle();
    const float middle = boxes_[static_cast<size_t>(next)]->bounds().center().x - track_.width() / 2;
    track_.scrollTo({std::clamp<float>(middle, 0, track_.farthest().x), 0});
  }

  // Asks the model and not the boxes drawn, which may lag behind it during a fight.
  bool hasBox(int state) const {
    return std::ranges::any_of(
        boxes_, [&](const DiGongBox* box) { return palace().canBoxState(box->floor()) == state; });
  }

  // Runs once, when the view is built. While a box can be opened, the guide does not point to the
  // fight.
  void guide() {
    if (model<GuideModel>().isRunning(GuidActionId::EnterPalace) && !hasBox(PalaceBox::CanOpen))
      openGuid(*this, btn_ksbutton, lang("guiddigong1"), GuidActionId::EnterPalace);
  }

  // Else he reads why.
  bool canGoOn() {
    // The missing row has to be tested first, since needLevel is read through the same pointer. A
    // floor without a row or without an enemy counts as the tower being finished.
    const auto* floor = table<DiGongConfigInfo>().find(palace().passLevel);
    if (!floor || !table<DiGongPointInfo>().ifAny(palace().nodeId))
      alert(*this, lang("digongtongguan"));
    else if (floor->needLevel > user().level)
      alert(*this, lang("digongXianZHi", {{"num", floor->needLevel}}));
    else
      return true;
    return false;
  }

  void start() {
    if (canGoOn()) palace().enterFight();
  }

  void buyAttempts() {
    // Whoever could not fight the next floor anyway is told so before he pays for an attempt.
    if (!canGoOn()) return;
    const VipModel& vip = model<VipModel>();
    if (vip.usesLeft(VipFunc::BuyPalaceAttempt, &VipInfo::ugBuyNum) <= 0)
      return alert(*this, vip.whyNoneLeft("digonggoumaicishubuzu", &VipInfo::ugBuyNum));
    spendGold(*this, VipFunc::BuyPalaceAttempt, lang("digongxiaof"), BuyAttempts());
  }

  void fillBoxes() {
    if (waiting<BattleRequest>()) return;  // they cost more from the next floor on
    if (palace().refreshBox <= 0) return alert(*this, lang("digongshuaxinyongwan"));
    // Without an opened box there is nothing to fill, so no gold is asked for.
    if (!hasBox(PalaceBox::Opened)) return alert(*this, lang("digongshuaxintishi"));
    // The price is handed over as a function, so passLevel is read when the price is worked out,
    // not when this line runs.
    spendGold(*this, {ASKED_ALWAYS, [] { return priceOfPalaceBoxes(palace().passLevel); }},
              lang("digongShuaXin"), FillBoxes());
  }

  static constexpr float FRAME = 3;  // which nothing on the track covers

  // The order of these members matters: road_ is made inside track_, and both must exist before
  // the constructor body fills the lists. The lists only point to nodes that the road owns.
  Scroller& track_ = add<Scroller>();
  Node& road_ = track_.content().add();
  std::vector<Tiao*> steps_;
  std::vector<DiGongBox*> boxes_;
};

class DiGongScene : public Node {
 public:
  DiGongScene() {
    constexpr float AS_DRAWN = 1;
    addBackdrop(*this, "digong.jpg", AS_DRAWN).touchable(false);
    buildScreenBorder(*this);
    auto& panel = add<DiGongView>();
    panel.position(83, 68);
    anchor(panel, Anchor::Center);
    auto& top = add<DiGongTopView>();
    top.position(56, 15);
    anchor(top, Anchor::Top);
    add<MiniMainUI>().moveNotices({278, 20});
  }
};

// The layouts named here have to match the UI_NAME of the two views that the scene builds.
const ModuleSpec digong =
    module<DiGongScene>(DIGONG, {.form = Form::Scene,
                                 .layouts = MainUIView::getLoadUIResList({"UIDiGong", "UIDiGongTop"}),
                                 .again = Again::Nothing,
                                 .blanksFirst = false});

}  // namespace
