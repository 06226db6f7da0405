/*
 * For as long as a Diary lives, the program's stderr goes into a file in its folder, and a
 * duplicate of the old stderr stays open for whoever started the program. Notes go through the
 * same trace as the rest of the log, so failure() can read that one file onwards from where it
 * last stopped. end() tells its tail to the old stderr and writes the picture kept last.
 */
#include "tests/monkey/Diary.h"

#include <fcntl.h>
#include <sanitizer/common_interface_defs.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <stdexcept>
#include <thread>
#include <utility>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"

namespace {

constexpr int LATEST = 60;  // entries

// Out here because the death callback is a plain function pointer and can capture nothing.
std::function<void()> lastWords;

}  // namespace

// A failed assertion and an exception that nobody catches come with a report as well.
extern "C" const char* __asan_default_options() { return "handle_abort=1"; }

Diary::Diary(std::filesystem::path folder)
    : folder_(std::move(folder)), file_(folder_ / "diary.txt"), screen_(dup(STDERR_FILENO)) {
  std::filesystem::create_directories(folder_);
  const int taken = open(file_.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_APPEND, 0644);
  if (taken < 0) throw std::runtime_error("cannot write " + file_.string());
  dup2(taken, STDERR_FILENO);
  close(taken);
  // Otherwise the sanitizer would write its report to stderr, which is the file by now.
  __sanitizer_set_report_fd(reinterpret_cast<void*>(static_cast<intptr_t>(screen_)));
}

Diary::~Diary() {
  lastWords = nullptr;
  dup2(screen_, STDERR_FILENO);
}

void Diary::beforeDeath(std::function<void()> words) {
  lastWords = std::move(words);
  __sanitizer_set_death_callback([] {
    // Emptied before the call, so that a second death amid the last words doesn't start them
    // again.
    if (const auto last = std::exchange(lastWords, nullptr)) last();
  });
}

void Diary::note(const std::string& line) const { trace("monkey: " + line); }

std::string Diary::failure() {
  std::ifstream entries(file_);
  entries.seekg(static_cast<std::streamoff>(read_));
  std::string found;
  for (std::string line; std::getline(entries, line); read_ += line.size() + 1)
    if (found.empty() && line.starts_with("failed in a ")) found = line;
  return found;
}

void Diary::end(const std::string& how) const {
  const std::string all = readWhole(file_).value_or("");
  size_t from = all.size();
  // The newline at the very end counts too: it stops at the 61st from the end, with 60 whole lines
  // after it. A shorter diary is told from its start.
  for (int lines = 0; from > 0 && (all[from - 1] != '\n' || lines++ < LATEST);) --from;
  say(all.substr(from));
  say(how + ". The whole diary and the last picture lie in " + folder_.string());
  // A dying program may have hardly any room left on its stack.
  std::thread([this] { seen_.write(folder_ / "last.png"); }).join();
}

void Diary::say(const std::string& line) const { dprintf(screen_, "%s\n", line.c_str()); }
