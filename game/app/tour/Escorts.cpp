// The road with carts of all kinds, what the player can do there, and what he hears of it elsewhere.

#include "engine/platform/Log.h"
#include "engine/scene/Stage.h"
#include "game/app/Tour.h"
#include "game/core/ServerTime.h"
#include "game/escort/DeliveryModel.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/social.pb.h"

namespace {

constexpr int64_t SECOND = 1000, MINUTE = 60 * SECOND;
// Taken by number % 8, so the carts 8 and 9 have the same owners as 0 and 1.
constexpr const char* OWNERS[] = {"云中鹤",     "小乔流水", "霸王", "踏雪无痕",
                                  "长坂坡之狼", "貂蝉",     "卧龙", "江东小霸王"};

// As if the server had said so.
void hear(const Message& message) {
  // The handlers get the message first, then whoever has asked for it and waits for the answer.
  handle(message);
  model<Questions>().hear(&message);
}

// Makes up a cart whose ids and level follow from its number: 3 gives the transport 9003, the user
// 90'003 and the level 23. underWay is in milliseconds and is taken off the server's time, so a
// larger one means an earlier start.
msg::OneTransResMsg cart(int number, int kind, int track, int64_t underWay) {
  msg::OneTransResMsg cart;
  cart.set_transid(9000 + number);
  cart.set_userid(90'000 + number);
  cart.set_friendid(0);
  cart.set_vehicleid(kind);
  cart.set_username(OWNERS[number % 8]);
  cart.set_userlevel(20 + number);
  cart.set_createtime(serverTime() - underWay);
  cart.set_robedtime(0);
  cart.set_robedcount(0);
  cart.set_coin(32'500);
  cart.set_rate(100);
  cart.set_trackid(track);
  // Odd numbers go with a friend, so the road shows both sorts.
  if (number % 2) cart.set_friendname("子龙");
  return cart;
}

msg::TransInfoResMsg state(int cartHeld) {
  // One sum for each of the six kinds of cart, in the order of their numbers.
  constexpr int COINS[] = {32'500, 39'000, 48'750, 65'000, 81'250, 97'500};
  msg::TransInfoResMsg state;
  state.set_transcount(3);
  state.set_robcount(2);
  state.set_robcd(0);
  state.set_coin(81'250);
  state.set_vehicleid(cartHeld);
  state.set_transcd(0);
  state.set_bufcount(2);
  for (const int coins : COINS) {
    state.add_vehiclelevel(25);
    state.add_vehiclecoin(coins);
  }
  state.set_friendid(0);
  state.set_friends("");
  state.set_autotype(0);
  state.set_battlenum(52'340);
  state.set_leaguecount(2);
  return state;
}

void show(Tour& tour, std::string_view button, std::string_view picture) {
  tour.tap(button);
  tour.pass(700ms);
  tour.picture(picture);
}

void showRoad(Tour& tour) {
  msg::TransAllFoodResMsg road;
  // Track and seconds under way: {2, 190} is a cart on track 2 that left 190 seconds ago.
  constexpr int PLACES[][2] = {{0, 60}, {2, 190}, {1, 110}, {0, 230}, {1, 300},
                               {2, 20}, {3, 60},  {4, 150}, {3, 240}, {4, 290}};
  // The kind is number % 6 + 1, so the ten carts run through 1 to 6 and then 1 to 4, and each kind
  // is seen.
  for (int number = 0; const auto& [track, seconds] : PLACES) {
    *road.add_translist() = cart(number, number % 6 + 1, track, seconds * SECOND);
    ++number;
  }
  // The third cart, on track 1, was robbed 20 seconds ago. It is changed here because the message
  // is handed on in the next line.
  road.mutable_translist(2)->set_robedtime(serverTime() - 20 * SECOND);
  hear(road);
  hear(state(2));
  tour.pass(1s);
  tour.picture("205-road");
  tour.drag({600, 300}, {560, 60});
  tour.pass(500ms);
  tour.picture("205-the-lower-way");
  // Pulls down by 340 after 240 up, so the road is back at its upper part.
  tour.drag({560, 60}, {600, 400});
}

void showCarts(Tour& tour) {
  show(tour, "btn_ksybbutton", "205-which-cart");
  // Comes before the answer to the draw, so that cart 4 is already known when the draw is shown.
  hear(state(4));
  msg::TransActionResMsg drawn;
  drawn.set_actionid(EscortAction::DrawCart);
  hear(drawn);
  tour.pass(600ms);
  tour.picture("205-a-draw");
  tour.pass(2s);
  tour.picture("205-a-better-cart");
  hear(state(6));
  tour.pass(300ms);
  tour.picture("205-the-best-cart");
  show(tour, "btn_xzmybutton", "205-who-goes-along");
  tour.tap("btn_querenbutton");
  tour.tap("btn_guanbibutton");
}

// Plays with the carts that the model holds: draws a better one, sends it off, robs somebody and
// follows the battle to its award. It expects the road to be open.
void ride(Tour& tour) {
  tour.picture("205-real-road");
  const auto& carts = model<DeliveryModel>().carts();
  trace(std::to_string(carts.size()) + " carts");
  show(tour, "btn_ksybbutton", "205-which-cart-real");
  tour.tap("btn_mfsxbcbutton");
  tour.pass(2500ms);
  tour.picture("205-drawn");
  tour.tap("btn_kshsbutton");
  // The button going away is the sign that the cart has left.
  tour.waitFor("the cart on the road", [] { return Tour::find("btn_kshsbutton") == nullptr; });
  tour.pass(1s);
  tour.picture("205-own-cart");
  for (const auto& [owner, cart] : carts) {
    // Passes over owners above level 22 and the player's own cart, which has just joined the road.
    // The first one left is robbed, and the wait for the battle relies on there being one.
    if (cart.userLevel > 22 || cart.userid == model<UserModel>().userVo.userId) continue;
    robDelivery(cart.transid, owner);
    break;
  }
  tour.waitFor("the battle", [] { return Tour::find("btn_jieguobutton") != nullptr; });
  tour.pass(3s);
  tour.picture("205-robbery");
  tour.tap("btn_jieguobutton");
  tour.waitFor("its award", [] { return Tour::find("btn_quedingbutton") != nullptr; });
  tour.pass(3s);
  tour.picture("205-robbery-result");
  tour.tap("btn_quedingbutton");
  // The next button has the same name as the one just tapped on the award, so the battle has to be
  // closed before it is looked for.
  tour.waitFor("the way back", [] { return !isOpen(BATTLE); });
  tour.pass(2s);
  tour.picture("205-what-it-brought");
  tour.tap("btn_quedingbutton");
  tour.pass(1s);
  tour.picture("205-pause");
}

const TourPart escorts(65, [](Tour& tour) {
  tour.playAs("challenger");
  open(DELIVERY);
  tour.waitFor("the road", [] { return Tour::find("btn_ksybbutton") != nullptr; });
  tour.breathe();
  ride(tour);
  if (true) return;
  showRoad(tour);
  showCarts(tour);
});

}  // namespace
