#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class World;

// One of the records that players of one world share, whatever is in it: server/Shared.h
class SharedRecord {
 public:
  virtual ~SharedRecord() = default;
  virtual void read(const std::string& text) = 0;         // throws what derives from std::exception
  virtual std::function<std::string()> text() const = 0;  // of what it is now, whenever that is asked for
  virtual void leaveOutUnknown(const World& world) = 0;

  virtual const void* address() const = 0;  // by which the world knows it

  bool isChanged = false;  // perhaps, since it was kept

  using Maker = std::unique_ptr<SharedRecord> (*)();
  using All = std::map<std::string, std::unique_ptr<SharedRecord>>;
  static size_t announce(const char* name, Maker maker);  // its number; twice one name is a fault of ours
  static All makeAll();
  static std::vector<SharedRecord*> byNumber(const All& records);
};
