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

void add(std::vector<int64_t>& list, int64_t id) {
  if (!std::ranges::count(list, id)) list.push_back(id);
}

msg::PersonResMsg personOf(Session& session, const Player& player) {
  msg::PersonResMsg person;
  person.set_userid(player.id);
  person.set_name(player.name);
  person.set_param(session.world.here.contains(player.id));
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
  return message.mutable_reqlist();
}

void tellAll(Session& session) {
  const Friends& friends = session.player.friends;
  msg::FriendPopupResMsg lists;
  const std::pair<int, List> kinds[] = {{FriendList::Friends, &Friends::friends},
                                        {FriendList::Close, &Friends::close},
                                        {FriendList::Blocked, &Friends::blocked},
                                        {FriendList::Requests, &Friends::requests}};
  for (const auto& [kind, list] : kinds)
    for (const int64_t id : friends.*list)
      if (const Player* player = session.world.known(id))
        *listIn(lists, kind)->Add() = personOf(session, *player);
  lists.set_flowercount(friends.flowers);
  lists.set_sent(friends.hasSent);
  session.send(lists);
}

// A change of one list; the player may have left.
void tell(Session& session, int64_t receiver, int kind, const Player& person, bool isAdded) {
  session.world.keep(*session.world.known(receiver));
  const auto here = session.world.here.find(receiver);
  if (here == session.world.here.end()) return;
  msg::FriendPopupResMsg change;
  *listIn(change, kind)->Add() = personOf(session, person);
  change.add_action()->set_action(isAdded);
  change.mutable_action(0)->set_whitch(kind);
  here->second->send(change);
}

void put(Session& session, Player& owner, int kind, List list, const Player& person) {
  add(owner.friends.*list, person.id);
  tell(session, owner.id, kind, person, true);
}

void drop(Session& session, Player& owner, int kind, List list, const Player& person) {
  if (std::erase(owner.friends.*list, person.id)) tell(session, owner.id, kind, person, false);
}

void askToBeFriends(Session& session, Player& other) {
  Player& player = session.player;
  const bool areFriends = std::ranges::count(player.friends.friends, other.id);
  if (areFriends) return put(session, player, FriendList::Close, &Friends::close, other);
  if (!std::ranges::count(other.friends.blocked, player.id))
    put(session, other, FriendList::Requests, &Friends::requests, player);
  msg::FriendActionMsg found;
  found.set_action(FriendNews::Found);
  session.send(found);
}

void accept(Session& session, Player& other) {
  Player& player = session.player;
  if (!std::ranges::count(player.friends.requests, other.id)) return session.refuse();
  drop(session, player, FriendList::Requests, &Friends::requests, other);
  put(session, player, FriendList::Friends, &Friends::friends, other);
  put(session, other, FriendList::Friends, &Friends::friends, player);
}

void endFriendship(Session& session, Player& other) {
  Player& player = session.player;
  for (const auto& [one, another] : {std::pair{&player, &other}, {&other, &player}}) {
    drop(session, *one, FriendList::Close, &Friends::close, *another);
    drop(session, *one, FriendList::Friends, &Friends::friends, *another);
  }
}

void sendFlowers(Session& session, Player& other, int count) {
  constexpr std::pair<int, Purse> PRICES[] = {{1, {.coin = 1000}}, {9, {.gold = 9}}, {99, {.gold = 99}}};
  const auto price = std::ranges::find(PRICES, count, &std::pair<int, Purse>::first);
  if (session.player.friends.hasSent || price == std::end(PRICES) || !pay(session, price->second))
    return session.refuse();
  session.player.friends.hasSent = true;
  other.friends.flowers += count;
  session.world.keep(other);
  if (const auto here = session.world.here.find(other.id); here != session.world.here.end()) {
    msg::FriendPopupResMsg flowers;
    *flowers.add_flowerlist() = personOf(session, session.player);
    flowers.mutable_flowerlist(0)->set_param(count);
    flowers.set_flowercount(other.friends.flowers);
    here->second->send(flowers);
  }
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
  if (wish.act() == FriendAction::Open) return tellAll(session);
  const bool byName = wish.act() == FriendAction::AddByName && wish.strparams_size();
  Player* other = byName ? session.world.named(wish.strparams(0)) : session.world.known(wish.fuid());
  if (!other || other->sex.empty() || other->id == session.player.id) return session.refuse();
  switch (wish.act()) {
    case FriendAction::AddByName:
    case FriendAction::Add:
      return askToBeFriends(session, *other);
    case FriendAction::Remove:
      return endFriendship(session, *other);
    case FriendAction::RemoveClose:
      return drop(session, session.player, FriendList::Close, &Friends::close, *other);
    case FriendAction::Block:
      endFriendship(session, *other);
      return put(session, session.player, FriendList::Blocked, &Friends::blocked, *other);
    case FriendAction::Unblock:
      return drop(session, session.player, FriendList::Blocked, &Friends::blocked, *other);
    case FriendAction::Accept:
      return accept(session, *other);
    case FriendAction::Refuse:
      return drop(session, session.player, FriendList::Requests, &Friends::requests, *other);
    case FriendAction::Profile:
      return showProfile(session, *other);
    case FriendAction::SendFlowers:
      return sendFlowers(session, *other, wish.params_size() ? wish.params(0) : 0);
  }
  session.refuse();
}};

}  // namespace
