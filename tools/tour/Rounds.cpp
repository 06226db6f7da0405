// What the program holds on to: every screen is opened and ten battles are fought, again and again. No round
// may leave much more memory in use than the first. It tells the slowest step as well.

#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <stdexcept>

#include "engine/platform/StepTime.h"
#include "game/battle/FightModel.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/ui/Modules.h"
#include "tools/tour/Finger.h"
#include "tools/tour/Opponents.h"
#include "tools/tour/Tour.h"

namespace {

constexpr int MAP = 328, BATTLES = 10;
constexpr double SPARE = 10;  // MiB

struct Screen {  // and what it takes, as tables write them
  const char *name, *argument = "";
};
constexpr Screen SCREENS[] = {{"HOME"},
                              {"STORYLINE", "328"},
                              {"STORYLINE_SELECT"},
                              {"CHALLENGE_SELECT"},
                              {"BATTLE_REPORT"},
                              {"ZHENGFA", "2"},
                              {"GAMEWJFA"},
                              {"HELPER"},
                              {"GUID_HOIST"},
                              {"EQUIPMENT"},
                              {"FORGE_SOUL"},
                              {"UP_ITEM_PACK"},
                              {"RECRUIT"},
                              {"HEROSOUL"},
                              {"HERO_EXTRACT"},
                              {"ARMY_ADVISER"},
                              {"BOOK"},
                              {"DANCE_SOUL"},
                              {"HERO_TRAIN"},
                              {"HERO_TRAIN_LINE", "1"},
                              {"HERO_UP_STAR"},
                              {"HUFU"},
                              {"STRENGTHEN"},
                              {"DAILY"},
                              {"VIP"},
                              {"FILLMONEY"},
                              {"STORE"},
                              {"MYSTICAL_STORE"},
                              {"MONEY_TREE"},
                              {"QUARRY"},
                              {"REPUTATION"},
                              {"SALARY"},
                              {"FIRST_RECHARGE_GIFT"}};

// The file counts in pages, the whole size first and then what is resident, so the first number is
// read just to get past it. With pages of 4096 bytes, 25600 of them make 25600 * 4096 / 1048576 =
// 100 MiB.
double memory() {  // in MiB, the pictures included where no graphics card has them
  double whole = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> whole >> resident;
  return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

// Gives the program a few moments to settle, so that what is measured or opened next does not meet
// the tail of what went before.
void rest(Tour& tour) {
  for (int i = 0; i < 4; ++i) tour.breathe();
  tour.look();
}

void openAll(Tour& tour) {
  for (const Screen& screen : SCREENS) {
    tour.station(screen.name);
    // The names are plain text and are checked only here, so one that no longer fits a screen ends
    // the tour instead of being passed over.
    if (!openByText(screen.name, screen.argument)) throw std::runtime_error(std::string("no ") + screen.name);
    rest(tour);
    goHome(tour);
  }
}

// Against those of a point from all along the way. What it needs at most.
double fight(Tour& tour, int number) {
  const auto& points = table<StorylinePointInfo>();
  open(STORYLINE, MAP);
  rest(tour);
  // Spreads the battles evenly over the table. With 200 points, battle 3 is against point 60 and
  // battle 9 against point 180; number stays below BATTLES, so the index stays within the table.
  // The fight must be set before the line-up opens.
  meet(MAP, points[static_cast<size_t>(number) * points.size() / BATTLES].pointId);
  open(ZHENGFA, FormationMode::BeforeBattle);
  tour.waitFor("the line-up", there("btn_kaishizdbutton"));
  tour.tap("btn_kaishizdbutton");
  tour.waitFor("the battle", there("btn_jieguobutton"));

  const Owner listener;
  bool isOver = false;
  on<BattleOver>(listener, [&isOver](auto&) { isOver = true; });
  double most = 0;
  // Memory is sampled every five seconds of the battle, so a shorter peak between two samples does
  // not show in the result.
  while (!isOver) {
    tour.pass(5s);
    tour.look();
    most = std::max(most, memory());
  }
  goHome(tour);
  return most;
}

// The figure returned is taken at the very end, at home and after a rest. The peak within the
// battles is printed but not compared.
double round(Tour& tour) {
  openAll(tour);
  double most = 0;
  for (int i = 0; i < BATTLES; ++i) most = std::max(most, fight(tour, i));
  rest(tour);
  const double left = memory();
  std::printf("After every screen and %d battles: %.0f MiB, in a battle at most %.0f\n", BATTLES, left, most);
  std::printf("The slowest step: %.1f ms of work\n", takeLongestStep());
  return left;
}

}  // namespace

// The first round is run whatever number is given, and sets the measure. Later ones are compared
// with it and not with the round before, so a slow creep adds up: from 300 MiB, a growth of 6 each
// time passes at 306 and fails at 312.
void goRounds(Tour& tour, int rounds) {
  tour.comeAs("champion");
  const double first = round(tour);
  while (--rounds > 0)
    if (round(tour) > first + SPARE) throw std::runtime_error("the program holds on to memory");
}
