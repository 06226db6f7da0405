/*
 * Keeps the latest lines of the trace in one shared queue, where a line too many pushes out the
 * oldest.
 */
#include "game/core/TraceConsole.h"

#include "engine/platform/Log.h"

namespace {

constexpr size_t LINES = 100;
std::deque<std::string> lines;

}  // namespace

void keepTrace() {
  traceTo([](std::string_view line) {
    lines.emplace_back(line);
    if (lines.size() > LINES) lines.pop_front();
  });
}

const std::deque<std::string>& traceLines() { return lines; }

void clearTrace() { lines.clear(); }
