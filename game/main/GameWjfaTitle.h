#pragma once

#include <optional>
#include <vector>

#include "game/main/GameWjfaInfo.h"
#include "game/ui/View.h"

// The features that the campaign opens next, the nearest first: at most three.
std::vector<const GameWjfaInfo*> getGameWjfaShowList();

// Announces the nearest of them, and leads to the others. Once its words have been read, or a lesson
// comes in sight, only the picture stays, and leaves the map to those who speak there. It goes when nothing
// is left to come.
class GameWjfaTitle : public View {
  static constexpr auto UI_NAME = "UIGameWjfaTitle";
  ELEMENT(Button, btn_xiaokuangsjbutton);
  ELEMENT(Node, img_jjkf);
  ELEMENT(Label, lb_dse);

 public:
  GameWjfaTitle();

 private:
  void refresh();
  void fold();

  Node& icon_;
  std::string announced_;
  const float unfolded_ = btn_xiaokuangsjbutton.width();
  std::optional<Lease> reading_;
};
