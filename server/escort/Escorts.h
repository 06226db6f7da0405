#pragma once

#include "proto/road.pb.h"
#include "server/World.h"

// Carts on the road, Player::escort: each brings its owner coins, be he here or away, unless others rob it.

constexpr int BEST_CART = 6;
constexpr int64_t ESCORT_LASTS = 1'800'000;  // ms

bool isRoadOpen(int64_t time);                          // for carts to leave
int64_t roadOpenFrom(int64_t time);                     // then, or when it opens next
int priceOfBestCart();                                  // in gold
int worthOf(const Player& player, int cart);            // in coins
int bringsNow(const Player& owner);                     // his cart
int64_t arrivalOf(const Player& owner);                 // Happening::NEVER: he has none on the road
int64_t earnedOn(int64_t date, const Player& carrier);  // by his carts
int escortsLeft(const Player& player);
int robberiesLeft(const Player& player);
int refusalToRob(const Player& robber, const Player& owner);  // EscortRefusal::…, 0: he may

msg::OneTransResMsg cartTold(const World& world, const Player& owner);
msg::TransFoodRankResMsg rankingOfCarriers(const World& world);  // by what they have earned today

// ---- Within a deed

void sendOff(Session& owner, int64_t partner = 0);  // his next cart, with a friend or alone
void setAutomatic(Session& session, int64_t option);

void tellEscorts(Session& session);                // how many he has left, and all that is his own
void tellRoad(World& world, const Message& news);  // everybody there
void tellCart(World& world, const Player& owner);  // likewise
void confirmEscort(Session& session, int action);  // EscortAction::…, after his state
void sayWhyNot(Session& session, int refusal);     // EscortRefusal::…
void refuseEscort(Session& session, int refusal);  // the same, and his question is over

// What he hears wherever he is, and is told again until he has looked at it.
void tellRobber(Session& robber, const Robbery& robbery);  // but this, which he sees himself
void tellOwner(Session& owner, const Robbery& robbery);
void tellOwner(Session& owner, const Arrival& arrival);
void tellEscortNews(Session& session);
void seeRobbery(Session& session, int64_t report);
void seeArrival(Session& session, int64_t cart);
