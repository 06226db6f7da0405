/*
 * Stretches one picture that takes no touches over the stage, again whenever the stage is resized.
 */
#include "game/ui/ScreenBorder.h"

#include "engine/scene/Stage.h"
#include "game/ui/Parts.h"

void buildScreenBorder(Node& scene) {
  Node& border = scene.adopt(makePicture("img_heibeijingBg", "UIResCommon"));
  border.touchable(false);
  auto fit = [&border] { border.size(stage().size()); };
  fit();
  stage().onResize(border, fit);
}
