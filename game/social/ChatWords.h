#pragma once

#include <optional>
#include <string>

#include "game/core/Json.h"
#include "game/social/ChatModel.h"

// What a piece of a chat line reads like.
struct ChatWord {
  std::string markup;
  std::optional<NeedClickVo> link;  // without its place
};
ChatWord chatWord(const Json& piece);

std::string colored(std::string_view markup, uint32_t color);
