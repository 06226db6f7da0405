#pragma once

#include "engine/controls/Label.h"
#include "engine/scene/Image.h"
#include "game/ui/View.h"

// What hangs over a fighter's head. Its layout is a heap of pieces, which others' have anywhere, with more
// beside them: each is taken by itself, and has its place here.
class HeadBar : public View {
 protected:
  static constexpr auto UI_NAME = "Battle_comm";
  HeadBar() : View(UI_NAME) { removeChildren(); }

  template <class Element>
  Element& element(const char* name) {  // for ELEMENT, in place of the view's own
    auto& piece = static_cast<Element&>(adopt(spare<Element>(name)));
    const Point place = placeOf(name);
    piece.position(place.x, place.y);
    return piece;
  }

 private:
  static Point placeOf(std::string_view piece) {
    if (piece == "img_hpbg") return {0, 0};
    if (piece == "img_mingzidi") return {-2, -14};
    if (piece == "lb_txtName") return {-10, -17};
    return {1, 1};  // the fills
  }
};
