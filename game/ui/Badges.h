#pragma once

#include <string_view>

#include "engine/Events.h"
#include "game/ui/Modules.h"

// The awards for being online have a button but no screen.
inline constexpr Module<> ONLINE{"ONLINE"};

// What the badge on a module's button shows may have changed: refreshBadge(QUARRY).
struct RefreshBadge {
  std::string_view module;
};

template <class Argument>
void refreshBadge(const Module<Argument>& module) {
  emit(RefreshBadge{module.name});
}
