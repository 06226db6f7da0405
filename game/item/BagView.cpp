/*
 * Makes bag cells take dropped items, and opens the view on the equipment bag once the list has
 * its size.
 */
#include "game/item/BagView.h"

#include "engine/scene/Drag.h"

BagListItemRenderer::BagListItemRenderer() {
  takeDrops<LiftedItem>(*this, {.received = [this](const LiftedItem& lifted) { receive(lifted); }});
}

BagView::BagView() : View(UI_NAME) {
  cells_.size(con_good.size());
  cells_.open(Bag::Equip);
}
