/*
 * Gathers the faults of the game's tables into one text. checkTables names the row types in
 * groups, and faultsOf asks the table of each row type for its faults and writes them one to a
 * line. The groups share nothing but the text they are appended to, so it stays empty only when no
 * listed table reports a fault.
 */
#include "game/content/Tables.h"

#include "game/activity/ActiveParamInfo.h"
#include "game/activity/FriendRewardInfo.h"
#include "game/activity/WeeklyTaskInfo.h"
#include "game/adviser/ArmyAdviserLevelInfo.h"
#include "game/adviser/ArmyAdviserSkillEffectInfo.h"
#include "game/adviser/ArmyAdviserSkillInfo.h"
#include "game/adviser/ArmyAdviserSkillNameInfo.h"
#include "game/arena/ArenaAwardInfo.h"
#include "game/award/AwardInfo.h"
#include "game/award/AwardItemInfo.h"
#include "game/battle/BufferInfo.h"
#include "game/battle/EffectInfo.h"
#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/ChallengePointInfo.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/economy/BuildingInfo.h"
#include "game/economy/KIVBuyInfo.h"
#include "game/economy/MysticalStoreItemInfo.h"
#include "game/economy/ProductInfo.h"
#include "game/economy/ReputationLvInfo.h"
#include "game/economy/StoreItemInfo.h"
#include "game/economy/StoreProcessInfo.h"
#include "game/escort/DeliveryChanceInfo.h"
#include "game/escort/DeliveryRankAwardInfo.h"
#include "game/escort/GoldOreInfo.h"
#include "game/formation/FormationTypeInfo.h"
#include "game/games/BoardPointInfo.h"
#include "game/games/TreasuryLvInfo.h"
#include "game/games/XYYAnswerInfo.h"
#include "game/games/XYYNodeInfo.h"
#include "game/growth/BookInfo.h"
#include "game/growth/DanceSoulLvInfo.h"
#include "game/growth/DanceSoulTypeVo.h"
#include "game/growth/HeroTrainInfo.h"
#include "game/growth/HeroTrainProInfo.h"
#include "game/growth/HeroUpStarInfo.h"
#include "game/growth/HeroUpStarItemInfo.h"
#include "game/growth/HeroUpStarProInfo.h"
#include "game/growth/HeroUpgradeQuestInfo.h"
#include "game/guide/GuidInfo.h"
#include "game/hero/CorpsInfo.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/HeroInfo.h"
#include "game/hero/HeroMaterialInfo.h"
#include "game/hero/RecruitHeroInfo.h"
#include "game/hero/SkillInfo.h"
#include "game/item/ArmorInfo.h"
#include "game/item/ForgeSoulCostInfo.h"
#include "game/item/GemstoneGrowInfo.h"
#include "game/item/GemstoneInfo.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/MagicWeaponPropertyInfo.h"
#include "game/item/MagicWeaponStageInfo.h"
#include "game/item/TalismanInfo.h"
#include "game/item/TalismanPropertyInfo.h"
#include "game/item/WeaponInfo.h"
#include "game/league/BundAwardInfo.h"
#include "game/league/BundLevelExpInfo.h"
#include "game/league/LordLeagueInfo.h"
#include "game/main/GameWjfaInfo.h"
#include "game/main/MainIconButtonInfo.h"
#include "game/player/ConsumeInfo.h"
#include "game/player/LvAndExpInfo.h"
#include "game/player/RandomNameInfo.h"
#include "game/player/VipInfo.h"
#include "game/social/ChatInfo.h"
#include "game/social/SayingInfo.h"
#include "game/training/DiGongConfigInfo.h"
#include "game/training/DiGongPointInfo.h"
#include "game/training/GongxunAwardInfo.h"
#include "game/training/TrainingPointInfo.h"
#include "game/training/TrainingSceneInfo.h"
#include "game/training/WorldBossVo.h"
#include "game/welfare/DailyActionInfo.h"
#include "game/welfare/DailyQuestInfo.h"
#include "game/welfare/SignAwardInfo.h"

