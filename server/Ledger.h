#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <set>
#include <string>

// Files that must be on disk before anybody hears of what is in them. While one group of them is written the
// next one gathers, so that many players wait hardly longer than one.
class Ledger {
 public:
  // `onKept` tells that another group is on disk, on the thread of those who keep something: `post` leads
  // there.
  using Task = std::function<void()>;
  Ledger(std::filesystem::path folder, std::function<void(Task)> post, Task onKept);
  ~Ledger();  // writes what is left

  // Both count groups: with which this content gets to the disk, or did; and up to which all are there.
  uint64_t keep(const std::string& file, std::string content);
  uint64_t kept() const { return kept_; }
  uint64_t gathering() const { return gathered_.empty() ? 0 : next_; }  // the group that is not written yet

  void write();  // all that has gathered, as the next group

 private:
  struct Entry {
    std::string content;
    uint64_t group = 0;
  };

  std::map<std::string, std::string> contentsOf(const std::set<std::string>& files) const;
  void finish(uint64_t group, bool isWhole);

  std::filesystem::path folder_;
  std::function<void(Task)> post_;
  Task onKept_;
  std::map<std::string, Entry> entries_;
  std::set<std::string> gathered_, inWriting_;
  uint64_t next_ = 1, kept_ = 0;
  std::future<void> writer_;
};
