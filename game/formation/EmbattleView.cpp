/*
 * Draws one side's seats in layers and reports taps as seat numbers through the callback.
 * setEmbattleType() has to come first, since it fills seats_ and the other calls skip or reject
 * seats that are not in it. The drawn layers ignore touches; touches_ lies above them with an
 * unseen area for each seat, which is replaced whenever somebody comes or goes. The order in which
 * the layers are added is the order in which they cover each other.
 */
#include "game/formation/EmbattleView.h"

#include <limits>

#include "engine/controls/Label.h"
#include "engine/scene/Gestures.h"
#include "engine/scene/Image.h"
#include "game/battle/BattlePosition.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/NameColor.h"
#include "game/ui/Parts.h"
#include "game/ui/Placing.h"

namespace {

constexpr auto PACK = "UIResFormation";
constexpr float HEAD = 96;   // over the seat's point
constexpr float PLATE = 82;  // so that it hides no face of whoever stands behind him
constexpr TapRule TAP{.distance = 20, .eachAxis = true, .inside = false};
// No distance is too far: on a free seat of the player's side the finger may wander and it still
// counts as a tap.
constexpr TapRule ANY_TOUCH{.distance = std::numeric_limits<float>::infinity(), .inside = false};

// Whoever stands further down on the screen stands before the others.
int depthOf(int camp, int seat) { return static_cast<int>(battlePosition(camp, seat).y); }

// Keeps a layer's nodes in that order.
Node& addInOrder(Node& layer, std::unique_ptr<Node> node, int depth) {
  // Goes behind nodes of equal depth in the list. With children at y 100, 150 and 200, a depth of
  // 150 gives index 2.
  int index = 0;
  while (index < layer.children() && layer.child(index).y() <= static_cast<float>(depth)) ++index;
  return layer.adopt(std::move(node), index);
}

// They lie side by side.
class Tile : public Node {
 public:
  Node* hit(Point own) override {
    // The tile is a diamond inside its rectangle, so neighbours' corners don't overlap. (24, 10)
    // gives 0.49 + 0.38 and hits; (40, 20) gives 0.82 + 0.77 and misses.
    return std::abs(own.x) / ROOM.right() + std::abs(own.y) / ROOM.bottom() < 1 ? Node::hit(own) : nullptr;
  }

 private:
  static constexpr Rect ROOM{-49, -26, 98, 52};
  std::optional<Rect> area() const override { return ROOM; }
};

// Where a tap means a seat: on its tile, and on whoever stands there from head to foot.
class SeatArea : public Node {
 public:
  explicit SeatArea(bool isTaken) : isTaken_(isTaken) {}
  Tile& tile = add<Tile>();

 private:
  std::optional<Rect> area() const override {
    // From 80 above the seat's point to 16 below it. A free seat has no area beyond its tile.
    return isTaken_ ? std::optional(Rect{-29, 16 - HEAD, 58, HEAD}) : std::nullopt;
  }

  const bool isTaken_;
};

// Figures hide each other, tiles don't: a tap takes the tile that it hits, whoever stands before it.
class SeatAreas : public Node {
  Node* hit(Point own) override {
    // All tiles are asked before any figure. The cast holds as long as nothing but SeatArea is put
    // into this layer.
    for (int i = 0; i < children(); ++i) {
      auto& seat = static_cast<SeatArea&>(child(i));
      if (Node* tile = seat.tile.hit({own.x - seat.x(), own.y - seat.y()})) return tile;
    }
    return Node::hit(own);
  }
};

}  // namespace

EmbattleView::EmbattleView(int camp, std::function<void(int)> tapped)
    : camp_(camp),
      tapped_(std::move(tapped)),
      tiles_(add()),
      attackScopeBox_(add()),
      selection_(add()),
      roleBox_(add()),
      offered_(add()),
      jianBox_(add()),
      touches_(add<SeatAreas>()) {
  for (Node* layer : {&tiles_, &attackScopeBox_, &selection_, &roleBox_, &offered_, &jianBox_})
    layer->touchable(false);
}

// In the middle of its seat.
Node& EmbattleView::mark(Node& on, std::string_view part, int seat) {
  Node& picture = on.adopt(makePicture(part, PACK));
  picture.name(std::string(part));
  centerAt(picture, battlePosition(camp_, seat));
  return picture;
}

void EmbattleView::setEmbattleType(const std::vector<int>& seats) {
  for (Node* layer : {&tiles_, &selection_, &roleBox_, &offered_, &touches_}) layer->removeChildren();
  closeAttackScope();
  seats_.clear();
  // Reset before setCanUpFormation() below, which leaves out the selected seat when it marks the
  // others.
  selected_ = 0;
  for (const int seat : seats) {
    if (camp_ == 1) mark(tiles_, "img_langezi", seat);  // enemies stand on the bare ground
    // This also enters the seat into seats_, which makes it known to comeUp() and setSelected().
    takeTouches(seat, {});
  }
  setCanUpFormation(movable_);
}

