#include "game/training/ChapterMap.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Tween.h"
#include "game/battle/FightModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/Backdrop.h"
#include "game/ui/DisplayAvatarClip.h"
#include "game/ui/Parts.h"
#include "game/ui/Placing.h"

// He looks out of the picture. Who is to be fought has a mark beside his head.
class ChapterMap::ChapterPointView : public Node {
 public:
  static constexpr Rect BODY{-34, -54, 68, 92};  // without the air around it

  explicit ChapterPointView(const ChapterPoint& point) : model_(point.modelRes) {
    name(model_);
    position(point.at.x, point.at.y);
    body_.position(BODY.x, BODY.y);
    body_.alpha(0);
    centerAt(shadow_, {0, 25});
    shadow_.touchable(false);
    addAvatar(stand_, model_, FACE_DOWN, [this](DisplayAvatarClip& figure) {
      figure.touchable(false);
      figure_ = figure;
      act();
    });
    mark_.name("mark");
    constexpr float SMALLER = 0.7f;
    constexpr Point BESIDE{57, -63};  // his head: above it stands another, and to the left he falls
    mark_.scale(-SMALLER, SMALLER);
    mark_.position(BESIDE.x, BESIDE.y);
    tween(mark_, 1s, Ease::InOut).y(BESIDE.y - 8).repeat().toAndFro();
    onTap(*this, [this](Touch&) {
      if (isFightable()) fight_();
    });
  }

  Node& body() const { return body_; }
  bool isFightable() const { return state_ == ChapterPoint::Fightable; }
  bool isOf(const ChapterPoint& point) const { return model_ == point.modelRes && position() == point.at; }

  void follow(const ChapterPoint& point) {
    const bool isNew = state_ != point.state;
    state_ = point.state;
    fight_ = point.fight;
    toolTip(*this, point.tip);
    const bool canFight = state_ == ChapterPoint::Fightable;
    cursor(canFight ? HAND : "");
    mark_.visible(canFight);
    shadow_.visible(state_ != ChapterPoint::Defeated);  // he falls beside it
    if (isNew) act();
  }

 private:
  void act() {
    if (!figure_) return;
    state_ == ChapterPoint::Defeated ? figure_->die() : figure_->hold();
  }

  std::string model_;
  ChapterPoint::State state_ = ChapterPoint::Locked;
  std::function<void()> fight_;
  Node& body_ = add<Fill>(BODY.width, BODY.height);  // keeps still while he breathes
  Node& shadow_ = adopt(makePicture("img_renwuyingzi", "UIResCommon"));
  Node& stand_ = add();
  Node& mark_ = adopt(makePicture("btn_xqipaobutton", "UIResCommon"));
  Ref<DisplayAvatarClip> figure_;  // when it is loaded
};

// Who can be fought is met where his body is, whatever mark of a neighbour covers it. Others don't keep a
// finger from a mark.
class ChapterMap::Field : public Node {
 public:
  Node* hit(Point own) override {
    for (int i = children(); i-- > 0;) {
      const auto& point = static_cast<ChapterPointView&>(child(i));
      if (point.isFightable() && ChapterPointView::BODY.contains(own - point.position()))
        return &point.body();
    }
    return Node::hit(own);
  }
};

ChapterMap::ChapterMap(const std::string& picture, std::function<std::vector<ChapterPoint>()> points)
    : points_(std::move(points)), field_(add<Field>()) {
  constexpr float AS_DRAWN = 1;
  constexpr Size FIELD{850, 600};  // by which the points are placed, in the middle of the picture
  addBackdrop(*this, picture, AS_DRAWN).touchable(false);
  field_.position((Stage::BASE_WIDTH - FIELD.width) / 2, (Stage::BASE_HEIGHT - FIELD.height) / 2);
  anchor(field_, Anchor::Center);
  on<BattleLeft>([this](auto&) { refresh(); });
  on<Ended<BattleRequest>>([this](auto&) { refresh(); });
  refresh();
}

void ChapterMap::refresh() {
  if (model<FightModel>().isFight()) return;
  std::vector<ChapterPoint> points = points_();
  std::ranges::stable_sort(points, {},
                           [](const ChapterPoint& point) { return point.at.y; });  // nearer ones last
  const bool areSame = std::ranges::equal(
      points, views_, [](const ChapterPoint& point, const auto* view) { return view->isOf(point); });
  if (!areSame) {
    field_.removeChildren();
    views_.clear();
    for (const ChapterPoint& point : points) views_.push_back(&field_.add<ChapterPointView>(point));
  }
  for (size_t i = 0; i < points.size(); ++i) views_[i]->follow(points[i]);
}

const Node* ChapterMap::nearest() const {
  const auto nearest = std::ranges::find_if(views_.rbegin(), views_.rend(), &ChapterPointView::isFightable);
  return nearest == views_.rend() ? nullptr : &(*nearest)->body();
}
