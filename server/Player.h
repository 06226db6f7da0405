#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/ItemCounts.h"
#include "proto/RoleHero.h"
#include "proto/Strongholds.h"

// What a player has. Each subject keeps its part in a struct of its own; what an older file lacks starts as a
// new player's.

// Amounts, and changes of them. server/Rewards.cpp tells the client's names.
struct Purse {
  int coin = 0, gold = 0, anima = 0, peach = 0, prestige = 0;
  int battleSoul = 0, heroSoul = 0, blueSoul = 0, purpleSoul = 0, orangeSoul = 0, wuSoul = 0;
  int strengthenStone = 0, merit = 0, hoe = 0;
  int gemFragments = 0, gemEssence = 0, magicFragments = 0;
  bool operator==(const Purse&) const = default;
};

struct Campaign {
  int map = FirstStronghold::Map, point = FirstStronghold::Point;
  std::vector<int> open = {FirstStronghold::Point};
  bool storySeen = false;  // of this map
  bool isOver = false;     // the last point of the last map is won
  int next() const { return isOver ? 0 : point; }
  int challengeMap = 1, challengePoint = 1;
  std::map<int, int> challenges;  // the next point of each map on which he is under way
  std::vector<int> magicWeapons;  // that the keepers of challenges have given him
  std::vector<int> lessons;       // tasks of the tutorial that he was ever given
  bool operator==(const Campaign&) const = default;
};

// The fight that the player watches. It counts when he reports its end.
struct DecidedFight {
  int type = 0;  // BattleType::…, 0 there is none
  int point = 0;
  int power = 0;          // of his heroes
  int64_t date = 0;       // as Today names it
  std::string report;     // only when he has won
  std::string news;       // for whoever does not see it since his line breaks
  int64_t newsUntil = 0;  // 0: until its end is reported
  std::string brought;    // when its end is reported: a PropertiesResMsg in JSON, for whoever did not hear it
  bool operator==(const DecidedFight&) const = default;
};

struct Hero {
  int id = 0;
  int training = 0, star = 1;
  bool operator==(const Hero&) const = default;
};

// A formation and who stands where: a hero's id, or 0. It has no seats before the player fills it.
struct SavedLineUp {
  int formation = 0;
  std::vector<int> seats;
  bool operator==(const SavedLineUp&) const = default;
};

struct Item {
  int id = 0;  // its own number
  int type = 0, row = 0, count = 1;
  int level = 1, exp = 0;  // of magic weapons and gems
  int container = 0, cell = 0;
  bool operator==(const Item&) const = default;
};

struct Production {
  int product = 0;
  int64_t since = 0;  // server clock in ms; 0: it rests
  bool operator==(const Production&) const = default;
};

struct Adviser {
  int level = 1, exp = 0;
  std::vector<int> skills = {1};  // one for each round
  bool operator==(const Adviser&) const = default;
};

struct Morale {
  int points = 30;
  int64_t since = 0;  // when the next point began to grow; 0: it is full
  bool operator==(const Morale&) const = default;
};

// A training of hero souls that is under way.
struct SoulTraining {
  int kind = 0;  // SoulKind::…
  std::vector<int> balls;
  bool operator==(const SoulTraining&) const = default;
};

struct Growth {
  int level = 0, exp = 0;
  bool operator==(const Growth&) const = default;
};

struct Quarry {
  int multiplier = 1;
  int offer = 0;  // stones for which the player may give the multiplier away
  bool operator==(const Quarry&) const = default;
};

struct HeroSearch {
  int searches = 0, searchesForGold = 0;      // for coins and for gold so far
  int64_t freeForCoins = 0, freeForGold = 0;  // when the next one is free
  bool operator==(const HeroSearch&) const = default;
};

// Of one special hero: the quests that lead to him, and the lines of his training.
struct SpecialTraining {
  int quests = 0;  // done
  std::map<int, int> lines;
  bool operator==(const SpecialTraining&) const = default;
};

