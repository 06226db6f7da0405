/*
 * Treats the VIP level as a platform membership and derives from it both the rights to member
 * gifts and what the client is told. memberGift and tellMembership read the same two helpers, so
 * the client's flags and the gifts agree. welcomeMember runs after the VIP level may have changed
 * and needs the level from before.
 */
#include <algorithm>

#include "proto/Awards.h"
#include "proto/Items.h"
#include "proto/welfare.pb.h"
#include "server/Announce.h"
#include "server/Welcome.h"
#include "server/item/Items.h"
#include "server/welfare/Gifts.h"

// No platform sells a membership here: each player of a VIP level is a member, and the higher ones are
// members for a year.

namespace {

constexpr int YEARLY_FROM = 3;

int memberLevel(const Player& player) { return std::min(player.vipLevel, MemberGift::HIGHEST); }
bool isYearly(const Player& player) { return player.vipLevel >= YEARLY_FROM; }

// An empty Reward here means that receive yielded no item; it is not memberGift's empty optional,
// which denies the right.
Reward lance(Session& session) {
  const auto item = receive(session, {.type = ItemType::MagicWeapon, .row = MemberGift::MAGIC_WEAPON});
  return item ? Reward{.things = {gainOf(*item)}} : Reward();
}

}  // namespace

std::optional<Reward> memberGift(Session& session, int gift) {
  const int level = memberLevel(session.player);
  // Level 0 falls through to the empty optional; level 2 brings 2 * COINS and 2 * STONES.
  if (gift == MemberGift::Daily && level)
    return Reward{
        .purse = {.coin = level * MemberGift::COINS, .strengthenStone = level * MemberGift::STONES}};
  if (gift == MemberGift::Yearly && isYearly(session.player)) return lance(session);
  return {};
}

void tellMembership(Session& session) {
  msg::LusterVipResMsg message;
  message.set_islustervip(memberLevel(session.player) > 0);
  message.set_islusteryearvip(isYearly(session.player));
  message.set_lusterviplevel(memberLevel(session.player));
  message.set_islusterhighvip(0);
  message.set_lustervippayway(0);
  session.send(message);
}

void welcomeMember(Session& session, int vipBefore) {
  if (session.player.vipLevel == vipBefore) return;
  tellMembership(session);
  // A step from 0 to 1 is announced, one from 1 to 2 is only told to the player.
  if (!vipBefore) announce(session.world, ChatText::BecameMember, {session.player, Piece::membership()});
}
