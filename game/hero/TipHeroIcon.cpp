/*
 * Writes the tips about heroes from top to bottom, all within their constructors. Both kinds find
 * the hero's table row first and stay empty without it, then write the head, a few figures of
 * their own and the part on battle that they share. The tip for an owned hero goes on to what he
 * wears, the one for a recruit to what he still waits for.
 */
#include "game/hero/TipHeroIcon.h"

#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/Keeper.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/hero/CorpsInfo.h"
#include "game/hero/HeroModel.h"
#include "game/hero/RecruitModel.h"
#include "game/hero/SkillInfo.h"
#include "game/item/ItemModel.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/NameColor.h"
#include "proto/Heroes.h"

namespace {

constexpr int INITIAL_ANGER = 16;  // a MagicWeaponPropertyInfo

}  // namespace

void AnyHeroTip::tell(const char* caption, const std::string& value, Color color) {
  // Every value starts at the same offset, so that values stand in a column however long their
  // captions are.
  constexpr float VALUE = 56;
  write(lang(caption), CAPTION);
  beside(value, color, VALUE);
}

void AnyHeroTip::tellOfBattle(const HeroInfo& hero) {
  // A corps or skill without a row is left out together with its captions.
  if (const CorpsInfo* corps = table<CorpsInfo>().find(hero.corpsId)) {
    tell("equip_tipHeroIcon_bingzhong", corps->corpsName, GROWS);
    write(corps->desc, WHITE, INDENT);
    write(lang("equip_tipHeroIcon_bingzhongSpecialProperty"), CAPTION);
    write(corps->specialtyDesc, GROWS, INDENT);
  }
  if (const SkillInfo* skill = table<SkillInfo>().find(hero.skillId)) {
    tell("equip_tipHeroIcon_fightSkill", skill->skillName, GROWS);
    write(skill->skillDes, WHITE, INDENT);
  }
  for (const MagicWeaponInfo& weapon : table<MagicWeaponInfo>()) {
    // Only weapons bound to this hero are asked about, and one with no known way to win it isn't
    // mentioned.
    const std::string way = weapon.heroId == hero.heroId ? howToWin(weapon.id) : "";
    if (way.empty()) continue;
    tell("equip_tipHeroIcon_ownMagicWeapon", weapon.name, getItemColor(weapon.quality));
    write(way, WHITE, INDENT);
  }
}

TipHeroIcon::TipHeroIcon(int heroId) {
  const HeroVo* owned = model<HeroModel>().getHeroVo(heroId);
  // For a hero who isn't owned, a value with just the id stands in, so that name, portrait and
  // table row are read the same way for both.
  const HeroVo hero = owned ? *owned : HeroVo{.id = heroId};
  const HeroInfo* info = hero.baseHeroInfo();
  if (!info) return;
  head(hero.roleName(), getItemColor(info->quality), hero.headImageRes(), "ImageIcon");
  // The level shown is the player's, not one of the hero's.
  tell("equip_tipHeroIcon_level", std::to_string(user().level) + lang("equip_tipHeroIcon_OnlyeLevelStr"));
  // An owned hero shows his present hp, any other the initial value from the table.
  tell("equip_tipHeroIcon_bingli", std::to_string(owned ? owned->hp : info->initHp));
  skip(8);
  tellOfBattle(*info);
  const ItemModel& items = model<ItemModel>();
  // Things that aren't magic weapons have no state under their signalId and are passed over. Each
  // matching property gets a line of its own.
  for (const ItemVo* item : items.getHeroItemList(heroId))
    if (const MagicWeaponTipVo* state = items.magicWeapons.find(item->signalId))
      for (const ItemProperty& property : state->currStageProperties)
        if (property.type == INITIAL_ANGER) write(lang("equip_tipHeroIcon_initNuqi") + property.value, GROWS);
}

TipRecruitHeroIcon::TipRecruitHeroIcon(int heroId) {
  // Made from the id alone, so the figures below are the initial ones from the table even if he is
  // owned.
  const HeroVo hero{.id = heroId};
  const HeroInfo* info = hero.baseHeroInfo();
  if (!info) return;
  head(hero.roleName(), getItemColor(info->quality), hero.headImageRes(), "ImageIcon");
  tell("recruit_tip_wuli", std::to_string(info->initForce));
  tell("recruit_tip_tongshuai", std::to_string(info->initCommand));
  tell("recruit_tip_zhili", std::to_string(info->initIntelligence));
  skip(8);
  tellOfBattle(*info);
  const RecruitHeroInfo* recruit = table<RecruitHeroInfo>().find(heroId);
  // A hero without a recruit row is treated like a locked one. The lookup then uses point 0, and
  // if no map is found the line under the caption is empty.
  if (!recruit || model<RecruitModel>().stateOf(*recruit) == RecruitState::Locked) {
    const ChallengeMapInfo* map = table<ChallengeMapInfo>().find(recruit ? recruit->pointId : 0);
    write(lang("recruit_tip_recruitCondition"), LACKING);
    write(map ? map->mapDesc : "", LACKING, INDENT);
  }
  write(lang("recruit_tip_seeDetail"), FAINT);
}