// Of the player's latest thirty days.
struct SignIn {
  int64_t since = 0;  // their first, as Today names it; 0 he has never signed in
  std::vector<int> days;
  std::vector<int> tiers;  // awards for many days that were taken
  bool operator==(const SignIn&) const = default;
};

// Of the tutorial.
struct GuideTask {
  int id = 0;  // GuidActionId::…
  int steps = 0;
  bool operator==(const GuideTask&) const = default;
};

struct DailyQuests {
  std::map<int, int> done;  // by action
  std::vector<int> taken;   // quests whose award was
  bool operator==(const DailyQuests&) const = default;
};

struct Mail {
  int64_t id = 0;
  std::string title, content;
  std::map<int, int> attachment;  // AwardKind::… and how much of it
  Item thing;                     // that it brings; type 0: none
  int64_t time = 0;
  bool read = false, taken = false;
  bool operator==(const Mail&) const = default;
};

// What a player has done for an activity while it is open: gold spent or bought, for example.
struct Tally {
  int64_t since = 0;  // the day on which it opened, as Today names it
  int count = 0;
  bool operator==(const Tally&) const = default;
};

// The awards of activities, as far as the player has them.
struct Activities {
  std::map<int, std::vector<int>> taken;  // by Activity::…
  std::map<int, Tally> tallies;           // likewise
  int loginDays = 0;
  int64_t lastLogin = 0;  // the day of it
  bool operator==(const Activities&) const = default;
};

// The three tasks of a week.
struct WeeklyTasks {
  int64_t monday = 0;                     // as Today names it; 0 he has not met any yet
  bool isTold = false;                    // a greeting has named them
  std::map<int, int> days;                // on which he has done each of them
  std::map<int, std::vector<int>> taken;  // steps of each
  bool operator==(const WeeklyTasks&) const = default;
};

struct MysticalOffer {
  int goods = 0;
  bool isSold = false;
  Item thing;  // a gem or a talisman; type 0: an amount of something
  bool operator==(const MysticalOffer&) const = default;
};

struct MysticalStore {
  int64_t hour = 0;                   // of its latest goods, counted from 1970
  std::vector<MysticalOffer> offers;  // by place
  bool operator==(const MysticalStore&) const = default;
};

// A ladder of five levels with three points each, and a boss. Every midnight brings another one.
struct Training {
  int64_t date = 0;                 // of the ladder, as Today names it; 0 there was none yet
  int playerLevel = 0;              // when it came
  int level = 0;                    // of its first enemies
  std::vector<int> chapters;        // the last one is there for its boss
  int won = 0;                      // points, the boss too
  std::map<int, int> soldiersLeft;  // by seat, of those who have won at the next point
  int energy = 10;
  int64_t nextEnergy = 0;  // when more comes; server clock in ms
  bool operator==(const Training&) const = default;
};

// The underground palace.
struct Palace {
  int floor = 1;            // that the player stands before
  std::vector<int> opened;  // boxes, by their floors
  bool operator==(const Palace&) const = default;
};

// Where he stands in the treasury. A card is one of the rewards of its house, or the way out.
struct Treasury {
  int house = 1;
  std::vector<int> cards;          // by place; none: he has never been there
  std::vector<int> turned;         // places, in the order in which he has turned them
  std::map<int, ItemCount> found;  // by place: what lay there when he turned it
  bool operator==(const Treasury&) const = default;
};

// The merit field. Its guards are those of one day.
struct MeritField {
  int64_t date = 0;         // as Today names it; 0 he has never been there
  int playerLevel = 0;      // that day
  int level = 0;            // of the field
  std::vector<int> fallen;  // points
  int fought = 0;           // the point of his last fight there
  bool operator==(const MeritField&) const = default;
};

// Against the world boss, server/training/WorldBoss.h.
struct AgainstBoss {
  int64_t coming = 0;  // of his, since when the rest counts; server clock in ms
  int fights = 0;      // of those that everybody has
  int bought = 0;      // attempts that are left
  int cheers = 0;
  int64_t pauseUntil = 0;  // likewise
  bool operator==(const AgainstBoss&) const = default;
};

