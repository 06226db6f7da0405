// Lets two monkeys play with the real client and the real small server, and fails when they break anything.

#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <functional>
#include <iostream>
#include <nlohmann/json.hpp>
#include <optional>
#include <random>
#include <stdexcept>
#include <vector>

#include "engine/Window.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Time.h"
#include "game/app/StartUp.h"
#include "game/core/Random.h"
#include "game/ui/Opening.h"
#include "proto/GuidActionId.h"
#include "proto/Items.h"
#include "server/Dice.h"
#include "tests/TestFolder.h"
#include "tests/app/FarServer.h"
#include "tests/monkey/Diary.h"
#include "tests/monkey/Monkey.h"
#include "tests/monkey/SharedClock.h"
#include "tests/monkey/Turns.h"
#include "tools/tour/Tour.h"

using nlohmann::json;

namespace {

struct Options {
  // Drawn anew for each run unless --seed gives one. The diary's folder and its last line name it,
  // so that a run can be started again.
  uint32_t seed = std::random_device{}();
  int taps = 10'000;                                   // of each
  std::string player = "veteran", other = "champion";  // of server/prepared/, or whoever isn't there yet
  int hour = 12, minute = 0;                           // at which they begin
  int late = 0;  // an answer takes a second, or up to so many; 0: it comes at once
};

Options read(int count, char** words) {
  Options options;
  // Names and values are taken in pairs: a last word without a value is passed over, and so is a
  // name that isn't known, together with its value.
  for (int i = 1; i + 1 < count; i += 2) {
    if (!std::strcmp(words[i], "--seed"))
      options.seed = static_cast<uint32_t>(std::strtoul(words[i + 1], nullptr, 10));
    if (!std::strcmp(words[i], "--taps")) options.taps = std::atoi(words[i + 1]);
    if (!std::strcmp(words[i], "--player")) options.player = words[i + 1];
    if (!std::strcmp(words[i], "--other")) options.other = words[i + 1];
    if (!std::strcmp(words[i], "--late")) options.late = std::atoi(words[i + 1]);
    if (!std::strcmp(words[i], "--clock")) std::sscanf(words[i + 1], "%d:%d", &options.hour, &options.minute);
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

// Every lesson still lies before him, and no other gem fits into his bag.
void sendToSchool(json& player) {
  player["tasks"] = json::array();
  for (int lesson = GuidActionId::WearEquipment; lesson <= GuidActionId::FightInArena; ++lesson)
    player["tasks"].push_back({{"id", lesson}});
  constexpr int PLAIN_GEMS = 24;
  json& items = player["items"];
  // Gems that lie in a container take no room in the bag, so they don't count here.
  auto gems = std::ranges::count_if(
      items, [](const json& item) { return item["type"] == ItemType::Gem && !item.contains("container"); });
  // The rows go round from 1 to 24: with 30 gems there already, the next one is of row 1 + 30 % 24
  // = 7.
  for (; gems < BagSize::Gem; ++gems)
    items.push_back({{"type", ItemType::Gem}, {"row", 1 + gems % PLAIN_GEMS}});
}

// The first has all lessons to learn. Where he has a league, the other one is in it too.
std::filesystem::path prepare(const Options& options, const std::filesystem::path& folder) {
  // The monkeys change their players, so they get copies and the prepared files stay as they are.
  std::filesystem::copy(PROJECT_ROOT "/server/prepared", folder);
  const auto change = [&](const std::string& name, const std::function<void(json&)>& how) {
    const auto file = folder / (name + ".json");
    // Whoever has no file yet is registered by his monkey later, so there is nothing to change.
    if (!std::filesystem::exists(file)) return;
    json player = json::parse(readWhole(file).value());
    how(player);
    writeWhole(file, player.dump());
  };
  // Filled by the first change and read by the second, so their order matters. It stays null when
  // the first has no file or no league, and then the other keeps what he has.
  json league;
  change(options.player, [&](json& first) {
    sendToSchool(first);
    league = first.value("allegiance", json());
  });
  change(options.other, [&](json& other) {
    if (!league.is_null()) other["allegiance"] = league;
  });
  return folder;
}

void tellOfModules(const std::map<std::string_view, int>& acts) {
  std::vector<std::pair<int, std::string_view>> often;
  // The count goes first in each pair, so that sorting the pairs puts the most frequent modules in
  // front.
  for (const auto& [module, count] : acts) often.emplace_back(count, module);
  std::ranges::sort(often, std::greater());
  std::cout << "Acts in each module:";
  for (const auto& [count, module] : often) std::cout << ' ' << module << ' ' << count;
  std::cout << '\n';
}

}  // namespace

// The first one has the server, and tells the other what to do in his turn.
int main(int count, char** words) {
  constexpr auto ACT = "act", GO_HOME = "go home", DONE = "done";
  constexpr auto TURN_AWAY = "turn away", LOOK_ANEW = "look anew";  // on a slow line
  constexpr int A_WHILE = 100, A_MOMENT = 40;                       // acts
  constexpr int LORDS = 100, GOLD = 300;                            // for an order
  constexpr unsigned FOR_EVER = 300;                                // seconds
  const Options options = read(count, words);
  SharedClock clock(
      sinceEpoch({.year = 2026, .month = 3, .day = 2, .hour = options.hour, .minute = options.minute}));
  // The clock had to be there before, so that both programs share it. All that is made from here
  // on belongs to one program alone.
  Turns turns;
  const bool leads = turns.isFirst();
  const std::string player = leads ? options.player : options.other;
  // With the seed 7 the leader plays by 7 and the other by 8, or both would draw the same numbers.
  const uint32_t seed = options.seed + !leads;

  const TestFolder files;
  useDevice(std::make_unique<Cage>());
  Stage stage;
  Window window({.title = "monkey", .width = 800, .height = 450, .shown = false});
  clock.goWith(stage);
  seedRandom(seed);
  dice().seed(seed);

  int taps = 0;
  Diary diary(std::filesystem::path(PROJECT_ROOT) / "build/monkey" /
              (std::to_string(options.seed) + (leads ? "" : "-other")));
  // Names the seed that was given, not the other one's own, because a new run needs that one to
  // lead both the same way.
  const auto end = [&](const std::string& how) {
    std::string open = "\nOpen:";
    for (const std::string_view module : moduleNames())
      if (isModuleOpen(module)) open.append(" ").append(module);
    diary.end("--seed " + std::to_string(options.seed) + ", who plays the " + player + ": after " +
              std::to_string(taps) + " taps " + how + open);
  };
  Diary::beforeDeath([&] { end("the program dies"); });
  // An alarm that runs out would end the program without a word. As an abort it is reported by the
  // sanitizer, and the last words are said.
  std::signal(SIGALRM, [](int) { std::abort(); });

  std::optional<FarServer> server;
  if (leads) {
    files.write("server/shared/service.json",
                R"({"isOn": true})");  // its last end was hard: it makes up for it
    server.emplace(files.path / "server", prepare(options, files.path / "players"), SlowLink::Trouble(),
                   LORDS, GOLD);
    server->game.goBy(wallClock);
  }
  Tour tour(window, files.path);
  Monkey monkey(window, tour, server ? &*server : nullptr, diary, player, seed, options.late > 0);

  const auto act = [&] {
    // Each act starts the 300 seconds anew, so this limits a single act that hangs and not the
    // whole run.
    alarm(FOR_EVER);
    monkey.act();
    ++taps;
    // What the program itself has caught is only a line in the diary. Here it ends the run like
    // any other failure.
    if (const std::string failure = diary.failure(); !failure.empty()) throw std::runtime_error(failure);
  };
  const auto goHome = [&] {
    alarm(FOR_EVER);
    monkey.comeHome();
    // Stands only after he has come home and goes on before he leaves: between the two looks at
    // his belongings, time alone must not change them.
    clock.stand(true);
    monkey.checkBelongings();
    clock.stand(false);
    monkey.goOut();
  };
  const auto doAs = [&](const std::string& word) {
    if (word == ACT) return act();
    if (word == GO_HOME) return goHome();
    alarm(FOR_EVER);
    if (word == TURN_AWAY) return monkey.turnAway();
    // What is left is LOOK_ANEW. The clock stands so that both sights of the screen are of the
    // same time.
    clock.stand(true);
    monkey.lookAnew();
    clock.stand(false);
  };
  const auto hear = [&] {
    alarm(0);  // the other one may take longer
    return turns.hear();
  };
  const auto ask = [&](const std::string& word) {
    // Each word needs an answer, if only "done", for an empty one means that the other program has
    // ended.
    turns.say(word);
    const std::string answer = hear();
    if (answer.empty()) throw std::runtime_error("the other player has come to an end");
    return answer;
  };
  const auto both = [&](const std::string& word) {
    // The leader is through with his own part before the other hears the word, so the two never
    // act at once.
    doAs(word);
    ask(word);
  };

  // When all answers that were on their way have come. Then the next ones take as long as it happens.
  auto quietly = [&, dice = std::mt19937(seed)](const std::string& word) mutable {
    server->game.delay(0ms);
    both(word);
    if (!options.late) return;
    // With --late 3 it draws 0 to 2000 ms on top of the second, so 1 to 3 s, and with 1 exactly a
    // second. At 0 the divisor would be negative and wrap round to a huge one, hence the return
    // above. The dice are its own, so these draws don't change what the monkey does.
    const milliseconds answer = 1s + milliseconds(dice() % static_cast<uint32_t>(1000 * options.late - 999));
    server->game.delay(answer / 2);
  };

  try {
    if (leads) {
      startUp(server->address());
      monkey.enter();
      // The other one waits for this address before he starts up, so the leader has entered by
      // then. His answer is his number and name, and the leader's own go back to him in the next
      // line.
      monkey.meet(ask(server->address()));
      ask(monkey.self());
      while (taps < options.taps) {
        // Only ACT moves taps on, so each of these comes once per mark: home at 0, 100, 200, and
        // on a slow line turning away at 0, 40, 80. At 200 both are due, and home comes first.
        if (taps % A_WHILE == 0) quietly(GO_HOME);
        if (options.late && taps % A_MOMENT == 0) {
          // Not quietly: the answers must still be on their way when he turns to another screen.
          // LOOK_ANEW then takes the delay away, so that they can all arrive.
          both(TURN_AWAY);
          quietly(LOOK_ANEW);
        }
        both(ACT);
      }
      // The last round may have left a delay, and nothing needs to be slow any more.
      server->game.delay(0ms);
      monkey.comeHome();
      ask(GO_HOME);
    } else {
      startUp(hear());
      monkey.enter();
      turns.say(monkey.self());
      monkey.meet(hear());
      turns.say(DONE);
      // Says "done" after each word, as the leader waits for it. The loop ends when the leader's
      // end of the line is shut.
      for (std::string word; !(word = hear()).empty(); turns.say(DONE)) doAs(word);
    }
  } catch (const std::exception& failure) {
    // Before end(), which writes whatever picture was kept last.
    diary.keep(window.screenshot());
    end(failure.what());
    return EXIT_FAILURE;
  }
  std::cout << "The monkey that plays the " << player << " with the seed " << options.seed
            << " broke nothing in " << taps << " taps.\n";
  tellOfModules(monkey.modules());
  // The leader answers for both: he lets the other go, waits for him and fails if he has failed.
  return leads && !turns.otherEndsWell() ? EXIT_FAILURE : EXIT_SUCCESS;
}
