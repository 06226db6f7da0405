#pragma once

#include <deque>
#include <filesystem>
#include <map>
#include <mutex>
#include <string>

// What players ask the keepers of the server, proto/Support.h. The latest thousand lie in a file, a line
// each.
class QuestionBox {
 public:
  QuestionBox(std::filesystem::path file, std::string salt);

  // When he can ask again. Throws LoginRefused.
  int64_t take(const std::map<std::string, std::string>& question);

 private:
  std::filesystem::path file_;
  std::string salt_;
  std::mutex mutex_;
  std::deque<std::string> lines_;
  std::map<std::string, int64_t> next_;  // by the player's number
};
