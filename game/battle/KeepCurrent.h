#pragma once

#include "engine/scene/Node.h"
#include "game/battle/FightModel.h"
#include "game/ui/Closed.h"
#include "game/ui/Modules.h"

// Refreshes what a view shows whenever such news come, but tells nobody how his fight ends before he has seen
// it:
//   keepCurrent<UserBaseDataChange>(*this, [this] { refresh(); });
// The server settles most fights at once, and their pictures take a while to load. A fight whose scene never
// comes up is over too.
template <class... News, class Refresh>
void keepCurrent(Node& view, Refresh refresh) {
  const auto hear = [refresh](auto&) {
    if (!model<FightModel>().isFight()) refresh();
  };
  (view.on<News>(hear), ...);
  view.on<ModuleClosed>([hear](const ModuleClosed& closed) {
    if (closed.module == BATTLE.name) hear(closed);
  });
}
