#include "game/ui/View.h"

#include <map>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "game/core/Resources.h"
#include "game/ui/Asked.h"

namespace {

// A static inside the function exists by the first push, whichever file's static entries are
// initialised first.
std::vector<const ListedElement*>& listed() {
  static std::vector<const ListedElement*> elements;
  return elements;
}

bool isSliced(const LayoutElement& element) {
  return element.grid ||
         readGrids(readFile("uiRes/" + element.pack + "Base.xml").value_or("")).contains(element.part);
}

// Returns the middle of a message, or nothing when the element fits. The checks go from absent to
// merely spare to wrong kind, as each later one needs the earlier to have passed.
std::string faultOf(const ListedElement& listed, const Layout& layout) {
  const LayoutElement* found = layout.find(listed.name);
  if (!found) return "has no ";
  if (!layout.holds(*found)) return "only hands out ";
  bool fits = (!listed.kind || found->kind == *listed.kind) && (!listed.sliced || isSliced(*found));
  return fits ? "" : "has another kind of ";
}

// Whether anything hears of a touch before the view does. Another view speaks for itself.
bool isHeard(const Node& touched, const View& view) {
  // The touched node must be the view or lie within it, since the walk up the parents stops only
  // there.
  for (const Node* node = &touched; node != &view; node = node->parent())
    if (node->hearsTouches() || dynamic_cast<const View*>(node)) return true;
  return false;
}

}  // namespace

View::View(std::string_view layout) : layout_(layoutOf(layout)) {
  for (const std::string& pack : packsOf(layout_)) packs_.push_back(packOf(pack));
  for (const LayoutElement& element : layout_.elements) {
    if (element.name == TILED_PATTERN) tile(*this, layout_.size);
    // Elements outside the layout's area are not built here; makeSpare builds them when asked.
    if (!layout_.holds(element)) continue;
    std::unique_ptr<Node> node = build(element);
    if (!node) continue;
    node->position(element.place.x, element.place.y);
    Node& added = adopt(std::move(node));
    if (auto* clip = dynamic_cast<Clip*>(&added)) clip->runOn(stage().clock());
  }
}

// Keeps the usual result if something below the view hears it. Otherwise it goes from the top
// child down, collecting the bounds of deaf ones, to the first that hears. A small label on a
// button thus passes the touch on, while a picture over the whole button keeps it.
Node* View::hit(Point own) {
  Node* const found = Node::hit(own);
  if (!found || isHeard(*found, *this)) return found;
  std::vector<Rect> covers;
  for (int i = children(); i-- > 0;) {
    Node& element = child(i);
    Node* const touched = element.hit(element.matrix().inverse() * own);
    if (!touched) continue;
    if (isHeard(*touched, *this)) {
      const Rect whole = element.bounds();
      // True when one cover alone contains the whole element; two that each hide half of it do not
      // count.
      const auto hides = [&whole](const Rect& cover) { return cover.common(whole) == whole; };
      // Some layouts have a picture where others have a button.
      const bool isTapped = dynamic_cast<Button*>(&element) || dynamic_cast<Image*>(&element);
      return isTapped && std::ranges::none_of(covers, hides) ? touched : found;
    }
    covers.push_back(touched->bounds(*this));
  }
  return found;
}

Node* View::latest(std::string_view name) const {
  for (int i = children(); i-- > 0;)
    if (child(i).name() == name) return &child(i);
  return hidden_ ? hidden_->find(name) : nullptr;
}

std::unique_ptr<Node> View::makeSpare(std::string_view name) const {
  const LayoutElement* element = layout_.find(name);
  return element ? build(*element) : nullptr;
}

NineSlice* View::sliceWhole(std::string_view name) {
  Node* const found = latest(name);
  const LayoutElement* element = layout_.find(name);
  if (!dynamic_cast<Image*>(found) || !element) return nullptr;
  const Size whole = partOf(element->part, element->pack).size;
  LayoutElement sliced = *element;
  // A grid as large as the picture itself makes all of it the part that grows.
  sliced.grid = Rect{0, 0, whole.width, whole.height};
  std::unique_ptr<Node> node = build(sliced);
  auto* const bar = dynamic_cast<NineSlice*>(node.get());
  if (!bar) return nullptr;
  node->position(element->place.x, element->place.y);
  // The bar takes the index of the old picture, which must be read before that is removed, so the
  // drawing order stays as it was.
  adopt(std::move(node), found->index());
  found->remove();
  return bar;
}

Node& View::standIn(std::string_view name, std::unique_ptr<Node> empty) {
  if (!hidden_) {
    hidden_ = add<Node>();
    hidden_->visible(false);
  }
  empty->name(std::string(name));
  return hidden_->adopt(std::move(empty));
}

void View::traceLack(std::string_view name) const {
  traceOnce(layout_.name + " has no such " + std::string(name));
}

ListedElement::ListedElement(const char* layout, const char* name, std::optional<ElementKind> kind,
                             bool sliced)
    : layout(layout), name(name), kind(kind), sliced(sliced) {
  // The list keeps the address, so an entry has to last as long as the program; ELEMENT makes them
  // static.
  listed().push_back(this);
}

bool isAsked(std::string_view layout, std::string_view element) {
  return std::ranges::any_of(
      listed(), [&](const ListedElement* each) { return each->layout == layout && each->name == element; });
}

std::vector<std::string> compareViewsWithLayouts() {
  std::vector<std::string> faults;
  std::map<std::string, Layout> layouts;
  for (const ListedElement* element : listed()) {
    std::string file = std::string("ui/") + element->layout + ".xml";
    try {
      if (!layouts.contains(file)) layouts[file] = readLayout(readFile(file).value_or(""));
      std::string fault = faultOf(*element, layouts[file]);
      if (!fault.empty()) faults.push_back(file + " " + fault + element->name);
    } catch (const std::exception& fault) {
      faults.push_back(file + ": " + fault.what());
      // Stored so that the file is not read again, with the same exception, for each of its other
      // elements.
      layouts[file] = {};
    }
  }
  return faults;
}
