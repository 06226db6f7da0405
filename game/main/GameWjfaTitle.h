#pragma once

#include <vector>

#include "game/main/GameWjfaInfo.h"
#include "game/ui/View.h"

// The features that the campaign opens next, the nearest first: at most three.
std::vector<const GameWjfaInfo*> getGameWjfaShowList();

// Announces the nearest of them, and leads to the others. It goes when nothing is left to come.
class GameWjfaTitle : public View {
  static constexpr auto UI_NAME = "UIGameWjfaTitle";
  ELEMENT(Button, btn_xiaokuangsjbutton);
  ELEMENT(Label, lb_dse);

 public:
  GameWjfaTitle();

 private:
  void refresh();

  Node& icon_;
};
