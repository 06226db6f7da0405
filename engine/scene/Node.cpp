/*
 * Keeps the tree of nodes: who owns whom, where each lies, and what is drawn or touched. Setters
 * go through changes(), which asks for a new picture, and mark the matrix as old where the place
 * is concerned; matrix(), extent() and settle() do the work when somebody asks. insert() and
 * leave() carry a whole subtree onto the stage and off it, calling hooks that may change the tree
 * under way. Nodes removed while they have a parent are handed to the stage, which frees them
 * later.
 */
#include "engine/scene/Node.h"

#include <stdexcept>

#include "engine/scene/Sequence.h"
#include "engine/scene/Stage.h"

namespace {

// Shared by all nodes. It starts as true, so the first picture is due without any change.
bool pictureIsOld = true;
const std::string NOTHING;

// Reaches the scripts at any depth, and runs before any hook hears of the leaving.
void endSequences(Node& within) {
  if (auto* script = dynamic_cast<Script*>(&within)) script->end();
  for (int i = 0; i < within.children(); ++i) endSequences(within.child(i));
}

}  // namespace

struct Node::Extras {
  std::string name;
  std::optional<Rect> clip;
  Padding fading;  // of the clip's edges
  float light = 0;
  std::string cursor;
  std::vector<Callback<Touch&>> touched;
  Listeners<> entered, left;
};

void redraw() { pictureIsOld = true; }

// Tells of a change once and clears it. The covers are worked out anew, because redraw() ignores
// nodes that count as covered and would otherwise judge by an old state.
bool takeRedraw() {
  if (!std::exchange(pictureIsOld, false)) return false;
  stage().lookForCover(false);
  return true;
}

void Node::redraw() const {
  // A picture that is due already spares the walk up through the parents.
  if (!pictureIsOld) pictureIsOld = onStage_ && !isHidden();
}

bool Node::isHidden() const {
  for (const Node* node = this; node; node = node->parent_)
    if (!node->visible_ || node->covered_ || node->alpha_ <= 0) return true;
  return false;
}

Node::Node() = default;
Node::~Node() = default;

Node::Extras& Node::extras() {
  if (!extras_) extras_ = std::make_unique<Extras>();
  return *extras_;
}

// ---- The family

void Node::insert(std::unique_ptr<Node> child, int index) {
  Node& added = *child;
  // It may have ended before it was added, and its caller may still hold a reference to it, so it
  // is buried and not freed here.
  if (added.ended()) return stage().bury(std::move(child));
  if (added.holds(*this)) throw std::logic_error("a node cannot lie in itself");
  auto at = index == TOP || index > children() ? children_.end() : children_.begin() + index;
  // The parent is set before enter(), so hooks find the node in its place. redraw() comes last,
  // when the tree is complete.
  added.parent_ = this;
  children_.insert(at, std::move(child));
  if (onStage_) added.enter();
  redraw();
}

// Needs a parent. It calls no hooks and leaves onStage_ as it is; that is up to the caller.
std::unique_ptr<Node> Node::detach() {
  auto& siblings = parent_->children_;
  auto at = std::find_if(siblings.begin(), siblings.end(),
                         [this](const auto& child) { return child.get() == this; });
  std::unique_ptr<Node> self = std::move(*at);
  siblings.erase(at);
  parent_->redraw();
  parent_ = nullptr;
  return self;
}

// What others tell because of its leaving no longer wakes a sequence that goes with it.
void Node::remove() {
  endSequences(*this);
  // Hooks hear of the leaving before the subtree ends, and while it still hangs on its parent.
  leave();
  endAll();
  if (parent_) stage().bury(detach());  // unless what heard of its leaving has removed it already
}

std::unique_ptr<Node> Node::takeOff() {
  leave();
  // A hook may have detached it already; then there is nothing left to hand over.
  return parent_ ? detach() : nullptr;
}

