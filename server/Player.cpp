/*
 * Turns a player into JSON text and back, and begins his day anew after midnight. Reading goes
 * through parsing, then the check of numbers that the rules could not bear, then the change of
 * line-ups from older worlds; a throw on the way leaves no player. Days are numbers such as
 * 20261224, made by dateOf() and turned back into times by midnightOf(), and beginDay() compares
 * them to see whether the kept day is over.
 */
#include "server/Player.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "engine/platform/Time.h"
#include "server/Kept.h"
#include "server/escort/Escorts.h"

// A pair without names: 3 of the item 7 become [7,3]. Reading uses at(), which throws when one of
// the two is missing.
inline void to_json(nlohmann::json& json, const ItemCount& item) { json = {item.id, item.count}; }
inline void from_json(const nlohmann::json& json, ItemCount& item) {
  json.at(0).get_to(item.id);
  json.at(1).get_to(item.count);
}

// Each struct stands ahead of those that hold it: Item before Mail, DailyQuests before Today,
// Player last.
KEPT(Purse, coin, gold, anima, peach, prestige, battleSoul, heroSoul, blueSoul, purpleSoul, orangeSoul,
     wuSoul, strengthenStone, merit, hoe, gemFragments, gemEssence, magicFragments)
KEPT(Campaign, map, point, open, storySeen, isOver, challengeMap, challengePoint, challenges, magicWeapons,
     lessons)
KEPT(DecidedFight, type, point, power, date, report, news, newsUntil, brought)
KEPT(Hero, id, training, star)
KEPT(SavedLineUp, formation, seats)
KEPT(Item, id, type, row, count, level, exp, container, cell)
KEPT(Production, product, since)
KEPT(Adviser, level, exp, skills)
KEPT(Morale, points, since)
KEPT(SoulTraining, kind, balls)
KEPT(Growth, level, exp)
KEPT(Quarry, multiplier, offer)
KEPT(HeroSearch, searches, searchesForGold, freeForCoins, freeForGold)
KEPT(SpecialTraining, quests, lines)
KEPT(SignIn, since, days, tiers)
KEPT(GuideTask, id, steps)
KEPT(DailyQuests, done, taken)
KEPT(Mail, id, title, content, attachment, thing, time, read, taken)
KEPT(Tally, since, count)
KEPT(Activities, taken, tallies, loginDays, lastLogin)
KEPT(WeeklyTasks, monday, isTold, days, taken)
KEPT(MysticalOffer, goods, isSold, thing)
KEPT(MysticalStore, hour, offers)
KEPT(Training, date, playerLevel, level, chapters, won, soldiersLeft, energy, nextEnergy)
KEPT(Palace, floor, opened)
KEPT(Treasury, house, cards, turned, found)
KEPT(MeritField, date, playerLevel, level, fallen, fought)
KEPT(AgainstBoss, coming, fights, bought, cheers, pauseUntil)
KEPT(FlowerGift, date, count, dayBefore, cut)
KEPT(Friends, friends, close, blocked, requests, asked, flowers, gifts)
KEPT(Escort, cart, cheers, since, number, partner, fellows, robbed, robbedAt)
KEPT(Arrival, number, cart, since, coin)
KEPT(Robbery, report, other, coin, time)
KEPT(OnTheRoad, earned, day, pauseUntil, arrived, robberies)
KEPT(InMines, robberies)
KEPT(LadderFight, report, other, isDefence, result, places, time)
KEPT(LadderAward, date, rank)
KEPT(Arena, pauseUntil, fights, awards)
KEPT(BoardGame, point, energy, teleports, since, route, waitUntil, question, answered, goods, sold, opponent,
     fights, level, map)
KEPT(Allegiance, league, contribution, total)
KEPT(LeagueSignUp, isDone, cheers)
KEPT(Today, date, uses, quests, questsBefore, challenges, freeSearches, online, onlineAwards, escorts,
     robberies, hasEscorted, automatic, automaticFrom, automaticPaid, bestSent, arenaFights, palaceFights,
     palaceRefills, hasMemberGift, hasSentFlowers, flowersOfLords, flowerPrestige, contribution, hasDonated,
     hasWatered, hasFruit, goldBought, hasRechargeAward)

KEPT(Player, id, name, sex, isLord, cameAt, level, exp, vipLevel, goldBought, orders, prestigeLevel, roleHero,
     roleSkill, functions, purse, materials, campaign, fight, fightNumber, heroes, dismissed, formation,
     lineUps, moreSeats, star, warSouls, souls, heroSearch, specialHeroes, adviser, morale, quarry, idleSince,
     buildings, lastItem, items, signIn, tasks, isSilenced, mails, lastMail, gifts, privileges, activities,
     weeklyTasks, compensation, boardGame, escort, road, mines, arena, friends, allegiance, leagueSignUp,
     mysticalStore, training, palace, treasury, meritField, againstBoss, soldMagicWeapons, unasked, today)

