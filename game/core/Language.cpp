/*
 * Holds the game's sentences by id and fills in their placeholders. readLanguage adds to the
 * shared map or overwrites what is there, and lang looks a sentence up and builds a new text from
 * it.
 */
#include "game/core/Language.h"

#include <charconv>
#include <functional>
#include <map>
#include <pugixml.hpp>

#include "engine/platform/Log.h"

namespace {

// The transparent comparison lets lang search by string_view without making a string.
std::map<std::string, std::string, std::less<>> texts;

}  // namespace

LangValue::LangValue(std::string_view name, double number) : name(name) {
  char digits[32];
  text.assign(digits, std::to_chars(digits, digits + sizeof digits, number).ptr);
}

std::string lang(std::string_view id, std::initializer_list<LangValue> values) {
  auto known = texts.find(id);
  if (known == texts.end()) return "";
  const std::string& pattern = known->second;
  std::string text;
  // A percent sign without a matching value is copied, and the search goes on one character later.
  // So in "50% off: %value%" the first sign stays and the placeholder is still found. Inserted
  // values aren't scanned again.
  for (size_t at = 0; at < pattern.size();) {
    size_t close = pattern[at] == '%' ? pattern.find('%', at + 1) : std::string::npos;
    std::string_view name;
    if (close != std::string::npos) name = std::string_view(pattern).substr(at + 1, close - at - 1);
    auto value =
        std::find_if(values.begin(), values.end(), [&](const LangValue& each) { return each.name == name; });
    if (close == std::string::npos || value == values.end()) {
      text += pattern[at++];
    } else {
      text += value->text;
      at = close + 1;
    }
  }
  return text;
}

bool readLanguage(std::string_view xml) {
  pugi::xml_document document;
  auto parsed = document.load_buffer(xml.data(), xml.size());
  // Checked before anything is stored, so a rejected table leaves the texts as they were.
  if (!parsed || !document.document_element().attribute("id")) {
    trace(std::string("not a language table: ") + parsed.description());
    return false;
  }
  for (pugi::xml_node text : document.document_element().children("text"))
    texts[text.attribute("id").value()] = text.text().get();
  return true;
}
