#pragma once

#include "engine/controls/List.h"
#include "game/ui/View.h"

// Options below each other, each with a tick box. At most one is chosen; a tap on that one gives it up.
// Its rows are of the layout UIComboListItem, which the screen loads together with its own.
class ComboListItem : public View {
  static constexpr auto UI_NAME = "UIComboListItem";
  ELEMENT(Node, img_hongsejb);
  ELEMENT(Node, img_dagoukuang);
  ELEMENT(Node, img_dagou);
  ELEMENT(Node, img_xian);
  ELEMENT(Label, lb_text);

 public:
  ComboListItem();
  void show(const std::string& option) { lb_text.text(option); }
  void selected(bool selected);

 protected:
  void fitWidth(float width) override;
};

class ComboList : public List<ComboListItem, std::string> {
 public:
  ComboList();
};
