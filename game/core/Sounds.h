#pragma once

#include <string>
#include <string_view>

// Sounds and music by the names of the sound table. The player's switches are kept on the device.

bool readSounds(std::string_view xml);                            // the sound table
bool addSound(const std::string& file, const std::string& name);  // false: the name has its file already

void playSound(std::string_view name, float volume = 0.3f);
void killSound(std::string_view name);  // every one of that name

void playBgSound(std::string_view name,
                 float volume = 0.6f);  // looped, in place of what plays, rising over 3 s
void stopBgSound(bool fade = true);
bool isBgSound(std::string_view name);  // also while the player has switched music off

bool isEffectSoundOpen();
void openEffectSound(bool open);
bool isBgSoundOpen();
void openBgSound(bool open);  // music goes on where it stood; what was asked for meanwhile begins
