#pragma once

#include "engine/scene/NineSlice.h"
#include "game/ui/View.h"

// Takes the screen while a large map loads: a picture, a piece of advice, and a rider who shows how far it
// is.
class BattleLoading : public View {
  static constexpr auto UI_NAME = "UIBattleLoading";
  ELEMENT(Node, img_zhezhao);
  ELEMENT(Node, img_datiao);
  ELEMENT(NineSlice, img_tiao);
  ELEMENT(Clip, mov_pao);
  ELEMENT(Label, lb_dic);

 public:
  BattleLoading();
  void setProgress(float share);  // never goes back

 private:
  void showBackground();
};
