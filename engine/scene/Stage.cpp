/*
 * Drives the tree from its root: time, layout, painting, touches and keys all start here. step()
 * handles resting fingers, network and clocks, then settles layouts, and frees last what was
 * removed, so removed nodes outlive the calls that removed them. A touch looks up the path from
 * the innermost node to the stage when the finger comes down, and keeps to that path until the
 * finger is lifted or one node takes it over. A second layer, system_, lies above the stage's own
 * children in painting and in hits.
 */
#include "engine/scene/Stage.h"

#include <stdexcept>

#include "engine/platform/Log.h"
#include "engine/platform/Network.h"
#include "engine/platform/StepTime.h"

namespace {

Stage* current = nullptr;

bool isIn(const std::vector<Ref<Node>>& path, const Node* node) {
  return std::any_of(path.begin(), path.end(), [&](const Ref<Node>& each) { return each.get() == node; });
}

}  // namespace

Stage& stage() {
  if (!current) throw std::logic_error("there is no stage");
  return *current;
}

Stage::Stage() : system_(std::make_unique<Node>()) {
  if (current) throw std::logic_error("there is a stage already");
  current = this;
  // Nobody inserts the stage or the system layer, so both enter by hand, before the root is added.
  enter();
  system_->enter();
  root_ = &add();
}

// All have ended before the first is freed: what a node holds may want to remove others.
Stage::~Stage() {
  for (Node* above : std::initializer_list<Node*>{this, system_.get()}) above->endAll();
  system_.reset();
  children_.clear();
  current = nullptr;
}

void Stage::screen(int pixelWidth, int pixelHeight) {
  // The smaller ratio wins, so the base size fits on both sides and the longer side gets more
  // units than its base.
  float scale =
      std::min(static_cast<float>(pixelWidth) / BASE_WIDTH, static_cast<float>(pixelHeight) / BASE_HEIGHT);
  Size now{std::round(static_cast<float>(pixelWidth) / scale),
           std::round(static_cast<float>(pixelHeight) / scale)};
  if (now == size_) return;
  size_ = now;
  redraw();
  announceSize();
}

// ---- The step

void Stage::step() {
  const StepTimer timer;
  rest();
  deliverNetwork();
  steadyClock_.step();
  // The steady clock goes on while the display clock is stopped in the background.
  if (clock_.running()) clock_.step();
  layOutAll();
  freeTextures(std::chrono::steady_clock::now() + 2ms);
  // Moved out first: what is buried while these are being freed goes into the emptied list and
  // waits for the next step.
  auto freed = std::move(buried_);
}

void Stage::steps(int count) {
  while (count-- > 0) step();
}

void Stage::pass(milliseconds time) {
  steps(static_cast<int>(static_cast<double>(time.count()) / STEP_MS + 0.5));
}

void Stage::background(bool away) {
  if (away == inBackground()) return;
  if (away) {
    clock_.stop();
  } else {
    clock_.start();
  }
}

void Stage::layOutAll() {
  constexpr int ENOUGH = 100;  // layouts that ask for each other for ever
  for (int round = 0; !unlaid_.empty(); ++round) {
    if (round == ENOUGH) return trace("the layout of a control never comes to rest");
    // The list is swapped out, since a layout may queue others; those come in the next round.
    for (const Ref<Node>& node : std::exchange(unlaid_, {}))
      if (node) guarded("layout", [&] { node->settle(); });
  }
}

void Stage::bury(std::unique_ptr<Node> node) { buried_.push_back(std::move(node)); }

void Stage::paint(Painter& painter, int pixelWidth, int pixelHeight) {
  layOutAll();
  // Covers depend on where things lie, so they are looked for after the layout.
  lookForCover(false);
  painter.begin(pixelWidth, pixelHeight, size_);
  render(painter, {});
  system_->render(painter, {});
  painter.end();
}

// ---- Touches

Point Touch::in(const Node& space) const { return space.fromStage(at); }

Node* Stage::hit(Point at) {
  Node* above = system_->hit(at);
  return above ? above : Node::hit(at);
}

std::vector<Ref<Node>> Stage::pathTo(Point at) {
  Node* innermost = hit(at);
  if (!innermost) innermost = this;  // on the very edge of the screen
  std::vector<Ref<Node>> path;
  for (Node* node = innermost; node; node = node->parent()) path.emplace_back(*node);
  return path;
}

