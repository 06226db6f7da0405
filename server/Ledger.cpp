#include "server/Ledger.h"

#include <utility>

#include "engine/platform/Files.h"

Ledger::Ledger(std::filesystem::path folder, std::function<void(Task)> post, Task onKept)
    : folder_(std::move(folder)), post_(std::move(post)), onKept_(std::move(onKept)) {}

Ledger::~Ledger() {
  if (writer_.valid()) writer_.wait();
  gathered_.merge(inWriting_);  // nobody has heard whether these are there
  writeWhole(folder_, contentsOf(gathered_));
}

uint64_t Ledger::keep(const std::string& file, std::string content) {
  Entry& entry = entries_[file];
  if (entry.content != content) {
    entry = {std::move(content), next_};
    gathered_.insert(file);
  }
  return entry.group;
}

void Ledger::write() {
  if (gathered_.empty() || !inWriting_.empty()) return;
  writer_ = std::async(std::launch::async, [this, group = next_, files = contentsOf(gathered_)] {
    const bool isWhole = writeWhole(folder_, files);
    post_([this, group, isWhole] { finish(group, isWhole); });
  });
  inWriting_ = std::exchange(gathered_, {});
  ++next_;
}

// What failed is tried again, and its players wait.
void Ledger::finish(uint64_t group, bool isWhole) {
  if (!isWhole) return gathered_.merge(std::exchange(inWriting_, {}));
  inWriting_.clear();
  kept_ = group;
  write();
  onKept_();
}

std::map<std::string, std::string> Ledger::contentsOf(const std::set<std::string>& files) const {
  std::map<std::string, std::string> contents;
  for (const std::string& file : files) contents[file] = entries_.at(file).content;
  return contents;
}
