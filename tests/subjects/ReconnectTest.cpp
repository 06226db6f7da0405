/*
 * Checks what the models keep when a connection breaks and the server lists everything again.
 * Messages go straight to handle(), and the models are read back afterwards. A list normally adds
 * to what is known; one marked whole replaces it, and what it leaves out is gone. The last two
 * tests take other sides of a new login: what was asked for has to be asked for again, and what
 * the player has seen stays seen although the server does not know it yet.
 */
#include "game/activity/ExcitingActivityModel.h"
#include "game/campaign/ChallengeModel.h"
#include "game/economy/StoreModel.h"
#include "game/escort/DeliveryModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/RecruitModel.h"
#include "game/item/ItemModel.h"
#include "game/net/Notes.h"
#include "game/player/UserModel.h"
#include "game/social/HailFellowModel.h"
#include "game/social/HailFellowerSend.h"
#include "game/social/MailBoxModel.h"
#include "proto/Friends.h"
#include "proto/campaign.pb.h"
#include "proto/hero.pb.h"
#include "proto/item.pb.h"
#include "proto/player.pb.h"
#include "proto/road.pb.h"
#include "proto/social.pb.h"
#include "proto/store.pb.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

// What the server lists after a login, and once more after the connection was broken.
class ReconnectTest : public Playing {
 protected:
  using Ids = std::vector<int>;

  // Told before the connection broke, after the next login, and later on; then what is known.
  template <class List, class Known>
  void expectWholeListToReplace(List list, Known known) {
    // One builder serves both kinds of list, as whole is set on the finished message. The last
    // list is not whole, which shows that adding works again after a replacement.
    const auto tell = [&](const Ids& ids, bool isWhole = false) {
      auto message = list(ids);
      if (isWhole) message.set_whole(true);
      handle(message);
    };
    tell({1, 2, 3});
    tell({4});
    EXPECT_THAT(known(), UnorderedElementsAre(1, 2, 3, 4)) << "lists add to what is known";
    tell({2, 5}, true);
    EXPECT_THAT(known(), UnorderedElementsAre(2, 5)) << "the others went while nobody could tell";
    tell({6});
    EXPECT_THAT(known(), UnorderedElementsAre(2, 5, 6));
  }

  template <class Map>
  static Ids keysOf(const Map& map) {
    Ids keys;
    for (const auto& [key, value] : map) keys.push_back(static_cast<int>(key));
    return keys;
  }

  // A message that lists something by its numbers.
  template <class ListMessage, class Add>
  static auto listOf(Add add) {
    // add is copied, since the returned function is called after listOf() has ended.
    return [add](const Ids& ids) {
      ListMessage message;
      for (const int id : ids) add(message, id);
      return message;
    };
  }
};

}  // namespace

TEST_F(ReconnectTest, itemsThatAreGoneAreGone) {
  note<EquipSellSuccess>();
  expectWholeListToReplace(
      listOf<msg::ItemListResMsg>([](auto& message, int id) { message.add_item()->set_signalid(id); }),
      [] { return keysOf(model<ItemModel>().allItemList()); });
  // 1, 3 and 4 are missing from the whole list {2, 5}: one event for each, and none for the lists
  // that only add.
  EXPECT_EQ(heard.size(), 3) << "screens that are open hear of it";
}

TEST_F(ReconnectTest, mailsThatAreGoneAreGone) {
  note<DeleteMail>();
  expectWholeListToReplace(listOf<msg::MailListResMsg>([](auto& message, int id) {
                             message.add_mail()->set_id(id);
                             // A mail list also names the mails that exist in a field of its own,
                             // all, beside those it carries.
                             message.add_all(id);
                           }),
                           [] { return keysOf(model<MailBoxModel>().allMails()); });
  EXPECT_EQ(heard.size(), 3);
}

