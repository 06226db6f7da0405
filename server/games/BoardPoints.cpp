/*
 * Decides what a player meets at a point of the board and how he deals with it. arriveAt prepares
 * the point, endWait, answerRiddle and buyFromMerchant work through it, and leavePoint clears it
 * away. They share player.boardGame, where a waitUntil or question other than zero holds him in
 * place. The three actions check everything first, then change the game, tell it and only then
 * give the reward.
 */
#include <algorithm>
#include <map>
#include <random>

#include "engine/platform/Time.h"
#include "game/award/AwardItemInfo.h"
#include "game/games/BoardPointInfo.h"
#include "game/games/XYYAnswerInfo.h"
#include "game/games/XiaoYaoYouMap.h"
#include "proto/Awards.h"
#include "proto/BoardNews.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/games/Board.h"

namespace {

constexpr size_t RIDDLES = 5, GOODS = 6;

// Each of another kind.
std::vector<int> anyGoods() {
  // Rows of the same name differ only as choices of one kind: one of them is picked, so no name is
  // offered twice.
  std::map<std::string, std::vector<int>> kinds;
  for (const MysticalStoreItemInfo& row : table<MysticalStoreItemInfo>())
    if (!row.itemType) kinds[row.name].push_back(row.id);
  std::vector<int> goods;
  for (const auto& [name, amounts] : kinds) goods.push_back(pick(amounts));
  std::ranges::shuffle(goods, dice());
  // Needs at least six names in the table, since resize would fill missing places with zeros.
  goods.resize(GOODS);
  return goods;
}

}  // namespace

// An unknown point counts as one where nothing happens.
int kindOfPoint(int point) {
  const BoardPointInfo* row = table<BoardPointInfo>().find(point);
  return row ? row->type : 0;
}

// Sets only what this kind of point needs. Goods, sold places or a wait from the last point would
// stay, so leavePoint has to come first.
void arriveAt(Session& session, int point) {
  constexpr int64_t WAIT = 20'000;  // ms
  BoardGame& game = session.player.boardGame;
  const int kind = kindOfPoint(point);
  game.point = point;
  game.opponent = opponentAt(session, point);
  if (harvestAt(kind).amount) game.waitUntil = wallClock() + WAIT;
  if (kind == XYYEvenInfo::Store) game.goods = anyGoods();
  // One is added so that a roll of zero still gives a question, because zero means that there is
  // no quiz.
  if (kind == XYYEvenInfo::Quiz) game.question = 1 + roll(1'000'000);
  // The limit is checked only before the energy is added; the sum is not cut here.
  if (kind == XYYEvenInfo::Energy && boardEnergy(session.player) < MOST_BOARD_ENERGY)
    game.energy += ENERGY_OF_AN_INN;
}

// Whoever leaves a guardian standing meets weaker enemies from then on.
void leavePoint(Player& player) {
  constexpr int WEAKER = 4;
  BoardGame& game = player.boardGame;
  // Has to come before the reset below, which forgets the opponent.
  if (game.point == LAST_BOARD_POINT && game.opponent) changeRobbers(player, -WEAKER);
  // Only the fields named here outlast a point; all others fall back to their defaults. A new
  // field that must survive a move has to be added.
  game = {.point = game.point,
          .energy = game.energy,
          .teleports = game.teleports,
          .since = game.since,
          .level = game.level,
          .map = game.map};
}

bool isHeldAtPoint(const BoardGame& game) { return game.waitUntil || game.question; }

// ---- Gathering

void endWait(Session& session) {
  BoardGame& game = session.player.boardGame;
  const auto [award, amount] = harvestAt(kindOfPoint(game.point));
  // Refuses both when there is no wait and when it is not over yet.
  if (!game.waitUntil || game.waitUntil > wallClock()) return session.refuse();
  // Cleared before the reward is given, so a second request finds no wait and is refused.
  game.waitUntil = 0;
  tellOnBoard(session, BoardNews::WaitIsOver);
  if (amount) give(session, rewardOf({{award, amount}}), AwardShowType::Panel);
}

// ---- Riddles

// `question` stands for all five.
std::vector<int> riddlesFor(const BoardGame& game) {
  if (!game.question) return {};
  std::vector<int> riddles;
  for (const XYYAnswerInfo& riddle : table<XYYAnswerInfo>()) riddles.push_back(riddle.id);
  // The same seed over the same table gives the same order each time. So the five needn't be
  // stored, and addRiddles shows the very list that answerRiddle checks.
  std::ranges::shuffle(riddles, std::mt19937(game.question));
  riddles.resize(RIDDLES);
  return riddles;
}

void answerRiddle(Session& session, int option) {
  BoardGame& game = session.player.boardGame;
  const std::vector<int> riddles = riddlesFor(game);
  if (riddles.empty()) return session.refuse();
  // The count of right answers is also the index of the open riddle. It stays within 0 to 4, since
  // the round ends at five.
  const bool isRight = table<XYYAnswerInfo>().find(riddles[game.answered])->answer == option;
  game.answered += isRight;
  const bool isOver = !isRight || game.answered == RIDDLES;
  // Reckoned before the count is cleared. A wrong answer after three right ones ends the round but
  // still counts those three.
  const int coins = coinsForRiddles(game.answered, robbersLevel(session.player));
  if (isOver) game.question = game.answered = 0;
  tellOnBoard(session, BoardNews::Quiz);
  if (isOver && coins) give(session, {.purse = {.coin = coins}}, AwardShowType::Panel);
}

// ---- The merchant

Purse merchantsPrice(const MysticalStoreItemInfo& goods) {
  // Half of the usual cost, rounded down: 15 becomes 7.
  return {.coin = goods.coinCost / 2, .gold = goods.ybCost / 2};
}

void buyFromMerchant(Session& session, int place, int goods) {
  BoardGame& game = session.player.boardGame;
  // Place and goods must both fit the present offer, so a request made for an older one isn't
  // served.
  const bool isOnSale = place >= 0 && place < std::ssize(game.goods) && game.goods[place] == goods &&
                        !std::ranges::count(game.sold, place);
  const auto* row = isOnSale ? table<MysticalStoreItemInfo>().find(goods) : nullptr;
  const AwardItemInfo* kind = row ? getItemByName(row->name) : nullptr;
  const Reward amount = kind ? rewardOf({{kind->awardType, row->number}}) : Reward();
  // Paying stands last because the other conditions must be settled before money is taken.
  if (!kind || !hasRoomFor(session.player, amount.purse) || !pay(session, merchantsPrice(*row)))
    return session.refuse();
  game.sold.push_back(place);
  tellOnBoard(session, BoardNews::Goods);
  give(session, amount, AwardShowType::Panel);
}
