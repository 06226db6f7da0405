#pragma once

#include "game/ui/Anchors.h"
#include "game/ui/ToolTip.h"
#include "game/ui/UIPanelBase.h"
#include "tools/tour/Tour.h"

// A full screen that shows things side by side.
class Catalogue : public UIPanelBase {
  static constexpr auto UI_NAME = "UICatalogue";
  ELEMENT(Label, lb_title);

 public:
  explicit Catalogue(const std::string& title) : UIPanelBase(UI_NAME) {
    lb_title.text(title);
    anchor(body, Anchor::Center);
  }

  Node& body = add();  // 800 × 450 in the middle of any screen

  template <class T>
  T& put(std::unique_ptr<T> thing, float x, float y) {
    thing->position(x, y);
    return body.adopt(std::move(thing));
  }
  template <class T, class... Args>
  T& put(Point at, Args&&... args) {
    return put(std::make_unique<T>(std::forward<Args>(args)...), at.x, at.y);
  }
  void caption(const std::string& text, float x, float y) {
    put<Label>({x, y}, text, TextStyle{.color = INK});
  }

  static constexpr Color INK = 0x5A3A1E;
};

// Opens one when everything that it is made of has been loaded.
Catalogue& openCatalogue(Tour& tour, const std::string& title);

// A picture of tips side by side.
void pictureOfTips(Tour& tour, const std::string& title, std::string_view picture,
                   std::initializer_list<TipMaker> tips);
