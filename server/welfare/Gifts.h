#pragma once

#include <optional>
#include <string>

#include "server/Rewards.h"

// Sold once each.
struct GiftForGold {
  int id;
  const char* name;
  int gold;
  Purse contents;
};
inline constexpr GiftForGold GIFTS_FOR_GOLD[] = {
    {1, "起兵礼包", 25, {.coin = 50000, .anima = 500, .strengthenStone = 50}},
    {2, "招贤礼包", 180, {.heroSoul = 100, .blueSoul = 300, .purpleSoul = 100}},
    {3, "铸剑礼包", 230, {.battleSoul = 500, .strengthenStone = 500, .hoe = 20}},
};

// What a list of gifts tells of one, for AwardGiftInfoResMsg. A price is of those for gold.
std::string giftTold(int id, const Purse& contents, const std::string& name = "", int gold = 0);

void tellGiftsForGold(Session& session);  // once the campaign has opened the privileges

// Gifts that the campaign opens, once each, some for a code.
bool isPrivilegeLeft(const Player& player);

// Of those who are members of the platform: MemberGift::…
std::optional<Reward> memberGift(Session& session, int gift);  // none: he has no right to it
void welcomeMember(Session& session, int vipBefore);           // after an order
