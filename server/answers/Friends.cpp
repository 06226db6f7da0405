/*
 * Keeps each player's friends, close friends, blocked people and requests as lists of ids, and
 * answers what is done with them. Opening sends all four lists; after that, put and drop change
 * one list and tell its owner about that one person. Friendship is mutual, so accepting and ending
 * it change both sides, while close friends and blocks belong to one side alone. Flowers and
 * profiles are answered here too.
 */
#include <algorithm>

#include "proto/Ask.h"
#include "proto/Friends.h"
#include "proto/social.pb.h"
#include "server/Answers.h"
#include "server/DailyQuests.h"
#include "server/Heroes.h"
#include "server/Rewards.h"

namespace {

using List = std::vector<int64_t> Friends::*;

// Keeps an id from standing in a list twice.
void add(std::vector<int64_t>& list, int64_t id) {
  if (!std::ranges::count(list, id)) list.push_back(id);
}

msg::PersonResMsg personOf(const Session& session, const Player& player) {
  msg::PersonResMsg person;
  person.set_userid(player.id);
  person.set_name(player.name);
  // Says here whether the person is present. For flowers, sendFlowers overwrites it with their
  // number.
  person.set_param(session.world.isHere(player));
  person.set_level(player.level);
  person.set_sex(player.sex == "m");
  return person;
}

google::protobuf::RepeatedPtrField<msg::PersonResMsg>* listIn(msg::FriendPopupResMsg& message, int kind) {
  switch (kind) {
    case FriendList::Friends:
      return message.mutable_list();
    case FriendList::Close:
      return message.mutable_spelist();
    case FriendList::Blocked:
      return message.mutable_blocklist();
  }
  // Any kind not named above ends up among the requests.
  return message.mutable_reqlist();
}

void tellAll(Session& session) {
  const Friends& friends = session.player.friends;
  msg::FriendPopupResMsg lists;
  const std::pair<int, List> kinds[] = {{FriendList::Friends, &Friends::friends},
                                        {FriendList::Close, &Friends::close},
                                        {FriendList::Blocked, &Friends::blocked},
                                        {FriendList::Requests, &Friends::requests}};
  // Ids that the world does not know are left out, while the list itself keeps them.
  for (const auto& [kind, list] : kinds)
    for (const int64_t id : friends.*list)
      if (const Player* player = session.world.known(id))
        *listIn(lists, kind)->Add() = personOf(session, *player);
  lists.set_flowercount(friends.flowers);
  lists.set_sent(session.player.today.hasSentFlowers);
  session.send(lists);
}

// A change of one list.
void tell(Session& owner, int kind, const Player& person, bool isAdded) {
  msg::FriendPopupResMsg change;
  *listIn(change, kind)->Add() = personOf(owner, person);
  // The action marks the message as a change, 1 for added and 0 for removed; tellAll sends the
  // same type without one.
  change.add_action()->set_action(isAdded);
  change.mutable_action(0)->set_whitch(kind);
  owner.send(change);
}

// The kind is for the client and the list is what gets changed. Callers must pass a matching pair,
// as nothing here compares them. The owner is told even if the person was already in the list.
void put(Session& owner, int kind, List list, const Player& person) {
  add(owner.player.friends.*list, person.id);
  tell(owner, kind, person, true);
}

void drop(Session& owner, int kind, List list, const Player& person) {
  // Silent when the person was not in the list, so callers can drop without looking first.
  if (std::erase(owner.player.friends.*list, person.id)) tell(owner, kind, person, false);
}

void askToBeFriends(Session& session, Session& other) {
  const Player& player = session.player;
  const bool areFriends = std::ranges::count(player.friends.friends, other.player.id);
  // Asking somebody who is already a friend makes him a close one, on the asker's side only.
  if (areFriends) return put(session, FriendList::Close, &Friends::close, other.player);
  // Whoever is blocked gets the same answer as others, and so does not learn of it.
  if (!std::ranges::count(other.player.friends.blocked, player.id))
    put(other, FriendList::Requests, &Friends::requests, player);
  msg::FriendActionMsg found;
  found.set_action(FriendNews::Found);
  session.send(found);
}

void accept(Session& session, Session& other) {
  const Player& player = session.player;
  // Only a request that is really waiting can be accepted; otherwise anybody could make himself a
  // friend of another.
  if (!std::ranges::count(player.friends.requests, other.player.id)) return session.refuse();
  drop(session, FriendList::Requests, &Friends::requests, other.player);
  put(session, FriendList::Friends, &Friends::friends, other.player);
  put(other, FriendList::Friends, &Friends::friends, player);
}

void endFriendship(Session& session, Session& other) {
  // Runs once for each side, taking the other out of the close friends as well, so that nobody
  // stays close without being a friend.
  for (const auto& [one, another] : {std::pair{&session, &other}, {&other, &session}}) {
    drop(*one, FriendList::Close, &Friends::close, another->player);
    drop(*one, FriendList::Friends, &Friends::friends, another->player);
  }
}

void sendFlowers(Session& session, Session& other, int count) {
  // Only these three numbers of flowers can be sent; any other count is refused.
  constexpr std::pair<int, Purse> PRICES[] = {{1, {.coin = 1000}}, {9, {.gold = 9}}, {99, {.gold = 99}}};
  const auto price = std::ranges::find(PRICES, count, &std::pair<int, Purse>::first);
  bool& hasSent = session.player.today.hasSentFlowers;
  // Payment comes last, so a second sending on the same day or a wrong count costs nothing.
  if (hasSent || price == std::end(PRICES) || !pay(session, price->second)) return session.refuse();
  hasSent = true;
  // The receiver's total grows with each gift, and the message carries both this gift's count and
  // the new total.
  other.player.friends.flowers += count;
  msg::FriendPopupResMsg flowers;
  *flowers.add_flowerlist() = personOf(other, session.player);
  flowers.mutable_flowerlist(0)->set_param(count);
  flowers.set_flowercount(other.player.friends.flowers);
  other.send(flowers);
  msg::FriendActionMsg sent;
  sent.set_action(FriendNews::FlowersSent);
  session.send(sent);
  countDailyAction(session, DailyAction::SendFlowers);
}

void showProfile(Session& session, const Player& other) {
  msg::RolerInfoResMsg profile;
  profile.set_name(other.name);
  profile.set_lv(other.level);
  profile.set_sex(other.sex);
  profile.set_rank(0);
  int power = 0;
  std::vector<int> heroes;
  for (const Hero& hero : other.heroes) {
    heroes.push_back(hero.id);
    *profile.add_herolist() = heroTold(other, hero);
    // Reads the power from the entry just added, so the total agrees with the heroes listed.
    power += profile.herolist().rbegin()->combatpower();
  }
  profile.set_f(power);
  profile.set_heros(joined(heroes));
  profile.mutable_book()->set_nowid(other.star);
  profile.mutable_c()->set_level(other.adviser.level);
  profile.mutable_c()->set_exp(other.adviser.exp);
  profile.mutable_c()->mutable_skillseq()->Add(other.adviser.skills.begin(), other.adviser.skills.end());
  for (const Item& item : other.items) {
    if (!isHere(other, item.container)) continue;
    msg::ItemInfoResMsg& worn = *profile.add_item();
    worn.set_signalid(item.id);
    worn.set_containerid(item.container);
    worn.set_containerindex(item.cell);
    worn.set_itemtype(item.type);
    worn.set_itemid(item.row);
    worn.set_count(item.count);
    worn.set_state(0);
  }
  session.send(profile);
}

const Answers<msg::FriendReqMsg> friends{[](Session& session, const msg::FriendReqMsg& wish) {
  // Comes first because it names no person, and would fail the checks below.
  if (wish.act() == FriendAction::Open) return tellAll(session);
  // Without a text, adding by name falls back to the id in the request.
  const bool byName = wish.act() == FriendAction::AddByName && wish.strparams_size();
  const Player* person = byName ? session.world.named(wish.strparams(0)) : session.world.known(wish.fuid());
  // Nobody can act on himself, so the two sides below are different players.
  if (!person || person->sex.empty() || person->id == session.player.id) return session.refuse();
  if (wish.act() == FriendAction::Profile) return showProfile(session, *person);
  Session& other = session.world.session(person->id);
  switch (wish.act()) {
    case FriendAction::AddByName:
    case FriendAction::Add:
      return askToBeFriends(session, other);
    case FriendAction::Remove:
      return endFriendship(session, other);
    case FriendAction::RemoveClose:
      return drop(session, FriendList::Close, &Friends::close, *person);
    case FriendAction::Block:
      // The friendship ends on both sides first, but only the one who blocks gets an entry in the
      // blocked list.
      endFriendship(session, other);
      return put(session, FriendList::Blocked, &Friends::blocked, *person);
    case FriendAction::Unblock:
      return drop(session, FriendList::Blocked, &Friends::blocked, *person);
    case FriendAction::Accept:
      return accept(session, other);
    case FriendAction::Refuse:
      // Only the player's own list changes; the one who asked is not told.
      return drop(session, FriendList::Requests, &Friends::requests, *person);
    case FriendAction::SendFlowers:
      // A missing count becomes 0, which has no price and is refused.
      return sendFlowers(session, other, wish.params_size() ? wish.params(0) : 0);
  }
  session.refuse();
}};

}  // namespace
