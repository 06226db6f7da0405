/*
 * Keeps the list `lying` sorted by kind and then by wish, and makes the children of the pop-up
 * layer follow it. showPanel() adds the veil, the list entry and the panel, then raises all from
 * that panel upwards; bringToFront() does the same for a panel already listed, under another wish.
 * A panel that is gone leaves an empty reference, which the next layInOrder() sweeps out.
 */
#include "game/ui/PopUpLayer.h"

#include <algorithm>
#include <utility>
#include <vector>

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
  // A hidden panel lets touches through its veil. Once the panel has left, the veil still catches
  // them until it is removed itself.
  Node* hit(Point own) override { return panel_ && !panel_->visible() ? nullptr : Fill::hit(own); }

 private:
  float sight() const {
    if (!panel_) return 1;
    return panel_->visible() ? panel_->alpha() : 0;
  }

  // One frame later, so that one panel can follow another without a flash.
  void goSoon() {
    // Must come before the reference is dropped, as sight() gives 1 from then on: a veil of 0.3
    // around a panel at 0.5 stays at 0.15 instead of jumping back to 0.3.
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
      // The veil goes up before its panel, so that it ends up right below it.
      veil->raise();
      break;
    }
  panel.raise();
}

struct Lying {
  Ref<Node> panel;
  PanelKind kind;
  int wish;
};
std::vector<Lying> lying;  // from below

auto known(const Node& panel) {
  return std::ranges::find_if(lying, [&](const Lying& each) { return each.panel.get() == &panel; });
}

void layInOrder(Lying entry) {
  // The panel's own former entry goes too, so that it is listed once and can change its place.
  std::erase_if(lying,
                [&](const Lying& each) { return !each.panel || each.panel.get() == entry.panel.get(); });
  // The kind decides before the wish: a question with wish 3 lies above a panel with wish 9.
  const auto rank = [](const Lying& each) { return std::pair(each.kind, each.wish); };
  lying.insert(std::ranges::upper_bound(lying, rank(entry), {}, rank), std::move(entry));
}

// With all that lies above it.
void raiseFrom(const Node& panel) {
  // Raised one by one from below, they end in the order of the list. If X comes between A and B,
  // then X, B and C are raised in turn, and A stays where it is.
  for (auto each = known(panel); each != lying.end(); ++each)
    if (each->panel) raise(*each->panel);
}

}  // namespace

int newWish() {
  static int latest = 0;
  return ++latest;
}

Node& showPanel(std::unique_ptr<Node> panel, const PanelOptions& options) {
  Node &layer = mainView().popLayer, &shown = *panel;
  if (options.modal && !shown.ended()) layer.add<Veil>(shown, options.veil);
  // raiseFrom() finds the panel by its entry, and raise() does nothing without a parent, so both
  // the entry and the adoption have to come first.
  layInOrder({shown, options.kind, options.wish});
  layer.adopt(std::move(panel));
  raiseFrom(shown);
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

void bringToFront(Node& panel, int wish) {
  const auto now = known(panel);
  if (now == lying.end()) return;
  // The kind stays as it was, so even the newest wish lifts a panel only among its own kind.
  layInOrder({panel, now->kind, wish});
  raiseFrom(panel);
}

int wishOf(const Node& panel) {
  const auto now = known(panel);
  return now == lying.end() ? 0 : now->wish;
}

void closeWith(Node& panel, const Owner& opener) {
  panel.onFrame([&panel, life = opener.life()] {
    if (life.expired()) panel.remove();
  });
}
