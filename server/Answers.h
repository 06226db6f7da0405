#pragma once

#include <functional>
#include <string>
#include <typeindex>
#include <utility>
#include <vector>

#include "proto/Messages.h"
#include "proto/connection.pb.h"
#include "server/World.h"

// What the server does when a player asks is one short function. It registers itself, in its subject's file:
//   const Answers<msg::FriendReqMsg> friends{[](Session& session, const msg::FriendReqMsg& wish) { … }};
template <class Request>
class Answers {
 public:
  explicit Answers(std::function<void(Session&, const Request&)> function);
};

// The same for one kind of the generic request:
//   const AnswersAsk dig{Ask::Dig, [](Session& session, const msg::IntReqMsg& ask) { … numberOf(ask, 0) … }};
struct AnswersAsk {
  AnswersAsk(int ask, std::function<void(Session&, const msg::IntReqMsg&)> function);
};

// What the client left out is 0 or empty.
int numberOf(const msg::IntReqMsg& ask, int place);
std::string textOf(const msg::IntReqMsg& ask, int place);

// As messages write lists of numbers: "1,2,3".
std::string joined(const std::vector<int>& numbers);

// Has it done, if he has a role and the button for it, and is not too quick for others. What nobody answers
// is traced.
void answer(Session& session, const Message& request);

void registerAnswer(std::type_index request, std::function<void(Session&, const Message&)> function);

template <class Request>
Answers<Request>::Answers(std::function<void(Session&, const Request&)> function) {
  registerAnswer(typeid(Request), [function = std::move(function)](Session& session, const Message& request) {
    function(session, static_cast<const Request&>(request));
  });
}
