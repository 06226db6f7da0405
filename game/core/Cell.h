#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/ItemCounts.h"
#include "game/core/Listed.h"

// What stands in one cell of a table. It becomes whatever the member that takes it is: an empty or
// unreadable number is 0, a list is split at its commas. Whoever wants to know which numbers were
// unreadable gives a list for them.
class Cell {
 public:
  explicit Cell(std::string_view text = {}, std::vector<std::string_view>* unreadable = nullptr)
      : text(text), unreadable(unreadable) {}

  operator std::string() const { return std::string(text); }
  operator int() const;      // without its fraction; "1,2" is no number and so 0
  operator double() const;   // a text that is no number is NaN
  operator int64_t() const;  // numbers of players and the like, which have no fraction
  operator Listed<int>() const;
  operator Listed<int64_t>() const;
  operator Listed<std::string>() const;
  operator Listed<ItemCount>() const;

  // So many numbers, such as a place "478,315"; those that are missing are 0.
  template <std::size_t N>
  operator std::array<int, N>() const {
    const Listed<int> numbers = *this;
    std::array<int, N> result{};
    for (std::size_t i = 0; i < N; ++i) result[i] = numbers[i];
    return result;
  }

 private:
  template <class Number>
  Listed<Number> numbers() const;
  void doubt() const;

  std::string_view text;
  std::vector<std::string_view>* unreadable;
};
