#include "game/net/Questions.h"

#include <algorithm>
#include <utility>

#include "engine/scene/Stage.h"
#include "game/core/Language.h"
#include "game/net/Handles.h"
#include "proto/Codec.h"
#include "proto/social.pb.h"

namespace {

bool endsQuietly(const Questions::Question& question) {
  return question.isRepeatable || !model<GameSocket>().namesAnswered();
}

// An answer from far away is worth waiting for where it is sure to be told from others, and to come.
milliseconds patienceWith(const Questions::Question& question) {
  if (!model<GameSocket>().namesAnswered()) return 6s;
  return question.isRepeatable ? 20s : 30s;
}

const Handles<msg::ErrorResMsg> errors{[](const msg::ErrorResMsg& message) {
  emit(Refused{lang("error_" + std::to_string(message.errorcode()))});
}};

}  // namespace

Questions::Questions() {
  on<Refused>([this](const Refused& refused) { hasReason_ = !refused.text.empty(); });
  on<ConnectionLost>([this](const auto&) {
    std::erase_if(open_, &Open::isLate);  // the next login tells
    while (!open_.empty()) end(open_.begin(), Ending::Lost);
  });
}

void Questions::ask(Question question, const Message& request, const Owner& asker,
                    std::function<void(Ending)> ended) {
  GameSocket& socket = model<GameSocket>();
  Clock& clock = stage().steadyClock();
  Callback<Ending> told(asker, std::move(ended));
  std::string bytes = encode(request);
  auto open = std::ranges::find_if(open_, [&](const Open& each) {
    return each.question.wish.type() == question.wish.type() && each.request == bytes &&
           (question.isRepeatable ? each.numbers.back() == socket.latest() : !each.isLate);
  });
  if (open == open_.end() || open->isLate) {
    // Whoever asks for a deed once more hears of it once.
    for (Open& late : open_)
      if (late.isLate && late.question.wish.type() == question.wish.type() && late.request == bytes)
        late.askers.clear();
    if (!send(request)) return clock.after(*this, 0ms, [told] { told(Ending::Lost); });
    socket.expectWord();
    if (open == open_.end()) open = open_.insert(open, {std::move(question), std::move(bytes)});
    open->numbers.push_back(socket.latest());
    open->since = clock.now();
    open->isLate = false;
    // The next line counts anew, and may have a question of the same number.
    clock.after(*this, patienceWith(open->question), [this, number = socket.latest(), since = open->since] {
      if (const auto late = numbered(number); late != open_.end() && late->since == since) giveUp(number);
    });
  }
  const std::weak_ptr life = asker.life();
  const bool hasAsked = std::ranges::any_of(open->askers, [&](const Asker& each) {
    return !each.life.owner_before(life) && !life.owner_before(each.life);
  });
  if (!hasAsked) open->askers.push_back({life, std::move(told)});
}

std::deque<Questions::Open>::iterator Questions::numbered(int32_t number) {
  return std::ranges::find_if(
      open_, [number](const Open& open) { return std::ranges::count(open.numbers, number) > 0; });
}

// Nobody knows whether the other deeds are done: the next login tells.
void Questions::giveUp(int32_t number) {
  const auto open = numbered(number);
  if (open == open_.end()) return;
  if (!endsQuietly(open->question)) return model<GameSocket>().lose("the server leaves a request unanswered");
  open->isLate = true;
  const auto tellEnd = open->question.tellEnd;
  std::vector<Asker> askers = std::exchange(open->askers, {});
  for (const Asker& asker : askers) asker.ended(Ending::Late);
  if (const auto late = numbered(number); late != open_.end() && late->isLate && !late->question.isRepeatable)
    late->askers = std::move(askers);  // whoever still wants to know the others asks again
  tellEnd();
}

// What was given up comes last. A refusal is mostly of a deed, and says nothing of which.
int32_t Questions::whichIsAnsweredBy(const Message* message) const {
  const bool isRefusal = dynamic_cast<const msg::ErrorResMsg*>(message);
  const auto rank = [&](const Open& open) {
    return open.isLate ? 2 : isRefusal && open.question.isRepeatable ? 1 : 0;
  };
  // Nor of what: long after a deed it is of something else, which nobody waits for.
  constexpr double LONG = 30'000;
  const double now = stage().steadyClock().now();
  const auto fits = [&](const Open& open) {
    return isRefusal ? !open.isLate || now - open.since < LONG : open.question.isAnswer(message);
  };
  const Open* best = nullptr;
  for (const Open& open : open_)
    if (fits(open) && (!best || rank(open) < rank(*best))) best = &open;
  return best ? best->numbers.front() : 0;
}

void Questions::hear(const Message* message, int32_t answered) {
  const auto open = numbered(answered);
  if (open == open_.end()) return;
  if (dynamic_cast<const msg::ErrorResMsg*>(message)) return end(open, Ending::Refused);
  if (open->question.isAnswer(message)) end(open, Ending::Answered);
}

// Whoever hears of it may ask the next question.
void Questions::end(std::deque<Open>::iterator question, Ending how) {
  const Open ended = std::move(*question);
  open_.erase(question);
  for (const Asker& asker : ended.askers) asker.ended(how);
  ended.question.tellEnd();
}

std::vector<const std::any*> Questions::onTheirWay(const std::type_info& kind) const {
  std::vector<const std::any*> wishes;
  for (const Open& open : open_)
    if (!open.isLate && open.question.wish.type() == kind) wishes.push_back(&open.question.wish);
  return wishes;
}

bool isTold(Ending how) {
  return how == Ending::Lost || (how == Ending::Refused && model<Questions>().hasReason());
}

// Other servers leave some deeds without an answer: nobody is shown that he waits for one.
std::optional<double> Questions::longestWait() const {
  const bool areDeedsAnswered = model<GameSocket>().namesAnswered();
  std::optional<double> longest;
  for (const Open& open : open_)
    if (!open.isLate && (open.question.isRepeatable || areDeedsAnswered))
      longest = std::max(longest, {stage().steadyClock().now() - open.since});
  return longest;
}

// These come by themselves and answer nobody.
bool Questions::isNext(const Message* message) {
  return !dynamic_cast<const msg::PingResMsg*>(message) && !dynamic_cast<const msg::ChatResMsg*>(message) &&
         !dynamic_cast<const msg::NoticeResMsg*>(message);
}
