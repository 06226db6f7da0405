#pragma once

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <vector>

// Every record of a folder, a JSON file each. They are written whole, so one that cannot be read was changed
// from outside: better no server than one that takes its owner for a stranger.
template <class Record>
std::vector<Record> readRecords(const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  std::vector<Record> records;
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() != ".json") continue;
    try {
      records.push_back(nlohmann::json::parse(std::ifstream(entry.path())).get<Record>());
    } catch (const nlohmann::json::exception& fault) {
      throw std::runtime_error(entry.path().string() + " cannot be read: " + fault.what());
    }
  }
  return records;
}
