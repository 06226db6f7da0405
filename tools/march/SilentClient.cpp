/*
 * Runs a game server inside this process, with a clock that moves only in pass(). Requests go
 * straight to answer(), and both they and each step of time end in notice(), where a derived class
 * can follow what happened. The clock is one variable for the whole process, and a new client sets
 * it back to the first morning.
 */
#include "tools/march/SilentClient.h"

#include <unistd.h>

#include "engine/platform/Time.h"
#include "server/Answers.h"
#include "server/Lords.h"
#include "server/Welcome.h"

namespace {

constexpr int64_t FIRST_MORNING = 1'800'000'000'000;  // 8 o'clock
// Lords are numbered upwards from 1001, so with more than 9000 of them one would get the player's
// 10001.
constexpr int64_t PLAYER = 10001, FIRST_LORD = 1001;
int64_t now = FIRST_MORNING;

}  // namespace

SilentClient::SilentClient(int lords)
    : folder_(std::filesystem::temp_directory_path() / ("march-" + std::to_string(getpid()))),
      player(world_.player(PLAYER)),
      session_(player, world_) {
  now = FIRST_MORNING;
  driveWallClock([] { return now; }, std::chrono::minutes(0));
  player.name = "行者";
  player.sex = "m";
  int64_t number = FIRST_LORD;
  for (Player& lord : ::lords(lords)) {
    lord.id = number++;
    world_.settle(std::move(lord));
  }
  // The lords have to be settled before their course begins.
  if (lords) course_.emplace(world_).goOn();
  world_.here[player.id] = &session_;
  player.cameAt = now;
  welcome(session_, true);
}

SilentClient::~SilentClient() {
  driveWallClock(nullptr);
  // With an error code a failure is reported and not thrown out of the destructor.
  std::error_code unimportant;
  std::filesystem::remove_all(folder_, unimportant);
}

bool SilentClient::ask(int what, const std::vector<int>& params) {
  msg::IntReqMsg ask;
  ask.set_msgtype(what);
  ask.mutable_params()->Add(params.begin(), params.end());
  return send(ask);
}

bool SilentClient::send(const Message& request) {
  const Purse before = player.purse;
  answer(session_, request);
  // The purse alone decides: a request that changes something else gives false.
  const bool isOther = player.purse != before;
  notice(&request);
  return isOther;
}

void SilentClient::pass(std::chrono::minutes time) {
  const int before = day();
  now += time.count() * MINUTE;
  if (course_) course_->goOn();
  // Once, however many days went by in one step.
  if (day() != before) welcome(session_, true);
  notice(nullptr);
}

void SilentClient::passUntilEight() {
  constexpr int64_t HALF_A_DAY = DAY / 2;
  // At 19:30, 11.5 of the 12 hours are gone, so 30 minutes pass; at 8 sharp it is the full 12
  // hours.
  pass(std::chrono::minutes((HALF_A_DAY - (now - FIRST_MORNING) % HALF_A_DAY) / MINUTE));
}

void SilentClient::passUntil(std::chrono::minutes ofADay) {
  if (ofADay > hour()) pass(ofADay - hour());
}

std::chrono::minutes SilentClient::hour() const { return std::chrono::minutes(now % DAY / MINUTE); }

// The 8 hours added put the change at midnight: 16 hours after the start, (16 + 8) / 24 = 1, which
// makes it day 2.
int SilentClient::day() const { return static_cast<int>((now - FIRST_MORNING + DAY / 3) / DAY) + 1; }
