#pragma once

#include <string>
#include <string_view>
#include <vector>

// Something that an item gives its wearer. Gems and talismans have GemProperty::…, magic weapons the rows of
// MagicWeaponPropertyInfo.
struct ItemProperty {
  int type = 0;
  std::string value;
  bool operator==(const ItemProperty&) const = default;
};

// "1,120;8,2;"
std::vector<ItemProperty> readProperties(std::string_view text);
