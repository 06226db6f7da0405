/*
 * Replaces each place in braces in a drawing by text or by a calculated number. fill() copies what
 * lies between the places; a plain name goes to textOf(), which also derives shades, and anything
 * else is parsed by Sum. Inserted text is not searched for places again. Any place that cannot be
 * resolved throws, so no open brace reaches the result.
 */
#include "tools/paint/Fill.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <numbers>
#include <sstream>
#include <stdexcept>

namespace {

// Each part of a colour moves by the share of its distance to the target.
struct Shade {
  std::string_view name;
  long towards;
  double share;
};
constexpr Shade SHADES[] = {{"dark", 0, 0.35}, {"light", 0xffffff, 0.3}, {"warm", 0x9a2a2a, 0.3}};

// "#804020" in dark becomes "#532a15": 128 loses 35 percent and rounds to 83, 64 to 42, 32 to 21.
std::string mix(const std::string& colour, const Shade& shade) {
  const long rgb = std::strtol(colour.c_str() + 1, nullptr, 16);
  long mixed = 0;
  for (int shift : {16, 8, 0}) {
    const long part = rgb >> shift & 0xff, wanted = shade.towards >> shift & 0xff;
    mixed = mixed << 8 | std::lround(part + (wanted - part) * shade.share);
  }
  char text[8];
  std::snprintf(text, sizeof text, "#%06lx", mixed);
  return text;
}

// An exact name wins, so a table may set "robe.dark" itself. Otherwise the last dot is split off
// and the rest looked up the same way, which lets shades stack. Only colours written as "#" and
// six digits can be shaded.
std::string textOf(const std::string& name, const Values& values) {
  if (const auto value = values.find(name); value != values.end()) return value->second;
  if (const auto dot = name.rfind('.'); dot != std::string::npos) {
    const std::string colour = textOf(name.substr(0, dot), values);
    const auto shade = std::ranges::find(SHADES, std::string_view(name).substr(dot + 1), &Shade::name);
    if (colour.size() == 7 && shade != std::end(SHADES)) return mix(colour, *shade);
  }
  throw std::runtime_error("nobody says what {" + name + "} is");
}

// sum = product { ("+" | "-") product }, product = factor { ("*" | "/") factor }, factor = number | name |
// "(" sum ")" | "sin(" sum ")"
class Sum {
 public:
  // One method for each level of the grammar, all moving the same position forward. Loops rather
  // than recursion make equal signs group from the left: 8-2-1 is 5.
  Sum(const std::string& text, const Values& values) : text(text), values(values) {}

  double value() {
    const double result = sum();
    // Whatever is left over, such as a stray bracket or a space, makes the whole place invalid.
    if (at != text.size()) throw std::runtime_error("{" + text + "} is no number");
    return result;
  }

 private:
  double sum() {
    double result = product();
    while (next("+-")) result = text[at++] == '+' ? result + product() : result - product();
    return result;
  }

  double product() {
    double result = factor();
    while (next("*/")) result = text[at++] == '*' ? result * factor() : result / factor();
    return result;
  }

  double factor() {
    // A sign is not part of a word, so a place must say {0-x} rather than {-x}; a looked-up value
    // may well be negative.
    const auto begin = at;
    while (at < text.size() && (std::isalnum(text[at]) || text[at] == '.')) ++at;
    const std::string word = text.substr(begin, at - begin);
    if (next("(")) {
      ++at;
      const double inner = sum();
      if (!next(")") || !(word.empty() || word == "sin"))
        throw std::runtime_error("{" + text + "} lacks a bracket");
      ++at;
      // Angles are in degrees: sin(30) is 0.5.
      return word.empty() ? inner : std::sin(inner * std::numbers::pi / 180);
    }
    const std::string number = !word.empty() && std::isalpha(word[0]) ? textOf(word, values) : word;
    char* end = nullptr;
    const double result = std::strtod(number.c_str(), &end);
    // The number must reach the end of its text, so "12px" is refused.
    if (number.empty() || *end) throw std::runtime_error("{" + text + "}: \"" + number + "\" is no number");
    return result;
  }

  bool next(const char* signs) const {
    return at < text.size() && std::string(signs).find(text[at]) != std::string::npos;
  }

  const std::string& text;
  const Values& values;
  std::size_t at = 0;
};

// Decides between text and number: {width} is inserted as it stands, {width-4} is calculated.
bool isName(const std::string& place) {
  return std::isalpha(place[0]) &&
         std::ranges::all_of(place, [](unsigned char c) { return std::isalnum(c) || c == '.'; });
}

}  // namespace

// Words are split at spaces, so a value cannot contain one. Only the first = separates, and a
// repeated name keeps its last value.
Values readValues(const std::string& words) {
  Values values;
  std::istringstream rest(words);
  for (std::string word; rest >> word;) {
    const auto equals = word.find('=');
    if (equals == std::string::npos) throw std::runtime_error("\"" + word + "\" lacks its =");
    values[word.substr(0, equals)] = word.substr(equals + 1);
  }
  return values;
}

std::string shortNumber(double value) {
  char text[32];
  // Six significant digits: from a million on, the result has an exponent, as in "1e+06".
  std::snprintf(text, sizeof text, "%.6g", value);
  return text;
}

std::string fill(const std::string& drawing, const Values& values) {
  std::string result;
  std::size_t at = 0;
  for (std::size_t open; (open = drawing.find('{', at)) != std::string::npos;) {
    const auto close = drawing.find('}', open);
    if (close == std::string::npos || close == open + 1)
      throw std::runtime_error("a place without name or end");
    const std::string place = drawing.substr(open + 1, close - open - 1);
    result.append(drawing, at, open - at);
    result += isName(place) ? textOf(place, values) : shortNumber(Sum(place, values).value());
    at = close + 1;
  }
  return result.append(drawing, at);
}
