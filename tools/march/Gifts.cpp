/*
 * Asks for gifts at fixed hours: codes at 8, letters at 8 and 22, and the awards of activities,
 * weekly tasks and daily quests at 22. Steps are requested without a look at the player's
 * progress, and the answers are not used, so a refusal doesn't stop the requests that follow.
 */
#include "game/activity/WeeklyTaskInfo.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/connection.pb.h"
#include "tools/march/Month.h"

// What is given to him beside what he takes on each visit to his city.

namespace {

using namespace std::chrono_literals;

// Built by hand, because the gift and its code travel as text, in this order.
void askWithCode(Resident& lord, const std::string& gift, const std::string& code) {
  msg::IntReqMsg ask;
  ask.set_msgtype(Ask::TakePrivilegeGift);
  ask.add_strparams(gift);
  ask.add_strparams(code);
  lord.send(ask);
}

void redeemCodes(Resident& lord) {
  askWithCode(lord, "1", "");
  askWithCode(lord, "2", "桃园结义");
  askWithCode(lord, "3", "草船借箭");
  msg::StrReqMsg code;
  code.set_msgtype(AskByText::RedeemCode);
  code.add_params("开仓放粮");
  lord.send(code);
}

void takeWhatActivitiesGive(Resident& lord) {
  for (int step = 1; step <= 4; ++step) {
    lord.ask(Ask::TakeActivityAward, {Activity::AdviserGifts, step});
    lord.ask(Ask::TakeActivityAward, {Activity::Recruit, step});
    // Days and steps count from 0 here, while the two awards above count their steps from 1: step
    // 4 is asked for as 3.
    for (int day = 0; day < 3; ++day) lord.ask(Ask::TakeActivityAward, {Activity::ThreeDays, day, step - 1});
  }
  lord.ask(Ask::TakeActivityAward, {Activity::VipGift, 1});
  lord.ask(Ask::TakeActivityAward, {Activity::GoldSpent});
}

void takeWeeklyAwards(Resident& lord) {
  for (const WeeklyTaskInfo& task : table<WeeklyTaskInfo>())
    for (int step = 0; step < 3; ++step) lord.ask(Ask::TakeNewActivityAward, {task.id, step});
}

}  // namespace

std::vector<Pastime> pastimesOfGifts() {
  return {{"codes", {8h}, redeemCodes},
          {"letters", {8h, 22h}, [](Resident& lord) { lord.takeLetters(); }},
          {"activities", {22h}, takeWhatActivitiesGive},
          {"weekly tasks", {22h}, takeWeeklyAwards},
          {"daily quests", {22h}, [](Resident& lord) {
             for (int quest = 1; quest <= 5; ++quest) lord.ask(Ask::TakeDailyAward, {quest});
           }}};
}
