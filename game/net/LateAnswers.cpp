/*
 * Remembers questions that were given up, so that a late answer is not taken for that of the
 * question waiting now. expect() adds an entry, take() removes the oldest that fits, so one entry
 * absorbs one answer.
 */
#include "game/net/LateAnswers.h"

#include <algorithm>

#include "engine/scene/Stage.h"

LateAnswers::LateAnswers() {
  on<ConnectionLost>([this](auto&) { late_.clear(); });
}

void LateAnswers::expect(const Question& givenUp, Questions::IsAnswer isAnswer) {
  late_.push_back({givenUp, std::move(isAnswer), stage().steadyClock().now()});
}

// Where nobody waits, or the same was asked again, nobody can mistake one for the other.
bool LateAnswers::take(const Message* message, const std::optional<Question>& waiting) {
  constexpr double LONGEST = 24000;  // ms
  // An entry since 1000 still counts at 25000 and is gone at 25001.
  std::erase_if(late_,
                [now = stage().steadyClock().now()](const Late& late) { return late.since < now - LONGEST; });
  const auto late = std::ranges::find_if(late_, [&](const Late& late) {
    if (!late.isAnswer(message)) return false;
    return !waiting || (late.question.kind == waiting->kind && late.question.request != waiting->request);
  });
  if (late == late_.end()) return false;
  late_.erase(late);
  return true;
}
