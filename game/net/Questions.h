#pragma once

#include <any>
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <typeindex>
#include <vector>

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
// The protocol ties no answer to its question, so the oldest one that fits has it. One that doesn't say what
// its answer is has the next message. Until a question ends it isn't sent again: buttons need no gate of
// their own, and nobody pays twice because the server is slow.
//
// Where it does no harm to ask twice, the question says so, and gives up after a few seconds:
//   static constexpr bool REPEATABLE = true;

enum class Ending { Answered, Refused, Late, Lost };  // late: only what is REPEATABLE; lost: the connection

template <class Question>
void ask(const Question& question);

// Whoever asks hears once how it ended; an answer has reached the models by then. What the function holds is
// let go with the question:
//   ask(*this, NewRole{name, sex}, [loading = holdLoadingView()](Ending) {});
template <class Question>
void ask(const Owner& owner, const Question& question, std::function<void(Ending)> ended);

template <class Question>
bool waiting();  // for the answer to any question of the kind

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

  Questions();

  void ask(std::type_index kind, const Message& request, IsAnswer isAnswer, bool isRepeatable,
           Callback<Ending> ended);
  void hear(const Message* message);  // any that has arrived, when the models have it

  bool waiting(std::type_index kind) const;
  bool hasReason() const { return hasReason_; }  // whether the latest refusal had words
  std::optional<double> longestWait() const;     // milliseconds, for the busy indicator

  static bool isNext(const Message* message);  // an answer to whoever has the next message

 private:
  struct Open {
    std::type_index kind;
    std::string request;
    IsAnswer isAnswer;
    std::vector<Callback<Ending>> askers;
    double since;
    int number;
  };
  void giveUp(int number, bool isRepeatable);
  void end(std::deque<Open>::iterator question, Ending how);

  std::deque<Open> open_;  // oldest first
  int asked_ = 0;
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
  model<Questions>().ask(typeid(Question), question.message(), std::move(isAnswer), IS_REPEATABLE,
                         {owner, std::move(ended)});
}

template <class Question>
void ask(const Question& question) {
  ask(model<Questions>(), question, {});
}

template <class Question>
bool waiting() {
  return model<Questions>().waiting(typeid(Question));
}
