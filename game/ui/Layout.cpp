/*
 * Turns a screen's XML into a Layout and builds nodes from its elements. layoutOf() reads a layout
 * at the first request, lets complete() fill its gaps from the further texts of the same file, and
 * keeps the result in a static map. packsOf() and isOrnament() go by the packs that elements and
 * textures name. build() makes one node for an element and gives it a name and, where that
 * applies, a size, but no position: that is left to the caller.
 */
#include "game/ui/Layout.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <pugixml.hpp>
#include <ranges>
#include <stdexcept>

#include "engine/platform/Files.h"
#include "game/core/Resources.h"
#include "game/ui/Asked.h"

namespace {

// Without an underscore find() gives npos and the whole name comes back: "con_list" becomes "con",
// "title" stays "title".
std::string firstWord(std::string_view name) { return std::string(name.substr(0, name.find('_'))); }

ElementKind kindOf(const LayoutElement& element) {
  // Without a pack there is nothing to draw from, so the name alone decides: "con_list" is a
  // container, "title" a label.
  if (element.pack.empty())
    return firstWord(element.name) == "con" ? ElementKind::Container : ElementKind::Label;
  return kindOfPart(element.part);
}

// Base 16 takes "FF8800" and "0xFF8800" alike. Text that doesn't start with a number gives 0.
Color readColor(const char* text) { return static_cast<Color>(std::strtoul(text, nullptr, 16)); }

LayoutElement readElement(pugi::xml_node row) {
  auto text = [&](const char* name) { return std::string(row.attribute(name).value()); };
  auto number = [&](const char* name) { return row.attribute(name).as_float(); };
  LayoutElement element;
  element.name = text("name");
  element.pack = firstWord(text("textureId"));
  element.part = text("textureType");
  // kindOf() looks at the name, pack and part, so those three have to be read before.
  element.kind = kindOf(element);
  element.grid = readGrid(row.attribute("scale9Grid").value());
  element.place = {number("x"), number("y"), number("width"), number("height")};
  element.ownSize = text("changeWH") == "-1";
  element.text = text("label");
  // A row without a size keeps the default of TextStyle, as one without a color does below.
  element.style.size = row.attribute("size").as_float(element.style.size);
  if (row.attribute("color")) element.style.color = readColor(row.attribute("color").value());
  element.style.bold = !text("bold").empty() && text("bold") != "false";
  element.align = text("align") == "center"  ? Align::Center
                  : text("align") == "right" ? Align::Right
                                             : Align::Left;
  return element;
}

// Words that nobody has given a height take a line.
Rect roomOf(const LayoutElement& element) {
  Rect room = element.place;
  // A label of size 16 and height 0 gets a height of 16. With none its room would be empty, and it
  // could meet nothing.
  if (element.kind == ElementKind::Label) room.height = std::max(room.height, element.style.size);
  return room;
}

// Whether it meets words or buttons that it does not meet in our own layout.
bool isInTheWay(const LayoutElement& element, const Layout& own, const Layout& theirs) {
  const auto meets = [&element](const LayoutElement& each) {
    return !roomOf(element).common(roomOf(each)).empty();
  };
  // An overlap that our own layout has too is meant to be, such as words on their button. Where
  // our layout doesn't know the other element, the overlap counts.
  return std::ranges::any_of(theirs.elements, [&](const LayoutElement& other) {
    const LayoutElement* same = own.find(other.name);
    return (other.kind == ElementKind::Label || other.kind == ElementKind::Button) && theirs.holds(other) &&
           meets(other) && !(same && meets(*same));
  });
}

// What somebody else's layout says is built as it is written. What our screens look for and it doesn't show
// lies where our own layout has it, just below the next element that both have. And what a screen fills by
// itself has our own room, where theirs is no more than a mark.
void complete(Layout& layout, const Layout& own) {
  // A copy, since the layout grows below, while isInTheWay() has to judge by what was there at
  // first.
  const Layout theirs = layout;
  const auto isWanted = [&](const LayoutElement& element) {
    if (element.kind == ElementKind::Container || !own.holds(element))
      return true;  // shows nothing by itself
    // A button that the screen asks for comes in even where it covers something; words and
    // pictures only where they don't.
    return isAsked(own.name, element.name) &&
           (element.kind == ElementKind::Button || !isInTheWay(element, own, theirs));
  };
  for (LayoutElement& element : layout.elements) {
    const LayoutElement* same = element.kind == ElementKind::Container ? own.find(element.name) : nullptr;
    Rect& room = element.place;
    // With 400 by 300 in our layout, a container of 10 by 10 takes that size and stays at its own
    // x and y. One of 250 by 200 reaches half both ways and is left as it is.
    if (same && (room.width < same->place.width / 2 || room.height < same->place.height / 2))
      room = {room.x, room.y, same->place.width, same->place.height};
  }
  auto above = layout.elements.end();
  for (const LayoutElement& element : std::views::reverse(own.elements)) {
    const bool isShown = own.holds(element);
    const auto known = std::ranges::find_if(layout.elements, [&](const LayoutElement& each) {
      // An element that our layout shows is known only if theirs shows it too. For one that ours
      // hides, the name is enough.
      return each.name == element.name && (layout.holds(each) || !isShown);
    });
    if (known == layout.elements.end() && isWanted(element)) {
      // insert() can move the whole vector, so the old iterator is no longer good and its result
      // takes over. It also keeps our order: when ours has A, B, C and theirs only C, B goes
      // before C and then A before B.
      above = layout.elements.insert(above, element);
      // Keeps a hidden element hidden in a wider layout: one at x 1300, outside our 1200, would be
      // in sight in theirs of 1400, so it moves to 1400, where holds() is false.
      if (!isShown) above->place.x = std::max(above->place.x, theirs.size.width);
    } else if (known != layout.elements.end() && isShown) {
      above = known;
    }
  }
}

std::unique_ptr<Node> buildLabel(const LayoutElement& element) {
  auto label = std::make_unique<Label>(element.text, element.style);
  label->align(element.align);
  return label;
}

std::unique_ptr<Node> buildButton(const LayoutElement& element) {
  auto button = makeButton(element.part, element.pack, element.grid);
  button->caption(element.text);
  button->silent(false);
  return button;
}

// A picture that is missing leaves its room to what lies in it.
std::unique_ptr<Node> buildPicture(const LayoutElement& element) {
  auto picture = makePicture(element.part, element.pack, element.grid);
  if (picture->width() > 0) return picture;
  return std::make_unique<Container>(Size{element.place.width, element.place.height});
}

std::unique_ptr<Node> create(const LayoutElement& element) {
  switch (element.kind) {
    case ElementKind::Image:
      return buildPicture(element);
    case ElementKind::Button:
      return buildButton(element);
    case ElementKind::Clip:
      return makeClip(element.part, element.pack);
    case ElementKind::Container:
      return std::make_unique<Container>(Size{element.place.width, element.place.height});
    case ElementKind::Label:
      return buildLabel(element);
    case ElementKind::Unknown:
      return nullptr;
  }
  return nullptr;
}

}  // namespace

