#pragma once

#include <any>
#include <deque>
#include <optional>
#include <string>
#include <typeindex>
#include <utility>

#include "game/core/Model.h"
#include "game/net/GameSocket.h"

// The protocol ties no answer to its question. Where an answer must know it, or a button must wait, the
// question is a small struct that makes its message:
//   struct LightStar {
//     int star;
//     auto message() const { return request(Ask::LightStar, {star}); }
//   };
//
//   if (!waiting<LightStar>()) ask(LightStar{12});   where the player taps
//   const auto question = answered<LightStar>();     where the answer arrives

enum class AnsweredBy { ItsHandler, AnyMessage };

// Sends it and remembers it until the answer. An error answers the oldest question, a lost connection all.
template <class Question>
void ask(Question question, AnsweredBy by = AnsweredBy::ItsHandler);

// Shuts the gate, but not for longer than six seconds.
template <class Question>
bool waiting();

// Gives the oldest question of the kind back; nothing when the server tells it unasked.
template <class Question>
std::optional<Question> answered();

// The server said no, and this is what the player reads.
struct Refused {
  std::string text;
};

class Questions : public Model {
 public:
  Questions();

  void remember(std::any question, AnsweredBy by);
  std::any take(std::type_index kind);
  bool waiting(std::type_index kind) const;

  std::optional<double> longestWait() const;  // milliseconds, for the busy indicator

  void hear(int messageId);  // any message that arrives

 private:
  struct Open {
    std::any question;
    AnsweredBy by;
    double since;
    double age() const;
  };
  std::deque<Open> open_;  // oldest first
};

template <class Question>
void ask(Question question, AnsweredBy by) {
  if (send(question.message())) model<Questions>().remember(std::move(question), by);
}

template <class Question>
bool waiting() {
  return model<Questions>().waiting(typeid(Question));
}

template <class Question>
std::optional<Question> answered() {
  std::any question = model<Questions>().take(typeid(Question));
  if (!question.has_value()) return {};
  return std::any_cast<Question>(std::move(question));
}
