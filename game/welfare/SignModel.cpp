/*
 * Turns the server's SignInfoResMsg into the fields of SignModel and answers questions about them.
 * The handler rewrites the fields that the kind of message concerns and only then emits
 * SignUpdate, so that listeners read the new state.
 */
#include "game/welfare/SignModel.h"

#include <algorithm>
#include <chrono>

#include "game/core/Cell.h"
#include "game/net/Handles.h"
#include "game/ui/Badges.h"
#include "game/welfare/SignAwardInfo.h"
#include "proto/Ask.h"
#include "proto/SignIn.h"
#include "proto/welfare.pb.h"

namespace {

std::string paramOf(const msg::SignInfoResMsg& message, int place) {
  return place < message.paraminfo_size() ? message.paraminfo(place) : "";
}

// The message names the tiers already won, the model keeps the others: with 1 and 3 won, 2 and 4
// are left.
std::vector<int> toBeWon(const std::string& won) {
  const std::vector<int> taken = Cell(won);
  std::vector<int> left;
  for (const int kind : {1, 2, 3, 4})
    if (!std::ranges::count(taken, kind)) left.push_back(kind);
  return left;
}

void tellState(const msg::SignInfoResMsg& message) {
  SignModel& sign = model<SignModel>();
  sign.dayList = Cell(paramOf(message, 0));
  sign.awardTypeList = toBeWon(paramOf(message, 1));
  sign.day = Cell(paramOf(message, 2));
  emit(SignUpdate{});
  refreshBadge(DAY_SIGN);
}

const Handles<msg::SignInfoResMsg> signIn{[](const msg::SignInfoResMsg& message) {
  // A State is taken whatever issuccess says; the other two kinds change the model only if it is
  // 1.
  if (message.actionid() == SignNews::State) return tellState(message);
  if (message.issuccess() != 1) return;
  if (message.actionid() == SignNews::Signed) {
    model<SignModel>().dayList = Cell(paramOf(message, 0));
    emit(SignUpdate{});
    refreshBadge(DAY_SIGN);
  }
  if (message.actionid() == SignNews::AwardTaken) {
    model<SignModel>().awardTypeList = toBeWon(paramOf(message, 1));
    emit(SignUpdate{});
  }
}};

}  // namespace

bool SignModel::isSign() const { return std::ranges::count(dayList, day); }

// Signed today, on day 12, with 9 days in the list: 12 > 9, so some were missed. A day listed
// twice would hide one.
bool SignModel::isSupplySign() const { return isSign() && day > static_cast<int>(dayList.size()); }

int SignModel::tierReached() const {
  // Only an exact count matches: with a tier at 10 and the next at 20, 11 signed days give 0.
  const auto tier = std::ranges::find(SIGN_TIERS, std::ssize(dayList));
  return tier == SIGN_TIERS.end() ? 0 : static_cast<int>(tier - SIGN_TIERS.begin()) + 1;
}

int SignModel::daysToNextTier() const {
  const int count = static_cast<int>(dayList.size());
  // Skips a tier that is just reached: at 10 days the next is 20, and 10 are left. SIGN_TIERS has
  // to ascend for this.
  const auto next = std::ranges::upper_bound(SIGN_TIERS, count);
  return next == SIGN_TIERS.end() ? 0 : *next - count;
}

std::vector<ItemShowVo> getSignAward(int kind) {
  const SignAwardInfo* info = table<SignAwardInfo>().find(kind);
  return info ? getAwardList(info->awardid) : std::vector<ItemShowVo>{};
}

// The month runs from 1 to 12; outside that the result is unspecified. Leap years count: 2 and
// 2024 give 29.
int getDayNum(int month, int year) {
  const std::chrono::year_month_day_last last =
      std::chrono::year(year) / std::chrono::month(static_cast<unsigned>(month)) / std::chrono::last;
  return static_cast<int>(static_cast<unsigned>(last.day()));
}
