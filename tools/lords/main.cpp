#include <algorithm>
#include <cstdio>
#include <map>
#include <nlohmann/json.hpp>
#include <random>
#include <set>

#include "engine/platform/Files.h"
#include "game/player/RandomNameInfo.h"
#include "proto/Battle.h"
#include "server/battle/Armies.h"
#include "tools/march/March.h"

// Makes the people of a new world, whom server/Lords.h reads. Diligent players march through the campaign,
// and on their way copies stay behind.

namespace {

constexpr int FIRST_LEVEL = 6, LAST_LEVEL = 85;
constexpr size_t OF_EACH = 5;

constexpr Taste TASTES[] = {{"ride", "bow"},        {"ride", "mind", true}, {"foot", "bow"},
                            {"foot", "mind", true}, {"ride", "mind"},       {"ride", "bow", true},
                            {"foot", "mind"},       {"foot", "bow", true}};

struct Copy {
  Player player;
  Army army;
  int wins = 0;      // against the others of his level
  double unfit = 0;  // to be a lord: the less, the better
};

// By level. Awards lead whoever fights little past some of the first levels, so they march at different
// paces, and more of them through the first maps.
std::map<int, std::vector<Copy>> marched() {
  constexpr int WALKS = 40, WHOLE = 30, LAST_MAP = 328, LAST_OF_FIRST_MAPS = 304;
  std::map<int, std::vector<Copy>> copies;
  for (int walk = 0; walk < WALKS; ++walk) {
    Taste taste = TASTES[static_cast<size_t>(walk) % std::size(TASTES)];
    taste.whims = walk;
    march({.taste = taste,
           .lastMap = walk < WHOLE ? LAST_MAP : LAST_OF_FIRST_MAPS,
           .battles = 30 + 3 * (walk % WHOLE),
           .luck = static_cast<uint32_t>(walk + 1),
           .onLevel = [&](const Lord& lord) {
             copies[lord.player.level].push_back({lord.player, armyOf(lord.player)});
           }});
  }
  return copies;
}

// Whom he leads, and how.
std::vector<int> styleOf(const Player& player) {
  const auto lineUp = std::ranges::find(player.lineUps, player.formation, &SavedLineUp::formation);
  std::vector<int> style = lineUp->seats;
  std::ranges::sort(style);
  style.push_back(player.formation);
  style.push_back(player.roleSkill);
  return style;
}

void fightAll(std::vector<Copy>& copies) {
  uint32_t number = 0;
  for (Copy& one : copies)
    for (Copy& other : copies)
      if (&one != &other)
        ++(fight(BattleType::Arena, one.army, other.army, ++number).winner == 1 ? one : other).wins;
}

double winsOf(const std::vector<const Copy*>& above, const Copy& below) {
  constexpr uint32_t FIGHTS = 10;
  double wins = 0;
  for (const Copy* one : above)
    for (uint32_t number = 0; number < FIGHTS; ++number)
      wins += fight(BattleType::Arena, one->army, below.army, number).winner == 1;
  return above.empty() ? 1 : wins / FIGHTS / static_cast<double>(above.size());
}

// Those who beat half of the others of their level and lose to whoever stands three levels above, first of
// all whose army nobody has whom a player meets beside them.
std::vector<Player> chosen(std::map<int, std::vector<Copy>> copies) {
  constexpr int NEAR = 4, ABOVE = 3;  // levels
  constexpr double SHARE = .85;       // that those above win
  std::map<int, std::vector<const Copy*>> chosen;
  std::map<std::vector<int>, int> latest;  // level of a style
  for (int level = LAST_LEVEL; level >= FIRST_LEVEL; --level) {
    std::vector<Copy>& all = copies[level];
    if (all.size() < OF_EACH) throw std::runtime_error("too few lords of level " + std::to_string(level));
    fightAll(all);
    const double half = static_cast<double>(all.size()) - 1;  // of his fights
    for (Copy& copy : all)
      copy.unfit =
          std::abs(copy.wins / half - 1) + 4 * std::max(0., SHARE - winsOf(chosen[level + ABOVE], copy));
    std::ranges::stable_sort(all, {}, &Copy::unfit);
    std::vector<const Copy*>& best = chosen[level];
    std::vector<const Copy*> rest;
    for (const Copy& copy : all) {
      if (best.size() == OF_EACH) break;
      const std::vector<int> style = styleOf(copy.player);
      const auto known = latest.find(style);
      const bool isAlike = known != latest.end() && known->second - level <= NEAR;
      (isAlike ? rest : best).push_back(&copy);
      if (!isAlike) latest[style] = level;
    }
    best.insert(best.end(), rest.begin(), rest.end());
    best.resize(OF_EACH);
  }
  std::vector<Player> lords;
  for (int level = FIRST_LEVEL; level <= LAST_LEVEL; ++level)
    for (const Copy* copy : chosen[level]) lords.push_back(copy->player);
  return lords;
}

// A column of names ends above its first empty cell.
std::vector<std::string> namesIn(std::string RandomNameInfo::*column) {
  std::vector<std::string> names;
  for (const RandomNameInfo& row : table<RandomNameInfo>()) {
    if ((row.*column).empty()) break;
    names.push_back(row.*column);
  }
  return names;
}

// As players draw them, but nobody is called like another.
class Names {
 public:
  void give(Player& player) {
    player.sex = draw(SEXES);
    do player.name = draw(families_) + draw(player.sex == "w" ? women_ : men_);
    while (!taken_.insert(player.name).second);
  }

 private:
  const std::string& draw(const std::vector<std::string>& names) { return names[dice_() % names.size()]; }

  const std::vector<std::string> SEXES = {"m", "w"};
  const std::vector<std::string> families_ = namesIn(&RandomNameInfo::familyName),
                                 men_ = namesIn(&RandomNameInfo::manName),
                                 women_ = namesIn(&RandomNameInfo::womanName);
  std::set<std::string> taken_;
  std::mt19937 dice_{1};
};

void emptyBags(Player& player) {
  std::set<int> gone;  // talismans with gems in them
  for (const Item& item : player.items)
    if (item.container < 0) gone.insert(item.id);
  std::erase_if(player.items,
                [&](const Item& item) { return item.container < 0 || gone.contains(item.container); });
  player.materials.clear();
}

// In a new world the days and hours of his march mean nothing, and nobody opens his bags.
void settle(Player& player) {
  player.id = 0;
  player.isLord = true;
  player.cameAt = 0;
  player.today = {};
  player.fight = {};
  player.mails.clear();
  emptyBags(player);
  player.morale = {};
  player.idleSince = 0;
  player.buildings.clear();
  player.heroSearch.freeForCoins = player.heroSearch.freeForGold = 0;
  player.signIn = {};
  player.mysticalStore = {};
  player.training = {};
  player.meritField = {};
  player.againstBoss = {};
  player.activities.lastLogin = 0;
  player.activities.tallies.clear();
  player.weeklyTasks = {};
}

}  // namespace

int main(int argc, char** argv) try {
  if (argc != 3) throw std::runtime_error("make-lords ASSETS FILE");
  readFilesFrom({argv[1]});
  Names names;
  std::string text;  // a line each
  for (Player& player : chosen(marched())) {
    names.give(player);
    settle(player);
    text += nlohmann::json::parse(written(player)).dump() + '\n';
  }
  if (!writeWhole(argv[2], text)) throw std::runtime_error(std::string(argv[2]) + " cannot be written");
} catch (const std::exception& fault) {
  std::fprintf(stderr, "%s\n", fault.what());
  return 1;
}
