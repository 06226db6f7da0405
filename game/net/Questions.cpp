#include "game/net/Questions.h"

#include <algorithm>

#include "engine/scene/Stage.h"
#include "game/core/Language.h"
#include "game/net/Handles.h"
#include "proto/social.pb.h"

namespace {

constexpr double GATE_SHUT = 6000;  // milliseconds

// These come by themselves and answer nobody.
bool comesUnasked(int id) {
  static const int unasked[] = {idOf(msg::PingResMsg()), idOf(msg::ChatResMsg()), idOf(msg::NoticeResMsg())};
  return std::ranges::count(unasked, id) > 0;
}

const Handles<msg::ErrorResMsg> errors{[](const msg::ErrorResMsg& message) {
  const std::string text = lang("error_" + std::to_string(message.errorcode()));
  if (!text.empty()) emit(Refused{text});
}};

}  // namespace

Questions::Questions() {
  on<ConnectionLost>([this](const auto&) { open_.clear(); });
}

double Questions::Open::age() const { return stage().steadyClock().now() - since; }

void Questions::remember(std::any question, AnsweredBy by) {
  open_.push_back({std::move(question), by, stage().steadyClock().now()});
}

std::any Questions::take(std::type_index kind) {
  const auto oldest = std::ranges::find(
      open_, kind, [](const Open& open) -> std::type_index { return open.question.type(); });
  if (oldest == open_.end()) return {};
  std::any question = std::move(oldest->question);
  open_.erase(oldest);
  return question;
}

bool Questions::waiting(std::type_index kind) const {
  return std::ranges::any_of(
      open_, [&](const Open& open) { return open.question.type() == kind && open.age() < GATE_SHUT; });
}

std::optional<double> Questions::longestWait() const {
  const auto oldest = std::ranges::find_if(open_, [](const Open& open) { return open.age() < GATE_SHUT; });
  if (oldest == open_.end()) return {};
  return oldest->age();
}

void Questions::hear(int messageId) {
  if (comesUnasked(messageId)) return;
  if (messageId == idOf(msg::ErrorResMsg()) && !open_.empty()) open_.pop_front();
  const auto oldest = std::ranges::find(open_, AnsweredBy::AnyMessage, &Open::by);
  if (oldest != open_.end()) open_.erase(oldest);
}
