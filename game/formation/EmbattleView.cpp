#include "game/formation/EmbattleView.h"

#include "engine/controls/Label.h"
#include "engine/scene/Gestures.h"
#include "engine/scene/Image.h"
#include "game/battle/BattlePosition.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/NameColor.h"
#include "game/ui/Parts.h"

namespace {

constexpr auto PACK = "UIResFormation";
constexpr float HEAD = 96;  // over the seat's point
constexpr TapRule TAP{.distance = 20, .eachAxis = true, .inside = false};

// Whoever stands further down on the screen stands before the others.
int depthOf(int camp, int seat) { return static_cast<int>(battlePosition(camp, seat).y); }

// Keeps a layer's nodes in that order.
Node& addInOrder(Node& layer, std::unique_ptr<Node> node, int depth) {
  int index = 0;
  while (index < layer.children() && layer.child(index).y() <= static_cast<float>(depth)) ++index;
  return layer.adopt(std::move(node), index);
}

// Where a tap means a seat: on its tile, and on whoever stands there from head to foot.
class SeatArea : public Node {
 public:
  explicit SeatArea(bool isTaken) : isTaken_(isTaken) {}

 private:
  static constexpr Rect TILE{-49, -26, 98, 52};  // they lie side by side
  static constexpr Rect FIGURE{-29, 16 - HEAD, 58, HEAD};
  static bool isOnTile(Point own) {
    return std::abs(own.x) / TILE.right() + std::abs(own.y) / TILE.bottom() < 1;
  }

  std::optional<Rect> area() const override { return isTaken_ ? TILE.united(FIGURE) : TILE; }
  Node* hit(Point own) override {
    return isOnTile(own) || (isTaken_ && FIGURE.contains(own)) ? Node::hit(own) : nullptr;
  }

  const bool isTaken_;
};

}  // namespace

EmbattleView::EmbattleView(int camp, std::function<void(int)> tapped)
    : camp_(camp),
      tapped_(std::move(tapped)),
      tiles_(add()),
      attackScopeBox_(add()),
      selection_(add()),
      roleBox_(add()),
      jianBox_(add()),
      touches_(add()),
      freeSeats_(add()) {
  for (Node* layer : {&tiles_, &attackScopeBox_, &selection_, &roleBox_, &jianBox_}) layer->touchable(false);
}

// In the middle of its seat.
Node& EmbattleView::mark(Node& on, std::string_view part, int seat) {
  Node& picture = on.adopt(makePicture(part, PACK));
  picture.name(std::string(part));
  const Point at = battlePosition(camp_, seat);
  picture.position(std::round(at.x - picture.width() / 2), std::round(at.y - picture.height() / 2));
  return picture;
}

void EmbattleView::setEmbattleType(const std::vector<int>& seats) {
  for (Node* layer : {&tiles_, &selection_, &roleBox_, &touches_, &freeSeats_}) layer->removeChildren();
  closeAttackScope();
  seats_.clear();
  selected_ = 0;
  for (const int seat : seats) {
    seats_[seat].tile = mark(tiles_, "img_langezi", seat);
    takeTouches(seat, {});
  }
  setCanUpFormation(movable_);
}

// A free seat is tapped also through whoever stands before it.
void EmbattleView::takeTouches(int seat, const TipMaker& tip) {
  Seat& known = seats_[seat];
  if (known.touched) known.touched->remove();
  const bool isTaken = static_cast<bool>(known.unit);
  const Point at = battlePosition(camp_, seat);
  auto area = std::make_unique<SeatArea>(isTaken);
  area->position(at.x, at.y);
  Node& touched = addInOrder(isTaken ? touches_ : freeSeats_, std::move(area), depthOf(camp_, seat));
  if (camp_ == 1) {
    onTap(touched, TAP, [this, seat](Touch&) { tapped_(seat); });
  } else {  // is only looked at, so that nothing can be meant otherwise
    touched.onTouch([this, seat](Touch& touch) {
      if (touch.phase == Phase::Began) tapped_(seat);
    });
  }
  if (tip) toolTipTouch(touched, tip, TipSide::Up);
  known.touched = touched;
}

void EmbattleView::comeUp(int seat, const Unit& unit) {
  comeDown(seat);
  if (!seats_.contains(seat)) return;
  auto made = std::make_unique<Node>();
  const Point at = battlePosition(camp_, seat);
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
    plate.size(name.width() + 24, 18);
    plate.position(std::round(-plate.width() / 2), -HEAD);
    name.position(std::round(-name.width() / 2), 1 - HEAD);
  }
  seats_[seat].unit = figure;
  takeTouches(seat, unit.tip);
}

void EmbattleView::comeDown(int seat) {
  const auto known = seats_.find(seat);
  if (known == seats_.end() || !known->second.unit) return;
  known->second.unit->remove();
  takeTouches(seat, {});
}

void EmbattleView::addLock(int seat) {
  if (seat < 1 || seat > 16) return;
  mark(tiles_, "img_langezi", seat).alpha(0.35f);
  mark(tiles_, "img_suo", seat);
}

void EmbattleView::setSelected(int seat) {
  selected_ = seats_.contains(seat) ? seat : 0;
  selection_.removeChildren();
  if (selected_) mark(selection_, "img_huangs", selected_);
  setCanUpFormation(movable_);
}

void EmbattleView::setCanUpFormation(bool movable) {
  movable_ = movable;
  if (!movable) return;
  for (const auto& [seat, view] : seats_)
    if (seat != selected_) mark(selection_, "img_huangx", seat).alpha(0.55f);
}

void EmbattleView::addAttackScope(const std::vector<int>& seats, int target) {
  closeAttackScope();
  if (seats.empty()) return;
  for (const int seat : seats) mark(attackScopeBox_, "img_hongk", seat);
  pulse_ = tween(attackScopeBox_, 600ms, Ease::InOut).alpha(0.35f).repeat().toAndFro();
  Node& arrow = mark(jianBox_, camp_ == 1 ? "img_hongjian" : "img_lanjian", target);
  const float high = arrow.y() - HEAD - (camp_ == 1 ? 22 : 4);  // over his name, if he bears one
  arrow.y(high);
  tween(arrow, 600ms, Ease::InOut).y(high + 10).repeat().toAndFro();
}

void EmbattleView::closeAttackScope() {
  if (pulse_) pulse_->stop();
  attackScopeBox_.removeChildren();
  jianBox_.removeChildren();
  attackScopeBox_.alpha(1);
}
