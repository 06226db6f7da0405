#pragma once

#include <optional>

#include "proto/Frame.h"

// A client counts its frames, and each carries the count in its check value: none can be left out, repeated
// or slipped in.
class Turn {
 public:
  // Whether this is the next frame.
  bool next(const Frame& frame) {
    if (comes(frame, count_)) {
      former_.reset();
      return true;
    }
    return former_ && comes(frame, *former_);
  }

  int32_t latest() const { return count_; }  // the number of the last frame

  // The client learns of the seed a little later. What it says until then goes by the former count.
  void seed(int32_t seed) {
    former_ = count_;
    count_ = seed;
  }

 private:
  static bool comes(const Frame& frame, int32_t& count) {
    if (frame.check != checkValue(count + 1, frame.body)) return false;
    ++count;
    return true;
  }

  int32_t count_ = 0;
  std::optional<int32_t> former_;
};
