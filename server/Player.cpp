#include "server/Player.h"

#include <nlohmann/json.hpp>

// What is kept of each record. A member that is missing here does not compile.
#define KEPT(Record, ...)                                              \
  NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Record, __VA_ARGS__) \
  [[maybe_unused]] static void allMembersOf(Record& record) { [[maybe_unused]] auto& [__VA_ARGS__] = record; }

KEPT(Purse, coin, gold, anima, peach, prestige, battleSoul, heroSoul, blueSoul, purpleSoul, orangeSoul,
     wuSoul, strengthenStone, merit, hoe, gemFragments, gemEssence, magicFragments)
KEPT(Campaign, map, point, open, storySeen, isOver, challengeMap, challengePoint, challenges)
KEPT(DecidedFight, type, point, power, report)
KEPT(Hero, id, training, star)
KEPT(SavedLineUp, formation, seats)
KEPT(Item, id, type, row, count, level, exp, container, cell)
KEPT(Production, product, since)
KEPT(Adviser, level, exp, skills)
KEPT(Morale, points, since)
KEPT(SoulTraining, kind, balls)
KEPT(Growth, level, exp)
KEPT(Quarry, multiplier, offer)
KEPT(HeroSearch, searches, searchesForGold, freeLeft, day, freeForCoins, freeForGold)
KEPT(SpecialTraining, quests, lines)
KEPT(SignIn, month, days, tiers)
KEPT(GuideTask, id, steps)
KEPT(DailyQuests, done, taken)
KEPT(Mail, id, title, content, attachment, time, read, taken)
KEPT(Activities, taken, loginDays, online)
KEPT(MysticalOffer, goods, isSold, thing)
KEPT(MysticalStore, hour, offers)
KEPT(Palace, floor)
KEPT(Friends, friends, close, blocked, requests, flowers, hasSent)
KEPT(Escort, cart, cheers, started, number, automatic, since, coin, earned)
KEPT(BoardGame, point, energy, teleports, since, route, waitUntil, question, sold)
KEPT(Player, id, name, sex, isLord, level, exp, vipLevel, goldBought, orders, prestigeLevel, roleHero,
     roleSkill, functions, purse, materials, campaign, fight, fightNumber, heroes, dismissed, formation,
     lineUps, moreSeats, star, warSouls, souls, heroSearch, specialHeroes, adviser, morale, quarry, idleSince,
     buildings, lastItem, items, signIn, tasks, dailyQuests, isSilenced, mails, lastMail, gifts, activities,
     boardGame, escort, friends, mysticalStore, palace, soldMagicWeapons, day, uses, unasked)

std::string written(const Player& player) {
  constexpr auto REPLACE = nlohmann::json::error_handler_t::replace;  // texts come from outside
  return nlohmann::json(player).dump(1, ' ', false, REPLACE);
}

Player readPlayer(std::string_view text) { return nlohmann::json::parse(text).get<Player>(); }
