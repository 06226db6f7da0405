/*
 * Starts the game server from the command line and keeps it until a signal asks it to end. The
 * options are laid over their defaults, turned into settings and given to Server, which lives in
 * main, so that leaving main destroys it in order. Wrong options throw, and main prints the reason
 * and returns 1.
 */
#include <sys/resource.h>

#include <charconv>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <map>

#include "engine/platform/Files.h"
#include "server/Server.h"

namespace {

constexpr auto USAGE = R"(A small game server. Options, each with a value:
  --folder      where accounts and players are kept   build/server
  --players     a folder of prepared ones who are there from the start (their file's name is account and
                password)
  --lords       how many others live in a new world   0
  --clock       what time it is at the start: 19:55   now
  --address     where players connect                 127.0.0.1
  --assets      where the game's tables are           assets
  --art         where its painted pictures are        build/art
  --login-port  of the login server                   7110
  --game-port   of the game server                    7111
  --recharge    gold that an order brings; 0 refuses  0
  --commands    on: testers get what they order       off
The variable TESSAR_SALT is the salt that signs registrations.
)";

std::map<std::string, std::string> read(int count, char** words) {
  std::map<std::string, std::string> options = {
      {"--folder", "build/server"}, {"--players", ""},      {"--lords", "0"},       {"--clock", ""},
      {"--address", "127.0.0.1"},   {"--assets", "assets"}, {"--art", "build/art"}, {"--login-port", "7110"},
      {"--game-port", "7111"},      {"--recharge", "0"},    {"--commands", "off"}};
  // Name and value come in pairs. An unknown name, such as --help, or a last one without a value
  // shows the usage; of an option given twice the later value counts.
  for (int i = 1; i < count; i += 2) {
    if (i + 1 == count || !options.contains(words[i])) throw std::runtime_error(USAGE);
    options[words[i]] = words[i + 1];
  }
  return options;
}

int number(const std::map<std::string, std::string>& options, const std::string& name, int most = INT32_MAX) {
  const std::string& text = options.at(name);
  int value = 0;
  const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The whole text must be the number: "71x", an empty text, a minus or a value too large for an
  // int are refused. At the end of the text *end is its closing zero.
  if (fault != std::errc() || *end || value < 0 || value > most)
    throw std::runtime_error(name + " takes a number from 0 to " + std::to_string(most));
  return value;
}

std::optional<int> minuteOf(const std::string& clock) {
  int hour = 0, minute = 0, length = 0;
  // No time given: nothing is returned, which stands for now.
  if (clock.empty()) return {};
  // %n tells how far the text was read and is not among the 2 that sscanf counts. What follows
  // must be the end, so "19:55x" is refused, while "19:55" gives 19 * 60 + 55 = 1195.
  const bool isTime = std::sscanf(clock.c_str(), "%2d:%2d%n", &hour, &minute, &length) == 2;
  if (!isTime || clock[length] || hour < 0 || hour > 23 || minute < 0 || minute > 59)
    throw std::runtime_error("--clock takes a time of the day, such as 19:55");
  return hour * 60 + minute;
}

// Not when it was started to outlive that.
bool hearsClosedTerminal() {
  struct sigaction now {};
  // Without a new action this only reads the present one. nohup, for one, starts programs with
  // SIGHUP ignored.
  sigaction(SIGHUP, nullptr, &now);
  return now.sa_handler != SIG_IGN;
}

// However many players there are, each needs one.
void takeAllDescriptors() {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  // A process may raise its own limit up to the hard one. If that fails, the old limit simply
  // stays.
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
}

}  // namespace

int main(int count, char** words) try {
  // Every thread leaves the signals to this one, which waits for them below.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  if (hearsClosedTerminal()) sigaddset(&ends, SIGHUP);
  // Before Server exists, because threads inherit the mask of the one that starts them. A signal
  // that reached a thread without it would end the process at once, and no destructor would run.
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);

  takeAllDescriptors();
  auto options = read(count, words);
  readFilesFrom({options["--art"], options["--assets"]});
  const char* salt = std::getenv("TESSAR_SALT");
  // The numbers are read before Server is built, so a wrong one stops everything before it begins.
  // Ports are held to 65535, so the casts lose nothing. Commands need exactly "on"; any other word
  // means off.
  Server server({.folder = options["--folder"],
                 .players = options["--players"],
                 .lords = number(options, "--lords"),
                 .clock = minuteOf(options["--clock"]),
                 .address = options["--address"],
                 .loginPort = static_cast<uint16_t>(number(options, "--login-port", UINT16_MAX)),
                 .gamePort = static_cast<uint16_t>(number(options, "--game-port", UINT16_MAX)),
                 .salt = salt ? salt : "",
                 .recharge = number(options, "--recharge"),
                 .takesCommands = options["--commands"] == "on"});
  std::cout << "Players log in at port " << server.settings().loginPort << std::endl;
  int signal = 0;
  // Returns when one of the blocked signals arrives, even if that happened during the start, since
  // it stays pending until then.
  sigwait(&ends, &signal);
} catch (const std::exception& fault) {
  std::cerr << fault.what() << '\n';
  return 1;
}
