/*
 * Turns the server's messages into the game's own items and magic weapons, and brings numbers and
 * order into the form that the screens use.
 */
#include "game/item/Received.h"

#include <algorithm>

namespace {

std::vector<ItemProperty> propertiesOf(
    const google::protobuf::RepeatedPtrField<msg::MagicPropertyResMsg>& list) {
  std::vector<ItemProperty> properties;
  for (const msg::MagicPropertyResMsg& property : list)
    properties.push_back({property.type(), property.value()});
  return inShownOrder(properties);
}

}  // namespace

// 999 stays as it is, 1000 and above become -1.
int cellOf(int index) {
  constexpr int FAR_BEYOND = 1000;
  return index < FAR_BEYOND ? index : -1;
}

// The source is not filled in from the message, so it keeps its 0, untold.
ItemVo itemOf(const msg::ItemInfoResMsg& message) {
  return {.signalId = message.signalid(),
          .containerId = message.containerid(),
          .containerIndex = cellOf(message.containerindex()),
          .itemType = message.itemtype(),
          .itemId = message.itemid(),
          .count = message.count()};
}

// A level of 0 becomes 1, and one above MOST_LEVEL is cut to it.
MagicWeaponTipVo magicWeaponOf(const msg::MagicStageResMsg& message) {
  return {.signalId = message.signalid(),
          .level = std::clamp(message.level(), 1, MOST_LEVEL),
          .currStageProperties = propertiesOf(message.hasproperty()),
          .nextStageProperties = propertiesOf(message.notproperty())};
}
