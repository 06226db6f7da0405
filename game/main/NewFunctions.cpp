#include "game/main/NewFunctions.h"

#include <memory>
#include <numbers>

#include "engine/controls/Label.h"
#include "game/ui/Alert.h"
#include "game/ui/Closed.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/MainView.h"
#include "game/ui/Parts.h"
#include "game/ui/Placing.h"

namespace {

constexpr float ICON = 62;
constexpr auto BOX = "newFunction";

// Black towards the middle, clear at the ends.
void addBand(Node& to, float width) {
  constexpr float HEIGHT = 28;
  for (const bool isLeft : {true, false}) {
    Fill& half = to.add<Fill>(width / 2 + 20, HEIGHT);
    half.corners(isLeft ? std::array{0.f, 1.f, 0.f, 1.f} : std::array{1.f, 0.f, 1.f, 0.f});
    half.position(isLeft ? -half.width() : 0, -HEIGHT / 2);
  }
}

void write(Node& to, const std::string& text) {
  constexpr float BELOW = 48;
  Node& line = to.add();
  line.y(BELOW);
  auto words = std::make_unique<Label>(text, TextStyle{.size = 18, .color = 0xFFFF00, .outline = 1});
  centerAt(*words, {});
  addBand(line, words->width() + 10);
  line.adopt(std::move(words));
}

void shine(Node& to) {
  Clip& burst = to.adopt(makeClip("mov_hddhj", "UIResNewFunction"));
  centerAt(burst, {});
  burst.runOn(stage().clock());
}

// Wherever a finger is lifted. When both bars introduce one, a single touch sends off both.
Wait<> touched() {
  return Wait<>([](const Owner& wait, const std::function<void()>& go) {
    const auto counts = std::make_shared<bool>(!isPlayerAsked());  // a finger that lies there already
    stage().onTouch(wait, [go, counts](const Touch& touch) {
      if (touch.phase == Phase::Began)
        *counts = !isPlayerAsked();  // the box has gone when its button is lifted
      if (touch.phase == Phase::Ended && *counts) go();
    });
  });
}

}  // namespace

void NewFunctions::introduce(Flight flight) {
  waiting_.push_back(std::move(flight));
  if (!introducing_) introducing_ = play(*this, introduceAll());
}

bool isFunctionIntroduced() {
  for (int i = 0; i < stage().children(); ++i)
    if (stage().child(i).name() == BOX) return true;
  return false;
}

Sequence NewFunctions::introduceAll() {
  while (!waiting_.empty()) {
    co_await flyIn(waiting_.front());
    const Flight over = std::move(waiting_.front());
    waiting_.pop_front();
    over.arrived();
    emit(OpenFunctionIconOver{over.button.id});
  }
}

Sequence NewFunctions::flyIn(Flight flight) {
  co_await untilClosed(BATTLE);  // the next one, when the server was slow to tell of the win
  const Ref<Node> lock = lockStage(*this);
  lock->onFrame([&lock = *lock] { lock.visible(!isPlayerAsked()); });  // that can't wait
  co_await pause(1ms);  // the win that opens it may raise the player's level as well, right after
  co_await untilClosed(LEVEL_UP);
  const Point goal = flight.makeRoom();
  Node& box = stage().add();
  shown_ = box;
  box.name(BOX);
  box.position(std::round(stage().width() / 2), std::round(stage().height() / 2));
  box.touchable(false);
  box.onFrame([&box] { box.visible(!isPlayerAsked()); });
  Node& around = box.add();
  shine(around);
  if (!flight.button.openInfo.empty()) write(around, flight.button.openInfo);
  box.add<DisplayImageLoader>(flight.button.btn + ".png", Size{ICON, ICON}).position(-ICON / 2, -ICON / 2);

  box.alpha(0);
  co_await over(tween(box, 600ms, Ease::Out).alpha(1));
  co_await touched();
  around.remove();
  if (flight.shrinks) {
    co_await over(tween(box, 1s).x(goal.x).y(goal.y));
    co_await pause(200ms);
    co_await over(tween(box, 500ms, Ease::Out).rotation(2 * std::numbers::pi_v<float>).scale(0.1f));
  } else {
    co_await over(tween(box, 2s, Ease::OutBounce).x(goal.x).y(goal.y));
  }
  box.remove();
  lock->remove();
}

void NewFunctions::left() {
  if (shown_) shown_->remove();
  for (const Flight& flight : std::exchange(waiting_, {})) emit(OpenFunctionIconOver{flight.button.id});
}
