/*
 * Builds the chat lines that the game itself speaks and sends them to everybody here, to a league
 * or to one player. A line is either a row number of the text table with pieces for its holes, or
 * finished words. Each piece is turned into JSON when it is constructed, so sending merely copies
 * strings into the message.
 */
#include "server/Announce.h"

#include <nlohmann/json.hpp>

#include "proto/Chat.h"
#include "proto/Items.h"
#include "proto/social.pb.h"

namespace {

// Whatever is none of the four kinds of equipment goes out as a gem.
int pieceOf(const Item& thing) {
  switch (thing.type) {
    case ItemType::Weapon:
      return ChatPiece::Weapon;
    case ItemType::Armor:
      return ChatPiece::Armor;
    case ItemType::MagicWeapon:
      return ChatPiece::MagicWeapon;
    case ItemType::Talisman:
      return ChatPiece::Talisman;
  }
  return ChatPiece::Gem;
}

// The order of the pieces decides which hole each one fills.
msg::ChatResMsg lineOf(int channel, int text, const std::vector<Piece>& pieces) {
  msg::ChatResMsg line;
  line.set_channel(channel);
  line.set_code(text);
  for (const Piece& piece : pieces) line.add_appenddata(piece.json);
  return line;
}

// Finished words travel in inputmsg and leave the code unset, unlike the lines of lineOf().
msg::ChatResMsg noticeOf(const std::string& words) {
  msg::ChatResMsg line;
  line.set_channel(ChatChannel::Notice);
  line.set_inputmsg(words);
  return line;
}

}  // namespace

// One JSON object as text: hero(15) holds its type and "id":15.
Piece::Piece(int type, int64_t id) : json(nlohmann::json{{"type", type}, {"id", id}}.dump()) {}

// A player's number is written as a string, and his name goes along with it.
Piece::Piece(const Player& player)
    : json(nlohmann::json{
          {"type", ChatPiece::Player}, {"userId", std::to_string(player.id)}, {"name", player.name}}
               .dump()) {}

Piece::Piece(const Item& thing) : Piece(pieceOf(thing), thing.row) {}

// The private constructor only serves to get an object; its JSON is replaced at once, as text has
// words and a quality instead of an id.
Piece Piece::text(const std::string& words, int quality) {
  Piece piece(ChatPiece::Text, 0);
  piece.json = nlohmann::json{{"type", ChatPiece::Text}, {"name", words}, {"property", quality}}.dump();
  return piece;
}

Piece Piece::hero(int id) { return {ChatPiece::Hero, id}; }
Piece Piece::leadSkill(int id) { return {ChatPiece::HeroSkill, id}; }
Piece Piece::formation(int id) { return {ChatPiece::Formation, id}; }
Piece Piece::adviser(int level) { return {ChatPiece::Adviser, level}; }
Piece Piece::adviserSkill(int id) { return {ChatPiece::AdviserSkill, id}; }
Piece Piece::challenge(int map) { return {ChatPiece::Challenge, map}; }
Piece Piece::battleReport(int64_t number) { return {ChatPiece::BattleReport, number}; }
Piece Piece::activity(int id) { return {ChatPiece::Activity, id}; }
// There is only one such place to go to, so the id stays 0.
Piece Piece::escort() { return {ChatPiece::Escort, 0}; }
Piece Piece::leagueTree() { return {ChatPiece::LeagueTree, 0}; }
Piece Piece::membership() { return {ChatPiece::Membership, 0}; }

void announce(World& world, int text, const std::vector<Piece>& pieces) {
  // Built once, since all listeners get the same line.
  const msg::ChatResMsg line = lineOf(ChatChannel::System, text, pieces);
  for (Session* each : world.everybodyHere()) each->send(line);
}

void announce(World& world, int text, const std::vector<Piece>& pieces, const std::vector<int64_t>& league) {
  const msg::ChatResMsg line = lineOf(ChatChannel::League, text, pieces);
  // Members who are not here are passed over, and nothing is stored for them.
  for (const int64_t member : league)
    if (const auto here = world.here.find(member); here != world.here.end()) here->second->send(line);
}

void notify(Session& session, const std::string& words) { session.send(noticeOf(words)); }

void notifyAloud(Session& session, const std::string& words) {
  msg::ChatResMsg line = noticeOf(words);
  line.set_aloud(true);
  session.send(line);
}

void notify(Session& session, int text, const std::vector<Piece>& pieces) {
  session.send(lineOf(ChatChannel::System, text, pieces));
}
