#pragma once

#include <algorithm>
#include <iterator>
#include <string_view>

#include "server/Player.h"

// What players type in for a gift. Each code is a line here; who gives the gift sees to it that nobody has it
// twice.
struct Code {
  std::string_view words;
  Purse brings;
  int privilege = 0;  // the gift among the privileges that asks for it; 0: the page for codes takes it
};

inline constexpr Code CODES[] = {
    {"桃园结义", {.blueSoul = 50}, 2},          // stands in the welcome letter
    {"开仓放粮", {.coin = 50000, .gold = 30}},  // stands in a letter of the fifth day
    {"草船借箭", {.purpleSoul = 30}, 3},        // some lord tells it in the chat, assets/tables/saying.tsv
};

// Null: there is none of that name. Keyboards like to add a space.
inline const Code* findCode(std::string_view words) {
  while (words.starts_with(' ')) words.remove_prefix(1);
  while (words.ends_with(' ')) words.remove_suffix(1);
  const auto* code = std::ranges::find(CODES, words, &Code::words);
  return code == std::end(CODES) ? nullptr : code;
}
