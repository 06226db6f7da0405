/*
 * Lists the makers of shared records by name, and from that list makes the records of a world;
 * announce gives a record's place in the list, and byNumber puts the records in the same order, so
 * that the number serves as an index.
 */
#include "server/SharedRecord.h"

#include <algorithm>
#include <stdexcept>

namespace {

struct Announced {
  std::string name;
  SharedRecord::Maker maker;
};

// Made when the first subject announces its record, which may be before anything in this file.
auto& announced() {
  static std::vector<Announced> all;
  return all;
}

}  // namespace

size_t SharedRecord::announce(const char* name, Maker maker) {
  if (std::ranges::count(announced(), name, &Announced::name))
    throw std::logic_error(std::string("Two shared records: ") + name);
  announced().push_back({name, maker});
  return announced().size() - 1;
}

SharedRecord::All SharedRecord::makeAll() {
  All records;
  for (const auto& [name, maker] : announced()) records[name] = maker();
  return records;
}

std::vector<SharedRecord*> SharedRecord::byNumber(const All& records) {
  std::vector<SharedRecord*> numbered;
  // Throws if a name was announced only after makeAll.
  for (const auto& [name, maker] : announced()) numbered.push_back(records.at(name).get());
  return numbered;
}
