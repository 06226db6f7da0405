#pragma once

#include <deque>
#include <functional>
#include <utility>

#include "engine/Owner.h"

// Functions that want to hear of one thing, called in the order of joining. Who joins during a call
// waits for the next one; who has ended is not called any more.
template <class... Args>
class Listeners {
 public:
  void add(const Owner& owner, std::function<void(Args...)> function) {
    entries_.emplace_back(owner, std::move(function));
  }

  void call(Args... args) {
    ++depth_;
    // A deque keeps its elements in place while others join at its end.
    for (size_t i = 0, count = entries_.size(); i < count; ++i) entries_[i](args...);
    if (--depth_ == 0) std::erase_if(entries_, [](const auto& entry) { return entry.ended(); });
  }

  bool empty() const {
    for (const auto& entry : entries_)
      if (!entry.ended()) return false;
    return true;
  }

 private:
  std::deque<Callback<Args...>> entries_;
  int depth_ = 0;
};
