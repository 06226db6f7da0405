#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

// One of the records that players of one world share, whatever is in it: server/Shared.h
class SharedRecord {
 public:
  virtual ~SharedRecord() = default;
  virtual void read(const std::string& text) = 0;  // throws what derives from std::exception
  virtual std::string text() const = 0;

  bool isChanged = false;  // since it was kept

  using Maker = std::unique_ptr<SharedRecord> (*)();
  static size_t announce(const char* name,
                         Maker maker);  // its number; twice the same name is a fault of ours
  static std::map<std::string, std::unique_ptr<SharedRecord>> makeAll();
  static std::vector<SharedRecord*> byNumber(
      const std::map<std::string, std::unique_ptr<SharedRecord>>& records);
};
