/*
 * Keeps the friends, close friends, blocks, requests and flowers of the players, and keeps their
 * clients up to date. The handler checks whom a wish is about and hands it to the function for its
 * action; these change the lists through put and drop, which also tell the owner's client.
 * becomeFriends and endFriendship work on both sides, while the close and blocked lists belong to
 * one side alone. friendsHere in a session holds who was last reported as present, and
 * followFriends compares it with the world.
 */
#include "server/social/Friends.h"

#include <algorithm>
#include <ranges>
#include <span>

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/Friends.h"
#include "proto/social.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/player/Uses.h"
#include "server/social/Profile.h"
#include "server/social/Voices.h"
#include "server/welfare/DailyQuests.h"

namespace {

using List = std::vector<int64_t> Friends::*;
constexpr std::pair<int, List> LISTS[] = {{FriendList::Friends, &Friends::friends},
                                          {FriendList::Close, &Friends::close},
                                          {FriendList::Blocked, &Friends::blocked},
                                          {FriendList::Requests, &Friends::requests}};

// On each list. All of them are told at once.
constexpr size_t MOST = 100;

struct Bouquet {
  int flowers = 0, prestige = 0;
  Purse price;
};
const Bouquet BOUQUETS[] = {{1, 10, {}}, {9, 50, {.gold = 9}}, {99, 500, {.gold = 99}}};

// The number must be that of a bouquet, 1, 9 or 99, since the result of find is dereferenced as it
// is. buyFlowers looks for the bouquet itself before it gets here.
const Bouquet& bouquetOf(int flowers) { return *std::ranges::find(BOUQUETS, flowers, &Bouquet::flowers); }

// A day, however many accounts send flowers to one player.
constexpr int MOST_PRESTIGE = 2000;

msg::PersonResMsg personOf(Session& session, const Player& player) {
  const bool isHere = session.world.isHere(player);
  // Whoever builds a person for a client also notes here what that client will now believe about
  // his presence. followFriends relies on it, so the result should be sent to this same session.
  isHere ? void(session.friendsHere.insert(player.id)) : void(session.friendsHere.erase(player.id));
  msg::PersonResMsg person;
  person.set_userid(player.id);
  person.set_name(player.name);
  person.set_param(isHere);
  person.set_level(player.level);
  person.set_sex(player.sex == "m");
  person.set_fightforce(session.world.power(player));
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

// Without one, a message is taken for the whole lists.
void addChange(msg::FriendPopupResMsg& message, int kind, bool isAdded) {
  msg::FriendActionRes& change = *message.add_action();
  change.set_action(isAdded);
  change.set_whitch(kind);
}

void tell(Session& owner, int kind, const Player& person, bool isAdded) {
  msg::FriendPopupResMsg change;
  *listIn(change, kind)->Add() = personOf(owner, person);
  addChange(change, kind, isAdded);
  owner.send(change);
}

void drop(Session& owner, int kind, List list, const Player& person) {
  // Nothing is sent when the person was not on the list, so callers may drop without looking
  // first.
  if (std::erase(owner.player.friends.*list, person.id)) tell(owner, kind, person, false);
}

// The oldest give way. Friends don't: whoever has enough of them gets no more.
void put(Session& owner, int kind, List list, const Player& person) {
  std::vector<int64_t>& people = owner.player.friends.*list;
  // Somebody already on the list keeps his place, but the client is still told of him again.
  if (!isIn(people, person.id)) people.push_back(person.id);
  tell(owner, kind, person, true);
  // people refers to the owner's own list, so drop shortens it and the loop ends. After the 101st
  // entry the first one goes and its owner's client hears of it; somebody no longer known can only
  // be erased, as there is no person to tell of.
  while (list != &Friends::friends && people.size() > MOST) {
    const Player* oldest = owner.world.known(people.front());
    oldest ? drop(owner, kind, list, *oldest) : void(people.erase(people.begin()));
  }
}

bool isFull(const Player& player) { return player.friends.friends.size() >= MOST; }

// Lords make some.
bool haveRoom(Session& session, const Session& other) {
  // A full lord passes, because becomeFriends makes room on his list. When both sides are full,
  // the session hears of its own list only.
  const auto takesNobody = [](const Player& player) { return isFull(player) && !player.isLord; };
  const bool isOwnFull = takesNobody(session.player);
  if (!isOwnFull && !takesNobody(other.player)) return true;
  notify(session, isOwnFull ? "您的好友已满，请先删去几位。" : other.player.name + "的好友已满。");
  return false;
}

void answer(Session& session, int news) {
  msg::FriendActionMsg message;
  message.set_action(news);
  session.send(message);
}

// Also ends a block: his lines, from which the menu opens, may be gone from the chat.
void askByName(Session& session, const std::string& name) {
  const Player* named = session.world.named(name);
  if (!named) return answer(session, FriendNews::NobodyOfThatName);
  if (named->id == session.player.id) return session.refuse();
  drop(session, FriendList::Blocked, &Friends::blocked, *named);
  isIn(session.player.friends.friends, named->id) ? notify(session, name + "已经是您的好友。")
                                                  : askToBeFriends(session, session.world.session(named->id));
  answer(session, FriendNews::Done);
}

void add(Session& session, Session& other) {
  // The same action has two steps: for a stranger it sends a request, for a friend it makes him a
  // close one.
  if (!isIn(session.player.friends.friends, other.player.id)) return askToBeFriends(session, other);
  put(session, FriendList::Close, &Friends::close, other.player);
  notify(session, other.player.name + "成了您的密友。");
  // His block holds back only the notice to him; the close list has changed all the same.
  if (!isIn(other.player.friends.blocked, session.player.id))
    notify(other, session.player.name + "把您当作密友了。");
}

void endFriendship(Session& session, Session& other) {
  // Only the side that ends it gets this notice. The other one just sees his lists change.
  if (isIn(session.player.friends.friends, other.player.id))
    notify(session, "您与" + other.player.name + "不再是好友。");
  // Goes round twice, once for each side as the owner of the lists. The close entry goes too,
  // since add makes only friends close.
  for (const auto& [one, another] : {std::pair{&session, &other}, {&other, &session}}) {
    drop(*one, FriendList::Close, &Friends::close, another->player);
    drop(*one, FriendList::Friends, &Friends::friends, another->player);
  }
}

// Who is here counts as the last to have gone.
void forgetLongestAway(Session& lord) {
  std::vector<int64_t>& friends = lord.player.friends.friends;
  const auto wasHere = [&world = lord.world](int64_t id) {
    const Player* player = world.known(id);
    // Somebody no longer known counts as time 0 and so goes before those who came at a later time.
    return !player ? 0 : world.isHere(*player) ? wallClock() : World::cameAt(*player);
  };
  // The list must not be empty, as the result is dereferenced. becomeFriends calls this only for a
  // full one.
  const int64_t longest = *std::ranges::min_element(friends, {}, wasHere);
  lord.world.known(longest) ? endFriendship(lord, lord.world.session(longest))
                            : void(std::erase(friends, longest));
}

// A friend stays one, but what either has asked of the other is over.
void block(Session& session, Session& other) {
  drop(session, FriendList::Requests, &Friends::requests, other.player);
  drop(other, FriendList::Requests, &Friends::requests, session.player);
  put(session, FriendList::Blocked, &Friends::blocked, other.player);
  notify(session, "已屏蔽" + other.player.name + "，他的话不再显示。");
}

// They wait until he has looked at them.
void addGifts(Session& session, msg::FriendPopupResMsg& message) {
  const Friends& friends = session.player.friends;
  for (const auto& [id, gift] : friends.gifts | std::views::take(MOST))
    if (const Player* giver = session.world.known(id)) {
      msg::PersonResMsg& person = *message.add_flowerlist();
      person = personOf(session, *giver);
      // In a flower entry param carries the number of flowers, in place of the presence that
      // personOf has put there.
      person.set_param(gift.count);
      // Sends what the receiver really got when the daily limit cut the gift: 99 flowers are worth
      // 500, so a cut of 300 gives 200. Without a cut the field stays unset.
      if (gift.cut) person.set_prestige(bouquetOf(gift.count).prestige - gift.cut);
    }
  message.set_flowercount(friends.flowers);
  message.set_sent(session.player.today.hasSentFlowers);
}

void tellFlowers(Session& session) {
  msg::FriendPopupResMsg flowers;
  addGifts(session, flowers);
  addChange(flowers, FriendList::Flowers, true);
  session.send(flowers);
}

void buyFlowers(Session& session, Session& other, int count) {
  const auto bouquet = std::ranges::find(BOUQUETS, count, &Bouquet::flowers);
  // pay stands last, so that nothing is charged for a second bouquet on the same day, and so that
  // the price is read only from a bouquet that was found.
  if (session.player.today.hasSentFlowers || bouquet == std::end(BOUQUETS) || !pay(session, bouquet->price))
    return session.refuse();
  sendFlowers(session, other, count);
  tellFlowers(session);
  answer(session, FriendNews::FlowersSent);
  countDailyAction(session, DailyAction::SendFlowers);
}

const Answers<msg::FriendReqMsg> friends{[](Session& session, const msg::FriendReqMsg& wish) {
  if (wish.act() == FriendAction::Open) return tellFriends(session);
  const bool speaks = wish.act() == FriendAction::AddByName || wish.act() == FriendAction::Add;
  if (speaks && !hasBreath(session, &Manners::linesToOne)) return session.refuse();
  // This wish names its person by text, so it is dealt with before fuid is looked up.
  if (wish.act() == FriendAction::AddByName)
    return askByName(session, wish.strparams_size() ? wish.strparams(0) : "");
  const Player* person = session.world.known(wish.fuid());
  // From here on the person is known, has created a role and is somebody else. The functions below
  // count on that and don't test it again.
  if (!person || person->sex.empty() || person->id == session.player.id) return session.refuse();
  if (wish.act() == FriendAction::Profile) return showProfile(session, *person);
  // A gift that has been looked at leaves the map, so addGifts does not send it again. The total
  // in friends.flowers stays.
  if (wish.act() == FriendAction::LookAtFlowers) return void(session.player.friends.gifts.erase(person->id));
  Session& other = session.world.session(person->id);
  switch (wish.act()) {
    case FriendAction::Add:
      add(session, other);
      break;
    case FriendAction::Remove:
      endFriendship(session, other);
      break;
    case FriendAction::RemoveClose:
      drop(session, FriendList::Close, &Friends::close, *person);
      break;
    case FriendAction::Block:
      block(session, other);
      break;
    case FriendAction::Unblock:
      notify(session, "已取消屏蔽" + person->name + "。");
      drop(session, FriendList::Blocked, &Friends::blocked, *person);
      break;
    case FriendAction::Accept:
      // becomeFriends does not look for a request itself, so it has to be found here; otherwise
      // anybody could be made a friend without having asked.
      if (!isIn(session.player.friends.requests, person->id)) return session.refuse();
      becomeFriends(session, other);
      break;
    case FriendAction::Refuse:
      drop(session, FriendList::Requests, &Friends::requests, *person);
      break;
    case FriendAction::SendFlowers:
      // Returns at once, since buyFlowers sends its own answer, FlowersSent or a refusal, and no
      // Done may follow.
      return buyFlowers(session, other, wish.params_size() ? wish.params(0) : 0);
    default:
      return session.refuse();
  }
  answer(session, FriendNews::Done);
}};

}  // namespace

bool isIn(const std::vector<int64_t>& list, int64_t player) { return std::ranges::count(list, player) > 0; }

// Whoever has blocked him hears nothing of it, and he does not learn that.
void askToBeFriends(Session& session, Session& other) {
  if (isIn(session.player.friends.requests, other.player.id)) return becomeFriends(session, other);
  if (!haveRoom(session, other)) return;
  const Friends& his = other.player.friends;
  // A request that is still waiting is not put again and leaves asked alone, so repeating it does
  // not delay a lord's consent. The notice at the end is the same in each case.
  if (!isIn(his.blocked, session.player.id) && !isIn(his.requests, session.player.id)) {
    other.player.friends.asked = wallClock();
    if (hasFunction(other.player, "btn_haoyou"))
      notify(other, session.player.name + "想加您为好友，请看好友动态。");
    put(other, FriendList::Requests, &Friends::requests, session.player);
  }
  notify(session, "已向" + other.player.name + "发出好友申请。");
}

void becomeFriends(Session& session, Session& other) {
  if (!haveRoom(session, other)) return;
  for (const auto& [one, another] : {std::pair{&session, &other}, {&other, &session}}) {
    // Only a lord can be full here, since haveRoom has turned away the others. He must lose a
    // friend before put, which doesn't shorten the list of friends.
    if (isFull(one->player)) forgetLongestAway(*one);
    drop(*one, FriendList::Requests, &Friends::requests, another->player);
    put(*one, FriendList::Friends, &Friends::friends, another->player);
  }
  notify(other, session.player.name + "成了您的好友。");
  notify(session, other.player.name + "成了您的好友。");
}

void sendFlowers(Session& session, Session& other, int count) {
  const Player& giver = session.player;
  session.player.today.hasSentFlowers = true;
  other.player.friends.flowers += count;
  const int whole = bouquetOf(count).prestige;
  int& today = other.player.today.flowerPrestige;
  // The limit cuts the prestige, not the flowers. With 1800 received today, a bouquet worth 500
  // brings clamp(200, 0, 500) = 200, and 300 are kept as the cut; at 2000 it brings 0.
  const int prestige = std::clamp(MOST_PRESTIGE - today, 0, whole);
  today += prestige;
  give(other, {.purse = {.prestige = prestige}});
  std::map<int64_t, FlowerGift>& gifts = other.player.friends.gifts;
  FlowerGift& gift = gifts[giver.id];
  // Read before the entry is overwritten, because flowersFor needs yesterday's number: 9 yesterday
  // and 1 today leave a count of 1 and a dayBefore of 9.
  const bool isFromYesterday = gift.date == dateOf(wallClock() - DAY);
  gift = {.date = giver.today.date,
          .count = count,
          .dayBefore = isFromYesterday ? gift.count : 0,
          .cut = whole - prestige};
  // There is one entry for each giver. Beyond 100 of them, the one with the earliest date goes.
  const auto dateOfGift = [](const auto& one) { return one.second.date; };
  while (gifts.size() > MOST) gifts.erase(std::ranges::min_element(gifts, {}, dateOfGift));
  if (other.isHeard()) tellFlowers(other);
  if (other.player.isLord) letThank(session.world, other.player, giver);
}

void tellFriends(Session& session) {
  msg::FriendPopupResMsg lists;
  for (const auto& [kind, list] : LISTS) {
    const std::span people(session.player.friends.*list);
    // put appends, so the newest are at the end. The smaller number is needed because last must
    // not be asked for more than the span holds.
    for (const int64_t id : people.last(std::min(people.size(), MOST)))
      if (const Player* player = session.world.known(id))
        *listIn(lists, kind)->Add() = personOf(session, *player);
  }
  lists.set_whole(true);
  addGifts(session, lists);
  session.send(lists);
}

// Tells only of friends whose presence differs from what the client last heard. tell goes through
// personOf, which corrects friendsHere, so the next call is silent until something changes again.
void followFriends(Session& session) {
  for (const int64_t id : session.player.friends.friends)
    if (const Player* friendly = session.world.known(id);
        friendly && session.world.isHere(*friendly) != session.friendsHere.contains(id))
      tell(session, FriendList::Friends, *friendly, true);
}
