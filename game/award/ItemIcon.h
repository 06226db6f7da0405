#pragma once

#include <any>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "game/award/ItemShowVo.h"
#include "game/ui/ToolTip.h"

// Weapons, armour, magic weapons and talismans have packs of their own: whoever shows items loads them.
// For ModuleOptions::optional: nobody goes without his reward for want of its picture.
std::vector<std::string> itemIcons(const std::any&);

TipMaker tipOf(const ItemShowVo& item);

// The picture of something, and its tip when it is tapped.
std::unique_ptr<Node> makeIcon(const ItemShowVo& item, Size size = {});
