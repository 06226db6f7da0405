// What the player is told of by itself, and what he takes: new heroes and the like, his salary, awards.

#include "proto/Awards.h"
#include "game/award/AwardPopup.h"
#include "game/award/RewardVo.h"
#include "game/award/SpecialAward.h"
#include "game/core/Language.h"
#include "game/formation/FormationModel.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/HeroModel.h"
#include "game/hero/SkillInfo.h"
#include "game/item/ItemVo.h"
#include "game/player/UserModel.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "proto/Items.h"
#include "tools/tour/Tour.h"

namespace {

// Looks for the button in the pop-up layer alone, so one of the same name on a panel below does
// not end the wait. The half second lets the pop-up settle before the picture.
void leave(Tour& tour, std::string_view picture, std::string_view button) {
  tour.waitFor(picture, [&] { return mainView().popLayer.find(button) != nullptr; });
  tour.pass(500ms);
  tour.picture(picture);
  tour.tap(button);
  tour.pass(100ms);
}

// Joins the first row of one table with its row in the other by skillId. It counts on both rows
// being there, since neither is checked.
ItemShowVo leadSkill() {
  const auto& lead = *table<HeroAllSkillInfo>().begin();
  const auto& skill = *table<SkillInfo>().find(lead.skillId);
  return {.name = skill.skillName, .iconRes = lead.openIcon, .desc = skill.skillDes};
}

const TourPart announcements(25, [](Tour& tour) {
  tour.goOnAs("veteran");
  emit(HeroGranted{table<HeroInfo>().begin()->heroId});
  emit(FormationOpened{2});
  announce({SpecialAward::Kind::NewLocation, {.desc = lang("specialAward_newLocation")}});
  announce({SpecialAward::Kind::Skill, leadSkill()});
  open(AWARD, itemReward({.itemType = ItemType::MagicWeapon, .itemId = 3}));
  // The five announcements above are shown one after another, so the names must keep the order in
  // which they were set off.
  for (const char* picture :
       {"050-new-hero", "050-new-formation", "050-new-seat", "050-new-skill", "050-new-magic-weapon"})
    leave(tour, picture, "btn_chabutton");
});

const TourPart awards(25, [](Tour& tour) {
  // One award is filled step by step and turned into items at each open(), so a notice shows just
  // what has been set before it.
  AwardInfo award;
  award.coin = 5000;
  award.strengthenStone = 20;
  award.heroSoul = 3;
  open(AWARD_POPUP, {.items = EasyGet::analysisAwards(award)});
  leave(tour, "051-award", "btn_quedingbutton");
  open(AWARD_POPUP, {AwardNotice::Kind::Salary, {EasyGet::getAward(AwardKind::Coin, 1200)}});
  leave(tour, "051-salary", "btn_lqflbutton");
  open(AWARD_POPUP, {AwardNotice::Kind::Arena, EasyGet::analysisAwards(award)});
  leave(tour, "051-award-of-the-arena", "btn_quedingbutton");

  award.exp = user().maxExp;
  open(AWARD, ordinaryReward(award));
  // Nothing is reset: the second reward holds the coins, stones, souls and experience of the first
  // as well.
  award.battleSoul = 30;
  award.goldCoin = 1;
  award.anima = 30;
  award.peach = 5;
  award.hoe = 2;
  award.otherItems = {{12, ItemType::Weapon, 1}, {8, ItemType::Armor, 1}};
  open(AWARD, ordinaryReward(award));  // comes when the player has taken the first one
  leave(tour, "052-experience", "btn_quedingbutton");
  // Both rewards close with a button of the same name, which is what leave() waits for. The second
  // gives the first reward time to go, so that its button is not taken for the next one's.
  tour.pass(1s);
  leave(tour, "052-everything", "btn_quedingbutton");
});

}  // namespace
