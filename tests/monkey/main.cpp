// Lets a monkey play with the real client and the real small server, and fails when it breaks anything.

#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <csignal>
#include <cstdlib>
#include <cstring>
#include <iostream>
#include <random>
#include <vector>

#include "engine/Window.h"
#include "engine/platform/Device.h"
#include "engine/platform/Time.h"
#include "game/app/StartUp.h"
#include "game/app/Tour.h"
#include "game/core/Random.h"
#include "server/Dice.h"
#include "tests/TestFolder.h"
#include "tests/app/FarServer.h"
#include "tests/monkey/Diary.h"
#include "tests/monkey/Monkey.h"

namespace {

struct Options {
  uint32_t seed = std::random_device{}();
  int taps = 10'000;
  std::string player = "veteran";  // of server/players/, or whoever isn't there yet
};

Options read(int count, char** words) {
  Options options;
  for (int i = 1; i + 1 < count; i += 2) {
    if (!std::strcmp(words[i], "--seed"))
      options.seed = static_cast<uint32_t>(std::strtoul(words[i + 1], nullptr, 10));
    if (!std::strcmp(words[i], "--taps")) options.taps = std::atoi(words[i + 1]);
    if (!std::strcmp(words[i], "--player")) options.player = words[i + 1];
  }
  return options;
}

// A monkey neither leaves the program nor opens pages in a browser.
struct Cage : Device {
  bool openAddress(const std::string&) override { return true; }
  void keepAwake(bool) override {}
  bool hasMouse() const override { return true; }
  void leave() override {}
  bool leaving() const override { return false; }
};

// A day that goes as fast as the steps, and the same numbers wherever something is left to chance.
void repeatTheWorld(Stage& stage, uint32_t seed) {
  static std::atomic<int64_t> now = sinceEpoch({.year = 2026, .month = 3, .day = 2, .hour = 12});
  static const int64_t start = now;
  driveWallClock([] { return now.load(); });
  stage.steadyClock().onFrame(stage, [&] { now = start + std::llround(stage.steadyClock().now()); });
  seedRandom(seed);
  dice().seed(seed);
}

void tellOfModules(const std::map<std::string_view, int>& acts) {
  std::vector<std::pair<int, std::string_view>> often;
  for (const auto& [module, count] : acts) often.emplace_back(count, module);
  std::ranges::sort(often, std::greater());
  std::cout << "Acts in each module:";
  for (const auto& [count, module] : often) std::cout << ' ' << module << ' ' << count;
  std::cout << '\n';
}

}  // namespace

int main(int count, char** words) {
  constexpr int A_WHILE = 100;        // taps
  constexpr unsigned FOR_EVER = 120;  // seconds
  const Options options = read(count, words);
  const TestFolder files;
  useDevice(std::make_unique<Cage>());
  Stage stage;
  Window window({.title = "monkey", .width = 800, .height = 450, .shown = false});
  repeatTheWorld(stage, options.seed);

  int taps = 0;
  Diary diary(std::filesystem::path(PROJECT_ROOT) / "build/monkey" / std::to_string(options.seed));
  const auto end = [&](const std::string& how) {
    diary.end("--seed " + std::to_string(options.seed) + " --player " + options.player + ": after " +
              std::to_string(taps) + " taps " + how);
  };
  Diary::beforeDeath([&] { end("the program dies"); });
  std::signal(SIGALRM, [](int) { std::abort(); });

  FarServer server(files.path / "server", PROJECT_ROOT "/server/players");
  Tour tour(window, files.path);
  Monkey monkey(window, tour, server, diary, options.player, options.seed);
  try {
    startUp(server.address());
    monkey.enter();
    for (; taps < options.taps; ++taps) {
      alarm(FOR_EVER);
      if (taps % A_WHILE == 0) {
        monkey.comeHome();
        monkey.checkBelongings();
      }
      monkey.act();
      if (const std::string failure = diary.failure(); !failure.empty()) throw std::runtime_error(failure);
    }
    monkey.comeHome();
  } catch (const std::exception& failure) {
    diary.keep(window.screenshot());
    end(failure.what());
    return EXIT_FAILURE;
  }
  std::cout << "The monkey that plays the " << options.player << " with the seed " << options.seed
            << " broke nothing in " << taps << " taps.\n";
  tellOfModules(monkey.modules());
}
