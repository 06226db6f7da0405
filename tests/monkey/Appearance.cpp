/*
 * Turns a view into sorted lines of text that can be compared, and taps through its tabs and list
 * rows. look walks the visible nodes and writes down labels, buttons and pictures, passing over
 * what changes by itself. Unrolled enlarges the lists for as long as it lives, so that their rows
 * can be seen by such a walk. Choices remembers the buttons at its creation and makes one choice
 * at each call of makeNext, until none is left.
 */
#include "tests/monkey/Appearance.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <string_view>

#include "engine/controls/Label.h"
#include "game/main/OnHookView.h"
#include "game/main/TaskButton.h"
#include "game/ui/DisplayImageLoader.h"

namespace {

// 1:59:07, or 3天12小时.
std::string withoutTimes(std::string_view text) {
  constexpr std::string_view DIGITS = "0123456789:", UNITS[] = {"天", "小时", "时", "分钟", "分", "秒"};
  std::string told;
  while (!text.empty()) {
    // A text of digits to its end gives npos, which min turns into the text's size.
    const size_t length = std::min(text.find_first_not_of(DIGITS), text.size());
    const std::string_view number = text.substr(0, length), rest = text.substr(length);
    // A number is a time if it has a colon or a unit follows. Only the number is replaced:
    // "3天12小时" becomes "(time)天(time)小时", while "12/30" stays.
    const bool isTime =
        number.find(':') != number.npos ||
        (length && std::ranges::any_of(UNITS, [&](auto unit) { return rest.starts_with(unit); }));
    told += isTime ? "(time)" : length ? number : text.substr(0, 1);
    // Without a digit one byte is copied and removed, so the loop always advances. Characters of
    // several bytes survive this, since none of their bytes looks like a digit.
    text.remove_prefix(std::max<size_t>(length, 1));
  }
  return told;
}

std::string placeOf(const Picture& picture) {
  std::string place = picture ? "a picture" : "no picture";
  for (const float number : {picture.area.x, picture.area.y, picture.area.width, picture.area.height})
    place += " " + std::to_string(std::lround(number));
  return place;
}

// It comes and goes by itself: what fades, where the lesson's arrow points, which task is offered, which
// function comes next, and what idle training brings.
bool isPassing(const Node& node) {
  constexpr std::string_view ARROWS_WORDS = "lb_txt", NEXT_FUNCTION = "lb_dse";
  return node.alpha() < 1 || node.name() == ARROWS_WORDS || node.name() == NEXT_FUNCTION ||
         dynamic_cast<const TaskButton*>(&node) || dynamic_cast<const OnHookView*>(&node);
}

void look(const Node& node, std::vector<std::string>& all) {
  // Returning here leaves out the children too.
  if (!node.visible() || isPassing(node)) return;
  const auto tell = [&](const std::string& what) { all.push_back(node.name() + ": " + what); };
  if (const auto* label = dynamic_cast<const Label*>(&node); label && !label->text().empty())
    tell(withoutTimes(label->text()));
  // Empty cells have no name, and an open bag keeps those that it once needed.
  if (const auto* button = dynamic_cast<const Button*>(&node); button && !node.name().empty())
    tell(button->enabled() ? "a button" : "off");
  if (const auto* image = dynamic_cast<const DisplayImageLoader*>(&node)) tell(placeOf(image->picture()));
  for (int i = 0; i < node.children(); ++i) look(node.child(i), all);
}

// Goes depth first and leaves out the node itself and whatever lies under an invisible child.
// makeNext counts rows in this order.
template <class Kind>
std::vector<Kind*> allIn(const Node& node) {
  std::vector<Kind*> found;
  for (int i = 0; i < node.children(); ++i) {
    if (!node.child(i).visible()) continue;
    if (auto* one = dynamic_cast<Kind*>(&node.child(i))) found.push_back(one);
    std::ranges::copy(allIn<Kind>(node.child(i)), std::back_inserter(found));
  }
  return found;
}

}  // namespace

Unrolled::Unrolled(const Node& view) {
  constexpr Size ENOUGH{800, 20'000};
  for (AnyList* list : allIn<AnyList>(view)) {
    // The size must be noted before the list is enlarged.
    lists_.emplace_back(*list, list->size());
    list->scrollTo({});
    list->size(ENOUGH);
  }
}

Unrolled::~Unrolled() {
  for (const auto& [list, size] : lists_)
    if (list) list->size(size);
}

std::vector<std::string> appearance(const Node& view) {
  std::vector<std::string> all;
  look(view, all);
  std::ranges::sort(all);
  return all;
}

Choices::Choices(const Node& view) {
  // Of several buttons with one name, the first found is kept.
  for (const Button* button : allIn<Button>(view)) buttons_.emplace(button->name(), button->enabled());
}

// Of two tabs, the one that was chosen was off, and now the other one is.
Button* Choices::tabBefore(const Node& view) const {
  const std::vector<Button*> buttons = allIn<Button>(view);
  const auto hasTurned = [this](const Button* button, bool isOn) {
    const auto before = buttons_.find(button->name());
    // A name that was not there at the beginning never counts as turned.
    return before != buttons_.end() && button->enabled() == isOn && before->second != isOn;
  };
  for (Button* chosen : buttons)
    for (const Button* other : buttons)
      if (chosen->parent() == other->parent() && hasTurned(chosen, true) && hasTurned(other, false))
        return chosen;
  return nullptr;
}

bool Choices::makeNext(const Node& view) {
  if (Button* tab = tabs_ > 0 ? tabBefore(view) : nullptr) {
    // The limit keeps tabs that go on changing from being tapped for ever.
    --tabs_;
    tab->tap();
    return true;
  }
  int row = next_++;
  for (AnyList* list : allIn<AnyList>(view)) {
    if (list->selected() == AnyList::NONE) continue;
    if (row < list->count()) {
      list->select(row);
      return true;
    }
    // Rows are numbered through all selectable lists. With lists of 3 and 2 rows, number 4 becomes
    // row 1 of the second, and number 5 finds none.
    row -= list->count();
  }
  return false;
}
