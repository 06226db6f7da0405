/*
 * Gathers what is shown of a role into a RoleInfoVo, by two ways. Another player's comes from the
 * server's message and is kept in RoleInfoModel; the player's own is put together from his models
 * at each call. Both must fill the same fields for the two to look alike.
 */
#include "game/social/RoleInfoModel.h"

#include "game/core/Cell.h"
#include "game/hero/Received.h"
#include "game/item/ItemModel.h"
#include "game/item/ItemTips.h"
#include "game/item/Received.h"
#include "game/main/MainButtons.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Heroes.h"
#include "proto/player.pb.h"

namespace {

RoleHeroVo listedHero(const msg::RolerInfoResMsg& message, const msg::HeroInfoResMsg& hero) {
  RoleHeroVo shown{.hero = heroOf(hero)};
  // The hero that stands for the player himself bears the player's name and a face by his sex. The
  // others bring their own.
  if (hero.id() == ROLE_HERO) {
    shown.roleName = message.name();
    shown.headImageRes = faceOf(message.sex());
  } else {
    shown.roleName = shown.hero.roleName();
    shown.headImageRes = shown.hero.headImageRes();
  }
  // The message has one list of items for all heroes, so each hero picks out what he wears.
  for (const msg::ItemInfoResMsg& item : message.item())
    if (const ItemVo thing = itemOf(item); thing.isWornBy(hero.id())) shown.items.push_back(thing);
  return shown;
}

RoleInfoVo profileOf(const msg::RolerInfoResMsg& message) {
  RoleInfoVo role{.name = message.name(),
                  .lv = message.lv(),
                  .fightForce = message.f(),
                  .arenaRank = message.rank(),
                  .sex = message.sex(),
                  .heroInfo = countHeroes(Cell(message.heros()))};
  for (const msg::HeroInfoResMsg& hero : message.herolist()) role.heroes.push_back(listedHero(message, hero));
  // Book and adviser are taken only if the message has them; otherwise they keep their defaults.
  if (message.has_book()) role.book = bookOf(message.book().nowid());
  if (message.has_c()) role.adviser = adviserOf(message.c());
  for (const msg::MagicStageResMsg& state : message.m())
    role.magicWeapons[state.signalid()] = magicWeaponOf(state);
  for (const msg::ProtectItemDescResMsg& state : message.protectitemdesc())
    role.talismans[state.signalid()] = talismanOf(state);
  return role;
}

// There is room for one profile: the next one replaces it.
const Handles<msg::RolerInfoResMsg> profile{
    [](const msg::RolerInfoResMsg& message) { model<RoleInfoModel>().other = profileOf(message); }};

}  // namespace

RoleInfoVo myRoleInfo() {
  const ItemModel& items = model<ItemModel>();
  RoleInfoVo role{.name = user().name,
                  .lv = user().level,
                  .fightForce = user().fightForce,
                  .arenaRank = user().arenaRank,
                  .sex = user().sex,
                  .heroInfo = model<HeroModel>().countHeroes()};
  // Adviser and book are left out while their module isn't open. A currentNowId of 0 means that
  // there is no book to show.
  if (isRoomOpen(ARMY_ADVISER.name)) role.adviser = model<ArmyAdviserModel>().adviser;
  if (const int star = model<BookModel>().currentNowId; star && isRoomOpen(BOOK.name))
    role.book = bookOf(star);
  for (const HeroVo* hero : model<HeroModel>().getUpFormation()) {
    // Hero and items are copied, so the result doesn't change with the models later. The reference
    // is used only within this round, since the next emplace_back may move the heroes.
    RoleHeroVo& shown = role.heroes.emplace_back(RoleHeroVo{*hero, hero->roleName(), hero->headImageRes()});
    for (const ItemVo* item : items.getHeroItemList(hero->id)) shown.items.push_back(*item);
  }
  for (const auto& [signalId, state] : items.magicWeapons) role.magicWeapons[signalId] = state;
  for (const auto& [signalId, state] : items.talismans) {
    role.talismans[signalId] = state;
    // Set after the copy, which would overwrite it. The player's own fragments are counted here
    // for each talisman.
    role.talismans[signalId].scrap = ownFragments(state);
  }
  return role;
}
