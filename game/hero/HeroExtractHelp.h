#pragma once

#include <array>
#include <memory>
#include <string>

#include "engine/scene/Node.h"
#include "game/hero/HeroExtractModel.h"

// How a find of the search for heroes is shown. What nobody knows is white, without a name or a picture.
namespace HeroExtractHelp {

uint32_t getColor(const HeroExtractVo& find);
std::string getName(const HeroExtractVo& find);
std::unique_ptr<Node> getIcon(const HeroExtractVo& find, Size size);  // with its tip; may be null

// Souls that stand for a hero whom the player had already.
bool isChange(const HeroExtractVo& find);

// What a hero begins with: force, command, intelligence and troops, as shares of what is usual.
std::array<float, 4> getScaleList(int heroId);

}  // namespace HeroExtractHelp
