/*
 * Takes questions from players and appends them to a file as JSON, a line each. take checks the
 * signature, then the question and the player's number, then the pace of the address, and last
 * whether the file has room.
 */
#include "server/login/QuestionBox.h"

#include <nlohmann/json.hpp>

#include "engine/Unicode.h"
#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "engine/platform/Time.h"
#include "game/core/Cell.h"
#include "proto/Account.h"
#include "proto/Support.h"

namespace {

constexpr int AT_ONCE = 10;  // from an address, where several players may live
constexpr int64_t PAUSE = 5 * MINUTE;
constexpr size_t LONGEST = 4096;  // with all that comes with it, in bytes
// 4 MB. It is compared before a line is added, so the file may end up longer by one line.
constexpr uintmax_t FULL = 4 << 20;

bool isQuestion(const std::map<std::string, std::string>& question) {
  const std::u32string words = characters(question.at("content"));
  const int type = Cell(question.at("type"));
  return type >= 1 && type <= QUESTION_TYPES && words.find_first_not_of(U" \t\r\n") != words.npos &&
         words.size() <= QUESTION_LENGTH && gb2312Length(words) <= QUESTION_BYTES;
}

}  // namespace

QuestionBox::QuestionBox(std::filesystem::path file, std::string salt, const Accounts& accounts)
    : file_(std::move(file)), salt_(std::move(salt)), accounts_(accounts), pace_(AT_ONCE, PAUSE) {}

int64_t QuestionBox::take(const std::map<std::string, std::string>& form, const std::string& address) {
  std::map<std::string, std::string> question;
  // Just these fields are signed and kept; others in the form are dropped, and missing ones become
  // empty, so that isQuestion finds them all.
  for (const char* field : {"name", "uid", "sid", "type", "content", "t", "pf"})
    question[field] = form.contains(field) ? form.at(field) : "";
  if (!form.contains("k") || form.at("k") != signatureOf(question, salt_))
    throw LoginRefused{LoginCode::BadSignature};
  using nlohmann::json;
  // Line breaks in a question are escaped, which keeps it on one line, and broken UTF-8 is
  // replaced where dump would otherwise throw.
  const std::string line = json(question).dump(-1, ' ', false, json::error_handler_t::replace) + '\n';
  if (!isQuestion(question) || line.size() > LONGEST || !accounts_.isPlayer(Cell(question["uid"])))
    throw LoginRefused{LoginCode::NoQuestion};
  // After the other checks, so a question that is refused by them doesn't count.
  if (!pace_.allows(address)) throw LoginRefused{LoginCode::TooManyQuestions};

  // Size and append belong together, or several at once could all find the last room.
  const std::lock_guard lock(mutex_);
  std::error_code isNew;
  const auto size = std::filesystem::file_size(file_, isNew);
  // No size can be read before the first question; then the line is simply appended.
  if (!isNew && size > FULL) {
    trace("no room for another question in " + file_.string());
    throw LoginRefused{LoginCode::OutOfOrder};
  }
  if (!append(file_, line)) throw LoginRefused{LoginCode::OutOfOrder};
  return wallClock() + MINUTE;
}
