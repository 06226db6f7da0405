#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <mutex>
#include <string>

#include "server/login/Accounts.h"
#include "server/login/Pace.h"

// What players ask the keepers of the server, proto/Support.h. It lies in a file, a line each, which the
// keepers may empty at any time. A full box takes nothing more: it forgets no question.
class QuestionBox {
 public:
  QuestionBox(std::filesystem::path file, std::string salt, const Accounts& accounts);

  // When he can ask again. Throws LoginRefused.
  int64_t take(const std::map<std::string, std::string>& question, const std::string& address);

 private:
  std::filesystem::path file_;
  std::string salt_;
  const Accounts& accounts_;
  std::mutex mutex_;
  Pace pace_;  // and none for each player: anybody can write his number on a question
};
