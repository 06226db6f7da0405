#pragma once

#include <cstdint>

#include "proto/Messages.h"

// What the player has decided or seen, and the server only takes note of. Nobody waits for it, but it is not
// lost either: if the line breaks before the server can have read it, the next login says it again.
//   leaveNote(request(Ask::StorySeen));
void leaveNote(const Message& note);

// What the server tells now may be from before it has read that note.
bool isOnItsWay(const Message& note);

// The server has read the message of that number, GameSocket::latest(), and so all before it. That it speaks
// proves nothing: a line can break in one direction.
void readUntil(int32_t number);
