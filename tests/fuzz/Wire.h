#pragma once

#include <cstdlib>
#include <stdexcept>
#include <string_view>

#include "proto/Codec.h"
#include "proto/Frame.h"

// Reads what a peer could send. Bad data may be refused, but never does harm, and what was read can be
// written and read again without a change.
inline void readWire(std::string_view bytes) try {
  FrameCutter cutter;
  cutter.add(bytes);
  while (const auto frame = cutter.next()) {
    try {
      const auto message = decode(frame->id, frame->body);
      if (!message) continue;
      const std::string written = encode(*message);
      if (encode(*decode(frame->id, written)) != written) std::abort();
    } catch (const std::runtime_error&) {
    }
  }
} catch (const std::runtime_error&) {
}
