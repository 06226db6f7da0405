#include <benchmark/benchmark.h>

#include "tests/server/Guest.h"

namespace {

// A small server with as many as it ever has to bear.
class FullServer {
 public:
  FullServer() {
    readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
    server_ =
        std::make_unique<Server>(Settings{.folder = folder_, .lords = 400, .loginPort = 0, .gamePort = 0});
    for (int i = 0; i < 200; ++i) {
      const std::string number = std::to_string(i);
      Guest& guest = *guests_.emplace_back(std::make_unique<Guest>(server_->settings()));
      guest.arrive("player" + number);
      msg::ChooseSexReqMsg role;
      role.set_name("玩家" + number);
      role.set_sex("m");
      guest.send(role);
      guest.hear<msg::ChooseSexResMsg>();
    }
  }

 private:
  Folder folder_;
  std::unique_ptr<Server> server_;
  std::vector<std::unique_ptr<Guest>> guests_;
};

double workedSeconds() {  // by all threads, of which the server has its own
  timespec time;
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

// Nobody does anything. Less than a tenth of a core.
void rest(benchmark::State& state) {
  const FullServer server;
  const double before = workedSeconds();
  for (auto _ : state) std::this_thread::sleep_for(1s);
  state.counters["cores"] = (workedSeconds() - before) / static_cast<double>(state.iterations());
}
BENCHMARK(rest)->Name("Server/Rest")->Iterations(20)->Unit(benchmark::kMillisecond);

}  // namespace
