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
    if (!before_) before_ = panelsNow();
    if (!view_ && wait >= PATIENCE) {
      view_ = showPanel(std::make_unique<MiniLoadView>(), {.modal = false});
      view_->index(0);
      liftAbove(*view_, *before_);
    }
    if (view_) liftAbove(*view_, openPanels());  // they fill the screen
  }

  void rest() {
    if (view_) view_->remove();
    before_.reset();
  }

  // What the player is asked while he waits lies above.
  static std::vector<Ref<Node>> panelsNow() {
    Node& layer = mainView().popLayer;
    std::vector<Ref<Node>> panels;
    for (int i = 0; i < layer.children(); ++i) panels.emplace_back(layer.child(i));
    return panels;
  }

  std::function<std::optional<double>()> longestWait_;
  std::optional<std::vector<Ref<Node>>> before_;  // the panels that were there when he began to wait
  Ref<Node> view_;
};

}  // namespace

void showWaiting(std::function<std::optional<double>()> longestWait) {
  mainView().add<Wait>(std::move(longestWait));
}
