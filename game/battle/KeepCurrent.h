#pragma once

#include "engine/scene/Node.h"
#include "game/battle/FightModel.h"

// Refreshes what a view shows whenever such news come, but tells nobody how his fight ends before he has seen
// it:
//   keepCurrent<UserBaseDataChange>(*this, [this] { refresh(); });
// The server settles most fights at once, and their pictures take a while to load.
template <class... News, class Refresh>
void keepCurrent(Node& view, Refresh refresh) {
  const auto hear = [refresh](auto&) {
    if (!model<FightModel>().isFight()) refresh();
  };
  (view.on<News>(hear), ...);
  view.on<BattleLeft>([refresh](auto&) { refresh(); });
}
