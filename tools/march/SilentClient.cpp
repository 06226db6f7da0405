#include "tools/march/SilentClient.h"

#include <unistd.h>

#include "engine/platform/Time.h"
#include "server/Answers.h"
#include "server/Welcome.h"

namespace {

constexpr int64_t FIRST_MORNING = 1'800'000'000'000;  // 8 o'clock
int64_t now = FIRST_MORNING;

}  // namespace

SilentClient::SilentClient()
    : folder_(std::filesystem::temp_directory_path() / ("march-" + std::to_string(getpid()))) {
  now = FIRST_MORNING;
  driveWallClock([] { return now; }, std::chrono::minutes(0));
  player.name = "行者";
  player.sex = "m";
  welcome(session_);
}

SilentClient::~SilentClient() {
  driveWallClock(nullptr);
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
  return player.purse != before;
}

void SilentClient::pass(std::chrono::minutes time) {
  const int before = day();
  now += time.count() * 60'000;
  if (day() != before) welcome(session_);
}

void SilentClient::passUntilEight() {
  constexpr int64_t HALF_A_DAY = DAY / 2;
  pass(std::chrono::minutes((HALF_A_DAY - (now - FIRST_MORNING) % HALF_A_DAY) / 60'000));
}

int SilentClient::day() const { return static_cast<int>((now - FIRST_MORNING + DAY / 3) / DAY) + 1; }
