#pragma once

#include <initializer_list>
#include <string_view>

#include "engine/scene/Node.h"

// What layouts of others have in a view, and nobody is ever to see.
void leaveOut(const Node& view, std::initializer_list<std::string_view> names);
