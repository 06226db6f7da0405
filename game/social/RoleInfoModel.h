#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/adviser/ArmyAdviserModel.h"
#include "game/core/Model.h"
#include "game/growth/BookModel.h"
#include "game/hero/HeroModel.h"
#include "game/item/ItemVo.h"
#include "game/item/MagicWeaponTipVo.h"
#include "game/item/TalismanVo.h"

// A hero in a profile.
struct RoleHeroVo {
  HeroVo hero;
  std::string roleName;
  std::string headImageRes;
  std::vector<ItemVo> items;  // that he wears
};

// The profile of a player.
struct RoleInfoVo {
  std::string name;
  int lv = 0;  // his heroes' too
  int64_t fightForce = 0;
  int arenaRank = 0;
  std::string sex;
  HeroInfoVo heroInfo;
  std::vector<RoleHeroVo> heroes;
  std::optional<BookVo> book;
  std::optional<ArmyAdviserVo> adviser;

  // What the worn items can do, by signalId. Things are numbered for each player apart.
  std::map<int, MagicWeaponTipVo> magicWeapons;
  std::map<int, TalismanVo> talismans;
};

class RoleInfoModel : public Model {
 public:
  RoleInfoVo other;  // the player whose profile was asked for last
};

RoleInfoVo myRoleInfo();
