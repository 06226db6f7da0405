#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/scene/Node.h"

// Panels above the scene, the latest on top. A modal one lies on a veil that takes all touches beside it, and
// that is hidden and faded with it. Removing a panel is closing it, whoever does it.

struct PanelOptions {
  bool modal = true;
  bool centred = true;  // on any screen; its position is that of its middle
  float veil = 0.3f;    // how dark it gets around a modal panel
};

Node& showPanel(std::unique_ptr<Node> panel, const PanelOptions& options = {});

template <class Panel, class... Args>
Panel& popUp(Args&&... args) {
  return static_cast<Panel&>(showPanel(std::make_unique<Panel>(std::forward<Args>(args)...)));
}

void centerPopUp(Node& panel);
void bringToFront(Node& panel);
void liftAbove(Node& panel, const std::vector<Ref<Node>>& others);  // but not above what came after them

// Above whatever opens later. Whether to reconnect comes before any other question.
enum class OnTop { Question, Connection };
void keepOnTop(Node& panel, OnTop why);

void closeWith(Node& panel, const Owner& opener);  // when whoever opened it ends