void Node::moveTo(Node& parent, int index) {
  if (holds(parent)) throw std::logic_error("a node cannot lie in itself");
  // Between two parents on the stage no hook is called: onStage_ stays true, and enter() returns
  // at once.
  if (onStage_ && !parent.onStage_) leave();
  parent.insert(detach(), index);
}

void Node::removeChildren() {
  while (!children_.empty()) children_.back()->remove();
}

void Node::endAll() {
  end();
  for (auto& child : children_) child->endAll();
}

Node* Node::find(std::string_view name) const {
  for (auto& child : children_) {
    // A child's whole subtree is searched before its next sibling is looked at.
    if (child->name() == name) return child.get();
    if (Node* found = child->find(name)) return found;
  }
  return nullptr;
}

int Node::index() const {
  for (int i = 0; parent_ && i < parent_->children(); ++i)
    if (&parent_->child(i) == this) return i;
  return -1;
}

void Node::index(int index) {
  if (!parent_) return;
  Node& parent = *parent_;
  // The index counts without the node itself: in A, B, C, moving A to 1 gives B, A, C. No hooks
  // are called, but detach() has cleared the parent, which must be set again.
  std::unique_ptr<Node> self = detach();
  self->parent_ = &parent;
  auto& siblings = parent.children_;
  auto at = index == TOP || index > parent.children() ? siblings.end() : siblings.begin() + index;
  siblings.insert(at, std::move(self));
}

bool Node::holds(const Node& other) const {
  for (const Node* node = &other; node; node = node->parent_)
    if (node == this) return true;
  return false;
}

const std::string& Node::name() const { return extras_ ? extras_->name : NOTHING; }

void Node::name(std::string name) { extras().name = std::move(name); }

// ---- Place and looks

template <class T>
bool Node::changes(T& member, const T& value) {
  if (member == value) return false;
  redraw();  // it may be hidden from now on, or until now
  member = value;
  redraw();
  return true;
}

// A single | and not ||, so that y is also stored when x has changed.
void Node::position(float x, float y) { matrixIsOld_ |= changes(x_, x) | changes(y_, y); }
void Node::pivot(float x, float y) { matrixIsOld_ |= changes(pivotX_, x) | changes(pivotY_, y); }
void Node::scale(float x, float y) { matrixIsOld_ |= changes(scaleX_, x) | changes(scaleY_, y); }
void Node::rotation(float radians) { matrixIsOld_ |= changes(rotation_, radians); }
void Node::alpha(float alpha) { changes(alpha_, std::clamp(alpha, 0.f, 1.f)); }
void Node::tint(Color tint) { changes(tint_, tint); }
void Node::visible(bool visible) { changes(visible_, visible); }
void Node::clip(std::optional<Rect> area, const Padding& fading) {
  changes(extras().clip, area);
  changes(extras().fading, fading);
}
float Node::light() const { return extras_ ? extras_->light : 0; }
void Node::light(float light) { changes(extras().light, std::clamp(light, -1.f, 1.f)); }

// Measures at a scale of 1 and then scales to fit: a natural width of 50 set to 100 gives 2, or −2
// if mirrored. With a natural width of 0 the scale stays at 1 or −1.
void Node::fitWidth(float width) {
  float sign = scaleX_ < 0 ? -1.f : 1.f;
  scale(sign, scaleY_);
  if (float natural = bounds().width; natural > 0) scale(sign * width / natural, scaleY_);
}

void Node::fitHeight(float height) {
  float sign = scaleY_ < 0 ? -1.f : 1.f;
  scale(scaleX_, sign);
  if (float natural = bounds().height; natural > 0) scale(scaleX_, sign * height / natural);
}

std::optional<Rect> Node::extent() const {
  // A pending layout may move or add children, so it is done before they are measured.
  settle();
  std::optional<Rect> all = area();
  for (auto& child : children_)
    if (auto inner = child->extent()) {
      Rect seen = child->matrix().around(*inner);
      all = all ? all->united(seen) : seen;
    }
  return all;
}

