#pragma once

#include <stdexcept>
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
class View : public Node {
 public:
  explicit View(std::string_view layout);

  // Words and pictures that do nothing with a touch leave it to the view's button that they lie on. What
  // covers a whole button shuts it off.
  Node* hit(Point own) override;

  // A new copy of one of the layout's elements, at 0, 0: those that lie outside its area are there for this.
  template <class Element = Node>
  std::unique_ptr<Element> spare(std::string_view name) const {
    return checked<Element>(name, makeSpare(name));
  }

 protected:
  // The element of that name, of the layout or of what was added since. Throws when it is missing or of
  // another kind.
  template <class Element>
  Element& element(const char* name) const {
    Node* found = latest(name);
    if (auto* fitting = dynamic_cast<Element*>(found)) return *fitting;
    refuse(name, found != nullptr);
  }

 private:
  template <class Element>
  std::unique_ptr<Element> checked(std::string_view name, std::unique_ptr<Node> made) const {
    auto* fitting = dynamic_cast<Element*>(made.get());
    if (!fitting) refuse(name, made != nullptr);
    made.release();
    return std::unique_ptr<Element>(fitting);
  }
  Node* latest(std::string_view name) const;  // of two elements of one name
  std::unique_ptr<Node> makeSpare(std::string_view name) const;
  [[noreturn]] void refuse(std::string_view name, bool ofAnotherKind) const;

  const Layout& layout_;
  std::vector<std::shared_ptr<const Atlas>> packs_;  // held for the spares that it may still hand out
};

// A member that is the layout's element of its name. Each lists itself, so that the start can compare all of
// them with the layouts, those of views that are made much later included.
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
