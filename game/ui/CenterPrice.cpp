/*
 * Centres an icon and its amount as one block.
 */
#include "game/ui/CenterPrice.h"

#include <cmath>

void centerPrice(std::initializer_list<Node*> icons, Label& amount, const Node& ground) {
  constexpr float GAP = 4;
  // The first icon's width stands for all, so there must be one.
  const float icon = (*icons.begin())->width(), width = icon + GAP + amount.layout().size().width;
  const float left = std::round(ground.bounds().center().x - width / 2);
  for (Node* each : icons) each->x(left);
  amount.x(left + icon + GAP);
}
