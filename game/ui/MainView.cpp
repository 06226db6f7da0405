#include "game/ui/MainView.h"

#include <stdexcept>

#include "engine/scene/Image.h"
#include "engine/scene/Tween.h"

namespace {

MainView* current = nullptr;

}  // namespace

MainView& mainView() {
  if (!current) throw std::logic_error("the main view is not there yet");
  return *current;
}

MainView::MainView() : sceneLayer(add()), popLayer(add()), topLayer(add()) { current = this; }

MainView::~MainView() { current = nullptr; }

Node& MainView::changeSceneView(std::unique_ptr<Node> view, bool fade) {
  if (Node* before = scene_.get()) before->remove();
  Node& shown = sceneLayer.adopt(std::move(view));
  scene_ = shown;
  shown.visible(covers_ == 0);
  if (fade) {
    sceneLayer.alpha(0);
    tween(sceneLayer, 2s, Ease::Out).alpha(1);
  }
  return shown;
}

Node& MainView::coverScene(std::unique_ptr<Node> view) {
  Node& cover = sceneLayer.adopt(std::move(view));
  ++covers_;
  if (scene_) scene_->visible(false);
  cover.onLeft(*this, [this] {
    --covers_;
    if (scene_) scene_->visible(covers_ == 0);
  });
  return cover;
}

Node& lockStage(Node& owner) {
  Node& lock = stage().add<Fill>(stage().width(), stage().height());
  lock.alpha(0);
  stage().onResize(lock, [&lock] { lock.size(stage().width(), stage().height()); });
  owner.onLeft(lock, [&lock] { lock.remove(); });
  return lock;
}
