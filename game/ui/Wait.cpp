/*
 * Asks ten times a second how long the longest wait has lasted, shows the loading view once that
 * reaches PATIENCE and removes it when there is no wait.
 */
#include "game/ui/Wait.h"

#include "game/ui/MainView.h"
#include "game/ui/MiniLoadView.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/UIPanelBase.h"

namespace {

constexpr double PATIENCE = 1000;

class Wait : public Node {
 public:
  explicit Wait(std::function<std::optional<double>()> longestWait) : longestWait_(std::move(longestWait)) {
    every(100ms, [this] { look(); });
  }

 private:
  void look() {
    const std::optional<double> wait = longestWait_();
    if (!wait) return rest();
    // Taken when the wait is first seen, not when the view appears a second later.
    if (!wish_) wish_ = newWish();
    if (!view_ && wait >= PATIENCE)
      view_ = showPanel(std::make_unique<MiniLoadView>(), {.modal = false, .wish = wish_});
    if (!view_) return;
    // A panel opened meanwhile raises the wish, and the view is moved only when its own differs.
    for (const Ref<Node>& panel : openPanels()) wish_ = std::max(wish_, wishOf(*panel));
    if (wishOf(*view_) != wish_) bringToFront(*view_, wish_);
  }

  void rest() {
    if (view_) view_->remove();
    // Zero makes the next wait take a new wish.
    wish_ = 0;
  }

  std::function<std::optional<double>()> longestWait_;
  // What he is asked while he waits lies above the view, but no panel does: they fill the screen.
  int wish_ = 0;
  Ref<Node> view_;
};

}  // namespace

void showWaiting(std::function<std::optional<double>()> longestWait) {
  mainView().add<Wait>(std::move(longestWait));
}
