#include "server/Records.h"

#include <fstream>
#include <iterator>
#include <stdexcept>

#include "engine/platform/Files.h"

void readRecords(const std::filesystem::path& folder,
                 const std::function<void(const std::string& name, const std::string& text)>& read) {
  std::filesystem::create_directories(folder);
  removeDrafts(folder);
  for (const auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() != ".json") continue;
    std::ifstream file(entry.path(), std::ios::binary);
    try {
      read(entry.path().stem(), {std::istreambuf_iterator(file), {}});
    } catch (const std::exception& fault) {
      throw std::runtime_error(entry.path().string() + " cannot be read: " + fault.what());
    }
  }
}
