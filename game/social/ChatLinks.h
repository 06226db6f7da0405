#pragma once

#include "game/social/ChatModel.h"

class Node;

// A tap on that place follows the link, or tells of what it names.
void lead(Node& place, const NeedClickVo& link);
