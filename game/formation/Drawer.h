#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Node.h"

// What slides up beside the field: the heroes, the formations or the lead skills.
class Drawer : public Node {
 public:
  static constexpr Size WINDOW{297, 180};
  static constexpr auto SLIDE = 300ms;

  Drawer();

  template <class Panel, class... Args>
  Panel& put(Point at, Args&&... args) {
    Panel& panel = box_.add<Panel>(std::forward<Args>(args)...);
    panel.position(at.x, at.y);
    panel.visible(false);
    panels_.push_back(&panel);
    return panel;
  }
  void show(const Node& chosen);

  bool isOpen() const { return isOpen_; }
  void open(bool opens, std::function<void()> done);
  void mask(bool masked);  // nothing in it can be chosen

 private:
  Node& box_;
  std::vector<Node*> panels_;
  bool isOpen_ = false;
};
