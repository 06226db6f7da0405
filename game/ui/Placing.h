#pragma once

#include <initializer_list>

#include "engine/scene/Node.h"

// Several parts of a view at once, of whatever kind:
//   showIf(isReached, {&img_ceng, &lb_txt1});
void showIf(bool isThere, std::initializer_list<Node*> parts);
inline void hide(std::initializer_list<Node*> parts) { showIf(false, parts); }

// Its middle lies there from now on, as its parent sees it, and it turns and grows around it.
void centerAt(Node& node, Point middle);
