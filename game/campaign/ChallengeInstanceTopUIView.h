#pragma once

#include "game/ui/View.h"

// Along the top of a challenge map: the player's morale, and the way to the other maps.
class ChallengeInstanceTopUIView : public View {
  static constexpr auto UI_NAME = "UIChallengeTop";
  ELEMENT(Node, img_title);
  ELEMENT(Node, img_bg);
  ELEMENT(Node, img_morale);
  ELEMENT(Label, lb_morale);
  ELEMENT(Button, btn_buyMorale);
  ELEMENT(Button, btn_challengeMapSelect);

 public:
  ChallengeInstanceTopUIView();

 private:
  void offerMorale();
  void buyMorale(int agreed);
};

// What the last point of the open challenge map brings.
void openAwardShowPanel();
