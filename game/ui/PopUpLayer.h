#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/scene/Node.h"

// Panels above the scene. They lie in the order in which they were wished for, however late one of them
// comes; questions lie above them, and whether to reconnect above all. A modal one lies on a veil that takes
// all touches beside it, and that is hidden and faded with it. Removing a panel is closing it, whoever does
// it.

enum class PanelKind { Panel, Question, Connection };

int newWish();  // later than all before

struct PanelOptions {
  bool modal = true;
  bool centred = true;  // on any screen; its position is that of its middle
  float veil = 0.3f;    // how dark it gets around a modal panel
  PanelKind kind = PanelKind::Panel;
  int wish = newWish();  // unless it was wished for a while ago
};

Node& showPanel(std::unique_ptr<Node> panel, const PanelOptions& options = {});

template <class Panel, class... Args>
Panel& popUp(Args&&... args) {
  return static_cast<Panel&>(showPanel(std::make_unique<Panel>(std::forward<Args>(args)...)));
}

void centerPopUp(Node& panel);
void bringToFront(Node& panel, int wish = newWish());  // among those of its kind
int wishOf(const Node& panel);                         // 0: it is none

void closeWith(Node& panel, const Owner& opener);  // when whoever opened it ends
