#pragma once

#include <map>
#include <string>
#include <vector>

// How long players wait for an answer, by what they have asked for.
class Waits {
 public:
  void add(const std::string& what, double ms, bool isRefused = false);
  void clear() { all_.clear(); }

  double of(double share) const;  // so many waited no longer
  size_t count() const;
  std::string slowest(size_t most) const;  // a table of them

 private:
  struct Kind {
    std::vector<double> ms;
    int refused = 0;
  };
  std::map<std::string, Kind> all_;
};
