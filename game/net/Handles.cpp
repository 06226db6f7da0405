/*
 * Finds the function for an arriving message by its type; each type has at most one.
 */
#include "game/net/Handles.h"

#include <stdexcept>
#include <string>
#include <unordered_map>

namespace {

// Created at first use, so static Handles objects in any source file can register before main().
auto& handlers() {
  static std::unordered_map<std::type_index, std::function<void(const Message&)>> handlers;
  return handlers;
}

}  // namespace

void registerHandler(std::type_index type, std::function<void(const Message&)> function) {
  if (!handlers().emplace(type, std::move(function)).second)
    throw std::logic_error(std::string("Two functions handle ") + type.name());
}

bool handle(const Message& message) {
  // typeid sees the message's dynamic type, and only an exact match counts.
  const auto handler = handlers().find(typeid(message));
  if (handler == handlers().end()) return false;
  handler->second(message);
  return true;
}
