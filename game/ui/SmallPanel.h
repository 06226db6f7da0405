#pragma once

#include <functional>
#include <string>

// A short notice that needs no choice, with an OK button or, when nothing can be done any more, without. A
// text that already stands there does not come twice.
void openSmallPanel(std::string text, std::function<void()> pressed = {}, bool closes = true);
