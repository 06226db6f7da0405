#pragma once

#include "game/economy/MysticalStoreItemInfo.h"
#include "server/Session.h"

// The parts of the board game: throws and walks (server/games/BoardGame.cpp), fights
// (server/games/BoardFights.cpp), what else waits at its points (server/games/BoardPoints.cpp), and how the
// player is told of it all (server/games/BoardNews.cpp).

inline constexpr int LAST_BOARD_POINT = 44;
inline constexpr int MOST_BOARD_ENERGY = 20;  // that comes by itself
inline constexpr int ENERGY_OF_AN_INN = 2;    // for whoever has less

void tellBoard(Session& session);              // its ways, goods and enemies
void tellOnBoard(Session& session, int news);  // BoardNews::…, and how he stands

std::vector<std::vector<int>> boardRoutes(int from);  // as far as a throw can lead
int boardEnergy(Player& player);                      // which grows with time

int kindOfPoint(int point);  // XYYEvenInfo::…, 0 nothing ever waits there
void arriveAt(Session& session, int point);
void leavePoint(Player& player);
bool isHeldAtPoint(const BoardGame& game);  // by something that he has to end first

void endWait(Session& session);
std::vector<int> riddlesFor(const BoardGame& game);  // rows of their table; none when nobody asks him
void answerRiddle(Session& session, int option);
Purse merchantsPrice(const MysticalStoreItemInfo& goods);
void buyFromMerchant(Session& session, int place, int goods);

// Robbers, guardians and other players.
int64_t opponentAt(const Session& session, int point);  // 0: nobody
int robbersLevel(const Player& player);                 // the guardians' too
void changeRobbers(Player& player, int levels);
