// Friends and those who would like to be, flowers for them and from them.

#include "proto/Friends.h"
#include "game/social/HailFellowModel.h"
#include "game/ui/Modules.h"
#include "tools/tour/Tour.h"

namespace {

// Fills the friends' model with people made up here and pictures the screens that show them.
// person builds an entry, whose param depends on the list: whether a friend is here or offline, or
// how many flowers were sent. Entries are added first, and one event afterwards tells listeners
// that the model has changed. Even ids are men and odd ones women.
HailFellowVo person(int64_t id, const std::string& name, int list, int param = HailFellowVo::UNKNOWN) {
  return {.userId = id, .name = name, .type = list, .level = 30, .isMan = id % 2 == 0, .param = param};
}

void addFriends() {
  HailFellowModel& fellows = model<HailFellowModel>();
  constexpr int HERE = 1;
  fellows.addHailFellow(person(78, "云中鹤", FriendList::Friends, HERE));
  fellows.addHailFellow(person(79, "貂蝉", FriendList::Friends, HERE));
  fellows.addHailFellow(person(80, "踏雪无痕", FriendList::Friends, HailFellowVo::OFFLINE));
  // The same id as a friend above, now in the blocked list too, so one person stands in both.
  fellows.addHailFellow(person(79, "貂蝉", FriendList::Blocked));
  fellows.addHailFellow(person(77, "阿布", FriendList::Requests));
  fellows.addHailFellow(person(81, "小乔流水", FriendList::Requests));
  emit(HailFellowDataCom{});
}

const TourPart friends(61, [](Tour& tour) {
  tour.goOnAs("veteran");
  int64_t sender = 90;
  // Four senders with ids 90 to 93 under one name. The ids differ, so the two gifts of a single
  // flower come from different people.
  for (const int flowers : {1, 9, 99, 1})
    model<HailFellowModel>().addHailFellow(person(sender++, "貂蝉", FriendList::Flowers, flowers));
  emit(FlowerCom{});
  tour.pass(300ms);
  tour.picture("201-flowers-from-others");
  tour.tap("btn_songhua2button");
  tour.pass(500ms);
  tour.picture("201-who-sent-them");
  tour.tap("btn_quedingbutton");

  open(HAILFELLOW);
  tour.waitFor("the friends", there("con_friends"));
  addFriends();  // the server's list has come first
  tour.pass(1s);
  tour.picture("201-friends");
  tour.tapAt({110, 100});
  tour.pass(300ms);
  tour.picture("201-a-friend-to-talk-to");
  tour.tapAt({110, 180});
  tour.pass(300ms);
  tour.picture("201-one-who-is-not-heard");
  tour.tap("btn_dtbutton");
  tour.pass(300ms);
  tour.picture("201-who-would-be-a-friend");
  tour.tap("btn_tjhybutton");
  tour.pass(300ms);
  tour.picture("201-a-name-is-asked-for");
  tour.tap("btn_quxiaobutton");
  tour.leave(HAILFELLOW.name);

  // Id and name are those of a friend added above.
  open(SENDFLOWER, {79, "貂蝉"});
  tour.waitFor("the flowers", there("btn_huaabutton"));
  tour.pass(500ms);
  tour.picture("201-flowers-to-give");
  tour.leave(SENDFLOWER.name);
});

}  // namespace
