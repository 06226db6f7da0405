#pragma once

#include <string_view>

#include "proto/Messages.h"

// What somebody does everywhere and at any time, such as to strengthen his weapons: it is booked under a name
// of its own. Empty: the request belongs to the room in which he is.
std::string_view errandOf(const Message& request);
