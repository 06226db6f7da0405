#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/platform/Time.h"
#include "game/award/ItemShowVo.h"
#include "game/core/Model.h"
#include "game/core/OrderedMap.h"
#include "proto/road.pb.h"

struct DeliveryBaseDataCom {};  // the player's own state
struct DeliveryUpdate {};       // carts on the road: what the model holds counts
struct DeliveryClose {
  int64_t userid;
};
struct DeliveryPop {};        // robberies
struct DeliveryHusongEnd {};  // escorts of the player have arrived
struct DeliveryActionType {
  int actionid;  // EscortAction::…, or from 30 on a refusal
};

// Times are the server's, in ms.
struct DeliveryBaseVo {
  int transcount = 0;                          // escorts that the player may still start today
  int robcount = 0;                            // … and carts that he may rob
  int64_t robcd = 0;                           // until then he may not
  int64_t transcd = 0;                         // the end of his escort
  int64_t coin = 0;                            // all that escorts have brought him
  int vehicleid = 0;                           // the next cart, 1 to 6
  std::vector<int> vehiclelevel, vehiclecoin;  // by cart
  int bufcount = 0;                            // cheers for the next escort, at most 5
  int64_t friendid = 0;                        // his partner, 0 none
  std::vector<int64_t> friends;                // who can't be one
  int autotype = 0;                            // 0 he starts each himself, 1 or 2
  int64_t battlenum = 0;
  int bundcount = 0;  // the league's bonus in steps of 20 %
};

// A cart on the road.
struct CurrentDeliveryVo {
  static constexpr int64_t DURATION = 30 * MINUTE;

  int64_t transid = 0;
  int64_t userid = 0;
  int64_t friendid = 0;
  std::string friendName;
  int vehicleid = 0;
  std::string userName;
  int userLevel = 0;
  int64_t createTime = 0;
  int64_t robedtime = 0;
  int robedcount = 0;
  int coin = 0;
  int rate = 0;       // coin, in percent of what the cart is worth by itself
  int trackid = 0;    // from 1
  int deviation = 0;  // pixels behind the place that its time gives

  int64_t toRob() const;  // coins for whoever wins against it
  bool isSpared() const;  // it has been robbed too often
};

struct DeliveryLogVo {
  static constexpr int ROBBED = 1, WAS_ROBBED = 2;

  int64_t reportId = 0;
  std::string relatedName;
  int type = 0;
  int result = 0;  // 1: the robber won
  int64_t createTime = 0;
  int robcoin = 0;
};

// An escort that the player has brought home and not looked at yet.
struct DeliveryOverVo {
  int64_t transid = 0;
  int64_t userid = 0;
  int vehicleid = 0;
  int64_t createTime = 0;
  int coin = 0;
};

struct DeliveryRankVo {
  int rank = 0;
  int64_t userId = 0;
  std::string name;
  int64_t coin = 0;
};

class DeliveryModel : public Model {
 public:
  DeliveryModel();

  bool isOpen = false;         // the event runs
  bool isDelivery() const;     // it is one of the two times of the day for it
  static std::string hours();  // as the player reads them
  int escortsNow() const { return isDelivery() ? baseVo.transcount : 0; }
  int cartsToCome() const;  // that can still leave today, one after the other

  DeliveryBaseVo baseVo;
  OrderedMap<int64_t, DeliveryOverVo> overs;          // by transid
  OrderedMap<int64_t, DeliveryLogVo> logs;            // by reportId
  std::vector<DeliveryLogVo> getTimToMyList() const;  // who robbed him
  std::optional<DeliveryLogVo> robbery;               // by the player, until he has read how it went
  std::vector<DeliveryRankVo> rankList;

  // By owner. A cart that is known keeps its place in the row.
  const OrderedMap<int64_t, CurrentDeliveryVo>& carts() const { return onRoad; }
  void putCart(CurrentDeliveryVo cart);
  void removeCart(int64_t owner) { onRoad.remove(owner); }
  void forgetCarts() { onRoad.clear(); }  // before the player is told of them all
  std::vector<const CurrentDeliveryVo*> getTrackidCarList(int track) const;

  void clear();  // when the player leaves the road

 private:
  int getDeviation(const CurrentDeliveryVo& cart) const;

  int marked_ = 0;  // on its button: the road opens and closes by itself
  OrderedMap<int64_t, CurrentDeliveryVo> onRoad;
};

msg::TransFoodReqMsg deliveryRequest(int action, const std::vector<std::string>& params = {});
void sendDelivery(int action, const std::vector<std::string>& params = {});  // EscortAction::…
void robDelivery(int64_t transid, int64_t owner);

inline constexpr int TOP_CART = 6;  // which no draw brings
int priceOfTopCart();

std::vector<ItemShowVo> getRankAwardList(int rankid);
