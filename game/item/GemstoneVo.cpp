/*
 * Works out what a gem is worth from its item, level and experience, and puts its properties into
 * words. getGemstoneVo joins the gem's own row with the one for its level and quality, and passes
 * the sum on as text to readProperties.
 */
#include "game/item/GemstoneVo.h"

#include "game/core/Bounded.h"
#include "game/core/Language.h"
#include "game/item/GemstoneGrowInfo.h"
#include "game/item/ItemModel.h"

std::string getGemstonePropertyName(int property) {
  // In the order of GemProperty, which starts at 1: property 1 reads talisman_tip_gongji. Numbers
  // outside 1 to 16 give an empty name.
  static constexpr const char* NAMES[] = {"gongji",   "fangyu", "fali",  "bingli",    "xiangong",  "renxing",
                                          "yingyong", "wuli",   "zhili", "tongshuai", "mingzhong", "shanbi",
                                          "xianzhi",  "didang", "baoji", "mianbao"};
  if (property < GemProperty::Attack || property > GemProperty::NoCrit) return "";
  return lang(std::string("talisman_tip_") + NAMES[property - 1]);
}

std::string valueOf(const ItemProperty& gain) {
  // Property 15 with value 1 reads "1%", property 1 with 40 just "40".
  return gain.type >= GemProperty::Hit ? gain.value + "%" : gain.value;
}

std::string holeName(int hole) { return lang("talisman_hole" + std::to_string(hole)); }

const GemstoneInfo* GemstoneVo::gemstoneInfo() const {
  const ItemVo* owned = model<ItemModel>().getItem(signalId);
  // An owned gem is known by its item; one made from the tables falls back on its itemId.
  return table<GemstoneInfo>().find(owned ? owned->itemId : itemId);
}

int GemstoneVo::totalExp() const {
  const GemstoneInfo* info = gemstoneInfo();
  Bounded total(exp);
  // At level 3 with 50, after steps of 100 and 200, the total is 350.
  for (const GemstoneGrowInfo& step : table<GemstoneGrowInfo>())
    if (info && step.quality == info->quality && step.lv < level) total = total + step.exp;
  return total;
}

GemstoneVo getGemstoneVo(int itemId, int level, int exp) {
  GemstoneVo gem{.itemId = itemId, .level = level, .exp = exp};
  const GemstoneInfo* info = gem.gemstoneInfo();
  const GemstoneGrowInfo* grown = info ? getGemstoneGrow(level, info->quality) : nullptr;
  // Unknown item or level: the properties stay empty, which showNext in the training view takes as
  // no next level.
  if (!grown) return gem;
  gem.maxTrainValue = info->addition;
  gem.scrap = grown->piece;
  gem.digest = grown->essence;
  // Adds only the row of this level, not those below it, so each row has to hold the whole growth.
  gem.properties = readProperties(effectOf(raised(info->properties, grown->properties), info->position));
  return gem;
}

// Only a trained gem, above level 1, goes through withoutGold.
int ownFragments(const GemstoneVo& gem) { return gem.level > 1 ? withoutGold(gem.scrap) : gem.scrap; }
