#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/controls/Label.h"
#include "game/ui/Parts.h"

// What people write in assets/ui: the places and looks of a screen's elements. An element's kind follows from
// its words: a picture, button or clip of a pack, an empty container, or a label.

struct LayoutElement {
  ElementKind kind = ElementKind::Unknown;
  std::string name;
  std::string pack, part;    // of pictures, buttons and clips
  std::optional<Rect> grid;  // the middle of nine slices
  Rect place;
  bool ownSize = false;  // the picture's, not the layout's
  std::string text;      // of labels and on buttons
  TextStyle style;
  Align align = Align::Left;
};

struct Layout {
  std::string name;
  Size size;  // what lies outside is not shown, but handed out on demand
  std::vector<LayoutElement> elements;
  std::vector<std::string> textures = {};  // packs that it names, also for code alone

  const LayoutElement* find(std::string_view element) const;
  bool holds(const LayoutElement& element) const {
    return element.place.x < size.width && element.place.y < size.height;
  }
};

// Read once and kept. Throws when it was not loaded or is no layout.
const Layout& layoutOf(std::string_view name);
bool isLayout(std::string_view resource);  // among what is loaded

Layout readLayout(std::string_view xml);                 // throws a text that says what is wrong
std::vector<std::string> packsOf(const Layout& layout);  // that it names, or its elements are drawn from
// Only what moves is drawn from it, or nothing, by some of these: a screen can do without.
bool isOrnament(std::string_view pack, const std::vector<std::string>& layouts);

std::unique_ptr<Node> build(const LayoutElement& element);
