#include "game/item/GemstoneVo.h"

#include <cmath>

#include "game/core/Language.h"
#include "game/item/GemstoneGrowInfo.h"
#include "game/item/ItemModel.h"

namespace {

const GemstoneGrowInfo* growth(int level, int quality) {
  for (const GemstoneGrowInfo& info : table<GemstoneGrowInfo>())
    if (info.lv == level && info.quality == quality) return &info;
  return nullptr;
}

constexpr struct {
  int property;
  int GemProperties::*value;
} AMOUNTS[] = {
    {GemProperty::Attack, &GemProperties::attack},
    {GemProperty::Defence, &GemProperties::defence},
    {GemProperty::Magic, &GemProperties::magic},
    {GemProperty::Troops, &GemProperties::hp},
    {GemProperty::FirstStrike, &GemProperties::firstValue},
    {GemProperty::Heroic, &GemProperties::heroic},
    {GemProperty::Tenacity, &GemProperties::tenacity},
    {GemProperty::Force, &GemProperties::force},
    {GemProperty::Intelligence, &GemProperties::intelligence},
    {GemProperty::Command, &GemProperties::command},
};

constexpr struct {
  int property;
  double GemProperties::*value;
} SHARES[] = {
    {GemProperty::Crit, &GemProperties::critValue},
    {GemProperty::NoCrit, &GemProperties::noCritValue},
};

std::string percentage(double share) {
  std::string text = std::to_string(std::round(share * 10000) / 100);
  text.erase(text.find_last_not_of('0') + 1);
  if (text.ends_with('.')) text.pop_back();
  return text;
}

}  // namespace

std::string getGemstonePropertyName(int property) {
  static constexpr const char* NAMES[] = {"gongji",   "fangyu", "fali",  "bingli",    "xiangong",  "renxing",
                                          "yingyong", "wuli",   "zhili", "tongshuai", "mingzhong", "shanbi",
                                          "xianzhi",  "didang", "baoji", "mianbao"};
  if (property < GemProperty::Attack || property > GemProperty::NoCrit) return "";
  return lang(std::string("talisman_tip_") + NAMES[property - 1]);
}

const GemstoneInfo* GemstoneVo::gemstoneInfo() const {
  const ItemVo* owned = model<ItemModel>().getItem(signalId);
  return table<GemstoneInfo>().find(owned ? owned->itemId : itemId);
}

int GemstoneVo::totalExp() const {
  const GemstoneInfo* info = gemstoneInfo();
  int total = exp;
  for (int passed = 1; info && passed < level; ++passed)
    if (const GemstoneGrowInfo* step = growth(passed, info->quality)) total += step->exp;
  return total;
}

GemstoneVo getGemstoneVo(int itemId, int level, int exp) {
  GemstoneVo gem{.itemId = itemId, .level = level, .exp = exp};
  const GemstoneInfo* info = gem.gemstoneInfo();
  const GemstoneGrowInfo* grown = info ? growth(level, info->quality) : nullptr;
  if (!grown) return gem;
  gem.maxTrainValue = info->addition;
  gem.scrap = grown->piece;
  gem.digest = grown->essence;
  for (const auto& [property, value] : AMOUNTS)
    if (const int sum = info->properties.*value + grown->properties.*value; sum > 0)
      gem.properties.push_back({property, std::to_string(sum)});
  for (const auto& [property, value] : SHARES)
    if (const double sum = info->properties.*value + grown->properties.*value; sum > 0)
      gem.properties.push_back({property, percentage(sum)});
  return gem;
}
