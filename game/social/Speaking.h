#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/Owner.h"

// What the player says to others.

struct SiLiao {  // somebody to talk to alone
  int64_t id = 0;
  std::string name;
};
struct SelectedSiLiao {};  // ChatModel knows him

// Makes him the private partner of the chat that is open, or opens one with him.
void whisper(int64_t id, const std::string& name);

// On a ChatChannel that players speak on. Who is too new or too quick for the others reads so. The words had
// better stay where he wrote them until they are heard, since who is spoken to may have left.
void speak(const Owner& owner, int channel, const std::string& words, std::function<void()> heard);

// Calls the members of his league to their tree. Nobody hears it from who has just spoken.
void callToWater();
