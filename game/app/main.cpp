#include <malloc.h>
#include <sys/resource.h>

#include <cstdlib>
#include <cstring>
#include <exception>
#include <iostream>
#include <stdexcept>

#include "engine/Window.h"
#include "engine/platform/Files.h"
#include "engine/platform/StepTime.h"
#include "engine/platform/Time.h"
#include "engine/scene/Stage.h"
#include "game/app/StartUp.h"
#include "game/app/Tour.h"
#include "game/core/LoadingPace.h"

namespace {

// Where this device's player is remembered.
std::filesystem::path recordsFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME")) return std::filesystem::path(data) / "tessar";
  const char* home = std::getenv("HOME");
  return std::filesystem::path(home ? home : ".") / ".local/share/tessar";
}

struct Options {
  std::string pictures;     // a folder: takes the tour and keeps its pictures there
  std::string only;         // of the tour: the parts in files that are called so
  std::string until;        // an element: without a screen, tells when it was drawn and what memory that took
  std::string loginServer;  // host:port, in place of the configured one
  int width = 1600, height = 900;
  int rounds = 0;  // of all screens and ten battles, in place of the tour, to see what memory they take
};

Options read(int count, char** words) {
  Options options;
  for (int i = 1; i + 1 < count; i += 2) {
    if (!std::strcmp(words[i], "--pictures")) options.pictures = words[i + 1];
    if (!std::strcmp(words[i], "--only")) options.only = words[i + 1];
    if (!std::strcmp(words[i], "--until")) options.until = words[i + 1];
    if (!std::strcmp(words[i], "--login-server")) options.loginServer = words[i + 1];
    if (!std::strcmp(words[i], "--rounds")) options.rounds = std::atoi(words[i + 1]);
    if (!std::strcmp(words[i], "--size")) std::sscanf(words[i + 1], "%dx%d", &options.width, &options.height);
  }
  return options;
}

// Pictures come and go by the dozen. Each has memory of its own, which the system gets back at once: else
// every thread that decodes them would keep what it once needed.
void returnMemory() {
  constexpr int LARGE = 128 << 10;
  mallopt(M_MMAP_THRESHOLD, LARGE);
}

// Nothing moves yet, so the first step may load as long as it likes: the first picture has the login panel.
void loadLogin() {
  paceLoading(1s);
  stage().step();
  paceLoading();
  takeLongestStep();  // this one held up nobody
}

void drawUntilThere(Window& window, const std::string& element) {
  constexpr int ENOUGH = 600;  // steps
  window.draw();
  for (int steps = 0; !stage().find(element); ++steps) {
    if (steps == ENOUGH) throw std::runtime_error("waited in vain for " + element);
    stage().step();
    window.draw();
  }
}

void tellTimeAndMemory() {
  rusage used;
  getrusage(RUSAGE_SELF, &used);
  std::cout << wallClock() << ' ' << used.ru_maxrss / 1024 << '\n';
}

}  // namespace

int main(int count, char** words) try {
  Options options = read(count, words);
  readFilesFrom({"build/art", "assets"});
  keepRecordsIn(recordsFolder());

  Stage stage;
  startUp(options.loginServer);  // first, for the files are read while the window opens
  Window window({.title = "Tessar",
                 .width = options.width,
                 .height = options.height,
                 .shown = options.pictures.empty() && options.until.empty()});
  returnMemory();  // from here on: the driver's own start is quicker without
  loadLogin();
  if (!options.until.empty()) {
    drawUntilThere(window, options.until);
    tellTimeAndMemory();
  } else if (options.pictures.empty()) {
    window.run();
  } else {
    Tour tour(window, options.pictures);
    options.rounds ? goRounds(tour, options.rounds) : walkAll(tour, options.only);
    tour.finish();
  }
  return EXIT_SUCCESS;
} catch (const std::exception& failure) {
  std::cerr << "Tessar cannot go on: " << failure.what() << '\n';
  return EXIT_FAILURE;
}
