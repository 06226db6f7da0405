#include "game/arena/GongFuMatchModel.h"

#include "engine/scene/Stage.h"
#include "game/guide/GuideModel.h"

void GongFuMatchModel::setOpen(bool open) {
  running = open;
  constexpr auto BUTTON = "btn_biwudahui";
  if (open)
    model<GuideModel>().addBtnMovie(BUTTON);
  else
    model<GuideModel>().removeBtnMovie(BUTTON);
}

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
