#include "game/hero/TipHeroIcon.h"

#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/hero/CorpsInfo.h"
#include "game/hero/HeroModel.h"
#include "game/hero/SkillInfo.h"
#include "game/item/ItemModel.h"
#include "game/player/UserModel.h"
#include "proto/Numbers.h"

namespace {

constexpr int INITIAL_ANGER = 16;  // a MagicWeaponPropertyInfo

}  // namespace

TipHeroIcon::TipHeroIcon(int heroId) : PictureTip(320) {
  const HeroVo* owned = model<HeroModel>().getHeroVo(heroId);
  const HeroVo hero = owned ? *owned : HeroVo{.id = heroId};
  const HeroInfo* info = hero.baseHeroInfo();
  if (!info) return;
  constexpr float VALUE = 56, INDENT = 14;
  const auto tell = [this](const char* caption, const std::string& value, Color color) {
    write(lang(caption), CAPTION);
    beside(value, color, VALUE);
  };
  head(hero.roleName(), getItemColor(info->quality), hero.headImageRes(), "ImageIcon");
  tell("equip_tipHeroIcon_level",
       std::to_string(model<UserModel>().userVo.level) + lang("equip_tipHeroIcon_OnlyeLevelStr"), WHITE);
  tell("equip_tipHeroIcon_bingli", std::to_string(owned ? owned->hp : info->initHp), WHITE);
  skip(8);
  if (const CorpsInfo* corps = table<CorpsInfo>().find(info->corpsId)) {
    tell("equip_tipHeroIcon_bingzhong", corps->corpsName, GROWS);
    write(corps->desc, WHITE, INDENT);
    write(lang("equip_tipHeroIcon_bingzhongSpecialProperty"), CAPTION);
    write(corps->specialtyDesc, GROWS, INDENT);
  }
  if (const SkillInfo* skill = table<SkillInfo>().find(info->skillId)) {
    tell("equip_tipHeroIcon_fightSkill", skill->skillName, GROWS);
    write(skill->skillDes, WHITE, INDENT);
  }
  const ItemModel& items = model<ItemModel>();
  for (const ItemVo* item : items.getHeroItemList(heroId))
    if (const MagicWeaponTipVo* state = items.magicWeapons.find(item->signalId))
      for (const ItemProperty& property : state->currStageProperties)
        if (property.type == INITIAL_ANGER) write(lang("equip_tipHeroIcon_initNuqi") + property.value, GROWS);
}
