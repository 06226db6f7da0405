/*
 * Reads entries of type and value; those with fewer than two parts are left out, and parts beyond
 * the second are ignored.
 */
#include "game/item/ItemProperty.h"

#include "game/core/Cell.h"
#include "game/core/Split.h"

std::vector<ItemProperty> readProperties(std::string_view text) {
  std::vector<ItemProperty> properties;
  for (const std::string_view entry : split(text, ';')) {
    const auto parts = split(entry, ',');
    if (parts.size() >= 2) properties.push_back({Cell(parts[0]), std::string(parts[1])});
  }
  return properties;
}
