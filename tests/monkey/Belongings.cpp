#include "tests/monkey/Belongings.h"

#include <algorithm>

#include "game/adviser/ArmyAdviserModel.h"
#include "game/formation/FormationModel.h"
#include "game/growth/BookModel.h"
#include "game/growth/DanceSoulModel.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroModel.h"
#include "game/item/ItemModel.h"
#include "game/player/UserModel.h"

namespace {

template <class... Numbers>
std::string line(std::string what, Numbers... numbers) {
  ((what += " " + std::to_string(numbers)), ...);
  return what;
}

}  // namespace

std::vector<std::string> belongings() {
  const UserVo& user = model<UserModel>().userVo;
  const UserStorylineVo& campaign = model<UserModel>().userStorylineVo;
  std::vector<std::string> all = {
      line("level, experience", user.level, user.exp, user.maxExp),
      line("coins, gold, provisions", user.coin, user.goldCoin, user.anima),
      line("peaches, war souls, stones", user.peach, user.battleSoul, user.strengthenStone),
      line("merit, shovels, gem pieces", user.minStone, user.hoe, user.piece1, user.piece2),
      line("souls", user.blueSoul, user.purpleSoul, user.orangeSoul, user.heroSoul, user.wuSoul),
      line("prestige", user.prestige, user.prestigeLevel),
      line("power", user.fightForce, user.firstFightValue),
      line("map, stronghold", campaign.storylineMapId, campaign.storylineNowPointId),
      line("star of the book", model<BookModel>().currentNowId)};
  for (const int button : user.openMainIconButtonIds) all.push_back(line("function", button));
  for (const int point : campaign.storylineOpenPointIdList) all.push_back(line("open stronghold", point));
  for (const auto& [id, count] : user.heroItems) all.push_back(line("material", id, count));
  for (const auto& [id, hero] : model<HeroModel>().getHeroList())
    all.push_back(line("hero", id, hero.star, hero.trainLevel, hero.hp, hero.attack, hero.combatPower));
  for (const auto& [id, item] : model<ItemModel>().allItemList())
    all.push_back(line("item", id, item.itemType, item.itemId, item.containerId, item.containerIndex));
  for (const auto& [id, lineUp] : model<FormationModel>().getAllFormation())
    all.push_back(line("line-up", id) + " " + lineUp.text());
  for (const auto& soul : model<DanceSoulModel>().getVos())
    all.push_back(line("war soul", soul.id, soul.lv, soul.exp));
  if (const auto& adviser = model<ArmyAdviserModel>().adviser)
    all.push_back(line("adviser", adviser->level, adviser->exp));
  for (const auto& task : model<GuideModel>().guidArr())
    all.push_back(line("task", task.questId, task.nowCount));
  std::ranges::sort(all);
  return all;
}
