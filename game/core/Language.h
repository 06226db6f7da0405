#pragma once

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>

// What a placeholder of a text is replaced by.
struct LangValue {
  std::string_view name;
  std::string text;

  LangValue(std::string_view name, std::string_view text) : name(name), text(text) {}
  LangValue(std::string_view name, std::integral auto number) : name(name), text(std::to_string(number)) {}
  LangValue(std::string_view name, double number);  // as short as it can be written
};

// The sentence of a text id, with each %name% replaced: lang("goldBuyNotice", {{"value", price}}).
// An id without a sentence gives "", and callers may test for that.
std::string lang(std::string_view id, std::initializer_list<LangValue> values = {});

// Reads a language table: a root with the language's code, and a `text` element for each id.
// It lies over any earlier table: what it doesn't say stays. False when the text is no such table.
bool readLanguage(std::string_view xml);
