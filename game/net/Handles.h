#pragma once

#include <functional>
#include <typeindex>
#include <utility>

#include "proto/Messages.h"

// What a message of the server does is one short function. It registers itself, in the subject's room:
//   const Handles<msg::GiftResMsg> gifts{[](const msg::GiftResMsg& message) { … }};
template <class ServerMessage>
class Handles {
 public:
  explicit Handles(std::function<void(const ServerMessage&)> function);
};

// Has it done. False when nobody has registered for such a message.
bool handle(const Message& message);

void registerHandler(std::type_index type, std::function<void(const Message&)> function);

template <class ServerMessage>
Handles<ServerMessage>::Handles(std::function<void(const ServerMessage&)> function) {
  registerHandler(typeid(ServerMessage), [function = std::move(function)](const Message& message) {
    function(static_cast<const ServerMessage&>(message));
  });
}
