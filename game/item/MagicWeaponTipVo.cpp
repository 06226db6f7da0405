#include "game/item/MagicWeaponTipVo.h"

#include <array>
#include <map>

#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/core/Split.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/MagicWeaponPropertyInfo.h"

namespace {

// Rows of MagicWeaponPropertyInfo that are said in a way of their own. Up to Amount they are amounts, the
// last of which are rates.
enum { Hit = 4, Amount = 9, NotOneFalls = 13, Spirit = 16, Troops = 17 };

std::string nameOf(int type) {
  const MagicWeaponPropertyInfo* info = table<MagicWeaponPropertyInfo>().find(type);
  return info ? info->name : "";
}

std::string spirit(int grade) {
  constexpr std::array GRADES = {"xiao", "zhong", "da", "chao", "ji"};
  if (grade < 1 || grade > static_cast<int>(GRADES.size())) return "";
  return lang(std::string("magic_qishi") + GRADES[grade - 1]);
}

std::string troops(std::string_view corps) {
  std::string names;
  for (const std::string_view each : split(corps, ';')) {
    if (!names.empty()) names += "、";
    names += getCorpPropertyName(Cell(each));
  }
  return names;
}

}  // namespace

std::vector<ItemProperty> inShownOrder(const std::vector<ItemProperty>& properties) {
  std::vector<ItemProperty> ordered;
  for (const int type : {17, 16, 15, 14, 11, 10, 13, 1, 2, 3, 4, 5, 8, 6, 7, 9})
    for (const ItemProperty& property : properties)
      if (property.type == type) ordered.push_back(property);
  return ordered;
}

std::vector<ItemProperty> getAllPropertyArr(int itemId, int first, int end) {
  const MagicWeaponInfo* weapon = table<MagicWeaponInfo>().find(itemId);
  if (!weapon) return {};
  std::map<int, std::string> sums;
  for (int level = first; level < end && level <= static_cast<int>(weapon->levels.size()); ++level) {
    const auto [type, value] = weapon->levels[static_cast<size_t>(level - 1)];
    if (type == 0) continue;
    const auto [known, isNew] = sums.try_emplace(type, std::to_string(value));
    if (isNew) continue;
    if (type <= Amount) {
      known->second = std::to_string(static_cast<int>(Cell(known->second)) + value);
    } else if (type == Troops) {
      known->second += ";" + std::to_string(value);
    } else {
      known->second = std::to_string(value);  // an ability: the highest level's grade
    }
  }
  std::vector<ItemProperty> properties;
  for (const auto& [type, value] : sums) properties.push_back({type, value});
  return inShownOrder(properties);
}

std::string getPropertyName(int type) {
  constexpr std::array AMOUNTS = {"gongji", "fangyu",  "fali",   "mingzhong", "shanbi",
                                  "baoji",  "mianbao", "didang", "xianzhi"};
  if (type < 1 || type > Troops) return "";
  return type <= Amount ? lang(std::string("magic_") + AMOUNTS[type - 1] + "2") : lang("magic_beidong");
}

std::string getPropertyValue(const ItemProperty& property) {
  const auto& [type, value] = property;
  if (type < 1 || type > Troops) return "";
  if (type <= Amount) return "+" + value + unitOf(type);
  if (type == NotOneFalls) return nameOf(type);
  if (type == Spirit) return spirit(Cell(value));
  if (type == Troops) return troops(value);
  return nameOf(type) + "+" + value;
}

const char* unitOf(int type) { return type >= Hit && type <= Amount ? "%" : ""; }

std::string getCorpPropertyName(int corps) {
  return corps >= 1 && corps <= 14 ? lang("corp_" + std::to_string(corps)) : "";
}

int getOneMagicWeaponMaxLevelByItemId(int itemId) {
  const MagicWeaponInfo* info = table<MagicWeaponInfo>().find(itemId);
  if (!info) return 0;
  for (auto level = info->levels.size(); level > 0; --level)
    if (info->levels[level - 1][0]) return static_cast<int>(level);
  return 0;
}