namespace {

// Sets refusesUnknownNames as long as it lives, so that a throw while reading resets it too. Its
// end writes false whatever was there before, hence one must not live inside another.
struct Strictly {
  explicit Strictly(bool refuses) { refusesUnknownNames = refuses; }
  ~Strictly() { refusesUnknownNames = false; }
};

// The rules multiply levels and count up to them. Nobody reaches so much: it was written by hand.
void refuseAbove(int most, std::initializer_list<int> levels) {
  // Both signs count: with 10'000 as the most, -10'000 and 10'000 pass and 10'001 throws.
  for (const int level : levels)
    if (level < -most || level > most) throw std::runtime_error("nobody reaches " + std::to_string(level));
}

void checkNumbers(const Player& player) {
  constexpr int MOST = 10'000, MOST_OF_SOULS = 1'000'000;  // by which prepared players win every fight
  refuseAbove(MOST, {player.level, player.adviser.level, player.training.level, player.boardGame.level,
                     player.meritField.level, player.activities.loginDays});
  for (const Item& item : player.items) refuseAbove(MOST, {item.level});
  for (const auto& [id, soul] : player.warSouls) refuseAbove(MOST_OF_SOULS, {soul.level});
  for (const auto& [hero, training] : player.specialHeroes) {
    refuseAbove(MOST, {training.quests});
    for (const auto& [line, level] : training.lines) refuseAbove(MOST, {level});
  }
  if (const int cart = player.escort.cart; cart < 1 || cart > BEST_CART)
    throw std::runtime_error("there is no cart " + std::to_string(cart));
}

// Older worlds wrote -1 for a closed seat, and a formation in which he stood alone was still to be filled.
void takeHeroesOnly(SavedLineUp& lineUp, bool isInUse) {
  // A line-up without any -1 is left as it is, even if only one hero stands in it. Otherwise {5,
  // -1, 8} becomes {5, 0, 8}, while {5, -1, 0} has a single hero and loses its seats, which means
  // not filled yet. The formation in use keeps them in any case.
  if (!std::ranges::count(lineUp.seats, -1)) return;
  std::ranges::replace(lineUp.seats, -1, 0);
  const auto heroes = std::ranges::count_if(lineUp.seats, [](int hero) { return hero > 0; });
  if (heroes < 2 && !isInUse) lineUp.seats.clear();
}

}  // namespace

std::string written(const Player& player) { return keptText(player); }

Player readPlayer(std::string_view text, Unknown names) {
  // Has to exist before the parsing, which is when names are met.
  const Strictly reading(names == Unknown::Refused);
  auto player = nlohmann::json::parse(text).get<Player>();
  checkNumbers(player);
  // Only now is it known which formation the player uses, so this cannot happen while a single
  // line-up is read.
  for (SavedLineUp& lineUp : player.lineUps) takeHeroesOnly(lineUp, lineUp.formation == player.formation);
  return player;
}

int64_t dateOf(int64_t time) {
  const LocalTime local = localTime(time);
  // 2026, 12 and 24 give 20261224. Later days are greater numbers, but a difference of two is no
  // count of days: from 20261231 to 20270101 it is 8870.
  return local.year * 10000 + local.month * 100 + local.day;
}

int64_t midnightOf(int64_t date, int later) {
  const int day = static_cast<int>(date);
  // The day may leave its month: 20261231 and 1 later ask for December 32, 20270101 and -1 for
  // January 0. sinceEpoch() has to carry that over.
  return sinceEpoch({.year = day / 10000, .month = day / 100 % 100, .day = day % 100 + later});
}

bool beginDay(Player& player) {
  // On 20261224 a kept 20261225 stays, since the midnight one day before it has passed; 20261226
  // does not, and his day becomes the 24th. The date 0 of a new player lies before today, so his
  // day begins.
  const int64_t now = wallClock(), today = dateOf(now), his = player.today.date;
  // A clock may be set back a little. One that had run far ahead does not cost him the days until then.
  if (his == today || (his > today && midnightOf(his, -1) <= now)) return false;
  // A day without quests must not push out those still waiting from before: done on Monday,
  // nothing on Tuesday, and on Wednesday Monday's are still in questsBefore.
  DailyQuests& latest = player.today.quests.done.empty() ? player.today.questsBefore : player.today.quests;
  // latest refers into the very Today that is replaced. The exchange takes its quests out while
  // the new value is built, before the assignment overwrites them. Whatever is not named here
  // starts from its default.
  player.today = {.date = today, .questsBefore = std::exchange(latest, {})};
  return true;
}
