#pragma once

#include <cstdint>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "proto/Numbers.h"

// What a player has. Each subject keeps its part in a struct of its own; what an older file lacks starts as a
// new player's.

// Amounts, and changes of them. server/Rewards.cpp tells the client's names.
struct Purse {
  int coin = 0, gold = 0, anima = 0, peach = 0, prestige = 0;
  int battleSoul = 0, heroSoul = 0, blueSoul = 0, purpleSoul = 0, orangeSoul = 0, wuSoul = 0;
  int strengthenStone = 0, merit = 0, hoe = 0;
  int gemFragments = 0, gemEssence = 0, magicFragments = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Purse, coin, gold, anima, peach, prestige, battleSoul,
                                                heroSoul, blueSoul, purpleSoul, orangeSoul, wuSoul,
                                                strengthenStone, merit, hoe, gemFragments, gemEssence,
                                                magicFragments)

struct Campaign {
  int map = 301, point = 20001;
  std::vector<int> open = {20001};
  bool storySeen = false;  // of this map
  int challengeMap = 1, challengePoint = 1;
  std::map<int, int> challenges;  // the next point of each map; 0: its run of today is over
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Campaign, map, point, open, storySeen, challengeMap,
                                                challengePoint, challenges)

// The fight that the player watches. It counts when he reports its end.
struct DecidedFight {
  int type = 0;  // BattleType::…, 0 there is none
  int point = 0;
  int power = 0;       // of his heroes
  std::string report;  // only when he has won
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(DecidedFight, type, point, power, report)

struct Hero {
  int id = 0;
  int training = 0, star = 1;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Hero, id, training, star)

// A formation and who stands where: a hero's id, 0 for an open seat, -1 for a closed one.
struct SavedLineUp {
  int formation = 0;
  std::vector<int> seats;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SavedLineUp, formation, seats)

struct Item {
  int id = 0;  // its own number
  int type = 0, row = 0, count = 1;
  int level = 1, exp = 0;  // of magic weapons and gems
  int container = 0, cell = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Item, id, type, row, count, level, exp, container, cell)

struct Production {
  int product = 0;
  int64_t since = 0;  // server clock in ms; 0: it rests
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Production, product, since)

struct Adviser {
  int level = 1, exp = 0;
  std::vector<int> skills = {1};  // one for each round
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Adviser, level, exp, skills)

struct Morale {
  int points = 30;
  int64_t since = 0;  // when the next point began to grow; 0: it is full
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Morale, points, since)

// A training of hero souls that is under way.
struct SoulTraining {
  int kind = 0;  // SoulKind::…
  std::vector<int> balls;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SoulTraining, kind, balls)

struct Growth {
  int level = 0, exp = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Growth, level, exp)

struct Quarry {
  int multiplier = 1;
  int offer = 0;  // stones for which the player may give the multiplier away
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Quarry, multiplier, offer)

struct HeroSearch {
  int searches = 0;  // so far
  int freeLeft = 0;  // for coins, on that day
  int64_t day = 0;
  int64_t freeForCoins = 0, freeForGold = 0;  // when the next one is free
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(HeroSearch, searches, freeLeft, day, freeForCoins,
                                                freeForGold)

// Of one special hero: the quests that lead to him, and the lines of his training.
struct SpecialTraining {
  int quests = 0;  // done
  std::map<int, int> lines;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SpecialTraining, quests, lines)

struct SignIn {
  int month = 0;  // counted from year 0
  std::vector<int> days;
  std::vector<int> tiers;  // awards for many days that were taken
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(SignIn, month, days, tiers)

struct DailyQuests {
  std::map<int, int> done;  // today, by action
  std::vector<int> taken;   // quests whose award was
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(DailyQuests, done, taken)

struct Mail {
  int64_t id = 0;
  std::string title, content;
  std::map<int, int> attachment;  // AwardKind::… and how much of it
  int64_t time = 0;
  bool read = false, taken = false;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Mail, id, title, content, attachment, time, read, taken)

// The awards of activities, as far as the player has them.
struct Activities {
  std::map<int, std::vector<int>> taken;  // by Activity::…
  int loginDays = 0;
  int64_t cameAt = 0;  // the first time today; server clock in ms
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Activities, taken, loginDays, cameAt)

struct MysticalStore {
  int64_t hour = 0;        // when it was filled, counted from 1970
  std::vector<int> goods;  // by place
  std::vector<int> sold;   // places
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(MysticalStore, hour, goods, sold)

// Other players, by their numbers.
struct Friends {
  std::vector<int64_t> friends, close, blocked, requests;
  int flowers = 0;       // received
  bool hasSent = false;  // some today
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Friends, friends, close, blocked, requests, flowers, hasSent)

struct Escort {
  int cart = 1;     // the next one, 1 to 6
  int cheers = 0;   // for it
  int started = 0;  // today
  int64_t number = 0;
  int automatic = 0;  // 0 the player starts each himself
  int64_t since = 0;  // of the one on the road; server clock in ms, 0 there is none
  int coin = 0;       // that it brings
  int64_t earned = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Escort, cart, cheers, started, number, automatic, since, coin,
                                                earned)

// The dice game. Times are the server's clock in ms.
struct BoardGame {
  int point = 1;
  int energy = 20, teleports = 1;
  int64_t since = 0;       // when the next energy began to grow; 0: there is enough
  std::vector<int> route;  // that the player walks, from where he stands
  int64_t waitUntil = 0;   // at his point, 0 nothing waits
  int question = 0;        // to be answered there
  std::vector<int> sold;   // places of the store there
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(BoardGame, point, energy, teleports, since, route, waitUntil,
                                                question, sold)

struct Player {
  int64_t id = 0;
  std::string name, sex;  // empty until the role is created
  int level = 1, exp = 0;
  int vipLevel = 0, goldBought = 0, prestigeLevel = 0;
  int roleHero = 901, roleSkill = 1903;
  std::vector<int> functions;  // of the main screen, opened by the campaign
  Purse purse{.coin = 2000, .gold = 100, .anima = 200, .peach = 10, .strengthenStone = 10, .hoe = 1};
  std::map<int, int> materials;  // that raise heroes
  Campaign campaign;
  DecidedFight fight;
  uint32_t fightNumber = 0;  // decides how the next one goes; another one when that is reported or given up
  std::vector<Hero> heroes = {{.id = ROLE_HERO}};
  std::vector<Hero> dismissed;  // who can be called back
  int formation = 1;
  std::vector<SavedLineUp> lineUps;
  int moreSeats = 0;               // of every line-up
  int star = 1;                    // of the heavenly book: the next one to light
  std::map<int, Growth> warSouls;  // by WarSoul::…
  SoulTraining souls;
  HeroSearch heroSearch;
  std::map<int, SpecialTraining> specialHeroes;
  Adviser adviser;
  Morale morale;
  Quarry quarry;
  std::map<int, Production> buildings;  // by Building::…
  int lastItem = 10'000;                // above all heroes' ids, since both name what holds an item
  std::vector<Item> items;
  SignIn signIn;
  DailyQuests dailyQuests;
  std::vector<Mail> mails;
  int64_t lastMail = 0;
  std::map<int, std::vector<int>> gifts;  // received, by GiftType::…
  Activities activities;
  BoardGame boardGame;
  Escort escort;
  Friends friends;
  MysticalStore mysticalStore;
  std::vector<int> soldMagicWeapons;  // rows that the store gives back
  int64_t day = 0;                    // when the uses below were counted
  std::map<int, int> uses;            // by VipFunc::…
  std::vector<int> unasked;           // functions that spend gold without a question
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Player, id, name, sex, level, exp, vipLevel, goldBought,
                                                prestigeLevel, roleHero, roleSkill, functions, purse,
                                                materials, campaign, fight, fightNumber, heroes, dismissed,
                                                formation, lineUps, moreSeats, star, warSouls, souls,
                                                heroSearch, specialHeroes, adviser, morale, quarry, buildings,
                                                lastItem, items, signIn, dailyQuests, mails, lastMail, gifts,
                                                activities, boardGame, escort, friends, mysticalStore,
                                                soldMagicWeapons, day, uses, unasked)
