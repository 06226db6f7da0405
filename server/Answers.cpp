/*
 * Finds the function for a request by its dynamic type and runs it if the player may ask now. The
 * generic IntReqMsg is itself one registered type, whose answer looks a second time, by msgtype.
 * Both registers are filled by the constructors of Answers and AnswersAsk objects, so these must
 * exist before a request of their kind arrives.
 */
#include "server/Answers.h"

#include <map>
#include <stdexcept>

#include "engine/platform/Log.h"
#include "proto/Ask.h"
#include "proto/player.pb.h"
#include "proto/road.pb.h"
#include "server/Announce.h"
#include "server/Rooms.h"

namespace {

template <class Key, class Request>
using Register = std::map<Key, std::function<void(Session&, const Request&)>>;

// Made when the first answer registers, which may be before anything in this file.
auto& answers() {
  static Register<std::type_index, Message> all;
  return all;
}
auto& answersToAsks() {
  static Register<int, msg::IntReqMsg> all;
  return all;
}

// Registers like any other answer, so generic requests have passed the checks in answer() before
// they get here.
const Answers<msg::IntReqMsg> genericRequests{[](Session& session, const msg::IntReqMsg& ask) {
  auto known = answersToAsks().find(ask.msgtype());
  if (known == answersToAsks().end())
    return traceOnce("nobody answers IntReqMsg " + std::to_string(ask.msgtype()));
  known->second(session, ask);
}};

// These pass without a role and without mayAsk(). A board game request does so only with Enter
// first and 2 second; with any other second number it is checked like the rest.
bool isAskedAtLogin(const Message& request) {
  constexpr int ONLY_TELL = 2;
  if (const auto* escorts = dynamic_cast<const msg::TransFoodReqMsg*>(&request))
    return escorts->msgtype() == EscortAction::Enter || escorts->msgtype() == EscortAction::Leave;
  if (const auto* ask = dynamic_cast<const msg::IntReqMsg*>(&request))
    return ask->msgtype() == Ask::Activities ||
           (ask->msgtype() == Ask::BoardGame && numberOf(*ask, 0) == BoardAction::Enter &&
            numberOf(*ask, 1) == ONLY_TELL);
  return false;
}

// Whoever has no role yet is nobody whom others could meet. He makes one.
bool mayAskNow(const Player& player, const Message& request) {
  if (isAskedAtLogin(request)) return true;
  // An empty sex marks a player without a role, who may only choose one. After that a lord may ask
  // anything, and others what mayAsk() allows.
  return player.sex.empty() ? typeid(request) == typeid(msg::ChooseSexReqMsg)
                            : player.isLord || mayAsk(player, request);
}

}  // namespace

AnswersAsk::AnswersAsk(int ask, std::function<void(Session&, const msg::IntReqMsg&)> function) {
  // emplace() leaves an existing entry alone, so a second function for the same number is reported
  // instead of silently ignored.
  if (!answersToAsks().emplace(ask, std::move(function)).second)
    throw std::logic_error("Two functions answer IntReqMsg " + std::to_string(ask));
}

void registerAnswer(std::type_index request, std::function<void(Session&, const Message&)> function) {
  if (!answers().emplace(request, std::move(function)).second)
    throw std::logic_error(std::string("Two functions answer ") + request.name());
}

void answer(Session& session, const Message& request) {
  // typeid of a reference to a polymorphic class gives the actual message type, the same key under
  // which Answers registered.
  auto known = answers().find(typeid(request));
  if (known == answers().end()) return traceOnce("nobody answers " + request.GetTypeName());
  if (!mayAskNow(session.player, request)) return session.refuse();
  if (session.player.isLord) return known->second(session, request);
  // Kept in the world under the player's number, not in his session.
  Allowance& deeds = session.world.manners[session.player.id].deeds;
  if (deeds.isSpent()) {
    notify(session, "您的动作太快了，歇一歇吧。");
    return session.refuse();
  }
  known->second(session, request);
  // Counted after the answer, so a refused request costs nothing, nor does one whose function
  // throws. Deeds that others do not hear of are free.
  if (session.world.isHeardByOthers(session)) deeds.spend();
}

// Places count from 0. A 0 that was sent cannot be told from a number left out.
int numberOf(const msg::IntReqMsg& ask, int place) {
  return place < ask.params_size() ? ask.params(place) : 0;
}

std::string textOf(const msg::IntReqMsg& ask, int place) {
  return place < ask.strparams_size() ? ask.strparams(place) : "";
}

std::string joined(const std::vector<int>& numbers) {
  std::string text;
  for (int number : numbers) text += (text.empty() ? "" : ",") + std::to_string(number);
  return text;
}
