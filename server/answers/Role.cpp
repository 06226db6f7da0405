/*
 * Turns a new player into a role with a name, a sex and first equipment, and announces him to the
 * world. The client gets a result code even when the wish fails.
 */
#include <algorithm>

#include "engine/Unicode.h"
#include "proto/Ask.h"
#include "proto/Items.h"
#include "proto/player.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Items.h"

namespace {

bool isAllowed(char32_t character) {
  // The range is tested first because std::isalnum is undefined for values that don't fit an
  // unsigned char.
  bool ascii = character < 0x80 && (std::isalnum(static_cast<int>(character)) || character == '_');
  return ascii || (character >= 0x4E00 && character <= 0x9FA5);
}

bool isName(const std::string& name) {
  std::u32string letters = characters(name);
  // Both limits hold at once. Chinese characters take two bytes in GB2312, so four of them fill
  // the eight, while six ASCII letters stop at the first limit.
  return !letters.empty() && letters.size() <= 6 && gb2312Length(letters) <= 8 &&
         std::ranges::all_of(letters, isAllowed);
}

int create(Session& session, const msg::ChooseSexReqMsg& wish) {
  Player& player = session.player;
  // A filled sex marks a finished role, so a repeated wish neither renames the player nor equips
  // him twice.
  if (!player.sex.empty()) return NewRole::Created;  // and the answer was lost with its connection
  if (!isName(wish.name()) || (wish.sex() != "m" && wish.sex() != "w")) return NewRole::NameNotAllowed;
  if (session.world.named(wish.name())) return NewRole::NameTaken;
  player.name = wish.name();
  player.sex = wish.sex();
  receive(session, ItemType::Weapon, 1);
  receive(session, ItemType::Armor, 1);
  announce(session.world, ChatText::NewRole, {player});
  return NewRole::Created;
}

const Answers<msg::ChooseSexReqMsg> newRole{[](Session& session, const msg::ChooseSexReqMsg& wish) {
  msg::ChooseSexResMsg answer;
  answer.set_issuc(create(session, wish));
  session.send(answer);
}};

}  // namespace