void EmbattleView::takeTouches(int seat, const TipMaker& tip) {
  Seat& known = seats_[seat];
  // The area is replaced as a whole, because whether the seat is taken is fixed when it is made
  // and the tip belongs to it.
  if (known.touched) known.touched->remove();
  const Point at = battlePosition(camp_, seat);
  auto area = std::make_unique<SeatArea>(static_cast<bool>(known.unit));
  area->position(at.x, at.y);
  // Read before the area is moved into the layer and the local pointer is empty.
  known.place = area->tile;
  Node& touched = addInOrder(touches_, std::move(area), depthOf(camp_, seat));
  if (camp_ == 1) {
    onTap(touched, known.unit ? TAP : ANY_TOUCH, [this, seat](Touch&) { tapped_(seat); });
  } else {  // is only looked at, so that nothing can be meant otherwise
    touched.onTouch([this, seat](Touch& touch) {
      if (touch.phase == Phase::Began) tapped_(seat);
    });
  }
  if (tip) toolTipTouch(touched, tip, TipSide::Up);
  known.touched = touched;
}

void EmbattleView::comeUp(int seat, const Unit& unit) {
  // Whoever stood there goes first, so that a seat holds one figure at most.
  comeDown(seat);
  if (!seats_.contains(seat)) return;
  auto made = std::make_unique<Node>();
  const Point at = battlePosition(camp_, seat);
  // The node itself gets the seat's position, because addInOrder() compares the y of the nodes
  // already in the layer.
  made->position(at.x, at.y);
  Node& figure = addInOrder(roleBox_, std::move(made), depthOf(camp_, seat));
  // One that loads late ends with its node: the seat shows whoever stands there now.
  addAvatar(figure.add(), unit.modelRes, camp_ == 1 ? FACE_UP_LEFT : FACE_DOWN_RIGHT,
            [model = unit.modelRes](DisplayAvatarClip& clip) {
              clip.name(model);
              clip.position(3, -20);
            });
  if (!unit.name.empty()) {
    Node& plate = figure.adopt(makePicture("img_zidi2", "UIResCommonMobile"));
    Label& name = figure.add<Label>(unit.name, TextStyle{.size = 14, .bold = true});
    colorName(name, unit.color);
    // 12 to spare on either side: a name 60 wide gets a plate 84 wide from -42, and itself starts
    // at -30.
    plate.size(name.width() + 24, 18);
    plate.position(std::round(-plate.width() / 2), -PLATE);
    name.position(std::round(-name.width() / 2), 1 - PLATE);
  }
  // Has to be set before takeTouches(), which reads it to choose the size of the area and the tap
  // rule.
  seats_[seat].unit = figure;
  takeTouches(seat, unit.tip);
}

void EmbattleView::comeDown(int seat) {
  const auto known = seats_.find(seat);
  if (known == seats_.end() || !known->second.unit) return;
  known->second.unit->remove();
  // By now unit has to be empty, so that the seat gets the smaller area of a free one.
  takeTouches(seat, {});
}

void EmbattleView::addLock(int seat) {
  if (seat < 1 || seat > 16) return;
  mark(tiles_, "img_langezi", seat).alpha(0.35f);
  mark(tiles_, "img_suo", seat);
}

void EmbattleView::setSelected(int seat) {
  // An unknown seat counts as none.
  selected_ = seats_.contains(seat) ? seat : 0;
  selection_.removeChildren();
  if (selected_) mark(selection_, "img_huangs", selected_);
  // The marks for the other seats share the layer that was just emptied, so they are drawn again.
  setCanUpFormation(movable_);
}

void EmbattleView::setCanUpFormation(bool movable) {
  movable_ = movable;
  // Marks that are already drawn stay; a call of setSelected() afterwards clears them.
  if (!movable) return;
  for (const auto& [seat, view] : seats_)
    if (seat != selected_) mark(selection_, "img_huangx", seat).alpha(0.55f);
}

void EmbattleView::offer(int seat) {
  offered_.removeChildren();
  if (seats_.contains(seat))
    tween(mark(offered_, "img_huangs", seat), 600ms, Ease::InOut).alpha(0.4f).repeat().toAndFro();
}

void EmbattleView::addAttackScope(const std::vector<int>& seats, int target) {
  closeAttackScope();
  if (seats.empty()) return;
  for (const int seat : seats) mark(attackScopeBox_, "img_hongk", seat);
  // The tween fades the whole layer and not single marks, so closeAttackScope() must stop it and
  // set alpha back to 1 before the next scope.
  pulse_ = tween(attackScopeBox_, 600ms, Ease::InOut).alpha(0.35f).repeat().toAndFro();
  Node& arrow = mark(jianBox_, camp_ == 1 ? "img_hongjian" : "img_lanjian", target);
  // The arrow swings between this height and 10 below it: 112 above its centred place on the
  // player's side, 100 on the other.
  const float high = arrow.y() - (camp_ == 1 ? PLATE + 30 : HEAD + 4);  // over his name, if he bears one
  arrow.y(high);
  tween(arrow, 600ms, Ease::InOut).y(high + 10).repeat().toAndFro();
}

void EmbattleView::closeAttackScope() {
  if (pulse_) pulse_->stop();
  attackScopeBox_.removeChildren();
  jianBox_.removeChildren();
  attackScopeBox_.alpha(1);
}
