#pragma once

#include <memory>
#include <string>
#include <typeinfo>

#include "engine/controls/Button.h"
#include "engine/scene/Clip.h"
#include "engine/scene/NineSlice.h"
#include "game/ui/Layout.h"
#include "game/ui/Placing.h"

// The base of every screen, panel and row: its looks come from the layout of its name.
//
//   class VipView : public View {
//     static constexpr auto UI_NAME = "UIVip";
//     ELEMENT(Label, lb_level);
//     ELEMENT(Button, btn_claim);
//    public:
//     VipView() : View(UI_NAME) { … }
//   };
//
// Layouts that others have made may lack some of the elements. Then that of our own layout plays its part, or
// an empty one out of sight: no screen need think of it. Our own are compared with all views by ./test.
class View : public Node {
 public:
  explicit View(std::string_view layout);

  // Words and pictures that do nothing with a touch leave it to the view's button that they lie on. What
  // covers a whole button shuts it off.
  Node* hit(Point own) override;

  // A new copy of one of the layout's elements, at 0, 0: those that lie outside its area are there for this.
  template <class Element = Node>
  std::unique_ptr<Element> spare(std::string_view name) const {
    auto made = makeSpare(name);
    if (auto* fitting = dynamic_cast<Element*>(made.get())) {
      made.release();
      return std::unique_ptr<Element>(fitting);
    }
    traceLack(name);
    return makeEmpty<Element>();
  }

 protected:
  // The element of that name, of the layout or of what was added since.
  template <class Element>
  Element& element(const char* name) {
    if (auto* fitting = dynamic_cast<Element*>(latest(name))) return *fitting;
    if constexpr (std::is_same_v<Element, NineSlice>)
      if (NineSlice* bar = sliceWhole(name)) return *bar;
    traceLack(name);
    return static_cast<Element&>(standIn(name, makeEmpty<Element>()));
  }

 private:
  template <class Element>
  static std::unique_ptr<Element> makeEmpty() {
    if constexpr (std::is_same_v<Element, Node>)
      return std::make_unique<Container>(Size());
    else if constexpr (std::is_same_v<Element, Clip>)
      return makeClip("", "");
    else if constexpr (std::is_same_v<Element, Image>)
      return std::make_unique<Image>(Picture());
    else if constexpr (std::is_same_v<Element, NineSlice>)
      return std::make_unique<NineSlice>(Picture(), Rect());
    else
      return std::make_unique<Element>("");
  }
  Node* latest(std::string_view name) const;  // of two elements of one name
  std::unique_ptr<Node> makeSpare(std::string_view name) const;
  NineSlice* sliceWhole(std::string_view name);  // a picture of which nobody says where it grows
  Node& standIn(std::string_view name, std::unique_ptr<Node> empty);
  void traceLack(std::string_view name) const;

  const Layout& layout_;
  std::vector<std::shared_ptr<const Atlas>> packs_;  // held for the spares that it may still hand out
  Ref<Node> hidden_;                                 // holds what stands in for missing elements
};

// A member that is the layout's element of its name. Each lists itself, so that a test can compare all of
// them with the layouts.
#define ELEMENT(Type, name)                                                            \
  inline static const ListedElement name##_listed{UI_NAME, #name, elementKind<Type>(), \
                                                  std::is_base_of_v<NineSlice, Type>}; \
  Type& name = element<Type>(#name)

struct ListedElement {
  const char *layout, *name;
  std::optional<ElementKind> kind;  // none: any
  bool sliced;                      // a picture whose pack or layout says where it grows
  ListedElement(const char* layout, const char* name, std::optional<ElementKind> kind, bool sliced);
};

template <class Type>
std::optional<ElementKind> elementKind() {
  if (std::is_base_of_v<Label, Type>) return ElementKind::Label;
  if (std::is_base_of_v<Button, Type>) return ElementKind::Button;
  if (std::is_base_of_v<Clip, Type>) return ElementKind::Clip;
  if (std::is_base_of_v<Image, Type>) return ElementKind::Image;
  return {};
}

// What does not fit between all views and their layouts, a line each.
std::vector<std::string> compareViewsWithLayouts();
