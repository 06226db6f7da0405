/*
 * Turns a find of the hero search into what can be shown: name, colour, icon and the bars of a
 * hero's card. A find is either an amount, described by a row of AMOUNTS, or a hero or material,
 * described by an ItemShowVo from EasyGet. The functions try one source and fall back on the
 * other, so a new kind of amount needs just a row in the table.
 */
#include "game/hero/HeroExtractHelp.h"

#include <algorithm>

#include "game/award/ItemIcon.h"
#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/hero/HeroModel.h"
#include "game/ui/NumberHelp.h"
#include "proto/Heroes.h"

namespace {

constexpr int WHITE_QUALITY = 1;

struct Amount {
  int type;
  const char* name;  // of its text
  Icon icon;
  int quality = WHITE_QUALITY;
};
// A row without a quality is white. The types must differ, because the first match is taken.
constexpr Amount AMOUNTS[] = {{LotteryPrize::HeroSouls, "heroSoul", Icon::JiangHunShi, HeroInfo::PURPLE},
                              {LotteryPrize::StrengthenStones, "strengthenStone", Icon::StrengthenStone},
                              {LotteryPrize::Merit, "gongxun", Icon::MinStone},
                              {LotteryPrize::Prestige, "prestige", Icon::Prestige},
                              {LotteryPrize::Peaches, "peach", Icon::BingShuCanJuan}};

const Amount* amountOf(const HeroExtractVo& find) {
  const auto* amount = std::ranges::find(AMOUNTS, find.type, &Amount::type);
  return amount == std::end(AMOUNTS) ? nullptr : amount;
}

// Heroes and materials; anything else has no name.
ItemShowVo itemOf(const HeroExtractVo& find) {
  if (find.type == LotteryPrize::Material) return EasyGet::getHeroMaterial(find.itemid, find.itemcount);
  if (find.type != LotteryPrize::Hero) return {};
  ItemShowVo hero = EasyGet::getHero({.id = find.itemid});
  // The hero's own row decides the quality; without one, what getHero() gave stays.
  if (const HeroInfo* info = getHeroInfo(find.itemid)) hero.quality = info->quality;
  return hero;
}

}  // namespace

uint32_t HeroExtractHelp::getColor(const HeroExtractVo& find) {
  const Amount* amount = amountOf(find);
  const int quality = amount ? amount->quality : itemOf(find).quality;
  // A quality of 0 means that none is known, and white stands in for it.
  return getHeroColor(quality ? quality : WHITE_QUALITY);
}

std::string HeroExtractHelp::getName(const HeroExtractVo& find) {
  const Amount* amount = amountOf(find);
  return amount ? lang(amount->name) : itemOf(find).name;
}

// Null when the find is neither an item with a name nor a listed amount; callers have to check.
std::unique_ptr<Node> HeroExtractHelp::getIcon(const HeroExtractVo& find, Size size) {
  if (const ItemShowVo item = itemOf(find); !item.name.empty()) return makeIcon(item, size);
  const Amount* amount = amountOf(find);
  if (!amount) return nullptr;
  // The colons are needed: without them the name would mean this class's own getIcon.
  std::unique_ptr<Node> icon = ::getIcon(amount->icon);
  icon->size(size.width, size.height);
  return icon;
}

// Souls that carry a hero's id came in place of that hero, and itemcount is their number. Souls
// with id 0 are a plain amount and get no card.
bool HeroExtractHelp::isChange(const HeroExtractVo& find) {
  return find.type == LotteryPrize::HeroSouls && find.itemid > 0;
}

// Shares of the usual full value, in the order of the card's four bars: a force of 80 gives 0.8,
// and 300 troops give 0.75. They aren't capped, so 120 gives 1.2. An unknown hero gets four zeros.
std::array<float, 4> HeroExtractHelp::getScaleList(int heroId) {
  const HeroInfo* hero = getHeroInfo(heroId);
  if (!hero) return {};
  constexpr float USUAL = 100, USUAL_TROOPS = 400;
  return {static_cast<float>(hero->initForce) / USUAL, static_cast<float>(hero->initCommand) / USUAL,
          static_cast<float>(hero->initIntelligence) / USUAL,
          static_cast<float>(hero->initHp) / USUAL_TROOPS};
}
