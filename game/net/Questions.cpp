#include "game/net/Questions.h"

#include <algorithm>

#include "engine/scene/Stage.h"
#include "game/core/Language.h"
#include "game/net/Handles.h"
#include "game/net/LateAnswers.h"
#include "proto/Codec.h"
#include "proto/social.pb.h"

namespace {

constexpr auto PATIENCE = 6s, LONGEST_PATIENCE = 30s;

const Handles<msg::ErrorResMsg> errors{[](const msg::ErrorResMsg& message) {
  emit(Refused{lang("error_" + std::to_string(message.errorcode()))});
}};

}  // namespace

Questions::Questions() {
  on<Refused>([this](const Refused& refused) { hasReason_ = !refused.text.empty(); });
  on<ConnectionLost>([this](const auto&) {
    while (!open_.empty()) end(open_.begin(), Ending::Lost);
  });
}

void Questions::ask(std::type_index kind, const Message& request, IsAnswer isAnswer, bool isRepeatable,
                    Callback<Ending> ended) {
  std::string bytes = encode(request);
  const auto same = std::ranges::find_if(
      open_, [&](const Open& open) { return open.kind == kind && open.request == bytes; });
  if (same != open_.end()) return same->askers.push_back(std::move(ended));

  Clock& clock = stage().steadyClock();
  if (!send(request)) return clock.after(*this, 0ms, [ended] { ended(Ending::Lost); });
  model<GameSocket>().expectWord();
  const int number = ++asked_;
  open_.push_back({kind, std::move(bytes), std::move(isAnswer), {std::move(ended)}, clock.now(), number});
  clock.after(*this, isRepeatable ? PATIENCE : LONGEST_PATIENCE, [=, this] { giveUp(number, isRepeatable); });
}

// Nobody knows whether the other deeds are done: the next login tells.
void Questions::giveUp(int number, bool isRepeatable) {
  const auto question = std::ranges::find(open_, number, &Open::number);
  if (question == open_.end()) return;
  if (!isRepeatable) return model<GameSocket>().lose("the server leaves a request unanswered");
  model<LateAnswers>().expect({question->kind, question->request}, question->isAnswer);
  end(question, Ending::Late);
}

void Questions::hear(const Message* message) {
  const bool isRefusal = dynamic_cast<const msg::ErrorResMsg*>(message);
  const auto question =
      std::ranges::find_if(open_, [&](const Open& open) { return isRefusal || open.isAnswer(message); });
  std::optional<LateAnswers::Question> waiting;
  if (question != open_.end()) waiting = {question->kind, question->request};
  if (!isRefusal && model<LateAnswers>().take(message, waiting)) return;
  if (waiting) end(question, isRefusal ? Ending::Refused : Ending::Answered);
}

// Whoever hears of it may ask the next question.
void Questions::end(std::deque<Open>::iterator question, Ending how) {
  const Open ended = std::move(*question);
  open_.erase(question);
  for (const Callback<Ending>& asker : ended.askers) asker(how);
}

bool Questions::waiting(std::type_index kind) const { return std::ranges::count(open_, kind, &Open::kind); }

bool isTold(Ending how) {
  return how == Ending::Lost || (how == Ending::Refused && model<Questions>().hasReason());
}

std::optional<double> Questions::longestWait() const {
  if (open_.empty()) return {};
  return stage().steadyClock().now() - open_.front().since;
}

// These come by themselves and answer nobody.
bool Questions::isNext(const Message* message) {
  return !dynamic_cast<const msg::PingResMsg*>(message) && !dynamic_cast<const msg::ChatResMsg*>(message) &&
         !dynamic_cast<const msg::NoticeResMsg*>(message);
}