struct FlowerGift {
  int64_t date = 0;  // as Today names it
  int count = 0;
  int dayBefore = 0;  // how many the same player gave then
  int cut = 0;        // of their prestige, for which the day had no room
  bool operator==(const FlowerGift&) const = default;
};

// Other players, by their numbers.
struct Friends {
  std::vector<int64_t> friends, close, blocked, requests;
  int64_t asked = 0;                    // when somebody last wanted to be his friend; server clock in ms
  int flowers = 0;                      // received
  std::map<int64_t, FlowerGift> gifts;  // by who gave them: those that he has not seen yet
  bool operator==(const Friends&) const = default;
};

// The player's next cart, or the one that he has on the road.
struct Escort {
  int cart = 1;  // 1 to 6
  int cheers = 0;
  int64_t since = 0;    // server clock in ms; 0: it has not left yet, and has none of the following
  int64_t number = 0;   // that no other cart ever has
  int64_t partner = 0;  // the friend who goes along; 0: none
  int fellows = 0;      // of his league who had carts there
  int robbed = 0;       // how often
  int64_t robbedAt = 0;
  bool operator==(const Escort&) const = default;
};

// A cart that has come home.
struct Arrival {
  int64_t number = 0;
  int cart = 0;
  int64_t since = 0;
  int coin = 0;  // that it has brought
  bool operator==(const Arrival&) const = default;
};

struct Robbery {
  int report = 0;     // of its replay
  std::string other;  // who has robbed him, or was robbed
  int coin = 0;       // 0: it has failed
  int64_t time = 0;
  bool operator==(const Robbery&) const = default;
};

// How he fares on the road. Times are the server's clock in ms.
struct OnTheRoad {
  int64_t earned = 0, day = 0;     // on that date
  int64_t pauseUntil = 0;          // after a robbery
  std::vector<Arrival> arrived;    // that he has not looked at yet
  std::vector<Robbery> robberies;  // of his carts, likewise
  bool operator==(const OnTheRoad&) const = default;
};

// In the gold mines. Who holds which hole stands in server/escort/Mines.h.
struct InMines {
  std::vector<std::string> robberies;  // words about those that he has not heard of yet
  bool operator==(const InMines&) const = default;
};

// A fight on the ladder of the arena, server/arena/Ladder.h, as one of the two remembers it.
struct LadderFight {
  int report = 0;     // of its replay
  std::string other;  // his name
  bool isDefence = false;
  int result = 0;  // for who attacked: 0 draw, 1 won, 2 lost
  int places = 0;  // by which his rank has changed
  int64_t time = 0;
  bool operator==(const LadderFight&) const = default;
};

struct LadderAward {
  int64_t date = 0;  // as Today names it
  int rank = 0;      // that evening; 0: he has it already
  bool operator==(const LadderAward&) const = default;
};

struct Arena {
  int64_t pauseUntil = 0;           // server clock in ms
  std::vector<LadderFight> fights;  // the latest last
  std::vector<LadderAward> awards;  // the latest first
  bool operator==(const Arena&) const = default;
};

// The dice game. Times are the server's clock in ms.
struct BoardGame {
  int point = 1;
  int energy = 20, teleports = 1;
  int64_t since = 0;       // when the next energy began to grow; 0: there is enough
  std::vector<int> route;  // that the player walks, from where he stands
  int64_t waitUntil = 0;   // at his point, 0 nothing waits
  int question = 0;        // to be answered there
  int answered = 0;        // rightly, there
  std::vector<int> goods;  // that the merchant there offers, by place
  std::vector<int> sold;   // their places
  int64_t opponent = 0;    // whom he fights there: an XYYNodeInfo, or a player
  int fights = 0;          // there
  int level = 0;           // of the robbers; 0: he has never been there
  int map = 1;             // of this visit
  bool operator==(const BoardGame&) const = default;
};

// To a league, server/league/League.h. Whoever leaves it loses what he has gained there.
struct Allegiance {
  int league = 0;                   // 0: none
  int contribution = 0, total = 0;  // to be spent, and all that he has gained
  bool operator==(const Allegiance&) const = default;
};

