#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <future>
#include <map>
#include <optional>
#include <string>

// A write-ahead log before files that must be on disk before anybody hears of what is in them. What belongs
// together gets there as one group, all of it or nothing, whatever stops the machine. While one group is
// written the next one gathers, so that many players wait hardly longer than one.
class WriteAheadLog {
 public:
  // `onCommitted` tells that another group is on disk, on the thread of those who keep something: `post`
  // leads there. Without `post` nothing is written: for worlds in which somebody only tries how things go.
  using Task = std::function<void()>;
  WriteAheadLog(std::filesystem::path folder, std::function<void(Task)> post, Task onCommitted);
  ~WriteAheadLog();  // writes what is left

  bool isWritten() const { return post_ != nullptr; }

  // All gathers until commit(). The text, which is JSON, is made while it is written, beside those who keep
  // something, and on several threads: it has to bring all that it needs.
  using Text = std::function<std::string()>;
  void keep(const std::string& file, Text text);
  std::string content(const std::string& file) const;  // as it was kept last; empty: never

  void commit();  // all that has gathered, as the next group

  // Both count groups: the latest one, on disk or not; and up to which all are there.
  uint64_t latest() const { return gathered_.empty() ? next_ - 1 : next_; }
  uint64_t committed() const { return committed_; }

 private:
  using Texts = std::map<std::string, Text>;
  using Contents = std::map<std::string, std::string>;

  void recover();
  std::optional<Contents> append(const Texts& texts);
  void finish(uint64_t group, std::optional<Contents> logged);
  void checkpoint();
  bool writeFiles(const Contents& contents) const;

  std::filesystem::path folder_;
  std::function<void(Task)> post_;
  Task onCommitted_;
  Texts gathered_, inWriting_;
  Contents logged_, inCheckpoint_;  // on disk, but not in their own files yet
  bool isInCheckpoint_ = false;
  uint64_t next_ = 1, committed_ = 0;
  std::future<void> writer_, checkpointer_;
};
