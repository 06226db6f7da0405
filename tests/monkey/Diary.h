#pragma once

#include <filesystem>
#include <functional>
#include <string>

// Takes down all that the program traces from here on, on any thread, and what the monkey does. Whoever finds
// the program dead reads there what came before. There is one at a time.
class Diary {
 public:
  explicit Diary(std::filesystem::path file);
  ~Diary();
  Diary(const Diary&) = delete;

  // What is still to be done when a sanitizer or a signal ends the program.
  static void beforeDeath(std::function<void()> lastWords);

  void note(const std::string& line) const;
  std::string failure();  // the first since it was last asked that was caught at one of the program's doors

  void say(const std::string& line) const;  // to whoever started the monkey
  void sayEnd() const;                      // the latest entries

 private:
  std::filesystem::path file_;
  int screen_;  // where stderr led before
  size_t read_ = 0;
};