void Stage::touch(int finger, Phase phase, Point at) {
  Touch now{.finger = finger,
            .phase = phase,
            .at = at,
            .before = at,
            .began = at,
            .time = clock_.now(),
            .beganTime = clock_.now()};
  auto known = fingers_.find(finger);
  if (phase == Phase::Hover && known == fingers_.end()) return hover(now);

  if (phase == Phase::Began) {
    // Whoever followed the lost touch hears of its end before the new one begins.
    if (known != fingers_.end()) touch(finger, Phase::Cancelled, known->second.touch.at);  // its end was lost
    // Counts as moved, so the next step does not report it as resting at once.
    Finger& began = fingers_[finger] = {.path = pathTo(at), .touch = now, .moved = true};
    now.target = began.touch.target = began.path.front().get();
    if (typing_ && !typing_->holds(*now.target)) dropFocus();
    return deliver(now, began.path);
  }
  if (known == fingers_.end()) return;
  // A copy, because the entry is erased before delivery and listeners may change the fingers too.
  Finger held = known->second;
  now.before = held.touch.at;
  now.began = held.touch.began;
  now.beganTime = held.touch.beganTime;
  now.target = held.path.front().get();
  known->second.touch.at = at;
  known->second.moved = true;
  if (phase == Phase::Ended || phase == Phase::Cancelled) fingers_.erase(known);
  // A finger once taken stays taken: if its taker is gone, nobody hears the rest.
  deliver(now, held.taken ? std::vector{held.taker} : held.path);
}

void Stage::takeOver(int finger, Node& by) {
  auto known = fingers_.find(finger);
  if (known == fingers_.end()) return;
  Finger& held = known->second;
  // Those who heard the finger until now get a Cancelled, except the new taker. The taker is
  // stored before that, so a touch() from a listener already goes to it.
  std::vector<Ref<Node>> others = held.taken ? std::vector{held.taker} : held.path;
  std::erase_if(others, [&](const Ref<Node>& node) { return node.get() == &by; });
  held.taker = by;
  held.taken = true;
  Touch lost = held.touch;
  lost.phase = Phase::Cancelled;
  lost.before = lost.at;
  deliver(lost, others);
}

// Who joins while a touch is delivered does not hear of this phase, so the listeners are gathered first.
void Stage::deliver(Touch& touch, const std::vector<Ref<Node>>& path) {
  std::vector<std::pair<Node*, std::vector<Callback<Touch&>>>> listeners;
  for (const Ref<Node>& node : path)
    if (node) listeners.emplace_back(node.get(), node->touchListeners());

  auto takerOf = [&] {
    auto known = fingers_.find(touch.finger);
    return known == fingers_.end() ? nullptr : known->second.taker.get();
  };
  Node* takerBefore = takerOf();
  touch.stopped = false;
  for (auto& [node, callbacks] : listeners) {
    touch.current = node;
    for (auto& callback : callbacks) {
      callback(touch);
      // A listener has taken the finger over, and takeOver() has sent the others their Cancelled
      // already.
      if (touch.phase != Phase::Cancelled && takerOf() != takerBefore) return;
    }
    // A stopped Began or Moved goes no further up. A stopped Ended goes on as Cancelled, and a
    // Cancelled cannot be stopped.
    if (!touch.stopped || touch.phase == Phase::Cancelled) continue;
    if (touch.phase != Phase::Ended) return;
    touch.phase = Phase::Cancelled;  // whoever follows the finger has to let go of it
  }
}

void Stage::hover(Touch touch) {
  std::vector<Ref<Node>> path = pathTo(touch.at);
  touch.target = path.front().get();
  // The new path is stored first. From path A, B, C to D, B, C only A hears Left, while B and C
  // just get another Hover.
  for (const Ref<Node>& before : std::exchange(hovered_, path))
    if (before && !isIn(path, before.get())) {
      touch.phase = Phase::Left;
      deliver(touch, {before});
    }
  touch.phase = Phase::Hover;
  deliver(touch, path);
}

void Stage::roll(float notches, Point at) {
  std::vector<Ref<Node>> path = pathTo(at);
  Touch touch{.phase = Phase::Rolled, .at = at, .before = at, .began = at, .rolled = notches};
  touch.time = touch.beganTime = clock_.now();
  touch.target = path.front().get();
  deliver(touch, path);
}

std::string Stage::cursorNow() const {
  // Innermost first, so the nearest node that names a cursor decides.
  for (const Ref<Node>& node : hovered_)
    if (node && !node->cursor().empty()) return node->cursor();
  return {};
}

// A finger that did not move since the last step rests.
void Stage::rest() {
  // Gathered before any is told, since a listener may add or drop fingers.
  std::vector<std::pair<int, Point>> resting;
  for (auto& [id, finger] : fingers_)
    if (!std::exchange(finger.moved, false)) resting.emplace_back(id, finger.touch.at);
  for (auto& [id, at] : resting) {
    touch(id, Phase::Stationary, at);
    // touch() has marked the finger as moved; without this it would rest in every other step only.
    if (auto known = fingers_.find(id); known != fingers_.end()) known->second.moved = false;
  }
}

// ---- Keys and typing

void Stage::key(const KeyPress& key) {
  if (Typist* typist = this->typist()) guarded("key", [&] { typist->pressed(key); });
  keys_.call(key);
}

void Stage::focus(Node& node, Typist& typist) {
  if (typing_.get() == &node) return;
  // The old typist hears of its loss before the new one hears of its gain.
  dropFocus();
  typing_ = node;
  typist_ = &typist;
  typist.focused(true);
}

void Stage::dropFocus() {
  Typist* before = typist();
  // Cleared before the call, so the old typist finds no focus set when it hears of it.
  typing_ = {};
  if (before) before->focused(false);
}
