#pragma once

#include <string>

#include "tools/compose/Sound.h"

struct Note {
  double start = 0, length = 0.5;  // seconds
  double pitch = 440;              // hertz; what has no pitch takes it as higher or lower
  double loudness = 1;
};

// Adds a note to a sound that is long enough for its start. Throws when nobody plays that instrument.
void play(const std::string& instrument, const Note& note, Sound& sound);
