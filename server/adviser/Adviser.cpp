/*
 * Lets the player study with his adviser for peaches or gold, turns the experience into levels and
 * skills, and lets him reorder the skills. A study is paid first, then learn raises the levels,
 * and only after that are the new state and what depends on it told. learn is the one place here
 * where levels rise, and raiseAdviser uses it too. The guide step and the daily quest at the end
 * must agree with what study refuses.
 */
#include <algorithm>

#include "game/adviser/ArmyAdviserLevelInfo.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "proto/home.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/guide/Guide.h"
#include "server/hero/Heroes.h"
#include "server/player/Uses.h"
#include "server/welfare/DailyQuests.h"

namespace {

constexpr int FOR_PEACHES = 1, FOR_GOLD = 2;  // the two ways to study
constexpr size_t ROUNDS = 5;                  // of a battle, a skill for each

// The more he knows, the more he finds in a book. That begins where his levels grow dear.
int expOfStudy(int way, int level) {
  // At level 25 a peach brings 40 + 6 * 5 = 70 and gold 40 + 80 + 30 = 150. Up to level 20 the
  // last part is 0, as max keeps it from going negative.
  constexpr int PLAIN = 40, MORE_FOR_GOLD = 80, EACH_LEVEL = 6, FROM = 20;
  return PLAIN + (way == FOR_GOLD ? MORE_FOR_GOLD : 0) + EACH_LEVEL * std::max(0, level - FROM);
}

// How well a study goes: it counts so many times.
int luck() {
  if (chance(2)) return 10;
  return chance(10) ? 2 : 1;
}

// When there is one for each round, the new one takes the seat of the lowest.
void teach(std::vector<int>& skills, int skill) {
  // A skill he has already changes nothing, so no skill fills two rounds.
  if (std::ranges::count(skills, skill)) return;
  // Once the seats are full, the newcomer is written over the smallest skill number in its place,
  // and the others keep their rounds.
  if (skills.size() < ROUNDS) return skills.push_back(skill);
  *std::ranges::min_element(skills) = skill;
}

// One gain may bring several levels. A row's exp is the cost of leaving that level: with costs of
// 100 and 150, 300 points raise him twice and leave 50. The loop ends where there is no next row,
// and points gained there stay unspent. The skill is that of the level reached.
void learn(Adviser& adviser, int exp) {
  const auto& levels = table<ArmyAdviserLevelInfo>();
  adviser.exp += exp;
  for (auto *level = levels.find(adviser.level), *next = levels.ifAny(adviser.level + 1);
       next && adviser.exp >= level->exp; level = next, next = levels.ifAny(adviser.level + 1)) {
    adviser.exp -= level->exp;
    ++adviser.level;
    teach(adviser.skills, next->skillId);
  }
}

bool isHighest(const Adviser& adviser) { return !table<ArmyAdviserLevelInfo>().ifAny(adviser.level + 1); }

// Of the adviser at that level; a title has several.
std::string titleAt(int level) { return table<ArmyAdviserLevelInfo>().find(level)->name; }

// The peach is looked for before the day's use is counted, so an empty purse does not cost a use.
// A way that is neither of the two is refused.
bool payFor(Session& session, int way) {
  const VipInfo& vip = vipOf(session.player);
  if (way == FOR_GOLD) return buy(session, VipFunc::OfferGold, vip.offerUpYBNum);
  return way == FOR_PEACHES && session.player.purse.peach > 0 &&
         use(session, VipFunc::OfferPeaches, vip.offerUpFreeNum) && pay(session, {.peach = 1});
}

const AnswersAsk study(Ask::OfferToAdviser, [](Session& session, const msg::IntReqMsg& ask) {
  Adviser& adviser = session.player.adviser;
  int way = numberOf(ask, 0);
  // The highest level is checked before payment, so nobody pays for a study that cannot raise him.
  if (isHighest(adviser) || !payFor(session, way)) return session.refuse();
  const int before = adviser.level;
  // The experience is reckoned from the level before the study, even if it brings several. Luck of
  // 10 with a peach at level 25 gives 700.
  int times = luck(), exp = times * expOfStudy(way, before);
  learn(adviser, exp);
  msg::CommanderOfferResMsg result;  // shown when the adviser's new state arrives
  result.set_exp(exp);
  result.set_crit(times);
  session.send(result);
  tellAdviser(session);
  // The heroes' bonus hangs on the adviser's level and not on his points.
  if (adviser.level != before) tellHeroes(session);
  if (titleAt(adviser.level) != titleAt(before))
    announce(session.world, ChatText::AdviserRose, {session.player, Piece::adviser(adviser.level)});
  countDailyAction(session, DailyAction::StudyWithAdviser);
  countGuideStep(session, GuidActionId::StudyWithAdviser);
});

// Asks for the same things as a study for peaches, but spends nothing.
const GuideStep studyOnce{GuidActionId::StudyWithAdviser, [](Player& player) {
                            return player.purse.peach > 0 && !isHighest(player.adviser) &&
                                   player.today.uses[VipFunc::OfferPeaches] < vipOf(player).offerUpFreeNum;
                          }};

// At the highest level study refuses, so the daily quest could not be done.
const NothingLeftToDo studied{DailyAction::StudyWithAdviser,
                              [](Player& player) { return isHighest(player.adviser); }};

const AnswersAsk swapSkills(Ask::SwapAdviserSkills, [](Session& session, const msg::IntReqMsg& ask) {
  std::vector<int>& skills = session.player.adviser.skills;
  // A negative number turns into a huge size_t and fails the check below.
  auto one = static_cast<size_t>(numberOf(ask, 0)), other = static_cast<size_t>(numberOf(ask, 1));
  if (one >= skills.size() || other >= skills.size()) return session.refuse();
  std::swap(skills[one], skills[other]);
  tellAdviser(session);
});

}  // namespace

// A level without a row gives no bonus.
HeroValues bonusOfAdviser(const Player& player) {
  const ArmyAdviserLevelInfo* level = table<ArmyAdviserLevelInfo>().find(player.adviser.level);
  return level ? HeroValues{.heroic = level->heroic, .tenacity = level->tenacity} : HeroValues{};
}

// Adding no points still runs the loop, which raises him if the points he holds are already
// enough.
void raiseAdviser(Player& player) { learn(player.adviser, 0); }

msg::CommanderResMsg adviserTold(const Player& player) {
  const Adviser& adviser = player.adviser;
  msg::CommanderResMsg told;
  told.set_level(adviser.level);
  told.set_exp(adviser.exp);
  told.mutable_skillseq()->Add(adviser.skills.begin(), adviser.skills.end());
  return told;
}

void tellAdviser(Session& session) { session.send(adviserTold(session.player)); }
