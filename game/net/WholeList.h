#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <vector>

// The server's lists add to what is known. One that says it is whole also tells by its silence: what it
// doesn't name has gone, mostly while the line was broken.
//   for (const int64_t id : goneFrom(known, message, message.hero(), &msg::HeroInfoResMsg::id)) …
template <class Known, class Message, class List, class Key>
std::vector<int64_t> goneFrom(const Known& known, const Message& message, const List& list, Key key) {
  std::vector<int64_t> gone;
  if (!message.whole()) return gone;
  std::set<int64_t> named;
  for (const auto& element : list) named.insert(std::invoke(key, element));
  for (const auto& [id, value] : known)
    if (!named.contains(id)) gone.push_back(id);
  return gone;
}
