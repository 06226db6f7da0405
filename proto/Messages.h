#pragma once

#include <google/protobuf/message.h>

#include <map>
#include <memory>
#include <string>

using google::protobuf::Message;

// The number that names the message in its frame; 0 when it only stands inside others.
int idOf(const Message& message);

// Some servers have agreed on other numbers, by the messages' names. One with several is sent by the last.
// What they don't name keeps its own, unless another has it now. Before anything is sent.
void renumber(const std::multimap<std::string, int>& agreed);

// A new, empty message; none when nothing has this number.
std::unique_ptr<Message> newMessage(int id);
