#include "engine/platform/Log.h"

#include <cstdio>

namespace {

thread_local void (*listener)(std::string_view) = nullptr;

}  // namespace

void trace(std::string_view line) {
  std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
  if (listener) listener(line);
}

void traceTo(void (*newListener)(std::string_view)) { listener = newListener; }
