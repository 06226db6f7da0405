/*
 * Fits full-screen panels to the stage. The constructor anchors the layout's children, wires the
 * close buttons and puts a landscape right above the frame; stretch then sizes what depends on the
 * stage, now and at each resize. The free functions look through the pop layer for visible panels
 * and tell whether one of them covers a node.
 */
#include "game/ui/UIPanelBase.h"

#include <algorithm>
#include <map>

#include "game/ui/Anchors.h"
#include "game/ui/MainView.h"
#include "game/ui/Parts.h"

namespace {

Anchor anchorOf(const Node& element) {
  static const std::map<std::string_view, Anchor> FRAME = {
      {"img_dadikuang", Anchor::TopLeft}, {"img_782liang", Anchor::TopLeft},
      {"img_title", Anchor::TopLeft},     {"img_huabianz", Anchor::TopLeft},
      {"img_huabiany", Anchor::TopRight}, {"btn_guanbibutton", Anchor::TopRight},
      {"btn_close", Anchor::TopRight}};
  auto part = FRAME.find(element.name());
  if (part != FRAME.end()) return part->second;
  constexpr float TITLE_BAR = 44, TITLE = 40;
  // Without a known name the place decides: an element that ends at 45 is centred, while one that
  // ends at 40 goes to the top left from x 20 and to the top from x 100.
  if (element.bounds().bottom() > TITLE_BAR) return Anchor::Center;
  return element.x() < TITLE ? Anchor::TopLeft : Anchor::Top;
}

}  // namespace

UIPanelBase::UIPanelBase(std::string_view layout) : View(layout) {
  // Comes before the landscape is adopted, which therefore gets no anchor: layLandscape places it.
  for (int i = 0; i < children(); ++i) anchor(child(i), anchorOf(child(i)));
  for (const char* name : {"btn_guanbibutton", "btn_close"})
    if (auto* button = dynamic_cast<Button*>(find(name))) button->onTap([this] { close(); });
  if (Node* frame = find("img_dadikuang")) {
    landscape_ = &adopt(makePicture("img_shanshui", "UIResCommonMobile"), frame->index() + 1);
    landscape_->touchable(false);
  }
  stretch();
  stage().onResize(*this, [this] { stretch(); });
}

void UIPanelBase::stretch() {
  if (Node* frame = find("img_dadikuang")) frame->size(stage().size());
  if (landscape_) layLandscape();
  // The bar's own x serves as the margin on both sides: at x 10 on a stage of 800 it becomes 780
  // wide.
  if (Node* bar = find("img_782liang")) bar->width(stage().width() - 2 * bar->x());
}

void UIPanelBase::layLandscape() {
  constexpr float EDGE = 16;
  const float width = stage().width() - 2 * EDGE;
  landscape_->size(width, width / 5);
  landscape_->position(EDGE, stage().height() - EDGE - landscape_->height());
}

std::optional<Rect> UIPanelBase::extent() const { return Rect{0, 0, stage().width(), stage().height()}; }

std::vector<Ref<Node>> openPanels() {
  const Node& layer = mainView().popLayer;
  std::vector<Ref<Node>> panels;
  for (int i = 0; i < layer.children(); ++i)
    if (layer.child(i).visible() && dynamic_cast<UIPanelBase*>(&layer.child(i)))
      panels.emplace_back(layer.child(i));
  return panels;
}

bool isUnderPanel(const Node& node) {
  // What a touch at the node's centre would meet decides. A panel that holds the node itself does
  // not cover it, and where nothing is met the answer is no.
  const Node* met = stage().hit(node.bounds(stage()).center());
  return met && std::ranges::any_of(openPanels(), [&](const Ref<Node>& panel) {
           return panel->holds(*met) && !panel->holds(node);
         });
}

void UIPanelBase::initBG(std::unique_ptr<Node> picture) {
  if (!picture) throw std::invalid_argument("背景图不能为空");
  // Index 0 puts the picture behind all other children.
  Node& shown = adopt(std::move(picture), 0);
  auto centre = [&shown] { centerAt(shown, {stage().width() / 2, stage().height() / 2}); };
  centre();
  stage().onResize(shown, centre);
}
