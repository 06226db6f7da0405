#pragma once

#include <any>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/scene/Sequence.h"
#include "game/core/Model.h"
#include "game/net/GameSocket.h"

// What the player waits for is a question: a small struct that makes its message and knows its answer.
//   struct LightStar {
//     int star;
//     auto message() const { return request(Ask::LightStar, {star}); }
//     bool isAnswer(const msg::BookResMsg&) const { return true; }
//   };
//
//   btn_light.onTap([] { ask(LightStar{12}); });
//
// Whatever our server says to a question carries its number, so that nobody takes it for another's. The
// question knows which of it is the answer; one that doesn't say has the first message. Until a question ends
// it isn't sent again: buttons need no gate of their own, and nobody pays twice because the server is slow.
//
// Where it does no harm to ask twice, the question says so, and gives up after a few seconds:
//   static constexpr bool REPEATABLE = true;
// It is sent again when something else has gone out since, which the answer to the first can't know of.
//
// Other servers name no question, and leave some deeds without an answer. There the oldest question that a
// message fits has it, and nobody waits longer than a few seconds: whoever asks hears that it is late, and
// goes on. A deed's answer still counts whenever it comes, and he hears of that too.
//
// A screen can open while a deed is on its way, and its model doesn't know of it yet. It asks for that, so as
// to offer nothing twice, and hears when it is over, whoever has wished it:
//   for (const Produce& wish : onTheirWay<Produce>()) …
//   on<Ended<Produce>>([this](auto&) { refresh(); });

// Late: nobody knows yet what has become of it. Our server answers each deed, or is lost. Lost: the
// connection.
enum class Ending { Answered, Refused, Late, Lost };

template <class Question>
void ask(const Question& question);

// Whoever asks hears once how it ended, however often he has asked, and before that at most that it is late;
// an answer has reached the models by then. What the function holds is let go with the question:
//   ask(*this, NewRole{name, sex}, [loading = holdLoadingView()](Ending) mutable { loading = {}; });
template <class Question>
void ask(const Owner& owner, const Question& question, std::function<void(Ending)> ended);

// The same in a sequence, which goes on when it is late:
//   const Ending how = co_await answered(EndWait());
template <class Question>
Wait<Ending> answered(Question question) {
  return Wait<Ending>([question](const Owner& wait, auto go) { ask(wait, question, go); });
}

template <class Question>
std::vector<Question> onTheirWay();  // all of the kind that wait for their answer, oldest first
template <class Question>
bool waiting();  // whether there are any

template <class Question>
struct Ended {};

bool isTold(Ending how);  // whether the player reads why there is no answer, so that no screen need say it

// For a module that opens when its question, made from the module's argument, is answered:
//   module<MineView>(MINE, {.waitsFor = answer<MineState, int>()})
template <class Question, class... Argument>
auto answer() {
  static_assert(Question::REPEATABLE, "opening a module is to change nothing");
  return [](const Owner& opening, const std::any& argument, auto go, auto giveUp) {
    ask(opening, Question{std::any_cast<const Argument&>(argument)...},
        [=](Ending how) { how == Ending::Answered ? go() : giveUp(isTold(how)); });
  };
}

// The server said no. This is what the player reads; most refusals have no words.
struct Refused {
  std::string text;
};

class Questions : public Model {
 public:
  using IsAnswer = std::function<bool(const Message*)>;  // null: a message that nobody here knows
  struct Question {
    std::any wish;  // as it was asked
    IsAnswer isAnswer;
    bool isRepeatable;
    void (*tellEnd)();
  };

  Questions();

  void ask(Question question, const Message& request, const Owner& asker, std::function<void(Ending)> ended);
  // Any message that has arrived, when the models have it. It answers the one of that number; 0: none.
  void hear(const Message* message, int32_t answered);
  int32_t whichIsAnsweredBy(const Message* message) const;  // where the server doesn't say

  std::vector<const std::any*> onTheirWay(const std::type_info& kind) const;
  bool hasReason() const { return hasReason_; }  // whether the latest refusal had words
  std::optional<double> longestWait() const;     // milliseconds, for the busy indicator

  static bool isNext(const Message* message);  // an answer to whoever has the next message

 private:
  struct Asker {
    std::weak_ptr<const void> life;
    Callback<Ending> ended;
  };
  struct Open {
    Question question;
    std::string request;
    std::vector<int32_t> numbers = {};  // more than one when it was given up and asked again
    std::vector<Asker> askers = {};
    double since = 0;
    bool isLate = false;  // nobody waits for its answer, which may still come
  };
  std::deque<Open>::iterator numbered(int32_t number);
  void giveUp(int32_t number);
  void end(std::deque<Open>::iterator question, Ending how);

  std::deque<Open> open_;  // oldest first
  bool hasReason_ = false;
};

template <class Question, class Answer>
Questions::IsAnswer answerTo(const Question& question, bool (Question::*isAnswer)(const Answer&) const) {
  return [question, isAnswer](const Message* message) {
    const auto* answer = dynamic_cast<const Answer*>(message);
    return answer && (question.*isAnswer)(*answer);
  };
}

template <class Question>
void ask(const Owner& owner, const Question& question, std::function<void(Ending)> ended) {
  Questions::IsAnswer isAnswer = Questions::isNext;
  if constexpr (requires { &Question::isAnswer; }) isAnswer = answerTo(question, &Question::isAnswer);
  constexpr bool IS_REPEATABLE = requires { Question::REPEATABLE; };
  model<Questions>().ask({question, std::move(isAnswer), IS_REPEATABLE, [] { emit(Ended<Question>{}); }},
                         question.message(), owner, std::move(ended));
}

template <class Question>
void ask(const Question& question) {
  ask(model<Questions>(), question, {});
}

template <class Question>
std::vector<Question> onTheirWay() {
  std::vector<Question> wishes;
  for (const std::any* wish : model<Questions>().onTheirWay(typeid(Question)))
    wishes.push_back(std::any_cast<const Question&>(*wish));
  return wishes;
}

template <class Question>
bool waiting() {
  return !model<Questions>().onTheirWay(typeid(Question)).empty();
}
