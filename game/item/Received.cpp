#include "game/item/Received.h"

namespace {

std::vector<ItemProperty> propertiesOf(
    const google::protobuf::RepeatedPtrField<msg::MagicPropertyResMsg>& list) {
  std::vector<ItemProperty> properties;
  for (const msg::MagicPropertyResMsg& property : list)
    properties.push_back({property.type(), property.value()});
  return inShownOrder(properties);
}

}  // namespace

ItemVo itemOf(const msg::ItemInfoResMsg& message) {
  return {.signalId = message.signalid(),
          .containerId = message.containerid(),
          .containerIndex = message.containerindex(),
          .itemType = message.itemtype(),
          .itemId = message.itemid(),
          .count = message.count()};
}

MagicWeaponTipVo magicWeaponOf(const msg::MagicStageResMsg& message) {
  return {.signalId = message.signalid(),
          .level = message.level(),
          .currStageProperties = propertiesOf(message.hasproperty()),
          .nextStageProperties = propertiesOf(message.notproperty())};
}
