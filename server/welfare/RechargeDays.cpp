/*
 * Gives one award for each day on which enough gold was bought, seven in total. The list under
 * GiftType::SevenDays counts the awards taken, and today's flag stops a second one on the same
 * day.
 */
#include "server/welfare/RechargeDays.h"

#include "proto/Ask.h"
#include "proto/Awards.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"

namespace {

constexpr int FIRST_AWARD = 50000;
constexpr size_t AWARDS = 7;

// True also when the whole series is used up, so the client is then told the same as after today's
// award.
bool hasHadAward(const Player& player) {
  const auto taken = player.gifts.find(GiftType::SevenDays);
  return player.today.hasRechargeAward || (taken != player.gifts.end() && taken->second.size() >= AWARDS);
}

const AnswersAsk state(Ask::SevenDayAward,
                       [](Session& session, const msg::IntReqMsg&) { tellRechargeDay(session); });

}  // namespace

void tellRechargeDay(Session& session) {
  session.tell(Told::SevenDayAward, {session.player.today.goldBought, hasHadAward(session.player)});
}

// The client names the first one every time.
void takeRechargeAward(Session& session) {
  Player& player = session.player;
  if (hasHadAward(player) || player.today.goldBought < GOLD_OF_A_RECHARGE_DAY) return session.refuse();
  std::vector<int>& taken = player.gifts[GiftType::SevenDays];
  // With two taken, number is 2: 3 is recorded and award 50002 given. The seventh is 50006.
  const int number = static_cast<int>(taken.size());
  taken.push_back(number + 1);
  player.today.hasRechargeAward = true;
  give(session, rewardOf(FIRST_AWARD + number), AwardShowType::Panel);
  tellRechargeDay(session);
  tellGifts(session);
}
