/*
 * Moves a content node behind a clipping pane by finger, wheel, bar or tween. The place is kept in
 * x_ and y_; after a change layOut() measures the content, clamps, shifts it and sets the bar. A
 * finger passes from touched() through grab(), drag() and letGo(), and its throw goes on in
 * frame(), which runs each step while moving_ is held. stop() ends glide and journey alike, so
 * that the next movement starts from rest.
 */
#include "engine/controls/Scroller.h"

#include "engine/controls/Theme.h"

namespace {

constexpr float SLIP = 8;         // a finger that moves less still taps
constexpr float NOTCH = 3;        // what a notch of the wheel adds to the speed
constexpr float THIN_MARGIN = 4;  // around a thin bar
constexpr float FADE = 0.05f;     // of a floating bar, each step
constexpr float AT_REST = 0.45f;  // what is left of it
constexpr float SOFT_EDGE = 14;   // over which things fade that are cut through

}  // namespace

Scroller::Scroller() : pane_(add()), content_(pane_.add()) {
  onTouch([this](Touch& touch) { touched(touch); });
  thinBar();
}

void Scroller::vertical(bool scrolls) {
  vertical_ = scrolls;
  turnBar();
}

void Scroller::horizontal(bool scrolls) {
  horizontal_ = scrolls;
  turnBar();
}

// While a screen has switched both off for a moment, the bar stays as it is.
void Scroller::turnBar() {
  if (vertical_ != horizontal_) upright_ = vertical_;
  layOutLater();
}

// ---- Where it stands

Point Scroller::scrolled() const {
  settle();
  return {x_.at(), y_.at()};
}

Point Scroller::farthest() {
  settle();
  layOut();  // what lies in the content grows without telling
  return limit();
}

Point Scroller::limit() const {
  // The way along the bar counts even when it is switched off, so with both off the content keeps
  // its place and is not clamped back to 0. A content of 500 in a window of 200 can go 300.
  bool across = horizontal_ || !upright_, down = vertical_ || upright_;
  return {across ? std::max(0.f, whole_.width - window_.width) : 0,
          down ? std::max(0.f, whole_.height - window_.height) : 0};
}

Point Scroller::reach() {
  Point end = farthest();
  return {horizontal_ ? end.x : 0, vertical_ ? end.y : 0};
}

void Scroller::scrollTo(Point to, milliseconds time) {
  stop();
  if (time <= 0ms) return put(to);
  Point from = scrolled(), end = farthest();
  // Clamped before the tween starts, or it would spend part of its time beyond the end: with 300
  // to go, 900 becomes 300. The jump without time leaves this to layOut().
  to = {std::clamp(to.x, 0.f, end.x), std::clamp(to.y, 0.f, end.y)};
  journey_ =
      tween(*this, time, Ease::Out).number(0, 1, [=, this](float way) { put(from + (to - from) * way); });
  keepMoving();
}

void Scroller::stop() {
  if (journey_) journey_->stop();
  // Without finger_, later moves of the same touch fail the test in touched() and do nothing.
  finger_.reset();
  dragging_ = gliding_ = false;
  put({x_.at(), y_.at()});
}

void Scroller::put(Point at) {
  stand(at);
  layOutLater();
}

Rect Scroller::seen() const {
  const Point from = scrolled();
  return {from.x, from.y, window_.width, window_.height};
}

void Scroller::keepMoving() {
  if (moving_) return;
  moving_.emplace(*this);
  stage().clock().animate(*moving_, [this] { frame(); });
}

void Scroller::frame() {
  Point end = farthest();
  if (dragging_) {
    x_.hold();
    y_.hold();
  }
  if (gliding_) {
    // Both are called before the ||, so that y_ still goes on when x_ moves.
    bool across = x_.go(end.x), down = y_.go(end.y);
    gliding_ = across || down;
  }
  layOutLater();
  bool moves = dragging_ || gliding_ || journey_;
  if (barKind_ == Bar::Floating) bar_->alpha(moves ? 1 : std::max(AT_REST, bar_->alpha() - FADE));
  // A floating bar keeps the frames coming until it has faded: from 1 to 0.45 by 0.05 takes about
  // 11 steps.
  if (!moves && (barKind_ != Bar::Floating || bar_->alpha() <= AT_REST)) moving_.reset();
}

