#include "server/SharedRecord.h"

#include <stdexcept>

namespace {

// Made when the first subject announces its record, which may be before anything in this file.
auto& makers() {
  static std::map<std::string, SharedRecord::Maker> all;
  return all;
}

}  // namespace

void SharedRecord::announce(const char* name, Maker maker) {
  if (!makers().emplace(name, maker).second)
    throw std::logic_error(std::string("Two shared records: ") + name);
}

std::map<std::string, std::unique_ptr<SharedRecord>> SharedRecord::makeAll() {
  std::map<std::string, std::unique_ptr<SharedRecord>> records;
  for (const auto& [name, maker] : makers()) records[name] = maker();
  return records;
}
