#include "game/arena/GongFuMatchModel.h"

#include "engine/scene/Stage.h"

void GongFuMatchModel::showRank() {
  stage().steadyClock().after(*this, 500ms, [] { emit(GongFuOpenRankView{.restartsCountDown = true}); });
}

void GongFuMatchModel::showRankAward() {
  emit(GongFuHideHeroList{});
  emit(GongFuHideRankView{});
  emit(GongFuMatchOver{});
}

void GongFuMatchModel::clear() {
  rightHash.clear();
  leftHash.clear();
  rankHash.clear();
  myRankVo = {};
}