const LayoutElement* Layout::find(std::string_view element) const {
  auto known =
      std::find_if(elements.begin(), elements.end(), [&](const auto& each) { return each.name == element; });
  return known == elements.end() ? nullptr : &*known;
}

Layout readLayout(std::string_view xml) {
  pugi::xml_document document;
  auto parsed = document.load_buffer(xml.data(), xml.size());
  pugi::xml_node root = document.child("UICoord");
  if (!parsed || !root) throw std::runtime_error(std::string("not a layout: ") + parsed.description());
  Layout layout{root.attribute("uiName").value(),
                {root.attribute("uiWidth").as_float(), root.attribute("uiHeight").as_float()},
                {}};
  for (pugi::xml_node row : root.child("uis").children("ui")) layout.elements.push_back(readElement(row));
  for (pugi::xml_node row : root.child("textures").children("t"))
    layout.textures.push_back(std::filesystem::path(row.attribute("pngSrc").value()).stem().string());
  return layout;
}

const Layout& layoutOf(std::string_view name) {
  // A map's entries stay where they are when others are added, so the references handed out remain
  // good. std::less<> finds a string_view without making a string of it.
  static std::map<std::string, Layout, std::less<>> layouts;
  auto known = layouts.find(name);
  if (known != layouts.end()) return known->second;
  if (!isLoaded(name)) throw std::runtime_error("the layout " + std::string(name) + " is not loaded");
  // readLayout() runs before the entry is made. If it throws, nothing is kept, and the next call
  // reads again.
  Layout& layout = layouts.emplace(name, readLayout(textOf(name))).first->second;
  const std::vector<std::string> texts = readEach("ui/" + std::string(name) + ".xml");
  // Each further text is held against what the ones before it have made, so the earlier text wins
  // where both show an element.
  for (size_t older = 1; older < texts.size(); ++older) complete(layout, readLayout(texts[older]));
  return layout;
}

bool isLayout(std::string_view resource) {
  return textOf(resource).find("<UICoord") != std::string_view::npos;
}

std::vector<std::string> packsOf(const Layout& layout) {
  std::vector<std::string> packs;
  const auto add = [&packs](const std::string& pack) {
    // Labels and containers have no pack, and many elements share one.
    if (!pack.empty() && !std::ranges::count(packs, pack)) packs.push_back(pack);
  };
  for (const LayoutElement& element : layout.elements) add(element.pack);
  for (const std::string& pack : layout.textures) add(pack);
  return packs;
}

bool isOrnament(std::string_view pack, const std::vector<std::string>& layouts) {
  bool isNamed = false;
  for (const std::string& layout : layouts) {
    if (std::ranges::count(layoutOf(layout).textures, pack)) isNamed = true;
    for (const LayoutElement& element : layoutOf(layout).elements) {
      if (element.pack != pack) continue;
      // One picture or button from the pack, in whichever of the layouts, makes it needed.
      if (element.kind != ElementKind::Clip) return false;
      isNamed = true;
    }
  }
  // Still false when none of the layouts names the pack, so a file that has nothing to do with
  // them is no ornament.
  return isNamed;
}

std::unique_ptr<Node> build(const LayoutElement& element) {
  std::unique_ptr<Node> node = create(element);
  // An unknown kind gives no node, so callers have to be ready for null.
  if (!node) return nullptr;
  node->name(element.name);
  bool sized = element.kind == ElementKind::Label || element.kind == ElementKind::Image ||
               element.kind == ElementKind::Button;
  // Containers have got their size in create() already, and clips keep their own.
  if (sized && !element.ownSize) node->size(element.place.width, element.place.height);
  return node;
}
