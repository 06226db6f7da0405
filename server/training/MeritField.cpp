/*
 * Gives each player a field of guarded places for the day, where wins bring merit, and lets him
 * collect some merit without a fight. fieldOf replaces yesterday's field when it is first asked
 * for, so it has to run before anything reads the field directly. The guards are not stored but
 * drawn again from the same seed. A fight passes through enemies, which notes the place in fought,
 * and then win, which lets the place fall only if that note still matches.
 */
#include <algorithm>
#include <numeric>
#include <random>

#include "game/training/GongxunAwardInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "proto/MeritField.h"
#include "proto/VipFunc.h"
#include "proto/campaign.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/battle/Contest.h"
#include "server/guide/Guide.h"
#include "server/player/Uses.h"
#include "server/training/Guards.h"
#include "server/welfare/DailyQuests.h"

namespace {

constexpr size_t PLACES = std::size(MERIT_PLACES);
constexpr int LOWEST = 4, HIGHEST = 100;

int bounded(int level) { return std::clamp(level, LOWEST, HIGHEST); }

// Places count from 1. This check also keeps the index into MERIT_PLACES in range for callers that
// make it first.
bool stands(const MeritField& field, int point) {
  return point >= 1 && point <= static_cast<int>(PLACES) && !std::ranges::count(field.fallen, point);
}

// With the last one the field rises.
void fall(MeritField& field, int point) {
  // A place that has fallen already is passed over, so the field cannot rise twice for the same
  // win.
  if (!stands(field, point)) return;
  field.fallen.push_back(point);
  if (field.fallen.size() == PLACES) field.level = bounded(field.level + 1);
}

// The field rises with its player, and falls behind him when he could not beat all of it.
int nextLevel(const Player& player) {
  constexpr int BELOW_HIM = 4;
  const MeritField& field = player.meritField;
  if (!field.date) return bounded(player.level - BELOW_HIM);
  const bool wasTooHard = field.fought && field.fallen.size() < PLACES;
  // A field of level 20 made at player level 24, with the player now at 26, becomes 22, or 21 if
  // he fought and left places standing. When all fell, the rise is already in field.level.
  return bounded(field.level + player.level - field.playerLevel - wasTooHard);
}

// As it is today.
MeritField& fieldOf(Player& player) {
  MeritField& field = player.meritField;
  if (field.date == player.today.date) return field;
  // A fight that ran past midnight still counts for the old field. This has to come before
  // nextLevel, which judges by the fallen places whether it was too hard.
  const bool hasWonUnreported = player.fight.type == BattleType::Merit && !player.fight.report.empty();
  if (field.fought && hasWonUnreported) fall(field, player.fight.point);
  // The right side is complete before it is assigned, so nextLevel still sees the old field.
  // Fought and fallen start afresh.
  field = {.date = player.today.date, .playerLevel = player.level, .level = nextLevel(player)};
  return field;
}

// Chance chooses them, but the same ones for the whole day.
Guards guardsAt(const Player& player, int point) {
  constexpr int HEROES = 28;  // that players can hire
  std::vector<int> heroes(HEROES);
  std::iota(heroes.begin(), heroes.end(), 1);
  const MeritField& field = player.meritField;
  // Player, date and place make the seed, so what is shown and what is fought agree without being
  // saved. The shuffle's order depends on the standard library, so another one may give other
  // guards.
  std::seed_seq seed{player.id, field.date, int64_t{point}};
  std::ranges::shuffle(heroes, std::mt19937(seed));
  // Reads the field as it is, so fieldOf must have run, and the point must be one of the places.
  return {heroes, field.level + MERIT_PLACES[point - 1]};
}

// Needs a row for each level that bounded allows, 4 to 100.
GongxunAwardInfo awardsOf(const MeritField& field) { return *table<GongxunAwardInfo>().find(field.level); }

// ---- Its fights

Army enemies(Session& session, const msg::BattleReqMsg& wish) {
  Player& player = session.player;
  MeritField& field = fieldOf(player);
  const int point = numberOf(wish, 0);
  // An empty army for a place that is no longer held, and fought stays as it was.
  if (!stands(field, point)) return {};
  field.fought = point;
  return guardsAt(player, point).army(point);
}

// Who was beaten before midnight has gone, and somebody else stands there.
msg::PropertiesResMsg win(Session& session, const DecidedFight& fight) {
  const int point = fight.point;
  MeritField& field = fieldOf(session.player);
  // Taken before fall, because the last place raises the level and he would be paid for the next
  // one.
  const GongxunAwardInfo awards = awardsOf(field);
  const bool isLeader = point == static_cast<int>(PLACES);
  // After midnight fieldOf has made a new field without the old note, so nothing falls there,
  // though the award is still paid.
  if (field.fought == point) fall(field, point);
  tellMeritField(session);
  countDailyAction(session, DailyAction::FightForMerit);
  countGuideStep(session, GuidActionId::FightForMerit);
  return give(session, {.purse = {.merit = isLeader ? awards.bossWinAward : awards.winAward}},
              AwardShowType::Merit);
}

const Contest merit(BattleType::Merit, {.opponents = enemies, .won = win, .over = [](Session& session) {
                                          if (fieldOf(session.player).fought)
                                            countDailyAction(session, DailyAction::FightForMerit);
                                        }});

const GuideStep winOnce{GuidActionId::FightForMerit, [](Player& player) {
                          return hasFunction(player, "btn_gongxun") && fieldOf(player).fallen.size() < PLACES;
                        }};

// ---- What it yields without one

const AnswersAsk collect(Ask::CollectMerit, [](Session& session, const msg::IntReqMsg&) {
  constexpr int FREE = 1;
  Player& player = session.player;
  const int function = VipFunc::CollectMerit;
  // The paid way is tried only when the free use is not granted.
  const bool isCollected = use(session, function, FREE) || buy(session, function, vipOf(player).msCollectNum);
  if (!isCollected) return session.refuse();
  give(session, {.purse = {.merit = awardsOf(fieldOf(player)).collectValue}});
});

// A hero or 0 for each seat. Nobody: they are beaten.
std::string lineUpAt(const Player& player, int point) {
  constexpr int SEATS = 16;
  if (!stands(player.meritField, point)) return "";
  // All seats begin at 0, which stands for empty. Guards keeps generals and formation equally
  // long, so one index serves both.
  std::vector<int> seats(SEATS);
  const Guards guards = guardsAt(player, point);
  for (size_t i = 0; i < guards.generals.size(); ++i)
    seats[static_cast<size_t>(guards.formation[i])] = guards.generals[i];
  return joined(seats);
}

}  // namespace

void tellMeritField(Session& session) {
  Player& player = session.player;
  if (!hasFunction(player, "btn_gongxun")) return;
  msg::SkyGodResMsg field;
  // Has to stay ahead of the line-ups below: fieldOf brings in today's field, and lineUpAt reads
  // whatever is there.
  field.set_level(fieldOf(player).level);
  field.set_lefttop(lineUpAt(player, 1));
  field.set_leftdown(lineUpAt(player, 2));
  field.set_righttop(lineUpAt(player, 3));
  field.set_rightdown(lineUpAt(player, 4));
  field.set_center(lineUpAt(player, 5));
  session.send(field);
}
