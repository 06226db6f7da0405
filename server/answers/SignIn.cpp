/*
 * Keeps the days a player has signed in a month, gives the daily awards and those for 5, 10, 20
 * and 30 days, and lets him buy missed days. Signing today and making up a day both end in add,
 * which stores the day, gives the awards and tells the client. beginMonth must run before the
 * record is read, or days of an old month would count.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "game/welfare/SignAwardInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/DailyQuests.h"
#include "server/Rewards.h"
#include "server/Welcome.h"

namespace {

constexpr int TIERS[] = {5, 10, 20, 30};         // signed days of a month that win an award
enum { EVERY_DAY = 5, EVERY_DAY_WITH_VIP = 6 };  // SignAwardInfo::id
constexpr int MISSED_DAY_COSTS = 10;             // gold

void beginMonth(SignIn& sign, const LocalTime& today) {
  // One number for year and month keeps the same month of two years apart: month 3 of 2024 gives
  // 24291, of 2025 24303.
  const int month = today.year * 12 + today.month;
  if (sign.month != month) sign = {.month = month};
}

void tell(Session& session, int news) {
  const SignIn& sign = session.player.signIn;
  msg::SignInfoResMsg message;
  message.set_actionid(news);
  message.set_issuccess(1);
  message.add_paraminfo(joined(sign.days));
  message.add_paraminfo(joined(sign.tiers));
  message.add_paraminfo(std::to_string(localTime(wallClock()).day));
  session.send(message);
}

void giveAward(Session& session, int row) {
  if (const SignAwardInfo* info = table<SignAwardInfo>().find(row))
    give(session, rewardOf(info->awardid), AwardShowType::Sign);
}

// The tier that the player has just reached brings its award by itself.
void add(Session& session, int day) {
  SignIn& sign = session.player.signIn;
  sign.days.push_back(day);
  std::ranges::sort(sign.days);
  giveAward(session, EVERY_DAY);
  if (session.player.vipLevel) giveAward(session, EVERY_DAY_WITH_VIP);
  tell(session, SignNews::Signed);
  // Days are added one by one, so each count is met once a month and an exact match is enough. Ten
  // days match the second tier and give row 2, while eleven match none.
  const auto tier = std::ranges::find(TIERS, static_cast<int>(sign.days.size()));
  if (tier == std::end(TIERS)) return;
  const int row = static_cast<int>(tier - TIERS) + 1;
  sign.tiers.push_back(row);
  giveAward(session, row);
  tell(session, SignNews::AwardTaken);
}

bool isSigned(const SignIn& sign, int day) { return std::ranges::count(sign.days, day); }

void signToday(Session& session, int today) {
  if (isSigned(session.player.signIn, today)) return session.refuse();
  add(session, today);
  countDailyAction(session, DailyAction::SignIn);
}

void makeUp(Session& session, int today) {
  // Finds the earliest gap: with days 1, 2 and 4 signed on the 6th, it is day 3. If days 1 to 5
  // are signed it reaches 6, which isn't before today, and the wish is refused without payment.
  int missed = 1;
  while (isSigned(session.player.signIn, missed)) ++missed;
  if (missed >= today || !pay(session, {.gold = MISSED_DAY_COSTS})) return session.refuse();
  add(session, missed);
}

const Answers<msg::SignActionReqMsg> sign{[](Session& session, const msg::SignActionReqMsg& wish) {
  const LocalTime today = localTime(wallClock());
  beginMonth(session.player.signIn, today);
  if (wish.actionid() == SignAction::Sign) return signToday(session, today.day);
  if (wish.actionid() == SignAction::MakeUp) return makeUp(session, today.day);
  // Any other action ends here.
  session.refuse();  // awards for many days are never left to be taken
}};

}  // namespace

void tellSignIn(Session& session) {
  beginMonth(session.player.signIn, localTime(wallClock()));
  tell(session, SignNews::State);
}