void Scroller::restOnStep(Point aim) {
  // With steps of 100, 260 comes to rest at 300. A step of 0 leaves that way where it is.
  const auto nearest = [](float at, float step) { return step > 0 ? std::round(at / step) * step : at; };
  scrollTo({nearest(aim.x, steps_.width), nearest(aim.y, steps_.height)}, 300ms);
}

// ---- Touches

void Scroller::touched(Touch& touch) {
  if (touch.phase == Phase::Rolled) return roll(touch);
  if (touch.phase == Phase::Began && !finger_ && enabled()) return grab(touch);
  if (finger_ != touch.finger) return;
  if (touch.phase == Phase::Moved) drag(touch);
  if (touch.phase == Phase::Ended || touch.phase == Phase::Cancelled) letGo(touch);
}

void Scroller::grab(const Touch& touch) {
  // Asked before stop(), which clears gliding_. It clears finger_ too, so that is set afterwards.
  bool catches = gliding_ && barKind_ != Bar::Full;
  if (gliding_ || journey_) stop();
  finger_ = touch.finger;
  if (!catches) return;
  dragging_ = true;  // a touch that stops it presses nothing
  stage().takeOver(touch.finger, *this);
  keepMoving();
}

void Scroller::drag(const Touch& touch) {
  if (!dragging_ && !startsToScroll(touch)) return;
  if (!dragging_) {
    dragging_ = true;
    stage().takeOver(touch.finger, *this);
    keepMoving();
  }
  // The earlier place minus the present one: a finger going up from 120 to 100 scrolls 20 further
  // down.
  Point by = fromStage(touch.before) - touch.in(*this), end = reach();
  if (end.x > 0) x_.pull(by.x, end.x);
  if (end.y > 0) y_.pull(by.y, end.y);
  layOutLater();
}

// It leaves ways that it cannot go to whatever lies around it.
bool Scroller::startsToScroll(const Touch& touch) {
  if (barKind_ == Bar::Full) return false;
  Point way = touch.in(*this) - fromStage(touch.began), end = reach();
  Point own{end.x > 0 ? way.x : 0, end.y > 0 ? way.y : 0};
  // Where it only goes down, a way of (6, 10) scrolls, since 10 is more than SLIP and than 6, but
  // (12, 10) does not.
  return own.length() > SLIP && own.length() >= (way - own).length();
}

void Scroller::letGo(const Touch& touch) {
  bool tap = touch.phase == Phase::Ended && !dragging_;
  finger_.reset();
  // A drag turns into a glide. With steps only the aim of that glide is used, for scrollTo() stops
  // it and sets out on a journey instead.
  gliding_ = std::exchange(dragging_, false);
  if (gliding_ && !(steps_ == Size{})) restOnStep({x_.aim(), y_.aim()});
  if (tap) tapped(touch);
}

void Scroller::roll(Touch& touch) {
  Point end = reach();
  if (end == Point{}) return;
  touch.stop();
  if (!(steps_ == Size{})) {
    // One event goes one step, however far it rolled: with steps of 100, both 1 and 3 lead from
    // 100 to 200.
    const float way = touch.rolled > 0 ? 1 : -1;
    return restOnStep({x_.at() + way * steps_.width, y_.at() + way * steps_.height});
  }
  (end.y > 0 ? y_ : x_).push(touch.rolled * NOTCH);
  gliding_ = true;
  keepMoving();
}

// ---- Layout

void Scroller::thinBar(bool stays) {
  setBar(stays ? Bar::Thin : Bar::Floating,
         std::make_unique<ScrollBar>(ScrollBarParts{.thumb = theme().thinThumb()}));
  bar_->touchable(false);
  bar_->alpha(stays ? 1 : AT_REST);
}

void Scroller::fullBar() { fullBar(theme().fullBar()); }

