/*
 * Plays out days at the mines of one level and counts how a given player fares. dig builds a
 * Digger with its own world in a temporary folder, fills it with neighbours and then spends the
 * days one after another in that same world. On each day passUntil moves a made-up clock and lets
 * the world's course go on, while visit harvests and looks for a hole. Both add to digging, which
 * dig returns at the end.
 */
#include "tools/march/Digger.h"

#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/platform/Time.h"
#include "game/main/MainIconButtonInfo.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/VipFunc.h"
#include "proto/battle.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/Lords.h"
#include "server/escort/Mines.h"

namespace {

// In milliseconds, and exactly 20833 whole days, so the hours added to it are hours of the day for
// a clock without offset.
constexpr int64_t MIDNIGHT = 1'799'971'200'000;
constexpr int64_t PLAYER = 10001;

class Digger {
 public:
  Digger(const Player& like, int level) : level_(level) {
    // The clock reads now_ through this object, so moving now_ moves the time. The destructor has
    // to take the clock back before the object is gone.
    driveWallClock([this] { return now_; }, std::chrono::minutes(0));
    // What lords do elsewhere would take long.
    world_.shared.at("ladder")->read(R"({"hasAllLords": true})");
    world_.shared.at("leagues")->read(R"({"haveLords": true})");
    world_.shared.at("lords-carts")->read(R"({"last": 4000000000000})");
    settleNeighbours();
    Player player = like;
    player.id = PLAYER;
    player.isLord = false;
    player.purse.coin = 100'000'000;
    player.functions.push_back(getMainIconButtonInfoByButtonName("btn_jinkuang")->id);
    world_.settle(std::move(player));
  }
  ~Digger() {
    driveWallClock(nullptr);
    std::error_code unimportant;
    std::filesystem::remove_all(folder_, unimportant);
  }

  void spendDay() {
    constexpr int FIRST_VISIT = 9, SECOND_VISIT = 19;
    const int64_t midnight = now_;
    for (const int hour : {FIRST_VISIT, SECOND_VISIT}) {
      // The goals are whole hours from midnight and an hour has three steps, so the time arrives
      // at them exactly.
      passUntil(midnight + hour * HOUR);
      visit();
    }
    passUntil(midnight + 24 * HOUR);
  }

  Digging digging;

 private:
  // Those who dig there, and those who draw some of them away to the next mines.
  void settleNeighbours() {
    constexpr int ALL = 1000, NEAR = 11, STRONGEST = 8;
    // A mine of level 3 gets lords of levels 19 to 41, the league's mine those of 69 to 91.
    const int middle = 10 * (level_ == LEAGUE_MINE ? STRONGEST : level_);
    int64_t number = 1001;
    for (Player& lord : lords(ALL)) {
      if (std::abs(lord.level - middle) > NEAR) continue;
      lord.id = number++;
      world_.settle(std::move(lord));
    }
  }

  // A hole that is his counts when it is full, whatever becomes of it later.
  void passUntil(int64_t time) {
    constexpr int64_t STEP = HOUR / 3;  // no hole is full in between
    while (now_ < time) {
      now_ += STEP;
      course_.goOn();
      const auto own = holeOf(world_, PLAYER);
      // Looked at after each step because the hole may be lost before the next visit. isCounted_
      // lets kept rise at most once between two visits.
      if (!own || isCounted_ || coinsIn(world_, *own) < mineOf(*own).maxCoin) continue;
      ++digging.kept;
      isCounted_ = true;
    }
  }

  void ask(const std::vector<int>& params) {
    msg::IntReqMsg ask;
    ask.set_msgtype(Ask::GoldMine);
    ask.mutable_params()->Add(params.begin(), params.end());
    world_.act("asks", [&] { answer(world_.session(PLAYER), ask); });
  }

  void visit() {
    constexpr int PATIENCE = 5;
    // Harvesting comes first; if he still has a hole afterwards, the tries below are skipped.
    if (const auto own = holeOf(world_, PLAYER)) ask({MineAction::Harvest, own->level});
    std::vector<MinePlace> holes = allHoles(world_);
    std::erase_if(holes, [this](MinePlace place) { return place.level != level_; });
    for (int tries = 0; tries < PATIENCE && !holeOf(world_, PLAYER); ++tries) tryHole(pick(holes));
    // Counts visits that end with a hole in his hands, however he came by it.
    digging.taken += holeOf(world_, PLAYER).has_value();
    isCounted_ = false;
  }

  void tryHole(MinePlace place) {
    // Setting today's uses back before each try keeps the day's count from deciding the outcome.
    world_.act("has tries", [&] { world_.session(PLAYER).player.today.uses[VipFunc::GoldMine] = 0; });
    const Player* holder = holderOf(world_, place);
    // A free hole is taken without a battle and so doesn't count among the fights.
    if (!holder) return ask({MineAction::Occupy, place.level, place.hole});
    msg::BattleReqMsg wish;
    wish.set_battletype(BattleType::GoldMine);
    wish.set_relateduid(holder->id);
    wish.add_battleparams(place.level);
    world_.act("robs", [&] { answer(world_.session(PLAYER), wish); });
    ++digging.fights;
    // He had no hole when this try began, so having one now means that he won it.
    digging.won += holeOf(world_, PLAYER).has_value();
  }

  const int level_;
  int64_t now_ = MIDNIGHT;
  bool isCounted_ = false;
  // The order of these members matters: settings_ needs the folder, world_ the settings and
  // course_ the world. The name holds only the process id, so two Diggers alive in one process
  // would share a folder, and the first to go would delete it.
  const std::filesystem::path folder_ =
      std::filesystem::temp_directory_path() / ("mines-" + std::to_string(getpid()));
  const Settings settings_{.folder = folder_};
  World world_{settings_};
  Course course_{world_};
};

}  // namespace

Digging dig(const Player& like, int level, int days) {
  Digger digger(like, level);
  for (int day = 0; day < days; ++day) digger.spendDay();
  return digger.digging;
}
