/*
 * Answers a newcomer's wish for a name and sex. create checks it, fills in the player, hands over
 * a first weapon and armor and announces him, and newRole sends back the code it returned. A set
 * sex marks the role as created, so each refusal comes before the first write.
 */
#include "proto/Ask.h"
#include "proto/Items.h"
#include "proto/player.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/item/Items.h"
#include "server/player/Names.h"

namespace {

int create(Session& session, const msg::ChooseSexReqMsg& wish) {
  Player& player = session.player;
  // A repeated wish must neither rename him nor bring a second weapon and armor.
  if (!player.sex.empty()) return NewRole::Created;  // and the answer was lost with its connection
  if (!isName(wish.name()) || (wish.sex() != "m" && wish.sex() != "w")) return NewRole::NameNotAllowed;
  if (session.world.named(wish.name())) return NewRole::NameTaken;
  player.name = wish.name();
  player.sex = wish.sex();
  receive(session, {.type = ItemType::Weapon, .row = 1});
  receive(session, {.type = ItemType::Armor, .row = 1});
  announce(session.world, ChatText::NewRole, {player});
  return NewRole::Created;
}

const Answers<msg::ChooseSexReqMsg> newRole{[](Session& session, const msg::ChooseSexReqMsg& wish) {
  msg::ChooseSexResMsg answer;
  answer.set_issuc(create(session, wish));
  session.send(answer);
}};

}  // namespace
