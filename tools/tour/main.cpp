/*
 * Opens the program's window and leads the tour through it, either for a number of rounds or
 * through its parts; a failure is thrown on with the station reached.
 */
#include <cstdlib>
#include <stdexcept>
#include <string>

#include "game/app/Program.h"
#include "tools/tour/Tour.h"

// ./play says what follows its words.
int main(int count, char** words) {
  Options options = optionsIn(count, words);
  return runProgram(options, false, [&](Window& window) {
    Tour tour(window, options["--pictures"]);
    // An empty or non-numeric value gives 0, which chooses the walk.
    const int rounds = std::atoi(options["--rounds"].c_str());
    try {
      rounds ? goRounds(tour, rounds) : walkAll(tour, options["--only"]);
      tour.finish();
    } catch (const std::exception& fault) {
      throw std::runtime_error(std::string(fault.what()) + ", after " + tour.station());
    }
  });
}
