/*
 * Takes announcements one by one from SystemNewsModel::waiting and lets each cross the strip from
 * right to left. tick() counts the quiet seconds and decides what comes next, scroll() runs the
 * crossing and the fade, and the frame handler breaks off when the screen gets busy. While
 * scrolls_ is set tick() does nothing, so the end of the fade or comeLater() has to clear it.
 */
#include "game/main/SystemNewsView.h"

#include <algorithm>

#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuidRemindView.h"
#include "game/main/NewFunctions.h"
#include "game/ui/Anchors.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "game/ui/Parts.h"

namespace {

constexpr float WIDTH = 629;

// Only the city and the maps have nothing to read where the strip would cross it.
bool isBusy() {
  const Node* scene = mainView().sceneView();
  const bool isLand = isOpen(HOME) || isOpen(STORYLINE) || isOpen(CHALLENGE);
  const bool isCovered = mainView().popLayer.children() > 0 || (scene && !scene->visible());
  return !isLand || isCovered || isOpen(STORY_DIALOGUE) || isGuidInSight() || isFunctionIntroduced() ||
         mainView().find(REMINDER);
}

// An expire of 0 means no end, so such news never count as over.
bool isOver(const SystemNewsVo& news) { return news.expire && serverTime() >= news.expire; }

Ref<Node> newsStrip;

}  // namespace

// The strip is created once, by showAlways(); before that nothing is in sight.
bool isNewsInSight() { return newsStrip && newsStrip->shown(); }

void SystemNewsView::showAlways() {
  if (!newsStrip) newsStrip = mainView().topLayer.add<SystemNewsView>();
}

SystemNewsView::SystemNewsView()
    : words_(add().add<Label>("", TextStyle{.size = 18, .color = 0xFFE27A, .outline = 1})) {
  constexpr float HEIGHT = 28,
                  END = 14;  // the words come from behind its pointed end, and go behind the other
  adopt(makePicture("img_newsStrip", "UIResCommon"), 0);
  words_.parent()->clip(Rect{END, 0, WIDTH - 2 * END, HEIGHT});
  words_.y(3);
  position(124, 140);
  anchor(*this, Anchor::Top);
  touchable(false);
  onFrame([this] {
    // Only a crossing is put off. Once the words are through and the strip fades, they count as
    // read.
    if (crossing_ && isBusy()) comeLater();
    visible(scrolls_ && !isBusy());
  });
  on<SystemNewsCom>([this](auto&) { forgetCurrent(); });
  on<TimeUpdate>([this](auto&) { tick(); });
}

void SystemNewsView::forgetCurrent() {
  current_.reset();
  seconds_ = 0;
}

// Then he reads it from its beginning.
void SystemNewsView::comeLater() {
  crossing_->stop();
  scrolls_ = false;
  std::vector<SystemNewsVo>& waiting = model<SystemNewsModel>().waiting;
  // A new list from the server empties current_ while the old words still cross; then there is
  // nothing to put back.
  if (current_) waiting.insert(waiting.begin(), *current_);
  forgetCurrent();
}

// Between two announcements the strip rests for some seconds.
int SystemNewsView::due() const {
  constexpr int LONGER_REST = 5;
  // With an interval of 60 the same news return after 65 seconds; without current news the next
  // ones start after 3.
  return current_ ? current_->interval + LONGER_REST : REST;
}

void SystemNewsView::tick() {
  std::vector<SystemNewsVo>& waiting = model<SystemNewsModel>().waiting;
  if (scrolls_) return;
  if (isBusy()) {
    // Keeps at least REST seconds to go once the screen is free: with an interval of 60, at most
    // 62 of the 65 are counted.
    seconds_ = std::min(seconds_, due() - REST);  // and what follows them is to be seen as well
    return;
  }
  // News without both an interval and an end are dropped after one showing, and the rest before
  // the next ones starts at 0.
  if (current_ && (!repeats() || isOver(*current_))) return forgetCurrent();
  std::erase_if(waiting, isOver);
  if (!current_ && waiting.empty()) return;
  // tick() adds one at a time and forgetCurrent() starts again at 0, so the count can't jump past
  // due().
  if (seconds_ == due()) {
    if (!current_) {
      current_ = waiting.front();
      waiting.erase(waiting.begin());
    }
    scroll();
  }
  ++seconds_;
}

void SystemNewsView::scroll() {
  constexpr float SPEED = 120;
  words_.markup(current_->content);
  words_.x(WIDTH);
  alpha(1);
  scrolls_ = true;
  const float width = words_.width();
  // The way is the strip's width and that of the words, so all news move equally fast: words 331
  // wide take 960 / 120 = 8 seconds.
  crossing_ = tween(words_, (WIDTH + width) / SPEED * 1s).x(-width).then([this] {
    tween(*this, 2500ms).alpha(0).then([this] {
      scrolls_ = false;
      seconds_ = 0;
    });
  });
}
