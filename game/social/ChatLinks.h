#pragma once

#include "game/social/ChatModel.h"

class Node;

// A tap on that place follows the link, or tells of what it names. What comes of it belongs to the reader:
// the line may go meanwhile.
void lead(const Owner& reader, Node& place, const NeedClickVo& link);
