#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/award/AwardInfo.h"

struct HeroVo;
struct ItemVo;

// Something to be had, as lists, stores and rewards show it: a picture with a name, an amount and a tip.
struct ItemShowVo {
  static constexpr int HERO_MATERIAL = 1010, HERO = 1011;

  int itemType = 0;  // ItemType::…, HERO_MATERIAL or HERO; 0: a kind of award, a formation
  int id = 0;        // AwardKind::…, the row of its table, the level of a weapon or armour
  int signalId = 0;  // the player's own item; 0 any of its kind
  std::string name;  // empty: no table knows it
  std::string iconRes;
  std::string desc;
  int quality = 0;
  int64_t number = 1;
  bool isItem = true;  // false: rewards show it as a line "+500"

  uint32_t qualityColor() const;
  std::string getTip() const;      // "钱币：500"
  std::string wordsImage() const;  // the name of a kind of award as a picture, empty for some
};

// Everything that can be shown, each from what it is known by.
namespace EasyGet {

ItemShowVo getAward(int kind, int64_t number = 0);
ItemShowVo getWeapon(int level);
ItemShowVo getArmor(int level);
ItemShowVo getFabao(int id, int signalId = 0);  // a magic weapon
ItemShowVo getAmulet(int id, int signalId = 0);
ItemShowVo getGem(int id, int signalId = 0);
ItemShowVo getHeroMaterial(int id, int64_t number);
ItemShowVo getHero(const HeroVo& hero);
ItemShowVo getFormation(int id);
ItemShowVo getItem(const ItemVo& item);

// What an award grants: amounts, then star-up materials, then items. Costs are left out.
std::vector<ItemShowVo> analysisAwards(const AwardInfo& award);

}  // namespace EasyGet

// What a row of the award table grants, in the order in which fixed rewards are shown.
std::vector<ItemShowVo> getAwardList(int awardId);
std::vector<ItemShowVo> buildAwardItemVoList(const AwardInfo& award);
