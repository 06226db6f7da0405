#pragma once

#include <google/protobuf/message.h>

#include <memory>

using google::protobuf::Message;

// The number that names the message in its frame; 0 when it only stands inside others.
int idOf(const Message& message);

// A new, empty message; none when nothing has this number.
std::unique_ptr<Message> newMessage(int id);
