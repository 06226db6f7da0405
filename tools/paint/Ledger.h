#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "tools/paint/Pack.h"

// Remembers in the output folder what each pack was painted from, so that only changes cost time.
class Ledger {
 public:
  explicit Ledger(const std::filesystem::path& folder);

  bool isPainted(const std::string& path, const Pack& pack) const;
  void note(const std::string& path, const Pack& pack);
  void forget(const std::string& path) { fingerprints.erase(path); }
  void save() const;

 private:
  std::filesystem::path file;
  std::map<std::string, std::string> fingerprints;
};
