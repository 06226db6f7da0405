#pragma once

#include <any>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "game/award/ItemShowVo.h"

// Weapons, armour, magic weapons and talismans have packs of their own: whoever shows items loads them.
// For ModuleOptions::optional: nobody goes without his reward for want of its picture.
std::vector<std::string> itemIcons(const std::any&);

// The picture of something, and a tip when it is tapped.
std::unique_ptr<Node> makeIcon(const ItemShowVo& item, Size size = {});
