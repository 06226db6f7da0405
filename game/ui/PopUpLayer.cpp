#include "game/ui/PopUpLayer.h"

#include "engine/scene/Image.h"
#include "game/ui/MainView.h"

Node& showPanel(std::unique_ptr<Node> panel, const PanelOptions& options) {
  Node& layer = mainView().popLayer;
  Fill* veil = nullptr;
  if (options.modal) {
    veil = &layer.add<Fill>(stage().width(), stage().height());
    veil->alpha(options.veil);
    stage().onResize(*veil, [veil] { veil->size(stage().width(), stage().height()); });
  }
  Node& shown = layer.adopt(std::move(panel));
  // One frame later, so that one panel can follow another without a flash.
  if (veil) shown.onLeft(*veil, [veil] { veil->nextFrame([veil] { veil->remove(); }); });
  if (options.centred) centerPopUp(shown);
  return shown;
}

void centerPopUp(Node& panel) {
  bool upright = stage().height() > stage().width();
  Size area = upright ? Size{Stage::BASE_WIDTH, Stage::BASE_HEIGHT} : Size{stage().width(), stage().height()};
  Point middle{std::trunc(panel.width() / 2), std::trunc(panel.height() / 2)};
  panel.pivot(middle.x, middle.y);
  // Its corner lies on whole units: a panel as large as the stage leaves no gap at an edge.
  panel.position(middle.x + std::round((area.width - panel.width()) / 2),
                 middle.y + std::round((area.height - panel.height()) / 2));
}

void closeWith(Node& panel, const Owner& opener) {
  panel.onFrame([&panel, life = opener.life()] {
    if (life.expired()) panel.remove();
  });
}
