#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "proto/Messages.h"

// How a message travels as the body of a frame. What a peer sends wrong throws, as does a message that
// lacks what it must have.

std::string encode(const Message& message);

// None when no message has this number. Missing fields are accepted, doubled ones are not.
std::unique_ptr<Message> decode(int id, std::string_view body);
