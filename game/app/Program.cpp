#include "game/app/Program.h"

#include <malloc.h>

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <iostream>

#include "engine/Window.h"
#include "engine/platform/Files.h"
#include "engine/platform/StepTime.h"
#include "engine/scene/Stage.h"
#include "game/app/StartUp.h"
#include "game/core/LoadingPace.h"

namespace {

// Where this device's player is remembered.
std::filesystem::path recordsFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME")) return std::filesystem::path(data) / "tessar";
  const char* home = std::getenv("HOME");
  return std::filesystem::path(home ? home : ".") / ".local/share/tessar";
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

}  // namespace

Options optionsIn(int count, char** words) {
  Options options;
  for (int i = 1; i + 1 < count; i += 2) options[words[i]] = words[i + 1];
  return options;
}

int runProgram(Options options, bool onScreen, const std::function<void(Window&)>& play) try {
  readFilesFrom({"build/art", "assets"});
  keepRecordsIn(recordsFolder());

  Stage stage;
  startUp(options["--login-server"]);  // first, for the files are read while the window opens
  WindowOptions looks{.title = "Tessar", .shown = onScreen};
  std::sscanf(options["--size"].c_str(), "%dx%d", &looks.width, &looks.height);
  Window window(looks);
  returnMemory();  // from here on: the driver's own start is quicker without
  loadLogin();
  play(window);
  return EXIT_SUCCESS;
} catch (const std::exception& failure) {
  std::cerr << "Tessar cannot go on: " << failure.what() << '\n';
  return EXIT_FAILURE;
}
