// The treasury: ten houses along a road. The cards lie in the house where the player stands.

#include "game/core/Language.h"
#include "game/economy/MysticalStoreTopView.h"
#include "game/games/TreasuryCartoon.h"
#include "game/games/TreasuryModel.h"
#include "game/games/TreasuryTryReset.h"
#include "game/main/MainUIView.h"
#include "game/net/Questions.h"
#include "game/player/VipModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/DragScrollSprite.h"
#include "game/ui/InReach.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/ScreenBorder.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "proto/Ask.h"
#include "proto/welfare.pb.h"

namespace {

// Any TreasureResMsg ends the wait, since isAnswer() looks at nothing in it.
struct TreasuryState {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::Treasury); }
  bool isAnswer(const msg::TreasureResMsg&) const { return true; }
};

// Levels count from 1 and buildings_ from 0, so each lookup takes level - 1. Callers must keep the
// level within 1 to TREASURY_HOUSES.
class TreasurySceneView : public View {
  static constexpr auto UI_NAME = "UITreasuryScene";
  ELEMENT(Button, btn_fangtenbutton);
  ELEMENT(Button, btn_fangninebutton);
  ELEMENT(Button, btn_fangeightbutton);
  ELEMENT(Button, btn_fangsevenbutton);
  ELEMENT(Button, btn_fangsixbutton);
  ELEMENT(Button, btn_fangfivebutton);
  ELEMENT(Button, btn_fangfourbutton);
  ELEMENT(Button, btn_fangthreebutton);
  ELEMENT(Button, btn_fangtwobutton);
  ELEMENT(Button, btn_fangonebutton);

 public:
  static constexpr Size SIZE{980, 580};

  TreasurySceneView() : View(UI_NAME) {
    continueLand();
    // Each house gets the same tap, but setLv() leaves just one enabled, so only the house where
    // the player stands opens the cards.
    for (Button* building : buildings_) building->onTap([] { open(TREASURY_GAME); });
    mov_sward_.runOn(stage().clock());
    mov_sward_.touchable(false);
  }

  void setLv(int level) {
    const auto house = static_cast<size_t>(level) - 1;
    for (Button* building : buildings_) building->enabled(building == buildings_[house]);
    const Point arrow = TreasuryConfigScene::arrowPositions[house];
    mov_sward_.position(arrow.x - 5, arrow.y - 20);
  }

  Rect houseOf(int level) const { return buildings_[static_cast<size_t>(level) - 1]->bounds(); }
  Sequence drive(int level) { return cartoon_.animatPath(level); }
  void hideCart() { cartoon_.removeChildren(); }

 private:
  // A window that is wider or higher than the land sees it go on, as in a mirror.
  void continueLand() {
    for (const Point side : {Point{-1, 0}, Point{1, 0}, Point{0, -1}, Point{0, 1}}) {
      Node& beyond = adopt(makePicture("img_mjxbditu", "UIResTreasury"), 0);
      beyond.touchable(false);
      beyond.scale(side.x == 0 ? 1 : -1, side.y == 0 ? 1 : -1);
      // A negative scale flips the picture about its origin, so it spreads to the left or upwards
      // from there. On the right it is placed at 2 * 980 = 1960 and covers 980 to 1960; on the
      // left it is placed at 0 and covers -980 to 0. This holds for a picture as large as SIZE.
      beyond.position(side.x > 0 ? 2 * SIZE.width : 0, side.y > 0 ? 2 * SIZE.height : 0);
    }
  }

  // The button names run against the levels: level 1 is btn_fangtenbutton, level 10 is
  // btn_fangonebutton. setLv() and houseOf() both rely on this order.
  const std::array<Button*, TREASURY_HOUSES> buildings_{
      &btn_fangtenbutton, &btn_fangninebutton, &btn_fangeightbutton, &btn_fangsevenbutton,
      &btn_fangsixbutton, &btn_fangfivebutton, &btn_fangfourbutton,  &btn_fangthreebutton,
      &btn_fangtwobutton, &btn_fangonebutton};
  TreasuryCartoon& cartoon_ = add<TreasuryCartoon>();
  Clip& mov_sward_ = adopt(makeClip("mov_jian", "UIResTreasury"));
};

// Goes along with the player, from house to house.
class TreasuryMap : public DragScrollSprite {
 public:
  using Covered = std::function<std::vector<Rect>()>;  // what lies over the map by now

  explicit TreasuryMap(Covered covered)
      : DragScrollSprite(TreasurySceneView::SIZE), covered_(std::move(covered)) {
    // This needs covered_ to be set already, as cornerOf() calls it. With shown_ still 0 the first
    // run goes all the way through, and it starts the ride at once if a level-up is waiting to be
    // shown.
    refresh();
    moveTo(cornerOf(treasury_.nowLv));
    on<TreasuryStateRes>([this](auto&) { refresh(); });
  }

 private:
  void refresh() {
    const int level = treasury_.nowLv;
    scene_.setLv(level);
    // The server may tell the same level again. Then neither the map moves nor a ride that is
    // under way is broken off, unless a level-up is still to be shown.
    if (level == std::exchange(shown_, level) && !treasury_.islevelup) return;
    // An earlier ride goes first, before its cart is cleared away and another may set out.
    if (driving_) driving_->remove();
    scene_.hideCart();
    glideTo(cornerOf(level));
    // Reading the flag also clears it, so a level-up is shown once. After a reset from house 7 to
    // house 1 it is not set: the map glides back without a cart.
    if (std::exchange(treasury_.islevelup, false)) driving_ = play(*this, travel(level));
  }

