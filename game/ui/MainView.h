#pragma once

#include <memory>

#include "engine/scene/Stage.h"

// The root of all screens: the scene, the panels above it, and the notices above those.
class MainView : public Node {
 public:
  MainView();
  ~MainView() override;

  Node &sceneLayer, &popLayer, &topLayer;

  // A view that has ended before it is shown changes nothing.

  // Ends the scene that is there and shows another one, fading in over two seconds.
  Node& changeSceneView(std::unique_ptr<Node> view, bool fade = true);
  Node* sceneView() const { return scene_.get(); }

  // A view that takes the scene's place while it lasts. The scene shows exactly while nothing lies over it.
  Node& coverScene(std::unique_ptr<Node> view);

 private:
  void showScene();

  Ref<Node> scene_;
  int covers_ = 0;
};

MainView& mainView();

// Nothing below can be touched until the lock that it returns is removed, or the owner leaves the stage.
Node& lockStage(Node& owner);
