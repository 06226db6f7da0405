#include "game/item/BagView.h"

#include "engine/scene/Drag.h"
#include "game/core/Language.h"
#include "game/ui/Alert.h"

BagListItemRenderer::BagListItemRenderer() {
  takeDrops<LiftedItem>(*this, {.received = [this](const LiftedItem& lifted) { receive(lifted); }});
}

void BagListItemRenderer::receive(const LiftedItem& lifted) {
  if (&lifted.from == this) return;
  const int bag = bagFor(lifted.item);
  const char* full = lifted.item.containerId == bag ? nullptr : fullBagText(lifted.item.itemType);
  if (full) return alert(*this, lang(full));
  lifted.from.send(lifted.item, bag, place().containerIndex);
}

BagView::BagView() : View(UI_NAME) {
  cells_.size(con_good.size());
  cells_.open(Bag::Equip);
}
