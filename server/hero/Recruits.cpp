/*
 * Moves heroes between the squad in player.heroes and those waiting in player.dismissed. One
 * client message serves to recruit, dismiss and call back, and its type chooses which. New and
 * returning heroes go through join, which picks the list by the room left and tells the client, so
 * the searches use it too. A hero should be in one list at a time, and hasWon looks through both.
 */
#include <algorithm>

#include "game/hero/HeroInfo.h"
#include "game/hero/RecruitHeroInfo.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "proto/Souls.h"
#include "proto/hero.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/guide/Guide.h"
#include "server/hero/Heroes.h"
#include "server/item/Items.h"

namespace {

bool isSquadFull(const Player& player) { return std::ssize(player.heroes) >= MOST_HEROES; }

// A full squad closes recruiting altogether, although join could let the hero wait. The point must
// lie below challengeMap; an equal one is not enough.
bool isOpen(const Player& player, const RecruitHeroInfo& hero) {
  return !isSquadFull(player) && hero.heroQuality != RecruitHeroInfo::SPECIAL &&
         hero.viewLevel <= player.level && hero.pointId < player.campaign.challengeMap &&
         !hasWon(player, hero.heroId);
}

Purse priceOf(const RecruitHeroInfo& hero) {
  return hero.soulType == SoulKind::Blue ? Purse{.blueSoul = hero.heroSoul}
                                         : Purse{.purpleSoul = hero.heroSoul};
}

void recruit(Session& session, int heroId) {
  const RecruitHeroInfo* hero = table<RecruitHeroInfo>().find(heroId);
  // Payment is the last test, so a refusal for another reason costs nothing.
  if (!hero || !isOpen(session.player, *hero) || !pay(session, priceOf(*hero))) return session.refuse();
  join(session, {.id = heroId}, ChatText::Recruited);
  countGuideStep(session, GuidActionId::RecruitHero);
}

const GuideStep recruitOne{GuidActionId::RecruitHero, [](Player& player) {
                             return std::ranges::any_of(
                                 table<RecruitHeroInfo>(), [&](const RecruitHeroInfo& hero) {
                                   // The same conditions as in recruit, with canPay in place of
                                   // pay, so that asking does not spend souls.
                                   return isOpen(player, hero) && canPay(player, priceOf(hero));
                                 });
                           }};

// What he wears stays with the player, and nobody takes his seat.
void dismiss(Session& session, int heroId) {
  Player& player = session.player;
  const auto hero = std::ranges::find(player.heroes, heroId, &Hero::id);
  // Undressing stands last because it changes the player: it may run only when the dismissal is
  // otherwise allowed, and its failure stops it.
  if (heroId == ROLE_HERO || hero == player.heroes.end() || !undress(session, heroId))
    return session.refuse();
  // Copied before the erase, which invalidates the iterator.
  player.dismissed.push_back(*hero);
  player.heroes.erase(hero);
  for (SavedLineUp& lineUp : player.lineUps) std::ranges::replace(lineUp.seats, heroId, 0);
  msg::HeroHireResMsg left;
  left.add_absentheros(heroId);
  session.send(left);
  tellLineUps(session);
  tellHeroes(session);
}

void callBack(Session& session, int heroId) {
  Player& player = session.player;
  const auto hero = std::ranges::find(player.dismissed, heroId, &Hero::id);
  if (hero == player.dismissed.end() || isSquadFull(player)) return session.refuse();
  // A copy is needed because join takes a reference and the original is erased first. Erasing
  // afterwards would leave him in both lists for a while, and join tells the client in between.
  const Hero returned = *hero;
  player.dismissed.erase(hero);
  join(session, returned);
}

const Answers<msg::HireHeroReqMsg> hire{[](Session& session, const msg::HireHeroReqMsg& wish) {
  switch (wish.msgtype()) {
    case RecruitState::Open:
      return recruit(session, wish.heroid());
    case RecruitState::InSquad:
      return dismiss(session, wish.heroid());
    case RecruitState::Left:
      return callBack(session, wish.heroid());
  }
  // Reached only by types that the switch does not name.
  session.refuse();
}};

}  // namespace

bool isHere(const Player& player, int heroId) {
  return std::ranges::count(player.heroes, heroId, &Hero::id) > 0;
}

bool hasWon(const Player& player, int heroId) {
  return isHere(player, heroId) || std::ranges::count(player.dismissed, heroId, &Hero::id);
}

// Does not look for duplicates, so the caller makes sure that the hero is in neither list. Without
// news, as when one is called back, nothing is announced.
void join(Session& session, const Hero& hero, int news) {
  Player& player = session.player;
  const HeroInfo* row = table<HeroInfo>().find(hero.id);
  msg::HeroHireResMsg joined;
  if (isSquadFull(player)) {
    player.dismissed.push_back(hero);
    joined.add_absentheros(hero.id);
    if (row) notifyAloud(session, "队伍已满，" + row->heroName + "在招募里等您召回。");
  } else {
    player.heroes.push_back(hero);
    joined.add_heros(hero.id);
  }
  session.send(joined);
  tellHeroes(session);
  if (news && row && row->quality >= HeroInfo::PURPLE)
    announce(session.world, news, {session.player, Piece::hero(hero.id)});
}

// Sends both lists in full and marks them as whole, whereas join and dismiss send just the hero
// who moved.
void tellRecruits(Session& session) {
  msg::HeroHireResMsg recruits;
  for (const Hero& hero : session.player.heroes) recruits.add_heros(hero.id);
  for (const Hero& hero : session.player.dismissed) recruits.add_absentheros(hero.id);
  recruits.set_whole(true);
  session.send(recruits);
}