  // Who has opened something else meanwhile taps the house when he comes back to it.
  Sequence travel(int level) {
    co_await scene_.drive(level);
    if (isInReach(*this, {stage().width() / 2, stage().height() / 2})) open(TREASURY_GAME);
  }

  // With the house in the middle of the screen, as far as the land reaches and no button lies over it.
  Point cornerOf(int level) const {
    constexpr float ARROW = 30;  // above it
    Rect house = scene_.houseOf(level);
    const Point middle = house.center() - Point{stage().width() / 2, stage().height() / 2};
    // The house grows by its arrow only after its middle was taken. One at y 200 with height 80
    // becomes y 170 with height 110: the arrow has to be seen too, but the house itself is what
    // gets centred.
    house.y -= ARROW;
    house.height += ARROW;
    return cornerToSee({house}, covered_(), middle);
  }

  TreasuryModel& treasury_ = model<TreasuryModel>();
  TreasurySceneView& scene_ = add<TreasurySceneView>();
  Covered covered_;
  // The level that refresh() handled last; 0 is no house, so the first level always counts as new.
  int shown_ = 0;
  Ref<Node> driving_;
};

class TreasuryRightView : public View {
  static constexpr auto UI_NAME = "UITreasuryRight";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Button, btn_hdqdbutton);

 public:
  TreasuryRightView() : View(UI_NAME) {
    toolTip(btn_hdqdbutton, tip<TxtTip>(lang("treasury_tips_restart")), TipSide::Up);
    btn_hdqdbutton.onTap([this] { tryReset(*this); });
    on<TreasuryStateRes>([this](auto&) { refresh(); });
    on<VipCountUpData>([this](auto&) { refresh(); });  // midnight brings new ones
    refresh();
  }

 private:
  void refresh() {
    write(con_1, treasury_.nowLv);
    write(con_2, treasury_.restFreeLife());
  }

  static void write(Node& place, int number) {
    constexpr float OVERLAP = 11;
    // The old digits go first, or the new number would lie on top of them.
    place.removeChildren();
    std::vector<std::string> digits;
    // Each digit is a picture of its own: 10 becomes img_1xh and img_0xh. The number must not be
    // negative, as a minus sign would ask for a picture too.
    for (const char digit : std::to_string(number)) digits.push_back(std::string("img_") + digit + "xh");
    place.adopt(pictureRow(digits, "UIResCommon", OVERLAP));
  }

  const TreasuryModel& treasury_ = model<TreasuryModel>();
};

class TreasuryBaseView : public View {
  static constexpr auto UI_NAME = "UITreasuryBase";
  ELEMENT(Node, img_mijxbzi);
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);

 public:
  TreasuryBaseView() : View(UI_NAME) {
    Node& border = add();
    buildScreenBorder(border);
    border.index(0);
    for (const float x : {-8.f, 132.f}) purse_.adopt(spare("img_zidi")).position(x, -1);
    purse_.add<MysticalStoreTopView>();
    con_2.add<TreasuryRightView>();
    anchor(img_mijxbzi, Anchor::TopRight);  // the last house stands on the left
    img_mijxbzi.touchable(false);
    anchor(con_1, Anchor::Top);
    anchor(con_2, Anchor::BottomRight);
    main_.foldRow();  // it would hide how he fares
    main_.moveTask({0, 55});
    Node& help = adopt(makeMark(13));
    help.position(600, 28);
    anchor(help, Anchor::Top);
    // The map asks for covered() while it is being built, so the corners must be anchored and the
    // row folded by now. Index 0 puts it beneath everything added before, the border included.
    adopt(std::make_unique<TreasuryMap>([this] { return covered(); }), 0);
    // It makes room for the cards.
    onFrame([this] { purse_.y(isOpen(TREASURY_GAME) ? -con_1.y() : 0); });
    // By the next frame this constructor is done, so the cards open over a complete scene.
    nextFrame([] { open(TREASURY_GAME); });
  }

 private:
  std::vector<Rect> covered() const {
    std::vector<Rect> covered{con_1.bounds(stage()), con_2.bounds(stage())};
    // A hidden button leaves its place free for the house. Each name must exist in main_, since
    // what find() returns is used directly.
    for (const char* button : {"btn_zhengzhan", "btn_xyybutton", "btn_home", "btn_open", "xinshourenwu"})
      if (const Node& lies = *main_.find(button); lies.visible()) covered.push_back(lies.bounds(stage()));
    return covered;
  }

  // While the cards are open it moves up by as much as con_1 lies down: with con_1 at y 40 it
  // stands at -40 within it, level with the point from which con_1 is measured.
  Node& purse_ = con_1.add();
  MiniMainUI& main_ = add<MiniMainUI>();
};

// The views read the level in their constructors, so the scene waits for the server's state first.
// The cards are a module of their own and have to be closed along with it.
const ModuleSpec treasury = module<TreasuryBaseView>(
    TREASURY, {.form = Form::Scene,
               .layouts = MainUIView::getLoadUIResList(
                   {"UITreasuryBase", "UITreasuryScene", "UIMysticalStoreTop", "UITreasuryRight"}),
               .optional = [](auto&) { return TreasuryCartoon::clips(); },
               .waitsFor = answer<TreasuryState>(),
               .entersAgain = true,
               .again = Again::Nothing,
               .blanksFirst = false,
               .closed = [] { close(TREASURY_GAME); }});

}  // namespace
