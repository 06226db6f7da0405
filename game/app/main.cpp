#include <cstdlib>
#include <cstring>
#include <exception>
#include <iostream>
#include <stdexcept>

#include "engine/Window.h"
#include "engine/platform/Files.h"
#include "engine/scene/Stage.h"
#include "game/app/StartUp.h"
#include "game/app/Tour.h"

namespace {

// Where this device's player is remembered. A tour starts as on a new device.
std::filesystem::path recordsFolder(bool tour) {
  if (tour) {
    std::filesystem::path fresh = std::filesystem::temp_directory_path() / "tessar-tour";
    std::filesystem::remove_all(fresh);
    return fresh;
  }
  if (const char* data = std::getenv("XDG_DATA_HOME")) return std::filesystem::path(data) / "tessar";
  const char* home = std::getenv("HOME");
  return std::filesystem::path(home ? home : ".") / ".local/share/tessar";
}

struct Options {
  std::string pictures;     // a folder: takes the tour and keeps its pictures there
  std::string until;        // an element: without a screen, leaves as soon as that has been drawn
  std::string loginServer;  // host:port, in place of the configured one
  int width = 1600, height = 900;
};

Options read(int count, char** words) {
  Options options;
  for (int i = 1; i + 1 < count; i += 2) {
    if (!std::strcmp(words[i], "--pictures")) options.pictures = words[i + 1];
    if (!std::strcmp(words[i], "--until")) options.until = words[i + 1];
    if (!std::strcmp(words[i], "--login-server")) options.loginServer = words[i + 1];
    if (!std::strcmp(words[i], "--size")) std::sscanf(words[i + 1], "%dx%d", &options.width, &options.height);
  }
  return options;
}

void drawUntilThere(Window& window, const std::string& element) {
  constexpr int ENOUGH = 600;  // steps
  for (int steps = 0; !stage().find(element); ++steps) {
    if (steps == ENOUGH) throw std::runtime_error("waited in vain for " + element);
    stage().step();
    window.draw();
  }
}

}  // namespace

int main(int count, char** words) try {
  Options options = read(count, words);
  readFilesFrom({"build/art", "assets"});
  keepRecordsIn(recordsFolder(!options.pictures.empty()));

  Stage stage;
  Window window({.title = "Tessar",
                 .width = options.width,
                 .height = options.height,
                 .shown = options.pictures.empty() && options.until.empty()});
  startUp(options.loginServer);
  if (!options.until.empty()) {
    drawUntilThere(window, options.until);
  } else if (options.pictures.empty()) {
    window.run();
  } else {
    Tour tour(window, options.pictures);
    walkAll(tour);
    tour.tellSlowestSteps();
  }
  return EXIT_SUCCESS;
} catch (const std::exception& failure) {
  std::cerr << "Tessar cannot go on: " << failure.what() << '\n';
  return EXIT_FAILURE;
}
