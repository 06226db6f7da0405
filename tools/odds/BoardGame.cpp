/*
 * Plays the board game for two prepared players and for the lords from level 26 on, and prints how
 * often they beat the robbers on the way and the guardians on the last point. Traveller sends the
 * requests of a client in turn and reads from its own player what came of them. travel() makes one
 * Journey of many laps, and tell() sums up the journeys of one row.
 */
#include <algorithm>
#include <cstdio>
#include <map>

#include "engine/platform/Files.h"
#include "game/games/XiaoYaoYouMap.h"
#include "game/main/MainIconButtonInfo.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "server/PreparedPlayer.h"
#include "server/games/Board.h"
#include "tools/march/SilentClient.h"
#include "tools/odds/Odds.h"

namespace {

// Goes from lap to lap, and tries each enemy once.
class Traveller : public SilentClient {
 public:
  Mean robbers, guardians;  // whether he has beaten them

  void playLap() {
    // The test stands at the end because a new lap begins on the last point of the one before,
    // where a test at the start would stop at once.
    do {
      // Filled up before each roll, so that a lap never ends for want of energy.
      player.boardGame.energy = MOST_BOARD_ENERGY;
      ask(Ask::BoardGame, {BoardAction::Roll});
      ask(Ask::BoardGame, {BoardAction::Arrived});
      passPoint();
    } while (player.boardGame.point != LAST_BOARD_POINT);
  }

 private:
  void passPoint() {
    const BoardGame& game = player.boardGame;
    // Waiting and questions are dealt with before the enemy, and the next roll comes only after
    // all three.
    if (game.waitUntil) {
      pass(std::chrono::minutes(1));
      ask(Ask::BoardGame, {BoardAction::WaitIsOver});
    }
    while (game.question) ask(Ask::BoardGame, {BoardAction::Answer, 1});
    if (game.opponent) fight(game.point == LAST_BOARD_POINT ? guardians : robbers);
  }

  void fight(Mean& wins) {
    msg::BattleReqMsg wish;
    wish.set_battletype(BattleType::BoardPoint);
    wish.add_battleparams(static_cast<int>(player.boardGame.opponent));
    send(wish);
    // A win shows in the opponent being gone. After a loss he is not tried again, as playLap()
    // rolls on.
    wins.add(!player.boardGame.opponent);
  }
};

struct Journey {
  double robbers = 0, guardians = 0, level = 0;  // what he beats, and how strong they are in the end
};

// Once they are a match for him.
Journey travel(const Player& like) {
  constexpr int FIRST = 9, COUNTED = 60;  // laps
  Traveller traveller;
  traveller.player = like;
  traveller.player.boardGame = {};
  traveller.player.functions.push_back(getMainIconButtonInfoByButtonName("btn_xyybutton")->id);
  for (int lap = 0; lap < FIRST; ++lap) traveller.playLap();
  // Only the tallies start afresh; the board keeps the state that nine laps have brought it to.
  traveller.robbers = traveller.guardians = {};
  for (int lap = 0; lap < COUNTED; ++lap) traveller.playLap();
  return {traveller.robbers.of(), traveller.guardians.of(), 1.0 * robbersLevel(traveller.player)};
}

void tell(const char* who, const std::vector<Journey>& journeys) {
  // The least starts at 1, which no share exceeds. Journeys with 0.9 and 0.5 against robbers print
  // as 70 % ( 50), each weighing the same however many fights it had.
  double level = 0, robbers = 1, guardians = 1;
  Mean allRobbers, allGuardians;
  for (const Journey& journey : journeys) {
    level += journey.level / static_cast<double>(journeys.size());
    allRobbers.add(journey.robbers);
    allGuardians.add(journey.guardians);
    robbers = std::min(robbers, journey.robbers);
    guardians = std::min(guardians, journey.guardians);
  }
  std::printf("%-11s %8.0f %9.0f %% (%3.0f) %9.0f %% (%3.0f)\n", who, level, 100 * allRobbers.of(),
              100 * robbers, 100 * allGuardians.of(), 100 * guardians);
}

const Odds board{
    "board", "what lords beat in the board game from the tenth lap on, and the least of them", [] {
      constexpr int YOUNGEST = 26;
      std::puts("who         enemies of    robbers         guardians");
      for (const char* name : {"challenger", "veteran"})
        tell(name,
             {travel(preparedPlayer(readWhole("server/prepared/" + std::string(name) + ".json").value()))});
      std::map<int, std::vector<Journey>> byLevel;
      for (const Contender& lord : allLords())
        if (lord.player.level >= YOUNGEST) byLevel[lord.player.level].push_back(travel(lord.player));
      for (const auto& [level, journeys] : byLevel)
        tell(("level " + std::to_string(level)).c_str(), journeys);
    }};

}  // namespace
