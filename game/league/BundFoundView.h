/*
 * Declares the form for founding a league. The chosen flag is kept in flag_ from the tap until
 * found() sends it together with the text of the input.
 */
#pragma once

#include <array>

#include "engine/controls/TextInput.h"
#include "game/ui/View.h"

// A league of the player's own: its name and its flag. Above the list of leagues.
class BundFoundView : public View {
  static constexpr auto UI_NAME = "UIBundFound";
  ELEMENT(Node, img_xibiank);
  ELEMENT(Node, img_guang);
  ELEMENT(Button, btn_djkuangbutton1);
  ELEMENT(Button, btn_djkuangbutton2);
  ELEMENT(Button, btn_djkuangbutton3);
  ELEMENT(Button, btn_djkuangbutton4);
  ELEMENT(Button, btn_djkuangbutton5);
  ELEMENT(Button, btn_djkuangbutton6);
  ELEMENT(Button, btn_qrcjbutton);
  ELEMENT(Button, btn_guanbibutton);

 public:
  BundFoundView();

 private:
  void hangFlags();
  void choose(int flag);
  void found();

  // The order gives the flag numbers, 1 to 6. The buttons must be declared above, as their
  // addresses are taken here.
  std::array<Button*, 6> btnList_{&btn_djkuangbutton1, &btn_djkuangbutton2, &btn_djkuangbutton3,
                                  &btn_djkuangbutton4, &btn_djkuangbutton5, &btn_djkuangbutton6};
  // Measured by img_xibiank in the constructor, so it is declared after that element.
  TextInput& textInput_;
  int flag_ = 1;
};
