/*
 * Runs a daily training ladder: five chapters of three points each, then a boss. Progress is the
 * single number won, from which nextStep works out chapter, point, level and experience. ladderOf
 * draws a new ladder when the day has changed, so nextStep has to run before player.training is
 * read for today. Energy is separate and needs no timer of its own: trainingEnergy adds the meals
 * that fell due since it was last asked. tellTraining sends both together.
 */
#include "server/training/Training.h"

#include <algorithm>
#include <numeric>

#include "engine/platform/Time.h"
#include "game/campaign/PointEnemies.h"
#include "game/training/TrainingSceneInfo.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "proto/campaign.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Welcome.h"
#include "server/player/Uses.h"

namespace {

// ALL is 16: fifteen points and the boss.
constexpr int LEVELS = 5, POINTS = 3, ALL = LEVELS * POINTS + 1;

// ---- The ladder

// Any six of those who train at that level. Beginners meet the first ones.
std::vector<int> drawChapters(int level) {
  const auto& chapters = table<TrainingSceneInfo>();
  // The end of a chapter's range is exclusive, hence the 1 less. A level outside all ranges is
  // moved to the nearest that has chapters.
  const int band = std::clamp(level, chapters.begin()->level[0], chapters.highest().level[1] - 1);
  std::vector<int> drawn;
  for (const TrainingSceneInfo& chapter : chapters)
    if (chapter.level[0] <= band && band < chapter.level[1]) drawn.push_back(chapter.id);
  std::ranges::shuffle(drawn, dice());
  // Five chapters are climbed and the sixth lends its boss. A shorter draw would be filled up with
  // id 0, so each band needs at least six chapters.
  drawn.resize(LEVELS + 1);
  return drawn;
}

// It rises with the player, and as he fares on it.
int levelOfNext(const Player& player) {
  constexpr int MOST_ABOVE = 9;
  const Training& last = player.training;
  if (!last.date) return player.level;
  // Soldiers left over show that he fought even if he won nothing, so that counts as begun too.
  const bool isPassed = last.won == ALL, isBegun = last.won > 0 || !last.soldiersLeft.empty();
  // From level 30 made at player level 28, with the player now at 29: 32 if passed, 30 if only
  // begun, 31 if untouched. The limit would be 38.
  const int rise = player.level - last.playerLevel + (isPassed ? 1 : isBegun ? -1 : 0);
  return std::clamp(last.level + rise, 1, player.level + MOST_ABOVE);
}

const Training& ladderOf(Player& player) {
  Training& ladder = player.training;
  if (ladder.date == player.today.date && !ladder.chapters.empty()) return ladder;
  // Must come first: levelOfNext judges the old ladder by its date, player level, wins and
  // soldiers, which the lines below overwrite.
  ladder.level = levelOfNext(player);
  ladder.date = player.today.date;
  ladder.playerLevel = player.level;
  ladder.chapters = drawChapters(ladder.level);
  ladder.won = 0;
  ladder.soldiersLeft.clear();
  return ladder;
}

const TrainingSceneInfo& chapterAt(const Training& ladder, int place) {
  return *table<TrainingSceneInfo>().find(ladder.chapters.at(static_cast<size_t>(place)));
}

int bossOf(const Training& ladder) { return chapterAt(ladder, LEVELS).nodeIds.back(); }

// What so many of its points bring together.
int expUpTo(const TrainingSceneInfo& chapter, int level, int points) {
  const auto& rates = chapter.rewardRate;
  // Rates count from the back: the first point brings the last rate. With rates 50, 30 and 20 at
  // level 20, two points bring 25 * 400 * 50 / 100 = 5000.
  return 25 * level * level * std::accumulate(rates.rbegin(), rates.rbegin() + points, 0) / 100;
}

// ---- Its energy

constexpr int FULL = 20, MEAL = 10;

// At five in the morning and at two in the afternoon.
int64_t mealAfter(int64_t time) {
  LocalTime meal = localTime(time);
  meal.minute = meal.second = 0;
  // From 16:00 it is five the next day, from 09:00 it is 14:00, and from 03:20 five the same day.
  // At a mealtime itself the following one is returned, so repeated calls move on.
  if (meal.hour >= 14) ++meal.day;
  meal.hour = meal.hour >= 5 && meal.hour < 14 ? 14 : 5;
  return sinceEpoch(meal);
}

const AnswersAsk buyEnergy(Ask::BuyTrainingEnergy, [](Session& session, const msg::IntReqMsg&) {
  // Asking for the energy first adds meals that are due, so nobody buys while a free one waits.
  // The purchase may go past 20: 19 becomes 29.
  if (trainingEnergy(session.player) >= FULL ||
      !buy(session, VipFunc::BuyTrainingEnergy, vipOf(session.player).slEnergyBuyNum))
    return session.refuse();
  session.player.training.energy += MEAL;
  tellTraining(session);
});

void tellLosses(const Training& ladder, const TrainingPointInfo& point, msg::TrialResMsg& told) {
  for (const PointEnemy& enemy : enemiesAt(point, ladder.level)) {
    const auto soldiers = ladder.soldiersLeft.find(enemy.seat);
    // A seat without an entry is not told at all.
    if (soldiers == ladder.soldiersLeft.end()) continue;
    msg::BatDataSaveResMsg& standing = *told.add_batdata();
    standing.set_heroid(enemy.hero.heroId);
    standing.set_position(enemy.seat);
    standing.set_hp(soldiers->second);
    standing.set_rage(0);  // he begins as calm as ever
  }
}

}  // namespace

