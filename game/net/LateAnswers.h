#pragma once

#include "game/net/Questions.h"

// A question that was given up may still be answered, and the answer doesn't say what was asked. Who has
// asked for one player in vain, and then for another, gets both in that order.
class LateAnswers : public Model {
 public:
  LateAnswers();

  struct Question {
    std::type_index kind;
    std::string request;
  };
  void expect(const Question& givenUp, Questions::IsAnswer isAnswer);

  // Whether the message answers one of those, and not the one that waits.
  bool take(const Message* message, const std::optional<Question>& waiting);

 private:
  struct Late {
    Question question;
    Questions::IsAnswer isAnswer;
    double since;
  };
  std::vector<Late> late_;  // oldest first
};
