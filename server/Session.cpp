/*
 * Hands what a player is told to his connection, or drops it when he has none, and runs what he
 * does as a deed of the world.
 */
#include "server/Session.h"

#include "proto/connection.pb.h"
#include "server/Connection.h"
#include "server/World.h"

void Session::send(const Message& message) {
  if (connection_) connection_->send(message);
}

void Session::tell(int told, const std::vector<int>& params, const std::vector<std::string>& texts) {
  msg::IntResMsg news;
  news.set_msgtype(told);
  news.mutable_params()->Add(params.begin(), params.end());
  for (const std::string& text : texts) news.add_strparams(text);
  send(news);
}

void Session::refuse(int refusal) {
  msg::ErrorResMsg error;
  error.set_errorcode(refusal);
  send(error);
}

void Session::leave() {
  if (connection_) connection_->close();
}

bool Session::act(const char* what, const std::function<void()>& deed) {
  return world.act(what, [&] {
    // Both are saved before the deed runs, so that its failure puts back the player and what he
    // was told.
    world.change(player);
    world.willChange<Presence>(*this);
    deed();
  });
}

void Session::sendKept() {
  if (connection_) connection_->write();
}
