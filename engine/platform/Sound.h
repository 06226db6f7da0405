#pragma once

#include <string_view>

#include "engine/platform/Time.h"

// Sounds and music by their file's name ("sound/click.ogg"). Without a sound device, or without the
// file, there is silence and one line in the trace.
void playEffect(std::string_view file, float volume = 1);
void stopEffect(std::string_view file);  // every one of that file that still sounds
void stopEffects();

// One piece at a time, looped. Starting the next ends the last at once.
void playMusic(std::string_view file, float volume = 1, milliseconds fadeIn = 0ms);
void stopMusic(milliseconds fadeOut = 0ms);
void pauseMusic();
void resumeMusic();

// While the program is in the background.
void muteAll(bool muted);
