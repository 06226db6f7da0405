/*
 * Picks something that is true of a lord and has it announced to the world. His heroes, items,
 * skills, line-ups and challenges are sorted into a map from a text to the pieces that text could
 * name. Kinds told lately are dropped, then one kind is drawn and one piece of it. The memory of
 * what was told belongs to the caller, so lords for whom the same list is passed do not repeat
 * each other.
 */
#include <algorithm>

#include "game/adviser/ArmyAdviserLevelInfo.h"
#include "game/hero/HeroInfo.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/TalismanInfo.h"
#include "game/item/WeaponInfo.h"
#include "proto/Items.h"
#include "server/Announce.h"
#include "server/Dice.h"
#include "server/hero/Heroes.h"
#include "server/social/Voices.h"

namespace {

constexpr int FINE = 3;          // quality
constexpr size_t NOT_AGAIN = 5;  // kinds of deeds after which one may come again

// A row that the table does not have counts as not fine.
template <class Info>
bool isFine(const Item& thing, int Info::*quality) {
  const Info* info = table<Info>().find(thing.row);
  return info && info->*quality >= FINE;
}

std::string titleOf(const Adviser& adviser) {
  const ArmyAdviserLevelInfo* info = table<ArmyAdviserLevelInfo>().find(adviser.level);
  return info ? info->name : "";
}

// What he really has, by the ChatText::… that tells of it.
std::map<int, std::vector<Piece>> deedsOf(const Player& lord) {
  std::map<int, std::vector<Piece>> deeds;
  const auto add = [&](int text, const Piece& piece) { deeds[text].push_back(piece); };
  for (const Hero& hero : lord.heroes) {
    // The player's own role hero gets no info on purpose, so it is skipped along with unknown ids.
    const HeroInfo* info = hero.id == ROLE_HERO ? nullptr : table<HeroInfo>().find(hero.id);
    if (!info) continue;
    // A purple hero comes under both this kind and the next, a better one only under this.
    if (info->quality >= HeroInfo::PURPLE) add(ChatText::Recruited, Piece::hero(hero.id));
    if (info->quality == HeroInfo::PURPLE) add(ChatText::FoundHero, Piece::hero(hero.id));
    if (hero.star > 1) add(ChatText::RaisedStar, Piece::hero(hero.id));
  }
  for (const Item& item : lord.items) {
    const bool isEquip = item.type == ItemType::Weapon || item.type == ItemType::Armor;
    if (isEquip) add(ChatText::Strengthened, item);
    if (item.type == ItemType::Weapon && isFine<WeaponInfo>(item, &WeaponInfo::equipQuality))
      add(ChatText::GotThing, item);
    if (item.type == ItemType::MagicWeapon && isFine<MagicWeaponInfo>(item, &MagicWeaponInfo::quality))
      add(ChatText::GotMagicWeapon, item);
    if (item.type == ItemType::Talisman && isFine<TalismanInfo>(item, &TalismanInfo::quality))
      add(ChatText::GotTalisman, item);
    if (item.type == ItemType::Gem && item.container != Bag::Gem) add(ChatText::SetGem, item);
  }
  const std::vector<int> skills = leadSkills(lord);
  // Starts at 1, so the first skill is not told as learnt.
  for (size_t i = 1; i < skills.size(); ++i) add(ChatText::LearntLeadSkill, Piece::leadSkill(skills[i]));
  for (const SavedLineUp& lineUp : lord.lineUps)
    if (lineUp.formation > 1) add(ChatText::LearntFormation, Piece::formation(lineUp.formation));
  static const Adviser beginner;
  // Names are compared rather than levels: a rise within the same title is nothing to tell.
  if (titleOf(lord.adviser) != titleOf(beginner))
    add(ChatText::AdviserRose, Piece::adviser(lord.adviser.level));
  for (const int skill : lord.adviser.skills)
    if (skill != beginner.skills.front()) add(ChatText::AdviserLearnt, Piece::adviserSkill(skill));
  // The map he is at is left out: with challengeMap 4, maps 1 to 3 are told.
  for (int map = 1; map < lord.campaign.challengeMap; ++map)
    add(ChatText::PassedChallenge, Piece::challenge(map));
  return deeds;
}

}  // namespace

void tellOfDeed(World& world, const Player& lord, std::vector<int>& told) {
  auto deeds = deedsOf(lord);
  std::erase_if(deeds, [&](const auto& deed) { return std::ranges::count(told, deed.first); });
  if (deeds.empty()) return;
  // The kind is drawn before the piece, so forty items to strengthen weigh no more than one
  // formation. A kind is in the map only with at least one piece, so pick has something to choose
  // from.
  const auto& [text, pieces] = *std::next(deeds.begin(), roll(static_cast<int>(deeds.size())));
  announce(world, text, {lord, pick(pieces)});
  told.push_back(text);
  if (told.size() > NOT_AGAIN) told.erase(told.begin());
}
