#include "engine/Owner.h"

#include <string>

#include "engine/platform/Log.h"

namespace {

void (*listener)(const std::string&) = nullptr;

}  // namespace

std::weak_ptr<const void> Owner::life() const {
  if (!life_ && !ended_) life_ = std::make_shared<char>();
  return life_;
}

void Owner::end() {
  ended_ = true;
  life_.reset();
}

void traceFailure(const char* door, const std::exception& failure) {
  std::string line = std::string("failed in a ") + door + ": " + failure.what();
  trace(line);
  if (listener) listener(line);
}

void failuresTo(void (*newListener)(const std::string&)) { listener = newListener; }
