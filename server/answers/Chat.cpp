/*
 * Passes on lines of chat: on the world channel to everybody here, on the private one to a
 * listener and back to the writer. Lines to the console are commands instead, which settings can
 * forbid, and which set or clear a player's silence.
 */
#include <nlohmann/json.hpp>

#include "engine/Unicode.h"
#include "proto/Chat.h"
#include "proto/social.pb.h"
#include "server/Answers.h"

namespace {

constexpr size_t LONGEST_LINE = 100;  // characters

std::string pieceOf(const Player& player) {
  return nlohmann::json{
      {"type", ChatPiece::Player}, {"userId", std::to_string(player.id)}, {"name", player.name}}
      .dump();
}

// A line to the console names whom to silence. ChatCode::Test names nobody and does nothing.
void command(Session& session, const msg::ChatReqMsg& wish) {
  if (!session.world.settings.takesCommands) return session.refuse();
  if (wish.code() == ChatCode::Test) return;
  const Player* named = session.world.named(wish.content());
  const bool silences = wish.code() == ChatCode::Block;
  if (!named || !(silences || wish.code() == ChatCode::Unblock)) return session.refuse();
  session.world.session(named->id).player.isSilenced = silences;
}

const Answers<msg::ChatReqMsg> say{[](Session& session, const msg::ChatReqMsg& wish) {
  // Comes before the check for silence, so a silenced player can still give commands.
  if (wish.channel() == ChatChannel::Console) return command(session, wish);
  // Counted in characters, not bytes, so Chinese text has as much room as Latin.
  const size_t length = characters(wish.content()).size();
  if (length == 0 || length > LONGEST_LINE || session.player.isSilenced) return session.refuse();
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
  // Whoever writes to himself gets the line once, not twice.
  if (listener->second != &session) session.send(line);
}};

}  // namespace
