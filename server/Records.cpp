#include "server/Records.h"

#include <atomic>
#include <future>
#include <stdexcept>
#include <vector>

#include "engine/platform/Files.h"

namespace fs = std::filesystem;

void readRecords(const fs::path& folder,
                 const std::function<void(const std::string& name, const std::string& text)>& read,
                 unsigned threads) {
  fs::create_directories(folder);
  removeDrafts(folder);
  std::vector<fs::path> files;
  for (const auto& entry : fs::directory_iterator(folder))
    if (entry.path().extension() == ".json") files.push_back(entry.path());

  std::atomic<size_t> next = 0;
  const auto readOn = [&] {
    for (size_t i = next++; i < files.size(); i = next++) try {
        read(files[i].stem(), readWhole(files[i]).value());
      } catch (const std::exception& fault) {
        throw std::runtime_error(files[i].string() + " cannot be read: " + fault.what());
      }
  };
  std::vector<std::future<void>> others;
  while (others.size() + 1 < threads) others.push_back(std::async(std::launch::async, readOn));
  readOn();
  for (auto& other : others) other.get();
}
