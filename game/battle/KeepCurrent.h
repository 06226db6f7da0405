#pragma once

#include "engine/scene/Stage.h"
#include "game/battle/FightModel.h"

// Refreshes what a view shows whenever such news come, but tells nobody how his fight ends before he has seen
// it:
//   keepCurrent<UserBaseDataChange>(*this, [this] { refresh(); });
// The server settles most fights at once, and their pictures take a while to load. A fight whose scene never
// comes up is over too.
template <class... News, class Refresh>
void keepCurrent(Node& view, Refresh refresh) {
  const auto hear = [refresh](auto&...) {
    if (!model<FightModel>().isFight()) refresh();
  };
  (view.on<News>(hear), ...);
  view.on<Ended<BattleRequest>>(hear);
  // When all others have heard that he is back: his next fight may begin at once.
  view.on<BattleLeft>([&view, hear](auto&) { stage().steadyClock().after(view, 0ms, hear); });
}