namespace {

// The row types can't be deduced from an argument, so each call spells them out. Being a pack, the
// list may hold one type or ten, and one function serves every group.
template <class... RowTypes>
std::string faultsOf() {
  std::string all;
  // Ends each fault with its own line break, so that the results of several tables and groups can
  // be joined without a separator: faults "a" and "b" become "a\nb\n", and a table without faults
  // adds nothing at all.
  const auto add = [&all](const std::vector<std::string>& faults) {
    for (const auto& fault : faults) all += fault + "\n";
  };
  (add(table<RowTypes>().faults()), ...);
  // The comma fold above has called add once for each row type, from left to right, so the faults
  // stand in the order in which the types were listed.
  return all;
}

}  // namespace

// A table is checked here only if its row type stands in one of these lists. Whoever adds a table
// must add its type to a group, and the header that declares it to the includes. Which group it
// joins decides only where its faults appear in the text.
std::string checkTables() {
  std::string all;
  // Each group is appended whatever the earlier ones found. Nothing returns at the first fault, so
  // one run shows the faults of all groups together.
  all += faultsOf<ConsumeInfo, LvAndExpInfo, RandomNameInfo, VipInfo>();
  all += faultsOf<AwardInfo, AwardItemInfo>();
  all += faultsOf<CorpsInfo, HeroAllSkillInfo, HeroInfo, HeroMaterialInfo, RecruitHeroInfo, SkillInfo>();
  all += faultsOf<BookInfo, DanceSoulLvInfo, DanceSoulTypeVo, HeroTrainInfo, HeroTrainProInfo, HeroUpStarInfo,
                  HeroUpStarItemInfo, HeroUpStarProInfo, HeroUpgradeQuestInfo>();
  all += faultsOf<ArmyAdviserLevelInfo, ArmyAdviserSkillEffectInfo, ArmyAdviserSkillInfo,
                  ArmyAdviserSkillNameInfo>();
  all += faultsOf<BufferInfo, EffectInfo>();
  // With a single type the fold is just one call of add, so a group of one needs no special case.
  all += faultsOf<FormationTypeInfo>();
  all += faultsOf<ChallengeMapInfo, ChallengePointInfo, StorylineMapInfo, StorylinePointInfo>();
  all += faultsOf<DiGongConfigInfo, DiGongPointInfo, GongxunAwardInfo, TrainingPointInfo, TrainingSceneInfo,
                  WorldBossVo>();
  all += faultsOf<ArmorInfo, ForgeSoulCostInfo, GemstoneGrowInfo, GemstoneInfo, MagicWeaponInfo,
                  MagicWeaponPropertyInfo, MagicWeaponStageInfo, TalismanInfo, TalismanPropertyInfo,
                  WeaponInfo>();
  all += faultsOf<BundAwardInfo, BundLevelExpInfo, LordLeagueInfo>();
  all += faultsOf<ChatInfo, SayingInfo>();
  all += faultsOf<ArenaAwardInfo>();
  all += faultsOf<DeliveryChanceInfo, DeliveryRankAwardInfo, GoldOreInfo>();
  all += faultsOf<ActiveParamInfo, FriendRewardInfo, WeeklyTaskInfo>();
  all += faultsOf<DailyActionInfo, DailyQuestInfo, SignAwardInfo>();
  all += faultsOf<BuildingInfo, KIVBuyInfo, MysticalStoreItemInfo, ProductInfo, ReputationLvInfo,
                  StoreItemInfo, StoreProcessInfo>();
  all += faultsOf<BoardPointInfo, TreasuryLvInfo, XYYAnswerInfo, XYYNodeInfo>();
  all += faultsOf<GuidInfo>();
  all += faultsOf<GameWjfaInfo, MainIconButtonInfo>();
  // The text keeps the line break after its last fault. Callers should test for emptiness to learn
  // whether all is well, and not compare with a line break.
  return all;
}
