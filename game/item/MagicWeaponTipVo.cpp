/*
 * Adds up what a magic weapon's levels give and puts such properties into words.
 * getAllPropertyArr() merges the table's levels into one property per type, sorted by
 * inShownOrder(); getPropertyName() and getPropertyValue() then make the two halves of a line.
 * Both learn what sort of property it is through wordOf(), which compares the table's name with
 * language texts, so the names there and the texts have to agree.
 */
#include "game/item/MagicWeaponTipVo.h"

#include <array>
#include <map>

#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/core/Split.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/MagicWeaponPropertyInfo.h"

namespace {

// Rows of MagicWeaponPropertyInfo: up to the first one they are amounts.
enum { Amount = 9, Troops = 17 };

// The text "magic_…" that a property is called by. Which amount has which number, and which ability, is the
// table's affair.
std::string wordOf(const MagicWeaponPropertyInfo* info) {
  const std::string name = info ? info->name : "";
  for (const char* word :
       {"gongji1", "fangyu1", "fali1", "mingzhong1", "shanbi1", "baoji1", "mianbao1", "didang1", "xianzhi1",
        "beishui", "zhansha", "miaosha", "yibingbudao", "xianji", "gushou", "qishi", "bingzhongshuxing"})
    if (!name.empty() && lang(std::string("magic_") + word) == name) return word;
  return "";
}

// Grades count from 1: grade 3 takes GRADES[2], the text magic_qishida. A grade out of range gives
// no text.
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

// Goes over all properties once per type, so those of one type keep their order among themselves.
// A type missing from this list does not come out, so a new one needs a place here.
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
  for (int level = first; level < end; ++level) {
    // Level n is at n - 1, so first has to be at least 1; the default end of 33 stops after index
    // 31, the last of the 32 columns.
    const auto [type, value] = weapon->levels[level - 1];
    if (type == 0) continue;
    const auto [known, isNew] = sums.try_emplace(type, std::to_string(value));
    if (isNew) continue;
    if (type <= Amount) {
      // Amounts add up: "100" and 20 become "120".
      known->second = std::to_string(static_cast<int>(Cell(known->second)) + value);
    } else if (type == Troops) {
      // Kinds of troops are gathered, as in "3;5", which troops() splits again.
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
  std::string word = wordOf(table<MagicWeaponPropertyInfo>().find(type));
  if (!word.ends_with('1')) return word.empty() ? "" : lang("magic_beidong");
  // An amount has two texts that differ in the last digit: gongji1 is the name to compare, gongji2
  // the caption of the line.
  word.back() = '2';
  return lang("magic_" + word);
}

std::string getPropertyValue(const ItemProperty& property) {
  const auto& [type, value] = property;
  const MagicWeaponPropertyInfo* info = table<MagicWeaponPropertyInfo>().find(type);
  const std::string word = wordOf(info);
  if (word.empty()) return "";
  if (word.ends_with('1')) return "+" + value + info->unit;
  if (word == "yibingbudao") return info->name;
  if (word == "qishi") return spirit(Cell(value));
  if (word == "bingzhongshuxing") return troops(value);
  return info->name + "+" + value;
}

std::string getCorpPropertyName(int corps) {
  return corps >= 1 && corps <= 14 ? lang("corp_" + std::to_string(corps)) : "";
}

int getOneMagicWeaponMaxLevelByItemId(int itemId) {
  const MagicWeaponInfo* info = table<MagicWeaponInfo>().find(itemId);
  if (!info) return 0;
  // From the top down, so that a level in between that adds nothing does not end the search too
  // early.
  for (auto level = info->levels.size(); level > 0; --level)
    if (info->levels[level - 1][0]) return static_cast<int>(level);
  return 0;
}
