#include <benchmark/benchmark.h>

#include <algorithm>
#include <future>
#include <iostream>
#include <thread>

#include "engine/platform/Files.h"
#include "engine/platform/Time.h"
#include "server/Server.h"
#include "tests/bench/Crowd.h"
#include "tests/engine/Folder.h"
#include "tests/server/Prepared.h"

namespace {

// A small server with as many as it ever has to bear, some of whom have come a long way. It is a minute
// before that hour.
class FullServer {
 public:
  explicit FullServer(std::chrono::minutes hour) {
    readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
    settlePlayers();
    server_ = std::make_unique<Server>(Settings{.folder = folder_,
                                                .lords = 400,
                                                .clock = static_cast<int>(hour.count()) - 1,
                                                .loginPort = 0,
                                                .gamePort = 0});
    for (const auto& each : players_) each->enter(server_->settings().gamePort);
    while (!std::ranges::all_of(players_, [](const auto& each) { return each->isHere(); })) io_.run_one();
  }

  void play(milliseconds pause, milliseconds time) {
    for (const auto& each : players_) each->play(pause);
    io_.run_for(time);
    for (const auto& each : players_) each->rest();
    io_.run_for(500ms);  // the last answers
  }

  Waits waits;

 private:
  // At once, since each password takes a tenth of a second.
  void settlePlayers() {
    constexpr int PLAYERS = 200;
    std::filesystem::create_directories(folder_ / "players");
    Accounts accounts(folder_ / "accounts");
    std::vector<std::future<std::pair<std::string, int64_t>>> keys;
    for (int i = 0; i < PLAYERS; ++i)
      keys.push_back(std::async(std::launch::async, [&accounts, name = "player" + std::to_string(i)] {
        const std::string token = accounts.enroll(name, name, "");
        const std::string key = accounts.openGame(name, token, 1);
        return std::pair(key, accounts.check(name, token).player);
      }));
    for (int i = 0; i < PLAYERS; ++i) {
      const auto [key, number] = keys[i].get();
      Player player = prepared(std::array{"champion", "veteran", "regular", "regular"}[i % 4]);
      player.id = number;
      player.name = "玩家" + std::to_string(i);
      player.allegiance = {};
      player.purse.coin = player.purse.gold = 1'000'000'000;
      writeWhole(folder_ / "players" / (std::to_string(number) + ".json"), written(player));
      players_.push_back(std::make_unique<Somebody>(io_, "player" + std::to_string(i), key, player, waits));
    }
  }

  Folder folder_;
  asio::io_context io_;
  std::vector<std::unique_ptr<Somebody>> players_;
  std::unique_ptr<Server> server_;
};

double workedSeconds() {  // by all threads, of which the server has its own
  timespec time;
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

// Nobody does anything. Less than a tenth of a core.
void rest(benchmark::State& state) {
  const FullServer server(16h);
  const double before = workedSeconds();
  for (auto _ : state) std::this_thread::sleep_for(1s);
  state.counters["cores"] = (workedSeconds() - before) / static_cast<double>(state.iterations());
}
BENCHMARK(rest)->Name("Server/Rest")->Iterations(20)->Unit(benchmark::kMillisecond);

// Everybody comes at once, and then does whatever there is to do, while something begins for all.
void answers(benchmark::State& state, std::chrono::minutes hour, milliseconds pause) {
  FullServer server(hour);
  const auto tell = [&](const std::string& when) { std::cout << when << '\n' << server.waits.slowest(10); };
  tell("\nAll log in at once");
  setWallClock((wallClock() / MINUTE + 1) * MINUTE - 4 * SECOND);
  server.play(1h, 2s);  // nobody does anything while the server makes up for that minute
  server.waits.clear();
  for (auto _ : state) server.play(pause, 20s);
  tell("Then");
  state.counters["answers"] = static_cast<double>(server.waits.count());
  state.counters["median"] = server.waits.of(0.5);
  state.counters["99%"] = server.waits.of(0.99);
  state.counters["worst"] = server.waits.of(1);
}
constexpr auto PLAUSIBLE = 3s;
constexpr auto EXAGGERATED = 250ms;
#define ANSWERS(name, hour, pause)              \
  BENCHMARK_CAPTURE(answers, name, hour, pause) \
      ->Name("Server/" #name)                   \
      ->Iterations(1)                           \
      ->Unit(benchmark::kSecond)
ANSWERS(Afternoon, 16h, PLAUSIBLE);
ANSWERS(BusyAfternoon, 16h, EXAGGERATED);
ANSWERS(Boss, 19h, PLAUSIBLE);
ANSWERS(LeagueBattle, 20h, PLAUSIBLE);
ANSWERS(Tournament, 21h, PLAUSIBLE);
ANSWERS(Midnight, 24h, PLAUSIBLE);

}  // namespace
