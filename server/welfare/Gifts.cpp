/*
 * Hands out gifts that a player can take by type and number, and tells the client which he has had
 * and which are for sale. A request goes through takeGift: received rules out a repeat, claim
 * decides what the gift holds and takes the gold for a sold one, and remember notes it. received
 * and remember belong together, because the daily gift of members is kept with the day and the
 * others in player.gifts.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/player/Uses.h"
#include "server/welfare/Gifts.h"
#include "server/welfare/RechargeDays.h"

namespace {

void tellOffers(Session& session) {
  msg::AwardGiftInfoResMsg list;
  list.set_type(GiftList::ForGold);
  for (const GiftForGold& offer : GIFTS_FOR_GOLD)
    list.add_awards(giftTold(offer.id, offer.contents, offer.name, offer.gold));
  session.send(list);
}

const AnswersAsk offers(Ask::GiftsForGold,
                        [](Session& session, const msg::IntReqMsg&) { tellOffers(session); });

// By GiftType::… Members are always named, since the client keeps the list of a type that is not.
std::map<int, std::vector<int>> received(const Player& player) {
  std::map<int, std::vector<int>> gifts = player.gifts;
  std::vector<int>& ofMembers = gifts[GiftType::Membership];
  // Kept apart in the player's day, this one has to be put into the copy to be found by takeGift
  // and the client.
  if (player.today.hasMemberGift) ofMembers.insert(ofMembers.begin(), MemberGift::Daily);
  return gifts;
}

void remember(Player& player, int type, int gift) {
  if (type == GiftType::Membership && gift == MemberGift::Daily)
    player.today.hasMemberGift = true;
  else
    player.gifts[type].push_back(gift);
}

// What a gift holds, when the player may have it. A sold one is paid here.
std::optional<Reward> claim(Session& session, int type, int gift) {
  // Each level up to the player's own has its gift: at level 3 he may ask for 1, 2 and 3.
  if (type == GiftType::Vip && gift >= 1 && gift <= session.player.vipLevel) {
    const VipInfo* vip = table<VipInfo>().find(gift);
    return vip ? rewardOf(vip->gift) : Reward{};
  }
  if (type == GiftType::NewRole && gift == 1) return Reward{.purse = {.coin = 5000, .gold = 50}};
  if (type == GiftType::Membership) return memberGift(session, gift);
  const auto offer = std::ranges::find(GIFTS_FOR_GOLD, gift, &GiftForGold::id);
  // The offer is read only once it is known to be in the list. Room is checked here, before pay
  // below takes the gold.
  const bool isForSale = type == GiftType::ForGold && offer != std::end(GIFTS_FOR_GOLD) &&
                         hasRoomFor(session.player, offer->contents);
  if (isForSale && pay(session, {.gold = offer->gold})) return Reward{.purse = offer->contents};
  // No value means a refusal, unlike an empty Reward, which takeGift accepts and remembers.
  return {};
}

const AnswersAsk takeGift(Ask::TakeGift, [](Session& session, const msg::IntReqMsg& ask) {
  const int type = numberOf(ask, 0), gift = numberOf(ask, 1);
  if (type == GiftType::SevenDays) return takeRechargeAward(session);
  // Has to come before claim, which may take gold. Sold gifts are remembered too, so one that
  // stands in the list cannot be bought again.
  if (std::ranges::count(received(session.player)[type], gift)) return session.refuse();
  const auto reward = claim(session, type, gift);
  if (!reward) return session.refuse();
  remember(session.player, type, gift);
  if (!isNothing(*reward)) give(session, *reward, AwardShowType::Panel);  // else it comes by letter
  tellGifts(session);
});

}  // namespace

std::string giftTold(int id, const Purse& contents, const std::string& name, int gold) {
  nlohmann::json gift = amountsOf(contents);
  gift["jewelMaterialNormal"] = contents.gemFragments;  // a gift's own names for the two
  gift["jewelMaterialGreat"] = contents.gemEssence;
  // Added last, so id, name and price replace any amounts of the same name.
  gift.update({{"id", id}, {"name", name}, {"ybCost", gold}});
  return gift.dump();
}

void tellGiftsForGold(Session& session) {
  if (hasFunction(session.player, "btn_tequanlibao")) tellOffers(session);
}

void tellGifts(Session& session) {
  nlohmann::json received = nlohmann::json::object();
  // The local object hides the function of the same name, hence the leading colons. Keys in JSON
  // are text, so type 3 with gifts 1 and 2 becomes "3":[1,2].
  for (const auto& [type, gifts] : ::received(session.player)) received[std::to_string(type)] = gifts;
  msg::GiftResMsg message;
  message.set_list(received.dump());
  session.send(message);
}
