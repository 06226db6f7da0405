#pragma once

#include <string>
#include <vector>

#include "game/item/ItemProperty.h"

// What the server has worked out of a magic weapon. Its properties stand in the order in which they are
// shown.
struct MagicWeaponTipVo {
  int signalId = 0;
  int level = 0;
  std::vector<ItemProperty> currStageProperties;
  std::vector<ItemProperty> nextStageProperties;  // what the next stage adds
};

// A level as the player reads it: eight stars to a stage.
inline int getStage(int level) { return (level + 7) / 8; }
inline int getStar(int level) { return (level + 7) % 8 + 1; }

std::vector<ItemProperty> inShownOrder(const std::vector<ItemProperty>& properties);

// What a magic weapon's levels give together, from the first up to, but without, the end.
std::vector<ItemProperty> getAllPropertyArr(int itemId, int first = 1, int end = 33);

// A property of a magic weapon as a line says it: "攻击：" "+120".
std::string getPropertyName(int type);
std::string getPropertyValue(const ItemProperty& property);
std::string getCorpPropertyName(int corps);  // 1 to 14

int getOneMagicWeaponMaxLevelByItemId(int itemId);
