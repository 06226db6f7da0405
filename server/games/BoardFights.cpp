/*
 * Finds the opponents on the board and lets the player fight them in two contests, one against
 * robbers and guardians, one against other players. opponentAt draws who waits at a point; a fight
 * is granted only against the one noted in the board game's state and only with enough energy.
 * Both contests end in settle, which takes the price, counts the fight, hands a victory to win and
 * then tells the new state.
 */
#include <algorithm>

#include "game/campaign/PointEnemies.h"
#include "game/games/XYYNodeInfo.h"
#include "game/games/XiaoYaoYouMap.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/BoardNews.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/battle/Armies.h"
#include "server/battle/Contest.h"
#include "server/games/Board.h"

namespace {

constexpr int LOWEST = 20, HIGHEST = 99;  // levels of the robbers

int boundedLevel(int level) { return std::clamp(level, LOWEST, HIGHEST); }

// ---- Who waits

// Each landscape has robbers of its own. The last of them guards the end.
int nodeFor(const BoardGame& game, int kind) {
  // Relies on the order of the table: with rows 11, 12 and 13 for a landscape, 13 is the guardian
  // and robbers are drawn from 11 and 12. So each landscape needs at least two rows.
  std::vector<int> nodes;
  for (const XYYNodeInfo& node : table<XYYNodeInfo>())
    if (node.mapId == game.map) nodes.push_back(node.pointId);
  if (kind == XYYEvenInfo::StrongBattle) return nodes.back();
  nodes.pop_back();
  return pick(nodes);
}

// One of those who are nearest to him in power.
int64_t rivalOf(const Session& session) {
  constexpr size_t NEAREST = 10;
  const int own = powerOf(armyOf(session.player));
  std::vector<std::pair<int, int64_t>> rivals;
  for (const Player* player : session.world.everybody()) {
    // Players without any power are left out. Sorting the pairs goes by distance first and by id
    // among equals, so the ten nearest stand in front.
    const int power = session.world.power(*player);
    if (player->id != session.player.id && power) rivals.emplace_back(std::abs(power - own), player->id);
  }
  std::ranges::sort(rivals);
  rivals.resize(std::min(rivals.size(), NEAREST));
  return rivals.empty() ? 0 : pick(rivals).second;
}

// ---- The fights

// The first one against robbers is free.
int priceOf(const BoardGame& game) { return kindOfPoint(game.point) == XYYEvenInfo::Duel || game.fights; }

// boardEnergy adds what has grown meanwhile, so asking this may change the player's energy.
bool canFight(Player& player) { return boardEnergy(player) >= priceOf(player.boardGame); }

Army robbers(Session& session, const msg::BattleReqMsg& wish) {
  Player& player = session.player;
  const int id = numberOf(wish, 0);
  // The id has to be other than 0, since 0 also stands for having no opponent and would match
  // after a victory.
  const XYYNodeInfo* node = id && id == player.boardGame.opponent ? table<XYYNodeInfo>().find(id) : nullptr;
  if (!node || !canFight(player)) return {};
  const int level = robbersLevel(player);
  std::vector<PointEnemy> enemies = enemiesAt(*node, level);
  // Replaces the soldiers by the node's own value for that place: 30 at level 25 makes 750.
  for (PointEnemy& enemy : enemies) enemy.soldiers = node->addHp[enemy.place] * level;
  return armyOf(id, enemies, level);
}

Army rival(Session& session, const msg::BattleReqMsg& wish) {
  const BoardGame& game = session.player.boardGame;
  const bool isHe = kindOfPoint(game.point) == XYYEvenInfo::Duel && wish.relateduid() == game.opponent;
  const Player* player = isHe ? session.world.known(game.opponent) : nullptr;
  // The army is raised as he is now, which may differ from when he was drawn as the rival.
  return player && canFight(session.player) ? armyOf(*player) : Army();
}

// For each fifth of his soldiers that he has left, a begun one included.
int fifthsLeft(const Battle& battle) {
  int all = 0, left = 0;
  for (const Fighter& fighter : battle.army.fighters) all += fighter.soldiers;
  for (const msg::Hero& hero : battle.outcome.course.mhre()) left += hero.hp();
  // Rounded up: 401 of 1000 soldiers give (2005 + 999) / 1000 = 3 fifths, and 1000 give 5. The
  // product is taken in 64 bits because five times a large army may not fit an int. There must be
  // soldiers to begin with, or this divides by zero.
  return static_cast<int>((int64_t{5} * left + all - 1) / all);
}

Purse spoils(int kind, int level) {
  switch (kind) {
    case XYYEvenInfo::StrongBattle:
      return {.coin = 500 * level, .heroSoul = 5, .purpleSoul = 20};
    case XYYEvenInfo::Duel:
      return {.coin = 300 * level, .purpleSoul = 10};
  }
  return {.coin = 150 * level, .purpleSoul = 6};
}

void win(Session& session, const Battle& battle) {
  Player& player = session.player;
  const int kind = kindOfPoint(player.boardGame.point);
  // Ends the matter at this point: robbers compares the requested id with this field and finds no
  // match any more.
  player.boardGame.opponent = 0;
  give(session, {.purse = spoils(kind, robbersLevel(player))}, AwardShowType::BoardGame);
  if (kind != XYYEvenInfo::StrongBattle) return;
  ++player.boardGame.teleports;
  // Comes after the spoils, which are paid for the level he has just beaten. The fewer losses he
  // had, the stronger the next enemies, and therefore the board is told anew.
  changeRobbers(player, fifthsLeft(battle));
  tellBoard(session);
}

// The state comes last, or his next try would look free.
void settle(Session& session, const msg::BattleReqMsg&, const Battle& battle) {
  BoardGame& game = session.player.boardGame;
  // The price depends on the fights so far and must be taken before they are counted, or the free
  // first one would cost energy. A defeat costs as much as a victory.
  game.energy -= priceOf(game);
  ++game.fights;
  if (battle.isWon()) win(session, battle);
  tellOnBoard(session, BoardNews::Told);
}

const Contest againstRobbers(BattleType::BoardPoint, {.opponents = robbers, .decided = settle});
const Contest againstPlayers(BattleType::BoardRival,
                             {.opponents = rival, .strengthen = strengthenAttacker, .decided = settle});

}  // namespace

// Draws anew at each call where there is a choice, so the result has to be kept. It is a node's id
// for robbers and guardians, a player's id for a duel.
int64_t opponentAt(const Session& session, int point) {
  switch (const int kind = kindOfPoint(point)) {
    case XYYEvenInfo::Battle:
    case XYYEvenInfo::StrongBattle:
      return nodeFor(session.player.boardGame, kind);
    case XYYEvenInfo::Duel:
      return rivalOf(session);
  }
  return 0;
}

int robbersLevel(const Player& player) {
  // 0 means not yet set; then his own level counts, within the bounds, so that a player of level
  // 12 meets robbers of level 20.
  return player.boardGame.level ? player.boardGame.level : boundedLevel(player.level);
}

void changeRobbers(Player& player, int levels) {
  // Starts from the level in force and stays within the bounds: 97 and 5 more make 99.
  player.boardGame.level = boundedLevel(robbersLevel(player) + levels);
}