TEST_F(ReconnectTest, mailsThatFollowInAnotherListStay) {
  msg::MailListResMsg mails;
  for (const int id : {1, 2, 3}) mails.add_mail()->set_id(id);
  handle(mails);
  // Leaves only mail 3 in the message, while all will name 1 and 3. Mail 1 stays because all
  // decides, not what the message carries; 2 is in neither and goes.
  mails.mutable_mail()->DeleteSubrange(0, 2);
  mails.set_whole(true);
  for (const int id : {1, 3}) mails.add_all(id);
  handle(mails);
  EXPECT_THAT(keysOf(model<MailBoxModel>().allMails()), UnorderedElementsAre(1, 3));
}

TEST_F(ReconnectTest, heroesWhoAreGoneAreGone) {
  expectWholeListToReplace(
      listOf<msg::HeroListResMsg>([](auto& message, int id) { message.add_hero()->set_id(id); }),
      [] { return keysOf(model<HeroModel>().getHeroList()); });
}

TEST_F(ReconnectTest, dismissedHeroesAreToldAnew) {
  expectWholeListToReplace(
      listOf<msg::HeroHireResMsg>([](auto& message, int id) { message.add_absentheros(id); }),
      [] { return model<RecruitModel>().left; });
}

TEST_F(ReconnectTest, cartsThatAreGoneAreGone) {
  note<DeliveryClose>();
  expectWholeListToReplace(
      listOf<msg::TransAllFoodResMsg>([](auto& message, int id) { message.add_translist()->set_userid(id); }),
      [] { return keysOf(model<DeliveryModel>().carts()); });
  EXPECT_EQ(heard.size(), 3);
}

TEST_F(ReconnectTest, activitiesThatAreOverAreOver) {
  // Mind the names: ActiveCsvResMsg fills activeInfoHash, and ActiveInfoResMsg below fills
  // activeHash. Each is replaced by its own message alone.
  expectWholeListToReplace(
      listOf<msg::ActiveCsvResMsg>([](auto& message, int id) { message.add_csvactive()->set_activeid(id); }),
      [] { return keysOf(model<ExcitingActivityModel>().activeInfoHash); });
  expectWholeListToReplace(listOf<msg::ActiveInfoResMsg>(
                               [](auto& message, int id) { message.add_activeinfo()->set_activeid(id); }),
                           [] { return keysOf(model<ExcitingActivityModel>().activeHash); });
}

TEST_F(ReconnectTest, whatWasAskedForOnceIsAskedForAgain) {
  // Empty answers are enough, because the models remember that an answer came, not that it held
  // something. A new login has to clear that, since the answer may be out of date.
  handle(msg::StoreResMsg());
  handle(msg::ChallengeListResMsg());
  EXPECT_TRUE(model<StoreModel>().buyBackList);
  EXPECT_TRUE(model<ChallengeModel>().isListed());
  model<UserModel>().loginOk();
  EXPECT_FALSE(model<StoreModel>().buyBackList);
  EXPECT_FALSE(model<ChallengeModel>().isListed());
}

TEST_F(ReconnectTest, whatWasSeenJustBeforeStaysSeen) {
  // The note stands for something the server has yet to read, so it has to win over the older
  // state that arrives after it.
  leaveNote(request(Ask::StorySeen));
  handle(msg::PlayerInfoResMsg());  // of a server that has not read it
  EXPECT_FALSE(model<UserModel>().userStorylineVo.storylineOpenMovieFlag);

  leaveNote(friendRequest(FriendAction::LookAtFlowers, 9));
  // Flowers from 8 and 9 are listed, but the note says that those of 9 were looked at, so only 8
  // is left.
  msg::FriendPopupResMsg friends;
  for (const int sender : {8, 9}) friends.add_flowerlist()->set_userid(sender);
  handle(friends);
  EXPECT_THAT(keysOf(model<HailFellowModel>().getHailFellowList(FriendList::Flowers)), ElementsAre(8));
}
