/*
 * Turns the server's messages about escorts into the state of DeliveryModel and tells the views by
 * events. Where a handler changes the model and emits, it changes the model first, because
 * listeners read the model and not the message. Messages with a whole list first remove what the
 * list no longer names, then pass each entry through the same function as a single message.
 * Robberies and arrivals are dropped while the player's notice of having read them is still on its
 * way.
 */
#include <algorithm>

#include "game/campaign/WatchReport.h"
#include "game/core/Bounded.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/escort/DeliveryModel.h"
#include "game/net/Handles.h"
#include "game/net/News.h"
#include "game/net/Notes.h"
#include "game/net/Questions.h"
#include "game/net/WholeList.h"
#include "game/ui/Alert.h"
#include "game/ui/Badges.h"
#include "game/ui/MainView.h"
#include "proto/Ask.h"
#include "proto/Escorts.h"
#include "proto/road.pb.h"

namespace {

const News begins(Told::EscortsBegin, [](const msg::IntResMsg&) { model<DeliveryModel>().isOpen = true; });
const News ends(Told::EscortsEnd, [](const msg::IntResMsg&) { model<DeliveryModel>().isOpen = false; });

const Handles<msg::TransInfoResMsg> own{[](const msg::TransInfoResMsg& message) {
  // The whole state is replaced, so friends that noPartner added are lost unless this message
  // names them too. The cart is held to 1 to 6, since the cart view derives card places from it: a
  // 0 becomes 1.
  model<DeliveryModel>().baseVo = {
      .transcount = message.transcount(),
      .robcount = message.robcount(),
      .robcd = upTo(MOST_TIME, message.robcd()),
      .transcd = upTo(MOST_TIME, message.transcd()),
      .coin = message.coin(),
      .vehicleid = std::clamp(message.vehicleid(), 1, TOP_CART),
      .vehiclelevel = {message.vehiclelevel().begin(), message.vehiclelevel().end()},
      .vehiclecoin = {message.vehiclecoin().begin(), message.vehiclecoin().end()},
      .bufcount = message.bufcount(),
      .friendid = message.friendid(),
      .friends = Cell(message.friends()),
      .autotype = message.autotype(),
      .battlenum = message.battlenum(),
      .bundcount = message.leaguecount()};
  refreshBadge(DELIVERY);
  emit(DeliveryBaseDataCom{});
}};

const Handles<msg::TransFriendFilterResMsg> noPartner{[](const msg::TransFriendFilterResMsg& message) {
  // Adds to the list instead of replacing it; ids that are already there come in twice.
  std::vector<int64_t>& friends = model<DeliveryModel>().baseVo.friends;
  const std::vector<int64_t> more = Cell(message.friends());
  friends.insert(friends.end(), more.begin(), more.end());
}};

// Tracks count from 0 in the message and from 1 in the model. The deviation stays 0 here, as
// putCart() works it out from the carts already on the road.
CurrentDeliveryVo cartOf(const msg::OneTransResMsg& message) {
  return {.transid = message.transid(),
          .userid = message.userid(),
          .friendid = message.friendid(),
          .friendName = message.friendname(),
          .vehicleid = message.vehicleid(),
          .userName = message.username(),
          .userLevel = message.userlevel(),
          .createTime = upTo(MOST_TIME, message.createtime()),
          .robedtime = upTo(MOST_TIME, message.robedtime()),
          .robedcount = message.robedcount(),
          .coin = message.coin(),
          .rate = message.rate(),
          .trackid = Bounded(message.trackid()) + 1};
}

const Handles<msg::OneTransResMsg> cart{[](const msg::OneTransResMsg& message) {
  model<DeliveryModel>().putCart(cartOf(message));
  emit(DeliveryUpdate{});
}};

void takeOffRoad(const std::vector<int64_t>& owners) {
  for (const int64_t owner : owners) {
    // Removed before the event, so that a listener no longer finds the cart in the model.
    model<DeliveryModel>().removeCart(owner);
    emit(DeliveryClose{owner});
  }
}

const Handles<msg::TransAllFoodResMsg> allCarts{[](const msg::TransAllFoodResMsg& message) {
  DeliveryModel& road = model<DeliveryModel>();
  // The carts that are gone must leave before the new ones are put, because putCart() lines a new
  // cart up behind the last one on its track and could otherwise pick one that has left.
  takeOffRoad(goneFrom(road.carts(), message, message.translist(), &msg::OneTransResMsg::userid));
  for (const msg::OneTransResMsg& cart : message.translist()) road.putCart(cartOf(cart));
  emit(DeliveryUpdate{});
}};

const Handles<msg::CloseTransResMsg> cartsGone{[](const msg::CloseTransResMsg& message) {
  // The message names carts by transid but the model keeps them by owner, hence the search. The
  // owners are gathered first, so that nothing is removed from the map while the loop walks
  // through it.
  std::vector<int64_t> owners;
  for (const auto& [owner, cart] : model<DeliveryModel>().carts())
    if (std::ranges::count(message.transid(), cart.transid)) owners.push_back(owner);
  takeOffRoad(owners);
}};

// What the server tells may be from before it hears that he has read it, or wants to see the fight.
bool isRead(int action, int64_t number) {
  // Builds the request that would report this number and looks for it among those on their way. It
  // can match only if the notice was sent with the number as its sole parameter.
  return isOnItsWay(deliveryRequest(action, {std::to_string(number)}));
}
bool isWatched(int64_t robbery) {
  const std::vector<WatchReport> reports = onTheirWay<WatchReport>();
  return std::ranges::count(reports, std::to_string(robbery), &WatchReport::reportId) > 0;
}

// Returns the log even if it was not stored, since the handler for a single robbery still needs
// its type.
DeliveryLogVo putLog(const msg::TransLogResMsg& message) {
  const DeliveryLogVo log{.reportId = message.reportid(),
                          .relatedName = message.relatedname(),
                          .type = message.type(),
                          .result = message.result(),
                          .createTime = message.createtime(),
                          .robcoin = message.robcoin()};
  // Without this check, a list sent before the server heard of the reading would bring a finished
  // report back.
  if (!isRead(EscortAction::RobberySeen, log.reportId) && !isWatched(log.reportId))
    model<DeliveryModel>().logs.put(log.reportId, log);
  return log;
}

const Handles<msg::TransLogResMsg> robbery{[](const msg::TransLogResMsg& message) {
  const DeliveryLogVo log = putLog(message);
  // Only a single message sets this; a whole list fills the logs alone, so old robberies don't
  // come up as the latest result.
  if (log.type == DeliveryLogVo::ROBBED) model<DeliveryModel>().robbery = log;
  emit(DeliveryPop{});
}};

const Handles<msg::TransAllLogResMsg> robberies{[](const msg::TransAllLogResMsg& message) {
  DeliveryModel& road = model<DeliveryModel>();
  for (const int64_t report : goneFrom(road.logs, message, message.loglist(), &msg::TransLogResMsg::reportid))
    road.logs.remove(report);
  for (const msg::TransLogResMsg& log : message.loglist()) putLog(log);
  emit(DeliveryPop{});
}};

void putOver(const msg::overTransResMsg& message) {
  // As with robberies, an escort whose result the player has just seen must not return.
  if (isRead(EscortAction::ResultSeen, message.transid())) return;
  model<DeliveryModel>().overs.put(message.transid(), {.transid = message.transid(),
                                                       .userid = message.userid(),
                                                       .vehicleid = message.vehicleid(),
                                                       .createTime = message.createtime(),
                                                       .coin = message.coin()});
}

const Handles<msg::overTransResMsg> arrived{[](const msg::overTransResMsg& message) {
  putOver(message);
  emit(DeliveryHusongEnd{});
}};

const Handles<msg::overTransAllResMsg> allArrived{[](const msg::overTransAllResMsg& message) {
  DeliveryModel& road = model<DeliveryModel>();
  for (const int64_t cart : goneFrom(road.overs, message, message.overlist(), &msg::overTransResMsg::transid))
    road.overs.remove(cart);
  for (const msg::overTransResMsg& over : message.overlist()) putOver(over);
  emit(DeliveryHusongEnd{});
}};

const Handles<msg::TransFoodRankResMsg> ranking{[](const msg::TransFoodRankResMsg& message) {
  std::vector<DeliveryRankVo>& ranks = model<DeliveryModel>().rankList;
  // The new list replaces the old one, and an empty message leaves it empty. No event follows.
  ranks.clear();
  for (const msg::TransRankObject& rank : message.ranklist())
    ranks.push_back({rank.rank(), rank.userid(), rank.name(), rank.coin()});
}};

// Wherever he is by then. Smaller numbers confirm what he has done.
void tellRefusal(int actionid) {
  constexpr int FIRST_REFUSAL = 30;
  // A 12 ends here without a word, while 30 is the first number to raise an alert.
  if (actionid < FIRST_REFUSAL) return;
  if (actionid == EscortRefusal::NoGold && hasOurRules()) return alertLackOfGold(mainView());
  const std::string number = std::to_string(actionid),
                    words = lang("yunbiao_action_" + number, {{"hours", DeliveryModel::hours()}});
  // A refusal without a text of its own shows its bare number, so the player never gets an empty
  // alert.
  alert(mainView(), words.empty() ? number : words);
}

const Handles<msg::TransActionResMsg> answer{[](const msg::TransActionResMsg& message) {
  // Listeners hear of confirmations and refusals alike and have to tell them apart by the number.
  emit(DeliveryActionType{message.actionid()});
  tellRefusal(message.actionid());
}};

}  // namespace
