/*
 * Turns the text of a table cell into the type that the receiving member asks for. Numbers go
 * through from_chars and must fill the whole text; what fails is noted by doubt() in the caller's
 * list, if there is one, and reading goes on. Lists are split at their commas, and each numeric
 * part becomes a Cell of its own that shares that list.
 */
#include "game/core/Cell.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "game/core/Split.h"

namespace {

// An empty text is 0 and not a fault. Otherwise the number must reach the end of the text: "1,2"
// stops at the comma and gives NaN, which the callers take as unreadable.
double real(std::string_view text) {
  if (text.empty()) return 0;
  double number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  const bool whole = error == std::errc{} && end == text.data() + text.size();
  return whole ? number : std::numeric_limits<double>::quiet_NaN();
}

}  // namespace

// Stores a view and no copy, so the table's text must outlive the list.
void Cell::doubt() const {
  if (unreadable) unreadable->push_back(text);
}

template <class Number>
Listed<Number> Cell::numbers() const {
  Listed<Number> result;
  if (text == "null") return result;  // as some databases write nothing
  // Passing the list on means that only the bad part is noted: "1,x,3" gives 1, 0, 3 and notes
  // "x".
  for (const auto part : split(text, ',')) result.push_back(Cell(part, unreadable));
  return result;
}

Cell::operator double() const {
  const double number = real(text);
  if (std::isnan(number)) doubt();
  return number;
}

Cell::operator int() const {
  const double number = real(text);
  // A comparison with NaN is false, so unreadable texts fall through to doubt() together with
  // numbers too large for an int. The cast drops the fraction: 3.9 becomes 3, and -3.9 becomes -3.
  if (std::abs(number) <= std::numeric_limits<int>::max()) return static_cast<int>(number);
  doubt();
  return 0;
}

// Read as an integer from the start, because a double can't hold every integer above 2^53 exactly.
// "12.5" stops at the point and is doubted.
Cell::operator int64_t() const {
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (end == text.data() + text.size()) return number;
  doubt();
  return 0;
}

Cell::operator Listed<int>() const { return numbers<int>(); }

Cell::operator Listed<int64_t>() const { return numbers<int64_t>(); }

Cell::operator Listed<std::string>() const {
  Listed<std::string> result;
  for (const auto part : split(text, ',')) result.emplace_back(part);
  return result;
}

Cell::operator Listed<ItemCount>() const {
  const Listed<ItemCount> items = itemCounts(text);
  const bool isNone = text.empty() || text == "{}";
  // itemCounts reads its numbers without a list for doubts, so faults are recognised by the
  // result: items where none were written, none where some were, or an id or count of 0. "501:x"
  // gives a count of 0 and is noted whole.
  if (items.empty() != isNone ||
      std::ranges::any_of(items, [](const ItemCount& item) { return !item.id || !item.count; }))
    doubt();
  return items;
}