int trainingEnergy(Player& player) {
  Training& training = player.training;
  const int64_t now = wallClock();
  // The first call only sets the time of the next meal and adds nothing.
  if (!training.nextEnergy) training.nextEnergy = mealAfter(now);
  for (; training.nextEnergy <= now; training.nextEnergy = mealAfter(training.nextEnergy))
    training.energy = std::max(training.energy, std::min(training.energy + MEAL, FULL));
  return training.energy;
}

TrainingStep nextStep(Player& player) {
  const Training& ladder = ladderOf(player);
  if (ladder.won == ALL) return {};
  // With 7 won, floor is 2 and place 1: the second point of the third chapter. With 15 won, floor
  // is 5, the boss.
  const int floor = ladder.won / POINTS, place = ladder.won % POINTS;
  const bool isBoss = floor == LEVELS;
  const TrainingSceneInfo& chapter = chapterAt(ladder, floor);
  const int point = isBoss ? bossOf(ladder) : chapter.nodeIds.at(static_cast<size_t>(place));
  // Each chapter is two levels harder than the one before, but the boss has the ladder's own
  // level: from 30, the third chapter is at 34 and the boss at 30.
  const int level = isBoss ? ladder.level : ladder.level + 2 * floor;
  // Experience is the difference of two running totals, so the three points add up to exactly the
  // chapter's sum despite rounding.
  return {.point = table<TrainingPointInfo>().find(point),
          .chapter = chapter.id,
          .place = place,
          .level = level,
          .exp = isBoss ? 0 : expUpTo(chapter, level, place + 1) - expUpTo(chapter, level, place),
          .isBoss = isBoss};
}

void tellTraining(Session& session) {
  Player& player = session.player;
  if (!hasFunction(player, "btn_xunlian")) return;
  // Has to come before the ladder is read, as it may replace yesterday's.
  const TrainingStep next = nextStep(player);
  const Training& ladder = player.training;
  // The sixth chapter is held back; only its boss is sent.
  const std::vector<int> levels(ladder.chapters.begin(), ladder.chapters.begin() + LEVELS);
  msg::TrialResMsg told;
  told.set_level(ladder.level);
  told.set_chapterids(joined(levels));
  told.set_nowchapterid(next.chapter);
  told.set_nownodeid(next.point ? next.point->pointId : 0);
  told.set_bossnodeid(bossOf(ladder));
  told.set_passed(!next.point);
  told.set_energy(trainingEnergy(player));
  if (next.point) tellLosses(ladder, *next.point, told);
  session.send(told);
}

void followTraining(Session& session) {
  // Zero until trainingEnergy has first run, so there is nothing to follow before that.
  const int64_t next = session.player.training.nextEnergy;
  if (next && next <= wallClock()) session.act("energy", [&] { tellTraining(session); });
}
