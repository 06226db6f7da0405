#include "game/core/Cell.h"

#include <charconv>
#include <cmath>
#include <limits>

#include "game/core/Split.h"

Cell::operator double() const {
  if (text.empty()) return 0;
  double number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  const bool whole = error == std::errc{} && end == text.data() + text.size();
  return whole ? number : std::numeric_limits<double>::quiet_NaN();
}

Cell::operator int() const {
  const double number = *this;
  const bool fits = std::abs(number) <= std::numeric_limits<int>::max();  // false for NaN
  return fits ? static_cast<int>(number) : 0;
}

Cell::operator int64_t() const {
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return end == text.data() + text.size() ? number : 0;
}

Cell::operator std::vector<int>() const {
  std::vector<int> result;
  for (const auto part : split(text, ',')) result.push_back(Cell(part));
  return result;
}

Cell::operator std::vector<int64_t>() const {
  std::vector<int64_t> result;
  for (const auto part : split(text, ',')) result.push_back(Cell(part));
  return result;
}

Cell::operator std::vector<std::string>() const {
  std::vector<std::string> result;
  for (const auto part : split(text, ',')) result.emplace_back(part);
  return result;
}

Cell::operator std::vector<ItemCount>() const { return itemCounts(text); }
