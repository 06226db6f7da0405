#pragma once

#include <list>
#include <unordered_map>
#include <utility>

// Entries by key, walked in the order in which their keys first came. A known key keeps its place when
// it gets a new value, and an entry stays where it is in memory until it is removed.
template <class Key, class Value>
class OrderedMap {
 public:
  OrderedMap() = default;
  OrderedMap(OrderedMap&&) = default;
  OrderedMap& operator=(OrderedMap&&) = default;

  Value& put(const Key& key, Value value) {
    if (Value* known = find(key)) return *known = std::move(value);
    entries.emplace_back(key, std::move(value));
    places[key] = std::prev(entries.end());
    return entries.back().second;
  }

  Value* find(const Key& key) {
    const auto place = places.find(key);
    return place == places.end() ? nullptr : &place->second->second;
  }
  const Value* find(const Key& key) const { return const_cast<OrderedMap*>(this)->find(key); }

  void remove(const Key& key) {
    const auto place = places.find(key);
    if (place == places.end()) return;
    entries.erase(place->second);
    places.erase(place);
  }

  void clear() {
    entries.clear();
    places.clear();
  }

  std::size_t size() const { return entries.size(); }
  bool empty() const { return entries.empty(); }
  auto begin() { return entries.begin(); }
  auto end() { return entries.end(); }
  auto begin() const { return entries.begin(); }
  auto end() const { return entries.end(); }

 private:
  std::list<std::pair<const Key, Value>> entries;
  std::unordered_map<Key, typename std::list<std::pair<const Key, Value>>::iterator> places;
};
