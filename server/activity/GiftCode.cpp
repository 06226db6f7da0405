/*
 * Puts the gift code activity on the list and answers the request that redeems a code. The
 * activity row decides when a session has it, while the answer makes its own checks, pays out the
 * code and records the step. Both read that record through hasRedeemed, so one redemption closes
 * the activity and bars a second.
 */
#include "proto/ActivityGifts.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Refusal.h"
#include "server/Answers.h"
#include "server/activity/ActivityRow.h"
#include "server/activity/Codes.h"

// A letter tells a code, and the activity centre takes it, until he has redeemed one.

namespace {

constexpr int FIRST_DAY = 5;
enum Step { Letter = 1, Redeemed = 2 };

bool hasRedeemed(const Player& player) {
  const auto taken = player.activities.taken.find(Activity::GiftCode);
  return taken != player.activities.taken.end() && std::ranges::count(taken->second, int{Redeemed});
}

const RunsActivity giftCode(
    {.id = Activity::GiftCode,
     .name = "兑换码礼包",
     .letter = "主公，粮仓已开！请到「活动」的「兑换码礼包」，填入兑换码「开仓放粮」，便可领取钱币与元宝。",
     .when =
         [](const Session& session) {
           return hasRedeemed(session.player) ? Span() : hisDays(FIRST_DAY)(session);
         },
     .steps =
         [](const Session&) {
           return std::vector<ActivityStep>{{.number = Letter, .isReached = true, .comesByLetter = true}};
         },
     .state =
         [](const Session&, const std::vector<int>&) {
           return std::vector<std::string>{std::to_string(GiftCode::Open)};
         }});

const Answers<msg::StrReqMsg> redeem{[](Session& session, const msg::StrReqMsg& ask) {
  // The count is checked before params(0) is read, since a request may come without text.
  if (ask.msgtype() != AskByText::RedeemCode || !ask.params_size()) return session.refuse();
  const Code* code = findCode(ask.params(0));
  if (!code || code->privilege) return session.refuse(Refusal::WrongCode);
  if (hasRedeemed(session.player)) return session.refuse(Refusal::CodeAlreadyRedeemed);
  // The row's first day does not bind this answer, so the day is asked for here again.
  if (session.player.activities.loginDays < FIRST_DAY) return session.refuse();
  session.player.activities.taken[Activity::GiftCode].push_back(Redeemed);
  give(session, {.purse = code->brings}, AwardShowType::Panel);
}};

}  // namespace
