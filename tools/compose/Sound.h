#pragma once

#include <filesystem>
#include <vector>

constexpr int SAMPLES_PER_SECOND = 32000;

// One channel of samples from -1 to 1.
using Sound = std::vector<float>;

// Brings the loudest moment to full height, gently, and writes an MP3. Throws when the disk refuses.
void save(Sound sound, const std::filesystem::path& file);
