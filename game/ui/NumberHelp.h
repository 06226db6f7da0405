#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"
#include "game/core/Icons.h"

// What the player has, as icons and as numbers drawn in pictures.

std::unique_ptr<Node> getIcon(Icon icon);  // with a tip that explains it; null for none and unknown ones

// "+300" in gold or "-35" in red, behind an icon.
std::unique_ptr<Node> getNumList(int64_t change, Icon icon = Icon::None);

// The digits by themselves, from a pack that has them as img_0 to img_9. They overlap.
std::unique_ptr<Node> buildNumberText(int64_t value, std::string_view pack, float overlap = 2);

// Parts of a pack side by side, each over the edge of the one before.
std::unique_ptr<Node> pictureRow(const std::vector<std::string>& parts, std::string_view pack, float overlap);
