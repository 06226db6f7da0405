/*
 * Lists the gifts sold for gold and hands out gifts of three types, each gift once per player. A
 * request is first looked up in the player's record of taken gifts; claim() then decides whether
 * he may have it and takes the gold for a sold one. Only after that is the gift recorded and
 * given, and tellGifts() sends the whole record.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Uses.h"
#include "server/Welcome.h"

namespace {

// Gifts that are sold once each.
struct Offer {
  // Goes into the player's record of taken gifts, so with a reused number a new gift would be
  // refused to whoever had the old one.
  int id;
  const char* name;
  int gold;
  Purse contents;
};
constexpr Offer OFFERS[] = {
    {1, "起兵礼包", 60, {.coin = 50000, .anima = 500, .strengthenStone = 50}},
    {2, "招贤礼包", 180, {.heroSoul = 100, .blueSoul = 300, .purpleSoul = 100}},
    {3, "铸剑礼包", 380, {.battleSoul = 500, .strengthenStone = 500, .hoe = 20}},
};

std::string textOf(const Offer& offer) {
  // A currency without a line below would be given but not shown in the list.
  const Purse& contents = offer.contents;
  return nlohmann::json{{"id", offer.id},
                        {"name", offer.name},
                        {"ybCost", offer.gold},
                        {"coin", contents.coin},
                        {"anima", contents.anima},
                        {"battleSoul", contents.battleSoul},
                        {"heroSoul", contents.heroSoul},
                        {"blueSoul", contents.blueSoul},
                        {"purpleSoul", contents.purpleSoul},
                        {"strengthenStone", contents.strengthenStone},
                        {"hoe", contents.hoe}}
      .dump();
}

const AnswersAsk offers(Ask::GiftsForGold, [](Session& session, const msg::IntReqMsg&) {
  constexpr int FOR_GOLD = 1;
  msg::AwardGiftInfoResMsg list;
  list.set_type(FOR_GOLD);
  for (const Offer& offer : OFFERS) list.add_awards(textOf(offer));
  session.send(list);
});

// What a gift holds, when the player may have it. A sold one is paid here.
std::optional<Reward> claim(Session& session, int type, int gift) {
  // At VIP level 3 gifts 1 to 3 are open. A missing row gives an empty reward, which still counts
  // as taken, whereas the empty optional at the end means refusal.
  if (type == GiftType::Vip && gift >= 1 && gift <= session.player.vipLevel) {
    const VipInfo* vip = table<VipInfo>().find(gift);
    return vip ? rewardOf(vip->gift) : Reward{};
  }
  if (type == GiftType::NewRole && gift == 1) return Reward{.purse = {.coin = 5000, .gold = 50}};
  const auto offer = std::ranges::find(OFFERS, gift, &Offer::id);
  // pay() stands last, so gold is asked only for an offer that exists.
  if (type == GiftType::ForGold && offer != std::end(OFFERS) && pay(session, {.gold = offer->gold}))
    return Reward{.purse = offer->contents};
  return {};
}

const AnswersAsk takeGift(Ask::TakeGift, [](Session& session, const msg::IntReqMsg& ask) {
  const int type = numberOf(ask, 0), gift = numberOf(ask, 1);
  const auto known = session.player.gifts.find(type);
  if (known != session.player.gifts.end() && std::ranges::count(known->second, gift)) return session.refuse();
  const auto reward = claim(session, type, gift);
  if (!reward) return session.refuse();
  session.player.gifts[type].push_back(gift);
  give(session, *reward, AwardShowType::Panel);
  tellGifts(session);
});

}  // namespace

void tellGifts(Session& session) {
  // Starts as an object so that an empty record is sent as {} and not as null.
  nlohmann::json received = nlohmann::json::object();
  for (const auto& [type, gifts] : session.player.gifts) received[std::to_string(type)] = gifts;
  msg::GiftResMsg message;
  message.set_list(received.dump());
  session.send(message);
}
