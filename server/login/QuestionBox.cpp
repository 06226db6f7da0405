#include "server/login/QuestionBox.h"

#include <nlohmann/json.hpp>

#include "engine/Unicode.h"
#include "engine/platform/Files.h"
#include "engine/platform/Time.h"
#include "game/core/Cell.h"
#include "game/core/Split.h"
#include "proto/Account.h"
#include "proto/Support.h"
#include "server/login/Accounts.h"

namespace {

constexpr size_t KEPT = 1000;
constexpr int64_t PAUSE = MINUTE;

bool isQuestion(const std::map<std::string, std::string>& question) {
  const std::u32string words = characters(question.at("content"));
  const int type = Cell(question.at("type"));
  return type >= 1 && type <= QUESTION_TYPES && int64_t{Cell(question.at("uid"))} > 0 &&
         words.find_first_not_of(U" \t\r\n") != words.npos && words.size() <= QUESTION_LENGTH &&
         gb2312Length(words) <= QUESTION_BYTES;
}

}  // namespace

QuestionBox::QuestionBox(std::filesystem::path file, std::string salt)
    : file_(std::move(file)), salt_(std::move(salt)) {
  const std::string kept = readWhole(file_).value_or("");
  for (const std::string_view line : split(kept, '\n'))
    if (!line.empty()) lines_.emplace_back(line);
}

int64_t QuestionBox::take(const std::map<std::string, std::string>& form) {
  std::map<std::string, std::string> question;
  for (const char* field : {"name", "uid", "sid", "type", "content", "t", "pf"})
    question[field] = form.contains(field) ? form.at(field) : "";
  if (!form.contains("k") || form.at("k") != signatureOf(question, salt_))
    throw LoginRefused{LoginCode::BadSignature};
  if (!isQuestion(question)) throw LoginRefused{LoginCode::NoQuestion};

  const std::lock_guard lock(mutex_);
  const int64_t now = wallClock();
  std::erase_if(next_,
                [now](const auto& player) { return player.second <= now || player.second > now + PAUSE; });
  if (next_.contains(question["uid"])) throw LoginRefused{LoginCode::TooManyQuestions};
  using nlohmann::json;
  std::deque<std::string> lines = lines_;
  lines.push_back(json(question).dump(-1, ' ', false, json::error_handler_t::replace));
  if (lines.size() > KEPT) lines.pop_front();
  std::string text;
  for (const std::string& line : lines) text += line + '\n';
  if (!writeWhole(file_, text)) throw LoginRefused{LoginCode::OutOfOrder};
  lines_ = std::move(lines);
  return next_[question["uid"]] = now + PAUSE;
}
