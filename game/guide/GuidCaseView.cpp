#include "game/guide/GuidCaseView.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Tween.h"
#include "game/core/Resources.h"
#include "game/guide/GuideModel.h"
#include "game/ui/InReach.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/Loading.h"
#include "game/ui/View.h"

namespace {

// The corner of the box where its arrow is: the box lies towards the middle of the screen.
struct Corner {
  bool isLeft, isTop;
  bool operator==(const Corner&) const = default;
};

// The arrow leaves the box at one of its corners, and ends where the box lies.
class GuidCaseView : public View {
  static constexpr auto UI_NAME = "UIGuid";
  ELEMENT(Node, img_ydkuang);
  ELEMENT(Node, img_youshang);
  ELEMENT(Node, img_youxia);
  ELEMENT(Label, lb_txt);

 public:
  GuidCaseView(const std::string& text, Corner arrow) : View(UI_NAME) {
    leaveOut(*this, {"img_ydjiant"});
    img_youshang.visible(arrow.isTop);
    img_youxia.visible(!arrow.isTop);
    lb_txt.wrap();
    lb_txt.markup(text);
    balanceLines();
    fitTo(arrow);
    pivot(arrow.isLeft ? 10 : 166, arrow.isTop ? -1 : 123);
    if (!arrow.isLeft) return;
    for (Node* pointer : {&img_youshang, &img_youxia}) {  // the words are not turned around
      pointer->scaleX(-1);
      pointer->x(whole_.width - pointer->x());
    }
  }

 private:
  // So that no line has a single character.
  void balanceLines() {
    constexpr float STEP = 4;
    const float height = lb_txt.layout().size().height;
    while (lb_txt.width() > STEP && lb_txt.layout().size().height <= height)
      lb_txt.width(lb_txt.width() - STEP);
    lb_txt.width(lb_txt.width() + STEP);
  }

  // A few words hide less of the screen than many. The corner with the arrow stays where it is.
  void fitTo(Corner arrow) {
    constexpr float ACROSS = 40, ABOVE = 46, LEAST = 110, POINTER = 16;
    const Size words = lb_txt.layout().size();
    const float width = std::clamp(words.width + ACROSS, LEAST, whole_.width);
    const float height = std::min(words.height + ABOVE, whole_.height);
    img_ydkuang.size(width, height);
    img_ydkuang.position(arrow.isLeft ? whole_.x : whole_.right() - width,
                         arrow.isTop ? whole_.y : whole_.bottom() - height);
    const Point middle = img_ydkuang.bounds().center() + Point{0, arrow.isTop ? POINTER / 2 : -POINTER / 2};
    lb_txt.position(std::round(middle.x - lb_txt.width() / 2), std::round(middle.y - words.height / 2));
  }

  const Rect whole_ = img_ydkuang.bounds();
};

constexpr int INVITATION = -2;  // neither a task nor, as -1, the lack of one

// The data of the list's row that it lies in: the row itself serves again for others.
std::string rowAround(const Node& node) {
  for (const Node* each = &node; each; each = each->parent())
    if (each->name().starts_with('#')) return each->name();
  return {};
}

class Hint;
std::vector<Ref<Hint>> hints;  // the latest last

class Hint : public Node {
 public:
  Hint(const Node& target, std::string text, int task, GuidBox box)
      : task_(task), box_(box), target_(target), row_(rowAround(target)), text_(std::move(text)) {
    touchable(false);
    visible(false);
    if (task > 0)
      on<GuidListChanged>([this](auto&) {
        if (!model<GuideModel>().isRunning(task_)) remove();
      });
    loadQuietly(*this, {layout("UIGuid")}, [this](bool complete) {
      if (complete) onFrame([this] { follow(); });
    });
  }

  bool teaches() const { return shown() && task_ != INVITATION; }
  bool isReadyFor(int task) const { return isReady_ && task_ == task; }
  bool isFor(const Node& target, const std::string& text, int task) const {
    return target_.get() == &target && rowAround(target) == row_ && text_ == text && task_ == task;
  }

 private:
  std::optional<Rect> extent() const override { return {}; }  // what it lies on is no larger for it

  // What still slides into its place is not pointed at yet.
  void follow() {
    constexpr float AT_REST = 1;  // in a frame
    if (!target_) return remove();
    const Rect place = target_->bounds(stage());
    const Point middle = place.center(), way = middle - std::exchange(middle_, middle);
    const Corner arrow{middle.x < stage().width() / 2,
                       box_ != GuidBox::Above && middle.y < stage().height() / 2};
    const Point end = endOn(place, arrow);
    const auto* button = dynamic_cast<const Button*>(target_.get());
    isReady_ = std::hypot(way.x, way.y) < AT_REST && isInReach(*target_, end) &&
               (!button || button->enabled()) && rowAround(*target_) == row_;
    visible(isReady_ && isLatest());
    if (!visible()) return;
    const Point at = parent()->fromStage(end);
    position(at.x, at.y);
    turn(arrow);
  }

  // Between its middle and the corner from which it is pointed at, so that its words are still to be read. On
  // a flat button they leave room at the edge only.
  static Point endOn(const Rect& place, Corner arrow) {
    constexpr float ACROSS = 0.2f, FLAT = 2;
    const float down = place.width > FLAT * place.height ? 0.35f : ACROSS;
    return place.center() + Point{arrow.isLeft ? place.width * ACROSS : -place.width * ACROSS,
                                  arrow.isTop ? place.height * down : -place.height * down};
  }

  bool isLatest() const {
    const auto latest = std::ranges::find_if(hints.rbegin(), hints.rend(),
                                             [](const Ref<Hint>& hint) { return hint && hint->isReady_; });
    return latest != hints.rend() && latest->get() == this;
  }

  void turn(Corner arrow) {
    if (arrow_ == arrow) return;
    arrow_ = arrow;
    removeChildren();
    Node& box = add<GuidCaseView>(text_, arrow);
    tween(box, 500ms, Ease::InOut).y(-6).repeat().toAndFro();
  }

  const int task_;
  const GuidBox box_;
  const Ref<const Node> target_;
  const std::string row_, text_;
  Point middle_;
  bool isReady_ = false;
  std::optional<Corner> arrow_;
};

}  // namespace

void openGuid(Node& on, const Node& target, const std::string& text, int task, GuidBox box) {
  for (const Ref<Hint>& hint : hints)
    if (hint && hint->parent() == &on && hint->isFor(target, text, task)) return;
  closeGuid(on);
  hints.emplace_back(on.add<Hint>(target, text, task, box));
}

void invite(Node& on, const Node& target, const std::string& text) { openGuid(on, target, text, INVITATION); }

void closeGuid(const Node& on) {
  for (const Ref<Hint>& hint : hints)
    if (hint && hint->parent() == &on) hint->remove();
  std::erase_if(hints, [](const Ref<Hint>& hint) { return !hint; });
}

bool isGuidInSight() {
  return std::ranges::any_of(hints, [](const Ref<Hint>& hint) { return hint && hint->teaches(); });
}

bool isWayShown(int task) {
  return std::ranges::any_of(hints, [task](const Ref<Hint>& hint) { return hint && hint->isReadyFor(task); });
}
