#include "game/ui/MainView.h"

#include <stdexcept>

#include "engine/scene/Image.h"
#include "engine/scene/Tween.h"
#include "game/ui/PopUpLayer.h"

namespace {

MainView* current = nullptr;

}  // namespace

MainView& mainView() {
  if (!current) throw std::logic_error("the main view is not there yet");
  return *current;
}

MainView::MainView() : sceneLayer(add()), popLayer(add()), topLayer(add()) { current = this; }

MainView::~MainView() {
  if (current == this) current = nullptr;  // or the next one is there already
}

// What leaves and what enters may open the next scene already: the latest one counts, and ends this one.
Node& MainView::changeSceneView(std::unique_ptr<Node> view, bool fade) {
  Node& shown = *view;
  if (shown.ended()) return sceneLayer.adopt(std::move(view));
  if (Ref<Node> before = std::exchange(scene_, shown)) before->remove();
  showScene();
  sceneLayer.adopt(std::move(view));
  if (fade) {
    sceneLayer.alpha(0);
    tween(sceneLayer, 2s, Ease::Out).alpha(1);
  }
  return shown;
}

Node& MainView::coverScene(std::unique_ptr<Node> view) {
  Node& cover = *view;
  if (!cover.ended()) {
    ++covers_;
    cover.onLeft(*this, [this] {
      --covers_;
      showScene();
    });
    showScene();
  }
  return sceneLayer.adopt(std::move(view));
}

void MainView::showScene() {
  if (scene_) scene_->visible(covers_ == 0);
}

Node& lockStage(Node& owner) {
  Node& lock = stage().add<Fill>(stage().width(), stage().height());
  lock.alpha(0);
  stage().onResize(lock, [&lock] { lock.size(stage().size()); });
  owner.onLeft(lock, [&lock] { lock.remove(); });
  closeWith(lock, owner);  // which may never get on the stage
  return lock;
}
