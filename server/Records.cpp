/*
 * Lists the JSON files of a folder, which it creates if need be, and passes the name without
 * extension and the text of each to `read`.
 */
#include "server/Records.h"

#include <stdexcept>
#include <vector>

#include "engine/platform/Files.h"
#include "server/ParallelFor.h"

namespace fs = std::filesystem;

void readRecords(const fs::path& folder,
                 const std::function<void(const std::string& name, const std::string& text)>& read,
                 unsigned threads) {
  fs::create_directories(folder);
  removeDrafts(folder);
  std::vector<fs::path> files;
  for (const auto& entry : fs::directory_iterator(folder))
    if (entry.path().extension() == ".json") files.push_back(entry.path());

  // Whatever fails here, `read` included, is thrown again with the file's path, so callers'
  // messages may speak of "its name".
  const auto readOne = [&](size_t i) {
    try {
      read(files[i].stem(), readWhole(files[i]).value());
    } catch (const std::exception& fault) {
      throw std::runtime_error(files[i].string() + " cannot be read: " + fault.what());
    }
  };
  parallelFor(files.size(), readOne, threads);
}
