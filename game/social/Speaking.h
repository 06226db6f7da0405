#pragma once

#include <cstdint>
#include <string>

// What the player says to others.

struct SiLiao {  // somebody to talk to alone
  int64_t id = 0;
  std::string name;
};
struct SelectedSiLiao {};  // ChatModel knows him

// Makes him the private partner of the chat that is open, or opens one with him.
void whisper(int64_t id, const std::string& name);

// On a ChatChannel that players speak on. False when nobody hears it, and the words had better stay; who is
// too new or too quick for the others reads so.
bool speak(int channel, const std::string& words);

// Calls the members of his league to their tree. Nobody hears it from who has just spoken.
void callToWater();
