#pragma once

#include <string>

#include "engine/scene/Node.h"

// A landscape behind a screen, large enough for any stage. It shows as soon as it has been loaded.
Node& addBackdrop(Node& screen, const std::string& file);
