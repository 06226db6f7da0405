/*
 * Leads special heroes through their quests and then through lines of training. advance fulfils
 * the next quest and lets the hero join after the last; trainLine raises one line by a level, but
 * only when all quests are done. Progress is kept in player.specialHeroes as a count of quests and
 * a level for each line. bonusOfLines works out the hero's values from those levels, and
 * tellSpecialTraining sends the state of all of them.
 */
#include <algorithm>
#include <nlohmann/json.hpp>
#include <ranges>

#include "game/growth/HeroTrainInfo.h"
#include "game/growth/HeroTrainProInfo.h"
#include "game/growth/HeroUpgradeQuestInfo.h"
#include "game/hero/HeroInfo.h"
#include "proto/Ask.h"
#include "proto/Heroes.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/hero/Heroes.h"

namespace {

// Whole amounts, each tied to the field it raises. A type found neither here nor in SHARES adds
// nothing.
constexpr std::pair<int, int HeroValues::*> PROPERTIES[] = {
    {HeroProperty::Attack, &HeroValues::attack},  {HeroProperty::Defence, &HeroValues::defence},
    {HeroProperty::Magic, &HeroValues::magic},    {HeroProperty::Troops, &HeroValues::troops},
    {HeroProperty::Force, &HeroValues::force},    {HeroProperty::Intelligence, &HeroValues::intelligence},
    {HeroProperty::Command, &HeroValues::command}};
// The table gives these in hundredths: a value of 5 adds 0.05.
constexpr std::pair<int, double HeroValues::*> SHARES[] = {{HeroProperty::Crit, &HeroValues::crit},
                                                           {HeroProperty::SkillHarm, &HeroValues::skillHarm}};

void add(HeroValues& bonus, const HeroTrainProInfo& level) {
  for (const auto& [property, value] : PROPERTIES)
    if (level.type == property) bonus.*value += level.value;
  for (const auto& [property, share] : SHARES)
    if (level.type == property) bonus.*share += level.value / 100.0;
}

// A quest's number is its hero's and its place behind it.
std::vector<const HeroUpgradeQuestInfo*> questsOf(int heroId) {
  // Dividing by ten drops the last digit, so quest 12343 belongs to hero 1234. The order of the
  // table becomes the order of the quests.
  std::vector<const HeroUpgradeQuestInfo*> quests;
  for (const HeroUpgradeQuestInfo& quest : table<HeroUpgradeQuestInfo>())
    if (quest.id / 10 == heroId) quests.push_back(&quest);
  return quests;
}

// What a quest asks for is decided by its place.
bool fulfil(Session& session, const HeroUpgradeQuestInfo& quest, int place, bool withGold) {
  // The first quest takes nothing and only asks that the hero be here. Gold can be chosen from the
  // third one on; the second always takes coins.
  switch (place) {
    case 0:
      return isHere(session.player, quest.heroId);
    case 1:
      return pay(session, {.coin = quest.coinCost});
    case 2:
      return pay(session, withGold ? Purse{.gold = quest.goldCoin}
                                   : Purse{.strengthenStone = quest.strengthenStoneCost});
  }
  // The fourth quest and any after it.
  return pay(session, withGold ? Purse{.gold = quest.goldCoin} : Purse{.heroSoul = quest.heroSoulCost});
}

// Whoever has won him elsewhere has nothing more to do here.
size_t questsDone(const Player& player, int heroId) {
  // Counts all quests as done, which makes advance refuse and opens the training.
  if (hasWon(player, heroId)) return questsOf(heroId).size();
  // Looked up without creating an entry, so merely asking leaves the player unchanged.
  const auto known = player.specialHeroes.find(heroId);
  return known == player.specialHeroes.end() ? 0 : known->second.quests;
}

msg::HuDetailResMsg questsTold(const Player& player, int heroId) {
  const auto quests = questsOf(heroId);
  const size_t done = questsDone(player, heroId);
  nlohmann::json ids = nlohmann::json::array();
  for (const HeroUpgradeQuestInfo* quest : quests) ids.push_back(quest->id);
  msg::HuDetailResMsg told;
  told.set_heroid(heroId);
  // Both lists travel as JSON text inside the message. Three quests done read "[1,1,1]", a one for
  // each.
  told.set_detail(nlohmann::json(std::vector<int>(done, 1)).dump());
  told.set_quests(ids.dump());
  // A hero without quests counts as finished, since none of none are done.
  told.set_finish(done == quests.size());
  return told;
}

// The player reads that he has come.
void joinWithNews(Session& session, int heroId) {
  // Must come before the state is read below, which depends on whether he found a place in the
  // squad.
  join(session, {.id = heroId}, ChatText::Recruited);
  msg::HeroResMsg news;
  news.set_heroid(heroId);
  news.set_state(isHere(session.player, heroId) ? RecruitState::InSquad : RecruitState::Left);
  news.set_herotype(table<HeroInfo>().find(heroId)->quality);
  session.send(news);
}

const AnswersAsk advance(Ask::AdvanceHero, [](Session& session, const msg::IntReqMsg& ask) {
  const int heroId = numberOf(ask, 0);
  const auto quests = questsOf(heroId);
  const size_t done = questsDone(session.player, heroId);
  // The count is compared first, so quests[done] exists; a hero without quests is refused here
  // too. fulfil stands last because it may take the payment.
  if (done >= quests.size() || !fulfil(session, *quests[done], static_cast<int>(done), numberOf(ask, 1) == 1))
    return session.refuse();
  // The first quest fulfilled creates the entry.
  session.player.specialHeroes[heroId].quests = static_cast<int>(done) + 1;
  session.send(questsTold(session.player, heroId));
  if (done + 1 == quests.size()) joinWithNews(session, heroId);
});

msg::HtHeroResMsg trainingTold(int heroId, const SpecialTraining& training) {
  msg::HtHeroResMsg told;
  told.set_heroid(heroId);
  // Sums every level reached, over all lines, by property. A line at level 3 whose levels give 10,
  // 20 and 30 shows 60. The values are told as the table has them, not in hundredths as add
  // reckons.
  std::map<int, int> properties;
  for (const auto& [line, level] : training.lines) {
    told.add_lines()->set_line(line);
    // The last element is the line added just before.
    told.mutable_lines()->rbegin()->set_level(level);
    for (int i = 1; i <= level; ++i) properties[levelOfLine(line, i)->type] += levelOfLine(line, i)->value;
  }
  for (const auto& [type, value] : properties) {
    told.add_properties()->set_type(type);
    told.mutable_properties()->rbegin()->set_value(std::to_string(value));
  }
  return told;
}

bool payLevel(Session& session, int cost) {
  // Souls go first and gold covers what is missing: with 30 souls a cost of 50 takes all 30 and
  // the gold for 20.
  const int souls = std::min(session.player.purse.wuSoul, cost);
  return pay(session, {.gold = static_cast<int>(goldForSouls(cost - souls)), .wuSoul = souls});
}

const AnswersAsk trainLine(Ask::TrainHeroLine, [](Session& session, const msg::IntReqMsg& ask) {
  const int heroId = numberOf(ask, 0), line = numberOf(ask, 1);
  // Needed besides the check of the quests, which a hero without any would pass.
  if (!table<HeroTrainInfo>().find(heroId)) return session.refuse();
  if (questsDone(session.player, heroId) < questsOf(heroId).size()) return session.refuse();
  // Creates the entry for a hero won elsewhere, who may have none yet.
  SpecialTraining& training = session.player.specialHeroes[heroId];
  // find keeps a line that doesn't exist from entering the map when the request is refused.
  const auto known = training.lines.find(line);
  const int level = known == training.lines.end() ? 0 : known->second;
  // Null past the last level, which ends the training of this line.
  const HeroTrainProInfo* next = levelOfLine(line, level + 1);
  if (!next || !payLevel(session, next->cost)) return session.refuse();
  training.lines[line] = next->level;
  session.send(trainingTold(heroId, training));
  tellHeroes(session);
});

}  // namespace

HeroValues bonusOfLines(const Player& player, int heroId) {
  HeroValues bonus;
  const auto training = player.specialHeroes.find(heroId);
  if (training == player.specialHeroes.end()) return bonus;
  // Levels add to each other rather than replace the one before, so each from 1 up to the present
  // is counted. Levels once reached must stay in the table, as their rows are used unchecked.
  for (const auto& [line, level] : training->second.lines)
    for (int i = 1; i <= level; ++i) add(bonus, *levelOfLine(line, i));
  return bonus;
}

void tellSpecialTraining(Session& session) {
  msg::HeroUpgradeResMsg quests;
  for (const HeroTrainInfo& hero : table<HeroTrainInfo>() | std::views::reverse)
    *quests.add_list() = questsTold(session.player, hero.id);
  session.send(quests);
  msg::HeroTrainResMsg heroes;
  // Heroes still busy with their quests are told as well, with no lines.
  for (const auto& [heroId, training] : session.player.specialHeroes)
    *heroes.add_heros() = trainingTold(heroId, training);
  session.send(heroes);
}
