/*
 * Lists the privilege gifts that a player has not had yet and hands them out, once each.
 * Player::privileges holds the ids already taken; the list, the refusal of a second taking and
 * isPrivilegeLeft all rest on it through isLeft.
 */
#include <algorithm>

#include "game/core/Cell.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Refusal.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/activity/Codes.h"
#include "server/welfare/Gifts.h"

namespace {

struct Privilege {
  int id;
  const char* name;
  int picture;
  Purse contents = {};  // of one for nothing; the others are in server/activity/Codes.h
};
constexpr Privilege PRIVILEGES[] = {
    {1, "出征礼包", 1, {.coin = 20000}}, {2, "结义礼包", 2}, {3, "借箭礼包", 3}};

// nullptr for a gift that needs no code.
const Code* codeFor(const Privilege& gift) {
  const auto* code = std::ranges::find(CODES, gift.id, &Code::privilege);
  return code == std::end(CODES) ? nullptr : code;
}

// Where a code exists, its contents count and the gift's own are ignored.
const Purse& contentsOf(const Privilege& gift) {
  const Code* code = codeFor(gift);
  return code ? code->brings : gift.contents;
}

bool isLeft(const Player& player, const Privilege& gift) {
  return !std::ranges::count(player.privileges, gift.id);
}

// The contents first, since a card shows what is known when it is made.
void tellPrivileges(Session& session) {
  msg::AwardGiftInfoResMsg contents;
  contents.set_type(GiftList::Privileges);
  msg::AwardListResMsg list;
  list.set_type(PRIVILEGE_LIST);
  for (const Privilege& gift : PRIVILEGES) {
    // Skipping before either message is filled keeps both to the same gifts.
    if (!isLeft(session.player, gift)) continue;
    contents.add_awards(giftTold(gift.id, contentsOf(gift)));
    msg::AwardInfoResMsg& told = *list.add_list();
    told.set_id(gift.id);
    told.set_awardid(gift.id);
    told.set_type(gift.picture);
    told.set_name(gift.name);
    told.set_cdk(codeFor(gift) != nullptr);
  }
  session.send(contents);
  session.send(list);
}

const AnswersAsk privileges(Ask::PrivilegeGifts,
                            [](Session& session, const msg::IntReqMsg&) { tellPrivileges(session); });

const AnswersAsk take(Ask::TakePrivilegeGift, [](Session& session, const msg::IntReqMsg& ask) {
  const auto* gift = std::ranges::find(PRIVILEGES, int{Cell(textOf(ask, 0))}, &Privilege::id);
  if (gift == std::end(PRIVILEGES)) return session.refuse();
  const Code* code = codeFor(*gift);
  // Pointers are compared, so the text must lead to this gift's own entry: a code that belongs to
  // another gift is wrong here, as is one that findCode does not know.
  if (code && findCode(textOf(ask, 1)) != code) return session.refuse(Refusal::WrongCode);
  if (!isLeft(session.player, *gift)) {
    tellPrivileges(session);  // he may have lost the answer that took it off his list
    return session.refuse(code ? Refusal::CodeAlreadyRedeemed : 0);
  }
  // Marked before the list is told again, or the gift just taken would still be on it.
  session.player.privileges.push_back(gift->id);
  give(session, {.purse = contentsOf(*gift)}, AwardShowType::Panel);
  tellPrivileges(session);
});

}  // namespace

bool isPrivilegeLeft(const Player& player) {
  return std::ranges::any_of(PRIVILEGES, [&](const Privilege& gift) { return isLeft(player, gift); });
}
