#include "game/ui/PopUpLayer.h"

#include <algorithm>
#include <map>

#include "engine/scene/Image.h"
#include "game/ui/MainView.h"

namespace {

// Takes all touches beside its panel, and is as dark as that panel is visible.
class Veil : public Fill {
 public:
  Veil(Node& panel, float darkness) : Fill(stage().width(), stage().height()), panel_(panel) {
    alpha(darkness);
    stage().onResize(*this, [this] { size(stage().size()); });
    panel.onLeft(*this, [this] { goSoon(); });
  }

  bool isOf(const Node& panel) const { return panel_.get() == &panel; }

 protected:
  void draw(Painter& painter, const Look& look) override {
    Look seen = look;
    seen.alpha *= sight();
    Fill::draw(painter, seen);
  }
  Node* hit(Point own) override { return panel_ && !panel_->visible() ? nullptr : Fill::hit(own); }

 private:
  float sight() const {
    if (!panel_) return 1;
    return panel_->visible() ? panel_->alpha() : 0;
  }

  // One frame later, so that one panel can follow another without a flash.
  void goSoon() {
    alpha(alpha() * sight());
    panel_ = {};
    nextFrame([this] { remove(); });
  }

  Ref<Node> panel_;
};

void raise(Node& panel) {
  const Node* layer = panel.parent();
  if (!layer || &layer->child(layer->children() - 1) == &panel) return;
  for (int i = 0; i < layer->children(); ++i)
    if (auto* veil = dynamic_cast<Veil*>(&layer->child(i)); veil && veil->isOf(panel)) {
      veil->raise();
      break;
    }
  panel.raise();
}

std::multimap<OnTop, Ref<Node>> kept;

void raiseKept() {
  std::erase_if(kept, [](const auto& each) { return !each.second; });
  for (const auto& [why, panel] : kept) raise(*panel);
}

}  // namespace

Node& showPanel(std::unique_ptr<Node> panel, const PanelOptions& options) {
  Node &layer = mainView().popLayer, &shown = *panel;
  if (options.modal && !shown.ended()) layer.add<Veil>(shown, options.veil);
  layer.adopt(std::move(panel));
  raiseKept();
  if (options.centred) {
    centerPopUp(shown);
    stage().onResize(shown, [&shown] { centerPopUp(shown); });
  }
  return shown;
}

void centerPopUp(Node& panel) {
  bool upright = stage().height() > stage().width();
  Size area = stage().size();
  if (upright)  // one that covers the stage begins at its corner
    area = {std::max(Stage::BASE_WIDTH, panel.width()), std::max(Stage::BASE_HEIGHT, panel.height())};
  Point middle{std::trunc(panel.width() / 2), std::trunc(panel.height() / 2)};
  panel.pivot(middle.x, middle.y);
  // Its corner lies on whole units: a panel as large as the stage leaves no gap at an edge.
  panel.position(middle.x + std::round((area.width - panel.width()) / 2),
                 middle.y + std::round((area.height - panel.height()) / 2));
}

void bringToFront(Node& panel) {
  raise(panel);
  raiseKept();
}

void liftAbove(Node& panel, const std::vector<Ref<Node>>& others) {
  int highest = panel.index();
  for (const Ref<Node>& other : others)
    if (other) highest = std::max(highest, other->index());
  if (highest == panel.index()) return;
  panel.index(highest);
  raiseKept();
}

void keepOnTop(Node& panel, OnTop why) {
  kept.emplace(why, panel);
  raiseKept();
}

void closeWith(Node& panel, const Owner& opener) {
  panel.onFrame([&panel, life = opener.life()] {
    if (life.expired()) panel.remove();
  });
}
