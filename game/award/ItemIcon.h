#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "game/award/ItemShowVo.h"

// Weapons, armour, magic weapons and talismans have packs of their own: whoever shows items loads them.
inline const std::vector<std::string> ITEM_ICONS = {"UIResEquipICON", "UIResMagicICON", "UIResTalismanICON"};

// The picture of something, and a tip when it is tapped.
std::unique_ptr<Node> makeIcon(const ItemShowVo& item, Size size = {});
