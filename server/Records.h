#pragma once

#include <filesystem>
#include <functional>
#include <string>

// Hands over every record of a folder, a JSON file each. They are written whole, so one that cannot be read
// was changed from outside: better no server than one that takes its owner for a stranger.
// Of hundreds, several threads can read at a time; `read` is then called by all of them.
void readRecords(const std::filesystem::path& folder,
                 const std::function<void(const std::string& name, const std::string& text)>& read,
                 unsigned threads = 1);