// Of the player for the next battle of the leagues.
struct LeagueSignUp {
  bool isDone = false;
  int cheers = 0;
  bool operator==(const LeagueSignUp&) const = default;
};

// What counts for a day: at midnight it begins anew, and what the quests before have earned is sent.
struct Today {
  int64_t date = 0;         // 20261224
  std::map<int, int> uses;  // by VipFunc::…
  DailyQuests quests, questsBefore;
  std::vector<int> challenges;  // maps whose run is over
  int freeSearches = 0;         // for heroes, that he has had
  int online = 0;               // seconds
  std::vector<int> onlineAwards;
  int escorts = 0;  // that have left
  int robberies = 0;
  bool hasEscorted = false;   // a friend's cart
  int automatic = 0;          // his carts leave by themselves: 1 as they are, 2 the best ones
  int64_t automaticFrom = 0;  // when the next one can; server clock in ms
  int automaticPaid = 0;      // gold, for that
  int bestSent = 0;           // carts
  int arenaFights = 0;
  int palaceFights = 0, palaceRefills = 0;
  bool hasMemberGift = false;
  bool hasSentFlowers = false;
  int flowersOfLords = 0;  // gifts that he got from them
  int flowerPrestige = 0;  // that he got with all of them
  int contribution = 0;    // to his league
  bool hasDonated = false, hasWatered = false;
  bool hasFruit = false;  // of the tree
  int goldBought = 0;
  bool hasRechargeAward = false;
  bool operator==(const Today&) const = default;
};

struct Player {
  int64_t id = 0;
  std::string name, sex;  // empty until the role is created
  bool isLord = false;    // nobody plays him
  int64_t cameAt = 0;     // when he last logged in; server clock in ms
  int level = 1, exp = 0;
  int vipLevel = 0, goldBought = 0, prestigeLevel = 0;
  std::vector<int64_t> orders;  // of gold that he has received
  int roleHero = 901, roleSkill = 1903;
  std::vector<int> functions;  // of the main screen, opened by the campaign
  Purse purse{.coin = 2000, .gold = 100, .anima = 200, .peach = 10, .strengthenStone = 10, .hoe = 1};
  std::vector<ItemCount> materials;  // that raise heroes, as he first got them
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
  int64_t idleSince = 0;                // he trains in his city; server's clock in ms, 0 he does not
  std::map<int, Production> buildings;  // by Building::…
  int lastItem = 10'000;                // above all heroes' ids, since both name what holds an item
  std::vector<Item> items;
  SignIn signIn;
  std::vector<GuideTask> tasks;  // whose award he has not taken, in the order in which they came
  bool isSilenced = false;       // nobody reads his lines in the chat
  std::vector<Mail> mails;
  int64_t lastMail = 0;
  std::map<int, std::vector<int>> gifts;  // received, by GiftType::…
  std::vector<int> privileges;            // that he has taken, by gift
  Activities activities;
  WeeklyTasks weeklyTasks;
  int compensation = 0;  // the number of one that waits; 0: none
  BoardGame boardGame;
  Escort escort;
  OnTheRoad road;
  InMines mines;
  Arena arena;
  Friends friends;
  Allegiance allegiance;
  LeagueSignUp leagueSignUp;
  MysticalStore mysticalStore;
  Training training;
  Palace palace;
  Treasury treasury;
  MeritField meritField;
  AgainstBoss againstBoss;
  std::vector<int> soldMagicWeapons;  // rows that the store gives back
  std::vector<int> unasked;           // functions that spend gold without a question
  Today today;
  bool operator==(const Player&) const = default;
};

int64_t dateOf(int64_t time);                     // as Today names it
int64_t midnightOf(int64_t date, int later = 0);  // when it began, or a day so much later
bool beginDay(Player& player);                    // false: his day is today already

// As it is kept: a text in JSON that names what differs from a new player.
std::string written(const Player& player);

// Throws what derives from std::exception. Names that no player has are refused only on request, since older
// files may have some.
enum class Unknown { Ignored, Refused };
Player readPlayer(std::string_view text, Unknown names = Unknown::Ignored);
