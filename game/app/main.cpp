#include <sys/resource.h>

#include <iostream>
#include <stdexcept>

#include "engine/Window.h"
#include "engine/platform/Time.h"
#include "engine/scene/Stage.h"
#include "game/app/Program.h"

namespace {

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

// With --until ELEMENT it needs no screen, and tells when that element was drawn and what memory it took.
int main(int count, char** words) {
  Options options = optionsIn(count, words);
  const std::string until = options["--until"];
  return runProgram(options, until.empty(), [&](Window& window) {
    if (until.empty()) return window.run();
    drawUntilThere(window, until);
    tellTimeAndMemory();
  });
}
