/*
 * Sends a lord through the campaign day by day and notes how hard each point was for him. Evenings
 * bring a visit, the ladder, challenges and the storyline; mornings only a visit and the ladder.
 * At its first attempt a point is measured by a series of trial fights, and then a single fight
 * with a rolled number decides whether he gets on. Challenges and storyline draw on one number of
 * battles for the evening, which the ladder leaves alone.
 */
#include "tools/march/March.h"

#include <algorithm>
#include <limits>

#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/StorylineMapInfo.h"
#include "proto/Battle.h"
#include "server/Dice.h"
#include "server/battle/Armies.h"
#include "server/campaign/Campaign.h"
#include "tools/march/Climb.h"

namespace {

constexpr int LOSSES = 3;     // at a point, then he comes back tomorrow
constexpr int PATIENCE = 10;  // days at a point, then he is let through

// 300 soldiers left of 400 give 0.75.
double shareLeft(const msg::OnceBattleRes& course) {
  double left = 0, all = 0;
  for (const msg::Hero& hero : course.mhre()) left += hero.hp();
  for (const msg::Hero& hero : course.mh()) all += hero.hp();
  return left / all;
}

class Marcher {
 public:
  explicit Marcher(const Plan& plan) : lord(plan.manner, plan.taste), plan_(plan) {}

  Lord lord;
  Road road;

  void fightAllEvening() {
    battles_ = plan_.battles;
    lord.visit();
    climb();
    // Half of the battles at most; what the storyline leaves over goes to a second round of
    // challenges.
    challenge(plan_.battles / 2);
    goOn();
    challenge(battles_);
  }

  // In the morning he looks after his city.
  void waitForTheNext() {
    lord.rest();
    lord.visit();
    climb();
    lord.rest();
  }

 private:
  void getReady() {
    lord.prepare();
    // Tells the plan once for each level at which he gets ready, the first time included, since
    // level_ starts at 0.
    if (std::exchange(level_, lord.player.level) != lord.player.level) plan_.onLevel(lord);
  }

  // The ladder of the day, as long as he has energy for it.
  void climb() {
    if (plan_.manner != Manner::Diligent) return;
    for (int losses = 0; losses < LOSSES;) {
      if (level_ != lord.player.level) getReady();
      // No value means that there was no fight, which ends the climb; a win sets the losses in a
      // row back to 0.
      const std::optional<bool> isWon = ::climb(lord);
      if (!isWon) return;
      losses = *isWon ? 0 : losses + 1;
    }
  }

  // From the hardest map on, since that brings most.
  void challenge(int most) {
    // How many battles must remain: with 10 left and 5 allowed, he stops at 5.
    const int last = battles_ - most;
    const auto& maps = table<ChallengeMapInfo>();
    for (auto map = maps.end(); map != maps.begin();)
      for (const int point : (--map)->allPoint) {
        if (battles_ <= last) return;
        if (!opponents(lord.player, BattleType::Challenge, point).fighters.empty() &&
            !fightAt(BattleType::Challenge, point, road.challenges))
          break;
      }
  }

  void goOn() {
    const Campaign& campaign = lord.player.campaign;
    for (int losses = 0;
         battles_ > 0 && losses < LOSSES && !campaign.isOver && campaign.map <= plan_.lastMap;) {
      // Read anew each time, because a win moves the campaign on.
      const int point = campaign.point;
      if (opponents(lord.player, BattleType::Storyline, point).fighters.empty())
        return;  // a level is missing
      losses = fightAt(BattleType::Storyline, point, road.storyline) ? 0 : losses + 1;
    }
  }

  bool fightAt(int type, int point, std::vector<Station>& stations) {
    // Has to come before the armies are drawn up, since it changes his heroes and what they wear.
    getReady();
    --battles_;
    const Army army = armyOf(lord.player), enemies = opponents(lord.player, type, point);
    auto station = std::ranges::find(stations, point, &Station::point);
    if (station == stations.end()) {
      stations.push_back(measure(type, point, army, enemies));
      // Adding to the vector may move it, so the iterator is taken anew.
      station = stations.end() - 1;
    }
    // Counts attempts up to and including the first win; later wins leave it alone.
    if (!station->isWon) ++station->tries;
    // A point first tried on day 3 lets him through on day 13, but only in the storyline.
    const bool isLetThrough = plan_.manner == Manner::Careless ||
                              (type == BattleType::Storyline && lord.day() - station->day >= PATIENCE);
    // Rolled even when he is let through, so the dice move on alike in both cases.
    const auto number = static_cast<uint32_t>(roll(std::numeric_limits<int>::max()));
    if (!isLetThrough && fight(type, army, enemies, number).winner != 1) {
      lord.lose();
      return false;
    }
    station->isWon = true;
    lord.win(type, point);
    return true;
  }

  Station measure(int type, int point, const Army& army, const Army& enemies) const {
    Station station{.point = point, .day = lord.day(), .level = lord.player.level, .army = army};
    int wins = 0;
    // Fixed numbers from 0 on, not rolled ones, so each point is measured with the same series.
    for (int number = 0; number < plan_.tries; ++number) {
      const Outcome outcome = fight(type, army, enemies, static_cast<uint32_t>(number));
      // The last round of each fight, won or lost, averaged: 3, 5, 4 and 4 give 4.
      station.rounds += 1.0 / plan_.tries * outcome.course.bre().rbegin()->rd();
      if (outcome.winner != 1) continue;
      ++wins;
      station.soldiers += shareLeft(outcome.course);
    }
    station.won = 1.0 * wins / plan_.tries;
    // Averaged over the wins alone; without any it stays as it was and nothing is divided by 0.
    if (wins) station.soldiers /= wins;
    return station;
  }

  // Only a reference, so the plan has to outlive the marcher.
  const Plan& plan_;
  int battles_ = 0;  // left until he rests
  int level_ = 0;    // at his last fight
};

}  // namespace

Road march(const Plan& plan) {
  // Comes before the marcher is made, so that the whole run depends on the plan's luck.
  dice().seed(plan.luck);
  Marcher marcher(plan);
  constexpr int MOST_DAYS = 1000;
  const Campaign& campaign = marcher.lord.player.campaign;
  // The limit of days ends a march that would otherwise never finish, such as when a level is
  // missing.
  while (!campaign.isOver && campaign.map <= plan.lastMap && marcher.lord.day() < MOST_DAYS) {
    marcher.fightAllEvening();
    marcher.waitForTheNext();
  }
  return marcher.road;
}
