/*
 * Plays a board game and a card game on a resident's behalf, both at 20:25. Each sends its
 * requests one by one and reads from the player's own record what came of them, so the references
 * to that record must stay references: copies would never see a new question, opponent or turned
 * card.
 */
#include "game/games/BoardPointInfo.h"
#include "game/games/TreasuryLvInfo.h"
#include "game/games/XYYAnswerInfo.h"
#include "game/games/XiaoYaoYouMap.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "server/Dice.h"
#include "server/games/Board.h"
#include "tools/march/Month.h"

// The board and the cards.

namespace {

using namespace std::chrono_literals;

void answerRiddles(Resident& lord) {
  constexpr int KNOWN = 80;  // of a hundred
  const BoardGame& game = lord.player.boardGame;
  while (game.question) {
    lord.spendTime(0.1);
    const int answer = table<XYYAnswerInfo>().find(riddlesFor(game)[game.answered])->answer;
    // Four times in five he is right. Otherwise he names the next of three answers, 2 for 1, 3 for
    // 2 and 1 for 3, which is never the right one.
    lord.ask(Ask::BoardGame, {BoardAction::Answer, chance(KNOWN) ? answer : answer % 3 + 1});
  }
}

void fightOnBoard(Resident& lord) {
  const BoardGame& game = lord.player.boardGame;
  // A copy, so it stays the same whatever the fight does to the game.
  const auto opponent = game.opponent;
  if (kindOfPoint(game.point) == XYYEvenInfo::Duel)
    lord.fight(BattleType::BoardRival, {}, opponent);
  else if (opponent)
    lord.fight(BattleType::BoardPoint, {static_cast<int>(opponent)});
}

void playBoard(Resident& lord) {
  if (!lord.has("btn_xyybutton")) return;
  const BoardGame& game = lord.player.boardGame;
  lord.ask(Ask::BoardGame, {BoardAction::Enter, 1});
  while (boardEnergy(lord.player) > 0) {
    lord.spendTime(0.1);  // the die falls, and he walks
    lord.ask(Ask::BoardGame, {BoardAction::Roll});
    lord.ask(Ask::BoardGame, {BoardAction::Arrived});
    if (game.waitUntil) {
      lord.spendTime(0.3);
      lord.pass(1min);
      lord.ask(Ask::BoardGame, {BoardAction::WaitIsOver});
    }
    answerRiddles(lord);
    fightOnBoard(lord);
  }
}

// With coins that he can spare, from house to house.
void turnCards(Resident& lord) {
  constexpr int PATIENCE = 8, ONWARDS = 1, BACK = 2;
  if (!lord.has("btn_mijingxunbao")) return;
  const Treasury& treasury = lord.player.treasury;
  lord.ask(Ask::Treasury);
  for (int deals = 0; deals < PATIENCE; ++deals) {
    const TreasuryLvInfo& house = *table<TreasuryLvInfo>().find(treasury.house);
    // Covers the reset and the paid cards of a whole deal before the first is turned, so thrift
    // doesn't stop him halfway.
    if (!lord.canSpare(house.resetCoin + CARDS_FOR_COINS * house.drawCoin)) return;
    if (std::ssize(treasury.turned) >= CARDS_FOR_COINS && !lord.ask(Ask::DealCards))
      lord.ask(Ask::MoveInTreasury, {BACK, 0});  // in the last house nobody deals again
    for (int place = 0; place < TREASURY_CARDS && std::ssize(treasury.turned) < CARDS_FOR_COINS; ++place) {
      lord.ask(Ask::TurnCard, {place});
      // He tries to go on after each card. When he may, the rest stay unturned, and the next round
      // looks up the house anew.
      if (lord.ask(Ask::MoveInTreasury, {ONWARDS, 0})) break;
    }
  }
}

}  // namespace

std::vector<Pastime> pastimesInGames() {
  return {{"board", {20h + 25min}, playBoard}, {"treasury", {20h + 25min}, turnCards}};
}
