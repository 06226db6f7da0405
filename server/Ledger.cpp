#include "server/Ledger.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "engine/platform/Files.h"

namespace fs = std::filesystem;

namespace {

// A group of several files, until all of them have their places.
constexpr auto WHOLE_GROUP = "unfinished.json";

}  // namespace

Ledger::Ledger(fs::path folder, std::function<void(Task)> post, Task onKept)
    : folder_(std::move(folder)), post_(std::move(post)), onKept_(std::move(onKept)) {
  removeDrafts(folder_);
  const auto group = readWhole(folder_ / WHOLE_GROUP);
  if (!group) return;
  const auto contents = nlohmann::json::parse(*group, nullptr, false);
  if (contents.is_discarded())
    throw std::runtime_error((folder_ / WHOLE_GROUP).string() +
                             " cannot be read: it was changed from outside");
  if (!dealOut(contents) || !removeForGood(folder_ / WHOLE_GROUP))
    throw std::runtime_error("what was decided last cannot be written to " + folder_.string());
}

Ledger::~Ledger() {
  if (writer_.valid()) writer_.wait();
  gathered_.merge(inWriting_);  // nobody has heard whether these are there
  writeTogether(contentsOf(gathered_));
}

void Ledger::keep(const std::string& file, std::string content) {
  if (!isWritten()) return;
  std::string& known = entries_[file];
  if (known == content) return;
  known = std::move(content);
  gathered_.insert(file);
}

void Ledger::keepForGood(const std::string& file, std::string content) {
  keep(file, std::move(content));
  if (isWritten()) final_.insert(file);
}

void Ledger::write() {
  if (gathered_.empty() || !inWriting_.empty()) return;
  writer_ = std::async(std::launch::async, [this, group = next_, contents = contentsOf(gathered_)] {
    const bool isWhole = writeTogether(contents);
    post_([this, group, isWhole] { finish(group, isWhole); });
  });
  inWriting_ = std::exchange(gathered_, {});
  ++next_;
}

// What failed is tried again, together with all that has gathered since, and its players wait.
void Ledger::finish(uint64_t group, bool isWhole) {
  if (!isWhole) return gathered_.merge(std::exchange(inWriting_, {}));
  for (const std::string& file : std::exchange(inWriting_, {}))
    if (final_.erase(file)) entries_.erase(file);
  kept_ = group;
  write();
  onKept_();
}

Ledger::Contents Ledger::contentsOf(const std::set<std::string>& files) const {
  Contents contents;
  for (const std::string& file : files) contents[file] = entries_.at(file);
  return contents;
}

// Several files are written down as a whole first: whoever starts after a crash deals them out again.
bool Ledger::writeTogether(const Contents& contents) const {
  if (contents.size() < 2) return dealOut(contents);
  const fs::path whole = folder_ / WHOLE_GROUP;
  return writeWhole(whole, nlohmann::json(contents).dump()) && dealOut(contents) && removeForGood(whole);
}

bool Ledger::dealOut(const Contents& contents) const {
  std::map<fs::path, Contents> folders;
  for (const auto& [file, content] : contents) {
    const fs::path path = file;
    folders[path.parent_path()][path.filename()] = content;
  }
  bool isWhole = true;
  for (const auto& [folder, files] : folders) {
    std::error_code told;  // by whoever writes there
    if (folder.has_parent_path()) fs::create_directories(folder_ / folder, told);
    isWhole &= writeWhole(folder_ / folder, files);
  }
  return isWhole;
}
