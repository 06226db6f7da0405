#include "tools/march/March.h"

#include <algorithm>
#include <limits>

#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/growth/BookInfo.h"
#include "game/hero/RecruitHeroInfo.h"
#include "game/item/EquipInfo.h"
#include "server/Armies.h"
#include "server/Heroes.h"
#include "server/Items.h"
#include "server/Rewards.h"

namespace {

constexpr int FIRST_POINT = 20001;                      // nobody loses there
constexpr int SEARCHED = 20002, HERO_OF_THE_STORY = 1;  // whom the first search after it finds
constexpr int EQUIP = 1;                                // StorylinePointInfo::type
constexpr int SOULS_OF_A_TRAINING = 52;                 // on average
constexpr int SEATS[] = {1, 2, 5, 6, 9};                // that the first formation opens, front row first

class Marcher {
 public:
  explicit Marcher(Habit habit) : isDiligent_(habit == Habit::Diligent) {
    player_.lineUps = {{1, std::vector<int>(16, -1)}};
    find(ItemType::Weapon, 1);
    find(ItemType::Armor, 1);
  }

  int level() const { return player_.level; }

  template <class Point>
  Station fightAt(const Point& point, int tries) {
    prepare();
    player_.level = std::max(player_.level, point.unlockLevel);  // he has learnt elsewhere
    const Army army = armyOf(player_), enemies = armyOf(point, player_.level);
    Station station{.point = point.pointId, .level = player_.level};
    int wins = 0;
    for (int number = 0; number < tries; ++number) {
      const Outcome outcome = fight(BattleType::Storyline, army, enemies, static_cast<uint32_t>(number));
      station.rounds += 1.0 / tries * outcome.course.bre().rbegin()->rd();
      if (outcome.winner != 1) continue;
      ++wins;
      station.soldiers += shareLeft(outcome.course);
    }
    station.won = 1.0 * wins / tries;
    if (wins) station.soldiers /= wins;
    return station;
  }

  void win(const StorylinePointInfo& point) {
    gain(player_, rewardOf(point.awardId));
    for (const int item : point.item) point.type == EQUIP ? find(item, 1) : find(ItemType::MagicWeapon, item);
    if (point.pointId == SEARCHED) player_.heroes.push_back({.id = HERO_OF_THE_STORY});
  }

 private:
  static double shareLeft(const msg::OnceBattleRes& course) {
    double left = 0, all = 0;
    for (const msg::Hero& hero : course.mhre()) left += hero.hp();
    for (const msg::Hero& hero : course.mh()) all += hero.hp();
    return left / all;
  }

  void find(int type, int row) {
    player_.items.push_back({.id = ++player_.lastItem, .type = type, .row = row, .container = Bag::Equip});
  }

  void prepare() {
    if (isDiligent_) {
      wear();
      strengthen();
      lightStars();
    }
    hire();
    lineUp();
  }

  // Each thing goes to the first hero who has none of its kind.
  void wear() {
    for (Item& item : player_.items)
      for (const Hero& hero : player_.heroes) {
        const bool hasOne = std::ranges::any_of(player_.items, [&](const Item& other) {
          return other.container == hero.id && other.type == item.type;
        });
        if (item.container == Bag::Equip && !hasOne) item.container = hero.id;
      }
  }

  // The cheapest step first, as long as he can pay for it.
  void strengthen() {
    while (true) {
      Item* weakest = nullptr;
      const BaseEquipInfo* step = nullptr;
      for (Item& item : player_.items) {
        const BaseEquipInfo* next = equipInfo(item.type, item.row + 1);
        if (item.container == Bag::Equip || !next || next->level > player_.level) continue;
        if (step && next->coinConsume >= step->coinConsume) continue;
        weakest = &item;
        step = next;
      }
      if (!step || !pay(player_, {.coin = step->coinConsume, .strengthenStone = step->stoneConsume})) return;
      ++weakest->row;
    }
  }

  void lightStars() {
    const auto& book = table<BookInfo>();
    for (auto* star = book.find(player_.star); star && pay(player_, {.battleSoul = star->battleSoul});
         star = book.find(player_.star))
      ++player_.star;
  }

  // What the diligent one has left buys him the souls that are missing.
  void hire() {
    for (const RecruitHeroInfo& hero : table<RecruitHeroInfo>()) {
      const bool isOpen = hero.soulType == SoulKind::Blue && !hero.pointId && hero.viewLevel <= player_.level;
      if (!isOpen || isHere(player_, hero.heroId)) continue;
      while (isDiligent_ && player_.purse.blueSoul < hero.heroSoul &&
             pay(player_, {.coin = TrainingPrice::BlueSouls}))
        player_.purse.blueSoul += SOULS_OF_A_TRAINING;
      if (pay(player_, {.blueSoul = hero.heroSoul})) player_.heroes.push_back({.id = hero.heroId});
    }
  }

  // He himself and the strongest of the others.
  void lineUp() {
    struct Candidate {
      int id;
      double power, sturdiness;
    };
    std::vector<Candidate> heroes;
    for (const Hero& hero : player_.heroes) {
      const HeroValues values = valuesOf(player_, hero);
      heroes.push_back({hero.id, static_cast<double>(powerOf(values)),
                        values.troops * values.defence * (1 + values.block) / (1 - values.lessHarm)});
    }
    std::ranges::sort(heroes.begin() + 1, heroes.end(), std::greater(), &Candidate::power);
    heroes.resize(std::min(heroes.size(), std::size(SEATS)));
    std::ranges::sort(heroes, std::greater(), &Candidate::sturdiness);
    if (!isDiligent_) std::ranges::reverse(heroes);
    std::vector<int>& seats = player_.lineUps.front().seats;
    std::ranges::fill(seats, -1);
    for (size_t i = 0; i < heroes.size(); ++i) seats[static_cast<size_t>(SEATS[i])] = heroes[i].id;
  }

  const bool isDiligent_;
  Player player_{.name = "行者", .sex = "m"};
};

template <class Map>
std::vector<int> pointsUpTo(int lastMap) {
  std::vector<int> points;
  for (const Map& map : table<Map>())
    if (map.mapId <= lastMap) points.insert(points.end(), map.allPoint.begin(), map.allPoint.end());
  return points;
}

const StorylinePointInfo& storylinePoint(int id) { return *table<StorylinePointInfo>().find(id); }

}  // namespace

std::vector<Station> marchThroughStoryline(Habit habit, int lastMap, int tries) {
  Marcher marcher(habit);
  std::vector<Station> stations;
  for (const int id : pointsUpTo<StorylineMapInfo>(lastMap)) {
    if (id != FIRST_POINT) stations.push_back(marcher.fightAt(storylinePoint(id), tries));
    marcher.win(storylinePoint(id));
  }
  return stations;
}

std::vector<Station> marchThroughChallenges(Habit habit, int lastMap, int tries) {
  Marcher marcher(habit);
  std::vector<Station> stations;
  const std::vector<int> road = pointsUpTo<StorylineMapInfo>(std::numeric_limits<int>::max());
  auto next = road.begin();
  for (const int id : pointsUpTo<ChallengeMapInfo>(lastMap)) {
    const ChallengePointInfo& point = *table<ChallengePointInfo>().find(id);
    while (marcher.level() < point.unlockLevel && next != road.end()) marcher.win(storylinePoint(*next++));
    stations.push_back(marcher.fightAt(point, tries));
  }
  return stations;
}
