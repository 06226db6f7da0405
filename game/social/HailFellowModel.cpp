/*
 * Keeps the lists of friends, requests, close friends, blocked players and senders of flowers in
 * step with the server. A FriendPopupResMsg either names changes to single lists or, without any,
 * brings the lists themselves; fellowOf() turns each person into an entry. Badge and events follow
 * once the lists are up to date, so listeners read the finished state.
 */
#include "game/social/HailFellowModel.h"

#include "game/core/Language.h"
#include "game/net/Handles.h"
#include "game/net/Notes.h"
#include "game/player/UserModel.h"
#include "game/social/HailFellowerSend.h"
#include "game/ui/Alert.h"
#include "game/ui/Badges.h"
#include "game/ui/MainView.h"
#include "proto/Ask.h"
#include "proto/Friends.h"
#include "proto/social.pb.h"

namespace {

using People = google::protobuf::RepeatedPtrField<msg::PersonResMsg>;

HailFellowVo fellowOf(const msg::PersonResMsg& message, int kind) {
  HailFellowVo fellow{.userId = message.userid(),
                      .name = message.name(),
                      .type = kind,
                      .level = message.level(),
                      .isMan = message.sex() == 1,
                      .fightForce = message.fightforce()};
  // For the other kinds param stays UNKNOWN, except that close friends take it from the friends'
  // list below.
  if (kind == FriendList::Friends || kind == FriendList::Flowers) fellow.param = message.param();
  if (message.has_prestige()) fellow.prestige = message.prestige();
  const auto* asFriend = model<HailFellowModel>().getHailFellow(FriendList::Friends, message.userid());
  // This copies what the friends' list says at this moment, so a friend has to be entered there
  // before his entry as a close friend is made. Without one, param stays UNKNOWN.
  if (kind == FriendList::Close && asFriend) fellow.param = asFriend->param;
  return fellow;
}

void add(int kind, const People& people) {
  // The player himself may be among those sent and is passed over.
  for (const msg::PersonResMsg& person : people)
    if (person.userid() != user().userId) model<HailFellowModel>().addHailFellow(fellowOf(person, kind));
}

// But for those that the player has looked at already.
void addFlowers(const People& senders) {
  for (const msg::PersonResMsg& person : senders)
    if (!isOnItsWay(friendRequest(FriendAction::LookAtFlowers, person.userid())))
      model<HailFellowModel>().addHailFellow(fellowOf(person, FriendList::Flowers));
}

void remove(int kind, const People& people) {
  for (const msg::PersonResMsg& person : people)
    model<HailFellowModel>().removeHailFellow(kind, person.userid());
}

const People* listIn(const msg::FriendPopupResMsg& message, int kind) {
  switch (kind) {
    case FriendList::Friends:
      return &message.list();
    case FriendList::Blocked:
      return &message.blocklist();
    case FriendList::Requests:
      return &message.reqlist();
    case FriendList::Close:
      return &message.spelist();
  }
  // The list of flowers has no case, so a change that names it is skipped by the handler.
  return nullptr;
}

const Handles<msg::FriendPopupResMsg> lists{[](const msg::FriendPopupResMsg& message) {
  HailFellowModel& fellows = model<HailFellowModel>();
  // Count and flag change only when the message carries them; otherwise the old values stand.
  if (message.has_flowercount()) fellows.flowerCount = message.flowercount();
  if (message.has_sent()) fellows.hasSentFlower = message.sent() == 1;

  constexpr int ADD = 1;
  // A change names only a list and what to do; the people are those in the message's list of that
  // kind. Any action other than ADD removes them.
  for (const msg::FriendActionRes& change : message.action())
    if (const People* people = listIn(message, change.whitch()))
      change.action() == ADD ? add(change.whitch(), *people) : remove(change.whitch(), *people);
  if (!message.action_size())  // friends first: close friends take after them
    for (const int kind :
         {FriendList::Friends, FriendList::Requests, FriendList::Close, FriendList::Blocked}) {
      // Without this flag the people are added to those already there.
      if (message.whole()) fellows.removeAll(kind);  // somebody may have gone while the line was broken
      add(kind, *listIn(message, kind));
    }
  // Flowers come with either form of message, and a whole one does not clear their list.
  addFlowers(message.flowerlist());

  refreshBadge(HAILFELLOW);
  emit(HailFellowDataCom{});
  if (message.flowerlist_size()) emit(FlowerCom{});
}};

// The player may have asked from anywhere.
const Handles<msg::FriendActionMsg> answer{[](const msg::FriendActionMsg& message) {
  if (message.action() == FriendNews::NobodyOfThatName) alert(mainView(), lang("hailFellowChaZHao"));
}};

}  // namespace

const HailFellowModel::List& HailFellowModel::getHailFellowList(int kind) const {
  // Lives as long as the program, so the reference returned for a kind without a list stays valid.
  // find() is used because operator[] would insert an entry and cannot be called on a const map.
  static const List nobody;
  const auto list = lists.find(kind);
  return list == lists.end() ? nobody : list->second;
}

const HailFellowVo* HailFellowModel::getHailFellow(int kind, int64_t userId) const {
  return getHailFellowList(kind).find(userId);
}

int HailFellowModel::canList(int64_t userId) const {
  // The order decides for somebody in several lists: one who is both friend and close friend
  // counts as Friends. Senders of flowers are not looked for.
  for (const int kind : {FriendList::Friends, FriendList::Blocked, FriendList::Requests, FriendList::Close})
    if (isStayList(kind, userId)) return kind;
  return 0;
}
