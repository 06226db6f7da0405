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
  const bool isWorn = lifted.item.containerId != bag;
  if (isWorn && isBagFull(bag))
    return alert(*this, lang(bag == Bag::Talisman ? "equip_fullBagTip2" : "equip_fullBagTip1"));
  lifted.from.send(lifted.item, bag, place().containerIndex);
}

BagView::BagView() : View(UI_NAME) {
  cells_.size(con_good.width(), con_good.height());
  cells_.open(Bag::Equip);
}