// An empty node still has a place: a rectangle without size at its position.
Rect Node::bounds() const {
  auto own = extent();
  return own ? matrix().around(*own) : Rect{x_, y_, 0, 0};
}

Rect Node::bounds(const Node& space) const {
  // Goes up to the stage from here and down again into the other space, so the two need not be
  // related.
  Matrix there = space.toStage().inverse() * toStage();
  auto own = extent();
  return there.around(own.value_or(Rect{pivotX_, pivotY_, 0, 0}));
}

const Matrix& Node::matrix() const {
  if (matrixIsOld_) {
    matrixIsOld_ = false;
    float cosine = 1, sine = 0;
    if (rotation_ != 0) {
      cosine = std::cos(rotation_);
      sine = std::sin(rotation_);
    }
    // Built without a shift first, to see where the pivot lands. With pivot (10, 0), scale 2 and
    // position (100, 50) it lands on (20, 0), so the shift is (80, 50) and the pivot comes to lie
    // at the position.
    matrix_ = {cosine * scaleX_, sine * scaleX_, -sine * scaleY_, cosine * scaleY_, 0, 0};
    Point pivot = matrix_ * Point{pivotX_, pivotY_};
    matrix_.tx = x_ - pivot.x;
    matrix_.ty = y_ - pivot.y;
  }
  return matrix_;
}

Matrix Node::toStage() const {
  Matrix whole = matrix();
  for (const Node* node = parent_; node; node = node->parent_) whole = node->matrix() * whole;
  return whole;
}

// ---- Life on the stage

// Hooks may add and remove children, so the walk starts again where the family changed under it.
void Node::visitChildren(void (Node::*visit)(), bool onStage) {
  for (size_t i = 0; i < children_.size();) {
    Node* child = children_[i].get();
    if (child->onStage_ == onStage) {
      ++i;
      continue;
    }
    (child->*visit)();
    i = i < children_.size() && children_[i].get() == child ? i + 1 : 0;
  }
}

void Node::enter() {
  if (onStage_) return;
  // Set before the hook, so an enter() from within it returns at once.
  onStage_ = true;
  // A layout asked for while off the stage was noted in the node alone; now it joins the queue.
  if (unlaid_) stage().unlaid_.emplace_back(*this);
  guarded("hook", [&] { entered(); });
  // The hook may have taken the node off again; then neither listeners nor children hear of an
  // entering.
  if (onStage_ && extras_) extras_->entered.call();
  if (onStage_) visitChildren(&Node::enter, true);
}

void Node::leave() {
  if (!onStage_) return;
  onStage_ = false;
  guarded("hook", [&] { left(); });
  if (extras_) extras_->left.call();
  if (!onStage_) visitChildren(&Node::leave, false);
}

bool Node::shown() const {
  for (const Node* node = this; node; node = node->parent_)
    if (!node->visible_) return false;
  return onStage_;
}

void Node::onEntered(const Owner& owner, std::function<void()> entered) {
  extras().entered.add(owner, std::move(entered));
}

void Node::onLeft(const Owner& owner, std::function<void()> left) {
  extras().left.add(owner, std::move(left));
}

void Node::onTouch(const Owner& owner, std::function<void(Touch&)> touched) {
  auto& listeners = extras().touched;
  // Listeners whose owner has ended are cleared out here, when another joins.
  std::erase_if(listeners, [](const auto& listener) { return listener.ended(); });
  listeners.emplace_back(owner, std::move(touched));
}

// Hands out a copy, so listeners can join during a delivery without disturbing it.
std::vector<Callback<Touch&>> Node::touchListeners() const {
  return extras_ ? extras_->touched : std::vector<Callback<Touch&>>();
}

