#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "engine/Window.h"

// Takes down all that the program traces from here on, on any thread, and what the monkey does and sees.
// Whoever finds the program dead reads there what came before. There is one at a time.
class Diary {
 public:
  explicit Diary(std::filesystem::path folder);
  ~Diary();
  Diary(const Diary&) = delete;

  void note(const std::string& line) const;
  void keep(Screenshot seen) { seen_ = std::move(seen); }
  std::string failure();  // the first since it was last asked that was caught at one of the program's doors

  // To whoever started the monkey: the latest entries, and that this is where it ends. The picture is
  // written.
  void end(const std::string& how) const;
  // The same when a sanitizer or a signal ends the program.
  static void beforeDeath(std::function<void()> lastWords);

 private:
  void say(const std::string& line) const;

  std::filesystem::path folder_, file_;
  int screen_;  // where stderr led before
  size_t read_ = 0;
  Screenshot seen_;
};
