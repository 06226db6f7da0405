#pragma once

#include <array>

#include "game/battle/BattleAttributeManager.h"
#include "game/ui/View.h"

// The buttons of a battle. Whoever shows the battle decides what the two on the right do, and when they are
// there.
class BattleMainBtnView : public View {
  static constexpr auto UI_NAME = "Battle_UIBtn";
  ELEMENT(Button, btn_ycxtbutton);
  ELEMENT(Button, btn_gbxgbutton);

 public:
  explicit BattleMainBtnView(Node& outLayer);  // the bars over the heads

  ELEMENT(Button, btn_fangqibutton);
  ELEMENT(Button, btn_jieguobutton);
};

// All that lies over the field of a battle and does not move with it. It shows, and changes nothing.
class BattleMainUIView : public View {
  static constexpr auto UI_NAME = "Battle_UIMain";
  ELEMENT(Node, con_hp);
  ELEMENT(Node, con_btn);
  ELEMENT(Node, con_chat);

 public:
  BattleMainUIView(const BattleResList& fight, const BattleAttributeManager& heroes, Node& outLayer);

  BattleMainBtnView& btnView;

 private:
  void callOut(int camp, const std::string& skill);

  Node& skillNameView_;
  std::array<Ref<Node>, 2> skillNames_;  // of the last skill of each camp
};
