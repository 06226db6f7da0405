#include "game/ui/Wait.h"

#include "game/ui/MainView.h"
#include "game/ui/MiniLoadView.h"
#include "game/ui/PopUpLayer.h"

namespace {

constexpr double PATIENCE = 1000;

class Wait : public Node {
 public:
  explicit Wait(std::function<std::optional<double>()> longestWait) : longestWait_(std::move(longestWait)) {
    every(100ms, [this] { look(); });
  }

 private:
  void look() {
    std::optional<double> wait = longestWait_();
    if (view_ && !wait) view_->remove();
    if (!view_ && wait >= PATIENCE) view_ = showPanel(std::make_unique<MiniLoadView>(), {.modal = false});
  }

  std::function<std::optional<double>()> longestWait_;
  Ref<Node> view_;
};

}  // namespace

void showWaiting(std::function<std::optional<double>()> longestWait) {
  mainView().add<Wait>(std::move(longestWait));
}
