/*
 * Clips a box to a fixed window and slides it in from below; its panels share that box, and show()
 * leaves one of them visible.
 */
#include "game/formation/Drawer.h"

#include "engine/scene/Tween.h"
#include "game/ui/Parts.h"

Drawer::Drawer() : box_(add()) {
  clip(Rect{0, 0, WINDOW.width, WINDOW.height});
  box_.adopt(makePicture("img_hei", "UIResFormation")).size(WINDOW.width, WINDOW.height);
  box_.y(WINDOW.height);
}

void Drawer::show(const Node& chosen) {
  for (Node* panel : panels_) panel->visible(panel == &chosen);
}

void Drawer::open(bool opens, std::function<void()> done) {
  // Set before the slide ends, so isOpen() tells where the drawer is heading.
  isOpen_ = opens;
  tween(box_, SLIDE, Ease::Out).y(opens ? 0 : WINDOW.height).then(std::move(done));
}

void Drawer::mask(bool masked) {
  for (Node* panel : panels_) panel->touchable(!masked);  // its ground still keeps touches from the field
  box_.light(masked ? -0.5f : 0);
}
