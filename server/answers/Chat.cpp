#include <nlohmann/json.hpp>

#include "engine/Unicode.h"
#include "proto/Numbers.h"
#include "proto/social.pb.h"
#include "server/Answers.h"

namespace {

constexpr size_t LONGEST_LINE = 100;  // characters

std::string pieceOf(const Player& player) {
  return nlohmann::json{
      {"type", ChatPiece::Player}, {"userId", std::to_string(player.id)}, {"name", player.name}}
      .dump();
}

const Answers<msg::ChatReqMsg> say{[](Session& session, const msg::ChatReqMsg& wish) {
  const size_t length = characters(wish.content()).size();
  if (length == 0 || length > LONGEST_LINE) return session.refuse();
  msg::ChatResMsg line;
  line.set_channel(wish.channel());
  line.set_inputmsg(wish.content());
  line.add_appenddata(pieceOf(session.player));
  if (wish.channel() == ChatChannel::World) {
    for (Session* other : session.world.everybodyHere()) other->send(line);
    return;
  }
  const auto listener = session.world.here.find(wish.receiver());
  if (wish.channel() != ChatChannel::Private || listener == session.world.here.end()) return session.refuse();
  line.add_appenddata(pieceOf(listener->second->player));
  listener->second->send(line);
  if (listener->second != &session) session.send(line);
}};

}  // namespace
