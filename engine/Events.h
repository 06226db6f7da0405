#pragma once

#include <functional>
#include <utility>

#include "engine/Listeners.h"

// The client's one event bus. An event is a struct; whoever cares listens for its type:
//   on<GiftReceived>(*this, [this](const GiftReceived& gift) { … });
//   emit(GiftReceived{.level = 3});

template <class Event>
Listeners<const Event&>& listenersOf() {
  static Listeners<const Event&> listeners;
  return listeners;
}

template <class Event>
void on(const Owner& owner, std::function<void(const Event&)> function) {
  listenersOf<Event>().add(owner, std::move(function));
}

// Returns when everybody has heard it.
template <class Event>
void emit(const Event& event) {
  listenersOf<Event>().call(event);
}