void Scroller::fullBar(ScrollBarParts parts) {
  setBar(Bar::Full, std::make_unique<ScrollBar>(std::move(parts)));
  bar_->onMove([this](float to) { scrollTo(upright_ ? Point{0, to} : Point{to, 0}); });
}

void Scroller::noBar() { setBar(Bar::None, nullptr); }

void Scroller::setBar(Bar kind, std::unique_ptr<ScrollBar> bar) {
  if (bar_) bar_->remove();
  barKind_ = kind;
  bar_ = bar ? &adopt(std::move(bar)) : nullptr;
  layOutLater();
}

// A floating bar lies over the content and takes no room. Nor does a thin one that lies flat, for
// layOutBar() hides it.
Size Scroller::roomForBar() const {
  if (barKind_ == Bar::Full) return upright_ ? Size{bar_->breadth(), 0} : Size{0, bar_->breadth()};
  if (barKind_ == Bar::Thin && upright_) return {bar_->breadth() + THIN_MARGIN, 0};
  return {};
}

Size Scroller::measure(Size) {
  auto covered = content_.extent();
  return covered ? Size{covered->right(), covered->bottom()} : Size{};
}

void Scroller::layOut() {
  if (bar_) bar_->vertical(upright_);
  Size bar = roomForBar();
  // A width or height that was not given stays 0 here, where taking off the bar would make it
  // negative.
  whole_ = measure({std::max(0.f, given_.width - bar.width), std::max(0.f, given_.height - bar.height)});
  need({whole_.width + bar.width, whole_.height + bar.height});
  window_ = {size_.width - bar.width, size_.height - bar.height};
  // Comes after whole_ and window_ are set, since limit() is their difference. During a drag or a
  // glide the place is left to x_ and y_ themselves.
  if (!dragging_ && !gliding_) {
    x_.put(std::clamp(x_.at(), 0.f, limit().x));
    y_.put(std::clamp(y_.at(), 0.f, limit().y));
  }
  content_.position(-x_.at(), -y_.at());
  cutOff();
  layOutBar();
}

// Whatever is cut through fades there, and shows that it goes on.
void Scroller::cutOff() {
  const Rect part = seen();
  const Point before{part.x, part.y}, after = limit() - before;
  const auto fade = [](float& width, float begin, float end, float edge, float hidden) {
    // A thing from 90 to 130 across a lower edge at 100, with 50 still hidden, gives min(10, 30,
    // 50, 14) = 10. One that the edge does not cut gives 0 or less and changes nothing.
    width = std::max(width, std::min({edge - begin, end - edge, hidden, SOFT_EDGE}));
  };
  Padding soft;
  for (int i = 0; i < content_.children(); ++i) {
    const Node& thing = content_.child(i);
    const Rect place = thing.visible() ? thing.bounds() : Rect{};
    if (part.common(place).empty()) continue;
    fade(soft.left, place.x, place.right(), part.x, before.x);
    fade(soft.top, place.y, place.bottom(), part.y, before.y);
    fade(soft.right, place.x, place.right(), part.right(), after.x);
    fade(soft.bottom, place.y, place.bottom(), part.bottom(), after.y);
  }
  pane_.clip(Rect{0, 0, window_.width, window_.height}, soft);
}

void Scroller::layOutBar() {
  if (!bar_) return;
  bool full = barKind_ == Bar::Full;
  float margin = full ? 0 : THIN_MARGIN, breadth = bar_->breadth();
  bar_->visible(full || upright_);  // a thin one only helps where it goes down
  if (upright_) {
    bar_->position(size_.width - breadth - margin, margin);
    bar_->size(breadth, size_.height - 2 * margin);
    bar_->show(y_.at(), window_.height, whole_.height);
  } else {
    bar_->position(margin, size_.height - breadth - margin);
    bar_->size(size_.width - 2 * margin, breadth);
    bar_->show(x_.at(), window_.width, whole_.width);
  }
}

void Scroller::draw(Painter&, const Look&) {
  if (!(measure({}) == whole_)) layOutLater();  // the content has changed without telling
}
