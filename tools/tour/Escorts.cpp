// The road with carts of all kinds, what the player can do there, and what he hears of it elsewhere.

#include <algorithm>
#include <stdexcept>

#include "engine/platform/Time.h"
#include "engine/scene/Stage.h"
#include "game/battle/FightModel.h"
#include "game/core/ServerTime.h"
#include "game/escort/DeliveryModel.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/social.pb.h"
#include "tools/tour/Tour.h"

namespace {

// Pictures the escort screens from messages made up here. cart, state and friends build them, and
// hear passes them on like real answers, so what the models hold follows the last message heard.
// The steps depend on their order: showRoad, chooseCart and showPanels need the road open,
// showNews goes to the city, and rob changes the player and opens the road again. These names
// serve the carts, the friends and the ranking alike.
constexpr const char* OWNERS[] = {"云中鹤",     "小乔流水", "霸王", "踏雪无痕",
                                  "长坂坡之狼", "貂蝉",     "卧龙", "江东小霸王"};

// As if the server had said so.
void hear(const Message& message) {
  // The ordinary handlers come first, so Questions hears of the message after they have done their
  // work.
  handle(message);
  model<Questions>().hear(&message, model<GameSocket>().latest());
}

// Everything that tells one cart from another comes from number: cart 4 has transid 9004, userid
// 90004 and the fifth name. underWay is how long ago it set out, in the units of serverTime.
msg::OneTransResMsg cart(int number, int kind, int track, int64_t underWay) {
  msg::OneTransResMsg cart;
  cart.set_transid(9000 + number);
  cart.set_userid(90'000 + number);
  cart.set_friendid(0);
  cart.set_vehicleid(kind);
  // The remainder keeps the index inside the eight names, so carts 8 and 9 bear the first two
  // again.
  cart.set_username(OWNERS[number % 8]);
  cart.set_userlevel(20 + number);
  cart.set_createtime(serverTime() - underWay);
  cart.set_robedtime(0);
  cart.set_robedcount(0);
  cart.set_coin(32'500);
  cart.set_rate(100);
  cart.set_trackid(track);
  // Odd numbers only, so that the road shows carts with a companion and carts without one.
  if (number % 2) cart.set_friendname("子龙");
  return cart;
}

// A whole state each time, in which only the cart held differs. Hearing a fresh one therefore also
// takes back changes made to an earlier one, such as a pause.
msg::TransInfoResMsg state(int cartHeld) {
  constexpr int COINS[] = {32'500, 39'000, 48'750, 65'000, 81'250, 97'500};
  msg::TransInfoResMsg state;
  state.set_transcount(3);
  state.set_robcount(2);
  state.set_robcd(0);
  state.set_coin(81'250);
  state.set_vehicleid(cartHeld);
  state.set_transcd(0);
  state.set_bufcount(2);
  // Both lists grow together and must stay equally long, with one entry for each of the six kinds
  // of cart.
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

// A cart of each kind, one that has just been robbed, and one that nobody may rob any more.
void showRoad(Tour& tour) {
  // The carts already known are closed first, so that only those made below are on the road. Their
  // ids are gathered before the message is heard, so the map is not changed while the loop walks
  // through it.
  msg::CloseTransResMsg others;
  for (const auto& [owner, real] : model<DeliveryModel>().carts()) others.add_transid(real.transid);
  hear(others);
  msg::TransAllFoodResMsg road;
  // Each pair is a track and the seconds since the cart set out.
  constexpr int PLACES[][2] = {{0, 60}, {2, 230}, {1, 110}, {0, 230}, {1, 310},
                               {2, 90}, {3, 60},  {4, 150}, {3, 240}, {4, 290}};
  // Ten carts go through the kinds 1 to 6 and then 1 to 4, since number % 6 + 1 starts again at
  // the seventh.
  for (int number = 0; const auto& [track, seconds] : PLACES) {
    *road.add_translist() = cart(number, number % 6 + 1, track, seconds * SECOND);
    ++number;
  }
  // Carts are added in the order of their numbers, so index 3 is cart 9003 and index 5 is cart
  // 9005.
  road.mutable_translist(3)->set_robedtime(serverTime() - 20 * SECOND);
  road.mutable_translist(5)->set_robedcount(2);
  hear(road);
  hear(state(2));
  tour.drag({600, 250}, {390, 130});
  tour.pass(500ms);
  tour.picture("209-carts-of-all-kinds");
  // The element is named by the userid of cart number 4, not by its transid.
  show(tour, "90004", "209-whom-to-rob");
  tour.tap("btn_quxiaobutton");
  msg::TransInfoResMsg resting = state(2);
  // Four minutes ahead of the server's clock, so the pause is still running when the picture is
  // taken. The plain state heard after it ends the pause for the steps that follow.
  resting.set_robcd(serverTime() + 4 * MINUTE);
  hear(resting);
  tour.pass(300ms);
  tour.picture("209-a-pause");
  hear(state(2));
}

msg::FriendPopupResMsg friends() {
  msg::FriendPopupResMsg lists;
  // number grows before it is used: the ids run from 1 to 8, and the strength falls from 55,790 to
  // 26,320.
  for (int number = 0; const char* name : OWNERS) {
    msg::PersonResMsg& person = *lists.add_list();
    person.set_userid(++number);
    person.set_name(name);
    person.set_fightforce(60'000 - 4'210 * number);
  }
  return lists;
}

void chooseCart(Tour& tour) {
  show(tour, "btn_ksybbutton", "209-which-cart");
  // The cart held goes from 4 to 6 by messages alone, so the pictures do not hang on the luck of a
  // draw. The draw is pictured twice, 400 ms after its answer and 2 s later.
  hear(state(4));
  msg::TransActionResMsg drawn;
  drawn.set_actionid(EscortAction::DrawCart);
  hear(drawn);
  tour.pass(400ms);
  tour.picture("209-a-draw");
  tour.pass(2s);
  tour.picture("209-a-better-cart");
  hear(state(6));
  tour.pass(300ms);
  tour.picture("209-the-best-cart");
  tour.tap("btn_xzmybutton");
  tour.breathe();
  hear(friends());
  tour.pass(300ms);
  tour.tapAt({400, 200});
  tour.picture("209-who-goes-along");
  tour.tap("btn_querenbutton");
  tour.tap("btn_guanbibutton");
  tour.pass(300ms);
}

void showPanels(Tour& tour) {
  show(tour, "btn_zdhsbutton", "209-automatic-escort");
  tour.tap("btn_guanbibutton");
  msg::TransFoodRankResMsg ranking;
  for (int rank = 1; const char* name : OWNERS) {
    msg::TransRankObject& row = *ranking.add_ranklist();
    row.set_userid(rank);
    row.set_rank(rank);
    // The fifth row bears the player's own name, so the ranking has him among the others.
    row.set_name(rank == 5 ? user().name : name);
    // The increment stands in the last use of rank, because the lines above need the same value.
    // The coins fall from 271,500 in the first row to 124,500 in the eighth.
    row.set_coin(292'500 - 21'000 * rank++);
  }
  hear(ranking);
  show(tour, "btn_phbbutton", "209-whose-carts-brought-most");
  tour.tap("btn_guanbibutton");
}

void showNews(Tour& tour) {
  open(HOME);
  tour.waitFor("the city", there("btn_chat"));
  msg::TransLogResMsg robbery;
  robbery.set_reportid(1);
  robbery.set_relatedname("霸王");
  robbery.set_type(DeliveryLogVo::WAS_ROBBED);
  robbery.set_result(1);
  robbery.set_createtime(serverTime());
  robbery.set_robcoin(8125);
  hear(robbery);
  msg::overTransResMsg home;
  home.set_transid(9000);
  home.set_userid(user().userId);
  home.set_vehicleid(1);
  // Set out exactly one DURATION ago, so the journey is just over when the message is heard.
  home.set_createtime(serverTime() - CurrentDeliveryVo::DURATION);
  home.set_coin(24'375);
  hear(home);
  tour.pass(5s);
  tour.picture("209-news-in-the-city");
  show(tour, "icon", "209-what-a-cart-brought");
  tour.tap("btn_quedingbutton");
  tour.tap("jian");
  tour.waitFor("who robbed him", there("btn_chakanbutton"));
  tour.pass(500ms);
  tour.picture("209-who-robbed-him");
  tour.tap("btn_guanbibutton");
}

// The road looks as before until he has seen how it ends.
void rob(Tour& tour) {
  tour.playAs("champion");
  open(DELIVERY);
  tour.waitFor("the road", there("btn_ksybbutton"));
  tour.pass(2s);
  tour.picture("209-before-a-robbery");
  const auto& carts = model<DeliveryModel>().carts();
  // Takes the first cart whose robedtime is zero. The check below must come before spare is used,
  // since the end of the map points to no cart.
  const auto spare = std::ranges::find_if(carts, [](const auto& each) { return !each.second.robedtime; });
  if (spare == carts.end()) throw std::runtime_error("nobody is on the road");
  robDelivery(spare->second.transid, spare->first);
  tour.waitFor("the battle", [] { return model<FightModel>().isFight(); });
  tour.picture("209-a-robbery-begins");
  tour.waitFor("its field", there("btn_jieguobutton"));
  tour.tap("btn_jieguobutton");
  tour.waitFor("how it ended", there("btn_quedingbutton"));
  tour.pass(1s);
  // The same button name is tapped twice: here it closes the result of the battle, and after the
  // way back it closes what the robbery brought.
  tour.tap("btn_quedingbutton");
  tour.waitFor("the way back", [] { return !isOpen(BATTLE); });
  tour.pass(1s);
  tour.picture("209-what-it-brought");
  tour.tap("btn_quedingbutton");
}

const TourPart escorts(67, [](Tour& tour) {
  tour.playAs("challenger");
  open(DELIVERY);
  tour.waitFor("the road", there("btn_ksybbutton"));
  tour.pass(2s);
  tour.picture("209-road");
  tour.drag({700, 300}, {100, 180});
  tour.pass(500ms);
  tour.picture("209-the-middle-of-the-road");
  tour.drag({230, 180}, {790, 400});
  showRoad(tour);
  chooseCart(tour);
  showPanels(tour);
  showNews(tour);
  rob(tour);
});

}  // namespace
