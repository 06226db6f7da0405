#pragma once

#include <string_view>

#include "engine/scene/Sequence.h"
#include "game/ui/Modules.h"

struct ModuleClosed {  // or it gave up while it opened
  std::string_view module;
};

// Until no module of that name is open or opening; when there is none, at once:
//   open(STORY_DIALOGUE, 103);
//   co_await untilClosed(STORY_DIALOGUE);
Sequence untilClosed(std::string_view module);

template <class Argument>
Sequence untilClosed(const Module<Argument>& module) {
  return untilClosed(std::string_view(module.name));
}
