/*
 * Writes lines to stderr and to a listener that each thread sets for itself; traceOnce drops
 * repeats for all threads together.
 */
#include "engine/platform/Log.h"

#include <cstdio>
#include <mutex>
#include <set>

namespace {

thread_local void (*listener)(std::string_view) = nullptr;

}  // namespace

void trace(std::string_view line) {
  std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
  if (listener) listener(line);
}

void traceOnce(const std::string& line) {
  constexpr size_t MOST = 1000;
  static std::mutex oneByOne;
  static std::set<std::string> told;
  const std::lock_guard lock(oneByOne);
  // The 1000th different line is still told, with the closing note; then the set is full.
  if (told.size() < MOST && told.insert(line).second)
    trace(told.size() < MOST ? line : line + ". Of more like this nothing is told");
}

void traceTo(void (*newListener)(std::string_view)) { listener = newListener; }
