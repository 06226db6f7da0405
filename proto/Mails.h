/*
 * Numbers what a letter can bring and ties each number to the kind it has elsewhere: MAIL_AMOUNTS
 * for what is counted, MAIL_THINGS for equipment, talismans and gems. Each key of MailType stands
 * in exactly one of the two tables, so a new key needs a pair in one of them.
 */
#pragma once

#include <utility>

#include "proto/Awards.h"
#include "proto/Items.h"

// What a letter can bring: the keys of MailInfoResMsg.attachment
namespace MailType {
// There are gaps before 18 and 21, so a pair must be found by its first number, not by its place:
// Prestige is 18 but sixteenth in its table.
enum {
  Coin = 1,
  Exp = 2,
  Gold = 3,
  Anima = 4,
  Peach = 5,
  HeroSoul = 6,
  BattleSoul = 7,
  BlueSoul = 8,
  PurpleSoul = 9,
  OrangeSoul = 10,
  Merit = 11,
  StrengthenStone = 12,
  Hoe = 13,
  GemFragments = 14,
  GemEssence = 15,
  Prestige = 18,
  Weapon = 21,
  Armor = 22,
  MagicWeapon = 23,
  Talisman = 24,
  Gem = 25,
};
}

// The same as AwardKind::… and as ItemType::…
inline constexpr std::pair<int, int> MAIL_AMOUNTS[] = {
    {MailType::Coin, AwardKind::Coin},
    {MailType::Exp, AwardKind::Exp},
    {MailType::Gold, AwardKind::Gold},
    {MailType::Anima, AwardKind::Anima},
    {MailType::Peach, AwardKind::Peach},
    {MailType::HeroSoul, AwardKind::HeroSoul},
    {MailType::BattleSoul, AwardKind::BattleSoul},
    {MailType::BlueSoul, AwardKind::BlueSoul},
    {MailType::PurpleSoul, AwardKind::PurpleSoul},
    {MailType::OrangeSoul, AwardKind::OrangeSoul},
    {MailType::Merit, AwardKind::Merit},
    {MailType::StrengthenStone, AwardKind::StrengthenStone},
    {MailType::Hoe, AwardKind::Hoe},
    {MailType::GemFragments, AwardKind::Piece1},
    {MailType::GemEssence, AwardKind::Piece2},
    {MailType::Prestige, AwardKind::Prestige}};
// These keys are the item types plus 20, such as 24 for a talisman, whose type is 4.
inline constexpr std::pair<int, int> MAIL_THINGS[] = {{MailType::Weapon, ItemType::Weapon},
                                                      {MailType::Armor, ItemType::Armor},
                                                      {MailType::MagicWeapon, ItemType::MagicWeapon},
                                                      {MailType::Talisman, ItemType::Talisman},
                                                      {MailType::Gem, ItemType::Gem}};
