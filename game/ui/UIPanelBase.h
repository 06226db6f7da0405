#pragma once

#include "game/ui/View.h"

// The base of the panels that take the whole screen. Their layouts are drawn at 800 × 450 and share a frame,
// of which each may leave out what it does not need; it keeps to the edges of any screen, and so does the
// title that begins its bar. The other elements stay together in the middle, those in the bar at the top.
class UIPanelBase : public View {
 public:
  explicit UIPanelBase(std::string_view layout);
  std::optional<Rect> extent() const override;  // the whole stage

 protected:
  void initBG(std::unique_ptr<Node> picture);  // behind everything, in the middle of the screen
  virtual void close() { remove(); }           // what the close button does

 private:
  void stretch();
  void layLandscape();  // along the foot, where a wide screen shows what no board covers

  Node* landscape_ = nullptr;
};

std::vector<Ref<Node>> openPanels();  // those that cover the scene now
bool isUnderPanel(const Node& node);
