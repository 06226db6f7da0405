/*
 * A form for the league's settings and the panel that hosts it and hands it, as a callback, the
 * way to close.
 */
#pragma once

#include "engine/controls/TextInput.h"
#include "engine/controls/TickBox.h"
#include "game/ui/UIPanelBase.h"

// How the leader wants his league to be seen, and whom it takes.
class BundSetUpView : public View {
  static constexpr auto UI_NAME = "UIBundSetUp";
  ELEMENT(Node, con_introduce);
  ELEMENT(Node, con_notice);
  ELEMENT(Node, con_level);
  ELEMENT(Node, con_rank);
  ELEMENT(Node, con_autoJoin);
  ELEMENT(Button, btn_qrszbutton);
  ELEMENT(Button, btn_quxiao2button);

 public:
  explicit BundSetUpView(std::function<void()> close);

 private:
  void save();

  // Declared after the con_ elements, because members are built in this order and the constructor
  // adds each control to one of those.
  TextInput &introduce_, &notice_, &level_, &rank_;
  TickBox& selectedImg_;
};

class BundSetUpMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIBundSetUps";
  ELEMENT(Node, con_1);

 public:
  BundSetUpMainView();
};
