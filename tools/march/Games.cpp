#include "game/games/BoardPointInfo.h"
#include "game/games/TreasuryLvInfo.h"
#include "game/games/XYYAnswerInfo.h"
#include "game/games/XiaoYaoYouMap.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "server/Board.h"
#include "server/Dice.h"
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
    lord.ask(Ask::BoardGame, {BoardAction::Answer, chance(KNOWN) ? answer : answer % 3 + 1});
  }
}

void fightOnBoard(Resident& lord) {
  const BoardGame& game = lord.player.boardGame;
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
      lord.wait(1min);
      lord.ask(Ask::BoardGame, {BoardAction::WaitIsOver});
    }
    answerRiddles(lord);
    fightOnBoard(lord);
  }
}

// With a fifth of his coins. New cards cost more than they are worth, so he starts from the first house
// again.
void turnCards(Resident& lord) {
  if (!lord.has("btn_mijingxunbao")) return;
  const Treasury& treasury = lord.player.treasury;
  const int enough = lord.player.purse.coin / 5 * 4;
  lord.ask(Ask::Treasury);
  for (int turned = 0; turned < CARDS_FOR_COINS;) {
    const TreasuryLvInfo& house = *table<TreasuryLvInfo>().find(treasury.house);
    if (lord.player.purse.coin - house.drawCoin < enough) return;
    const int place = turned;
    lord.ask(Ask::TurnCard, {place});
    lord.ask(Ask::MoveInTreasury, {1, 0});  // refused until the way out is found
    turned = static_cast<int>(treasury.turned.size());
    if (turned == CARDS_FOR_COINS) lord.ask(Ask::MoveInTreasury, {0, 0});
    turned = static_cast<int>(treasury.turned.size());
  }
}

}  // namespace

std::vector<Pastime> pastimesInGames() {
  return {{"board", {20h + 25min}, playBoard}, {"treasury", {20h + 25min}, turnCards}};
}
