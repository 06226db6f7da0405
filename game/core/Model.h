#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/Events.h"

// The state of one subject. There is one shared instance of each: model<HeroModel>().
class Model : public Owner {
 protected:
  template <class Event, class Function>
  void on(Function function) {
    ::on<Event>(*this, std::function<void(const Event&)>(std::move(function)));
  }
};

namespace models {

inline std::vector<std::function<void()>> forgetEach;

}  // namespace models

template <class M>
M& model() {
  static std::unique_ptr<M> shared;
  if (!shared) {
    shared = std::make_unique<M>();
    models::forgetEach.push_back([] { shared.reset(); });
  }
  return *shared;
}

// Another player starts with fresh ones, and so does each test.
inline void forgetModels() {
  for (auto& forget : std::exchange(models::forgetEach, {})) forget();
}
