#pragma once

#include <memory>

#include "engine/scene/Node.h"
#include "game/award/ItemShowVo.h"
#include "game/ui/ToolTip.h"

TipMaker tipOf(const ItemShowVo& item);

// The picture of something, and its tip when it is tapped.
std::unique_ptr<Node> makeIcon(const ItemShowVo& item, Size size = {});
