/*
 * Passes each IntResMsg to the function registered for its msgtype; a type without one is ignored.
 */
#include "game/net/News.h"

#include <map>
#include <stdexcept>

#include "game/net/Handles.h"

namespace {

auto& functions() {
  static std::map<int, std::function<void(const msg::IntResMsg&)>> byType;
  return byType;
}

const Handles<msg::IntResMsg> news{[](const msg::IntResMsg& message) {
  const auto function = functions().find(message.msgtype());
  if (function != functions().end()) function->second(message);
}};

}  // namespace

News::News(int told, std::function<void(const msg::IntResMsg&)> function) {
  // For a static News object this exception ends the program at startup, so a doubled number shows
  // at once.
  if (!functions().emplace(told, std::move(function)).second)
    throw std::logic_error("Two functions take the news " + std::to_string(told));
}

int numberOf(const msg::IntResMsg& news, int place) {
  // Places count from 0: of two numbers the last is at 1, and place 2 gives 0.
  return place < news.params_size() ? news.params(place) : 0;
}

std::string textOf(const msg::IntResMsg& news, int place) {
  return place < news.strparams_size() ? news.strparams(place) : "";
}
