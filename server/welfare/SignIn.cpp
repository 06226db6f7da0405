/*
 * Runs the monthly sign-in: signing today, making up missed days for gold, and the awards for
 * both. Days are counted from 1 within a period that starts at SignIn::since. current works out
 * the period that holds now without storing it; signToday is the step that stores a new one.
 */
#include "proto/SignIn.h"

#include <algorithm>
#include <chrono>

#include "engine/platform/Time.h"
#include "game/welfare/SignAwardInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/welfare/DailyQuests.h"

namespace {

// Splits the decimal number: the last two digits are the day, the two before them the month, the
// rest the year.
std::chrono::sys_days dayOf(int64_t date) {
  using namespace std::chrono;
  return year(static_cast<int>(date / 10000)) / static_cast<int>(date / 100 % 100) /
         static_cast<int>(date % 100);
}

// The player's thirty days. When they are over, his next sign-in begins new ones.
SignIn current(const Player& player) {
  const SignIn& sign = player.signIn;
  const int64_t today = dateOf(wallClock());
  // A period also ends when its start lies in the future, as after the clock was set back. The
  // difference on the first day is 0, so SIGN_PERIOD - 1 is the last that still belongs.
  const bool isOver =
      !sign.since || sign.since > today || (dayOf(today) - dayOf(sign.since)).count() >= SIGN_PERIOD;
  return isOver ? SignIn{.since = today} : sign;
}

int todayIn(const SignIn& sign) {
  return static_cast<int>((dayOf(dateOf(wallClock())) - dayOf(sign.since)).count()) + 1;
}

void tell(Session& session, int news) {
  const SignIn sign = current(session.player);
  msg::SignInfoResMsg message;
  message.set_actionid(news);
  message.set_issuccess(1);
  message.add_paraminfo(joined(sign.days));
  message.add_paraminfo(joined(sign.tiers));
  message.add_paraminfo(std::to_string(todayIn(sign)));
  session.send(message);
}

void giveAward(Session& session, int row) {
  if (const SignAwardInfo* info = table<SignAwardInfo>().find(row))
    give(session, rewardOf(info->awardid), AwardShowType::Sign);
}

// The tier that the player has just reached brings its award by itself.
void add(Session& session, int day) {
  // Works on the stored sign-in, so a new period must have been stored before.
  SignIn& sign = session.player.signIn;
  sign.days.push_back(day);
  std::ranges::sort(sign.days);
  giveAward(session, SignAward::EveryDay);
  if (session.player.vipLevel) giveAward(session, SignAward::EveryDayWithVip);
  tell(session, SignNews::Signed);
  // An exact match suffices, since each call adds one day and so passes each count once. Rows are
  // the tier's index plus 1.
  const auto tier = std::ranges::find(SIGN_TIERS, static_cast<int>(sign.days.size()));
  if (tier == SIGN_TIERS.end()) return;
  const int row = static_cast<int>(tier - SIGN_TIERS.begin()) + 1;
  sign.tiers.push_back(row);
  giveAward(session, row);
  tell(session, SignNews::AwardTaken);
}

bool isSigned(const SignIn& sign, int day) { return std::ranges::count(sign.days, day); }

void signToday(Session& session) {
  SignIn sign = current(session.player);
  const int today = todayIn(sign);
  if (isSigned(sign, today)) return session.refuse();
  // Stored only once the day proves unsigned; this is where an expired period is replaced.
  session.player.signIn = std::move(sign);
  add(session, today);
  countDailyAction(session, DailyAction::SignIn);
}

// Makes up the earliest gap: with days 1, 2 and 4 signed on day 5, that is day 3.
void makeUp(Session& session) {
  const SignIn sign = current(session.player);
  int missed = 1;
  while (isSigned(sign, missed)) ++missed;
  // Today itself can't be made up. In a period not yet stored today is day 1, so this refuses and
  // add never meets the old one. Paying comes last, so gold is asked for only when a day is
  // missing.
  if (missed >= todayIn(sign) || !pay(session, {.gold = MISSED_DAY_COSTS})) return session.refuse();
  add(session, missed);
}

const Answers<msg::SignActionReqMsg> sign{[](Session& session, const msg::SignActionReqMsg& wish) {
  if (wish.actionid() == SignAction::Sign) return signToday(session);
  if (wish.actionid() == SignAction::MakeUp) return makeUp(session);
  session.refuse();  // awards for many days are never left to be taken
}};

}  // namespace

void tellSignIn(Session& session) { tell(session, SignNews::State); }