bool Node::hearsTouches() const {
  return extras_ && std::ranges::any_of(extras_->touched, [](const auto& each) { return !each.ended(); });
}

const std::string& Node::cursor() const { return extras_ ? extras_->cursor : NOTHING; }
void Node::cursor(std::string name) { extras().cursor = std::move(name); }

Node* Node::hit(Point own) {
  if (!visible_ || !touchable_) return nullptr;
  if (extras_ && extras_->clip && !extras_->clip->contains(own)) return nullptr;
  // Children drawn last lie on top and are asked first, each with the point in its own space. The
  // node itself comes after them, as it is drawn below.
  for (auto child = children_.rbegin(); child != children_.rend(); ++child)
    if (Node* found = (*child)->hit((*child)->matrix().inverse() * own)) return found;
  auto covered = area();
  return covered && covered->contains(own) ? this : nullptr;
}

void Node::after(milliseconds delay, std::function<void()> done) {
  stage().clock().after(*this, delay, std::move(done));
}

void Node::every(milliseconds interval, std::function<void()> tick) {
  stage().clock().every(*this, interval, std::move(tick));
}

void Node::onFrame(std::function<void()> frame) { stage().clock().onFrame(*this, std::move(frame)); }

// ---- Layout and drawing

void Node::layOutLater() {
  redraw();
  // The flag keeps a node from being queued twice, however many changes come before its layout.
  if (unlaid_) return;
  unlaid_ = true;
  if (onStage_) stage().unlaid_.emplace_back(*this);
}

void Node::settle() const {
  if (!unlaid_) return;
  // Cleared before layOut(), which may measure the node and so come back here, or ask for another
  // layout.
  unlaid_ = false;
  const_cast<Node*>(this)->layOut();  // what it looks like follows from its state; nobody can tell when
}

// From the front to the back: whatever comes after something that hides the whole stage is covered.
bool Node::lookForCover(bool isCovered) {
  covered_ = isCovered;
  // The walk stops here and leaves old flags further down. That does no harm, since render() stops
  // here too and isHidden() looks at the parents.
  if (isCovered || !visible_) return isCovered;
  for (auto child = children_.rbegin(); child != children_.rend(); ++child)
    isCovered = (*child)->lookForCover(isCovered);
  return isCovered || hidesStage();
}

bool Node::hidesStage() const {
  const auto hidden = opaque();
  if (!hidden) return false;
  // Anything see-through or clipped, in itself or a parent, may let something below show.
  for (const Node* node = this; node; node = node->parent_)
    if (node->alpha_ < 1 || (node->extras_ && node->extras_->clip)) return false;
  const Rect all = toStage().inverse().around({0, 0, stage().width(), stage().height()});
  return !all.empty() && hidden->common(all) == all;  // empty: it is squeezed to nothing
}

void Node::render(Painter& painter, const Look& inherited) {
  if (!visible_ || covered_ || alpha_ <= 0) return;
  // Place and alpha build up on the way down: an alpha of 0.5 within 0.5 draws at 0.25.
  Look look{inherited.place * matrix(), inherited.alpha * alpha_, mix(inherited.tint, tint_)};
  if (!extras_ || (!extras_->clip && extras_->light == 0)) return renderContent(painter, look);

  float lightAround = painter.light();
  if (extras_->clip) {
    painter.pushClip(look.place.around(*extras_->clip),
                     look.place.around(extras_->clip->within(extras_->fading)));
  }
  // Light adds up and is held within −1 and 1, so 0.8 around and 0.5 here give 1. The old value is
  // put back for the siblings that follow.
  if (extras_->light != 0) painter.light(std::clamp(lightAround + extras_->light, -1.f, 1.f));
  renderContent(painter, look);
  painter.light(lightAround);
  if (extras_->clip) painter.popClip();
}

void Node::renderContent(Painter& painter, const Look& look) {
  draw(painter, look);
  for (auto& child : children_) child->render(painter, look);
}
