/*
 * Lays a picture at the back of a screen and fits it to the stage when it arrives and at each
 * resize.
 */
#include "game/ui/Backdrop.h"

#include <algorithm>

#include "engine/scene/Image.h"
#include "engine/scene/Stage.h"
#include "game/core/Resources.h"
#include "game/ui/Placing.h"

Node& addBackdrop(Node& screen, const std::string& file, float leastScale) {
  Image& backdrop = screen.adopt(std::make_unique<Image>(), 0);
  auto fit = [&backdrop, leastScale] {
    if (!backdrop.picture()) return;
    Size size = backdrop.picture().size;
    // The larger ratio leaves no edge bare: a 1000 × 450 picture on a 1200 × 450 stage gets 1.2,
    // not 1.
    backdrop.scale(std::max({stage().width() / size.width, stage().height() / size.height, leastScale}));
    centerAt(backdrop, {stage().width() / 2, stage().height() / 2});
  };
  borrowPicture(backdrop, img(file, "img/" + file), [&backdrop, fit](const Picture& picture) {
    backdrop.picture(picture);
    fit();
  });
  stage().onResize(backdrop, fit);
  return backdrop;
}
