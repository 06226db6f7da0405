#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <set>
#include <string>

// Files that must be on disk before anybody hears of what is in them. What belongs together gets there as one
// group, all of it or nothing, whatever stops the machine. While one group is written the next one gathers,
// so that many players wait hardly longer than one.
class Ledger {
 public:
  // `onKept` tells that another group is on disk, on the thread of those who keep something: `post` leads
  // there. Without `post` nothing is written: for worlds in which somebody only tries how things go.
  using Task = std::function<void()>;
  Ledger(std::filesystem::path folder, std::function<void(Task)> post, Task onKept);
  ~Ledger();  // writes what is left

  bool isWritten() const { return post_ != nullptr; }

  // A folder must be there already; those below it may come and go. Both gather until write().
  void keep(const std::string& file, std::string content);
  void keepForGood(const std::string& file, std::string content);  // what never changes

  void write();  // all that has gathered, as the next group

  // Both count groups: the latest one, on disk or not; and up to which all are there.
  uint64_t latest() const { return gathered_.empty() ? next_ - 1 : next_; }
  uint64_t kept() const { return kept_; }

 private:
  using Contents = std::map<std::string, std::string>;

  Contents contentsOf(const std::set<std::string>& files) const;
  bool writeTogether(const Contents& contents) const;
  bool dealOut(const Contents& contents) const;
  void finish(uint64_t group, bool isWhole);

  std::filesystem::path folder_;
  std::function<void(Task)> post_;
  Task onKept_;
  Contents entries_;
  std::set<std::string> final_;  // of the entries, those that nobody needs once they are written
  std::set<std::string> gathered_, inWriting_;
  uint64_t next_ = 1, kept_ = 0;
  std::future<void> writer_;
};
