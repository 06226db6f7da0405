#pragma once

#include <algorithm>
#include <compare>
#include <concepts>
#include <cstdint>
#include <limits>
#include <type_traits>

// Numbers from outside can be absurd. One that is reckoned with in here stays at the end of its range where a
// plain one would leave it:
//   const int next = Bounded(message.level()) + 1;
template <std::signed_integral Number>
class Bounded {
 public:
  constexpr explicit Bounded(Number value) : value_(value) {}
  template <std::same_as<Number> Same>  // nothing narrower, or an end would be lost on the way
  constexpr operator Same() const {
    return value_;
  }
  constexpr auto operator<=>(Number other) const { return value_ <=> other; }
  constexpr bool operator==(Number other) const { return value_ == other; }

  template <std::signed_integral Other>
  constexpr Bounded operator+(Other other) const {
    Number sum;
    return Bounded(__builtin_add_overflow(value_, other, &sum) ? end(other > 0) : sum);
  }
  template <std::signed_integral Other>
  constexpr Bounded operator-(Other other) const {
    Number difference;
    return Bounded(__builtin_sub_overflow(value_, other, &difference) ? end(other < 0) : difference);
  }
  template <std::signed_integral Other>
  constexpr Bounded operator*(Other other) const {
    Number product;
    return Bounded(__builtin_mul_overflow(value_, other, &product) ? end((value_ > 0) == (other > 0))
                                                                   : product);
  }

 private:
  static constexpr Number end(bool upper) {
    return upper ? std::numeric_limits<Number>::max() : std::numeric_limits<Number>::min();
  }

  Number value_;
};

// What many reckon with is brought within reason where it arrives, so that they need not think of it:
//   user.level = upTo(MOST_LEVEL, message.level());
template <std::signed_integral Number>
constexpr Number upTo(Number most, std::type_identity_t<Number> told) {
  return std::clamp(told, Number{0}, most);
}
inline constexpr int MOST_LEVEL = 9999, MOST_USES = 1'000'000;
inline constexpr int64_t MOST_TIME = 253'402'300'799'000;  // the last of the year 9999, in milliseconds
