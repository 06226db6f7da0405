#include "game/activity/ExcitingActivityModel.h"
#include "game/campaign/ChallengeModel.h"
#include "game/economy/StoreModel.h"
#include "game/escort/DeliveryModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/RecruitModel.h"
#include "game/item/ItemModel.h"
#include "game/net/Notes.h"
#include "game/player/RollCall.h"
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
  void expectFirstListToReplace(List list, Known known) {
    logIn();
    handle(list({1, 2, 3}));
    endLogin();
    handle(list({4}));
    EXPECT_THAT(known(), UnorderedElementsAre(1, 2, 3, 4)) << "lists add to what is known";
    logIn();
    handle(list({2, 5}));
    endLogin();
    EXPECT_THAT(known(), UnorderedElementsAre(2, 5)) << "the others went while nobody could tell";
    handle(list({6}));
    EXPECT_THAT(known(), UnorderedElementsAre(2, 5, 6));
  }

  static void logIn() {
    model<UserModel>().isLoginComplete = false;
    model<UserModel>().loginOk();
  }
  static void endLogin() {
    model<UserModel>().isLoginComplete = true;
    endRollCalls();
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
  expectFirstListToReplace(
      listOf<msg::ItemListResMsg>([](auto& message, int id) { message.add_item()->set_signalid(id); }),
      [] { return keysOf(model<ItemModel>().allItemList()); });
  EXPECT_EQ(heard.size(), 3) << "screens that are open hear of it";
}

TEST_F(ReconnectTest, mailsThatAreGoneAreGone) {
  note<DeleteMail>();
  expectFirstListToReplace(
      listOf<msg::MailListResMsg>([](auto& message, int id) { message.add_mail()->set_id(id); }),
      [] { return keysOf(model<MailBoxModel>().allMails()); });
  EXPECT_EQ(heard.size(), 3);
}

// A server may tell of them in several lists, or long after the others.
TEST_F(ReconnectTest, nobodyIsMissedBeforeTheLoginIsOver) {
  const auto list =
      listOf<msg::HeroListResMsg>([](auto& message, int id) { message.add_hero()->set_id(id); });
  const auto known = [] { return keysOf(model<HeroModel>().getHeroList()); };
  logIn();
  handle(list({1, 2, 3}));
  endLogin();
  logIn();
  for (const int id : {1, 3}) {
    handle(list({id}));
    EXPECT_THAT(known(), UnorderedElementsAre(1, 2, 3));
  }
  logIn();  // the line has broken once more
  endLogin();
  EXPECT_THAT(known(), UnorderedElementsAre(1, 2, 3)) << "no list has come";
  handle(list({2, 3}));
  EXPECT_THAT(known(), UnorderedElementsAre(2, 3));
}

TEST_F(ReconnectTest, heroesWhoAreGoneAreGone) {
  expectFirstListToReplace(
      listOf<msg::HeroListResMsg>([](auto& message, int id) { message.add_hero()->set_id(id); }),
      [] { return keysOf(model<HeroModel>().getHeroList()); });
}

TEST_F(ReconnectTest, dismissedHeroesAreToldAnew) {
  expectFirstListToReplace(
      listOf<msg::HeroHireResMsg>([](auto& message, int id) { message.add_absentheros(id); }),
      [] { return model<RecruitModel>().left; });
}

TEST_F(ReconnectTest, cartsThatAreGoneAreGone) {
  note<DeliveryClose>();
  expectFirstListToReplace(
      listOf<msg::TransAllFoodResMsg>([](auto& message, int id) { message.add_translist()->set_userid(id); }),
      [] { return keysOf(model<DeliveryModel>().carts()); });
  EXPECT_EQ(heard.size(), 3);
}

TEST_F(ReconnectTest, activitiesThatAreOverAreOver) {
  expectFirstListToReplace(
      listOf<msg::ActiveCsvResMsg>([](auto& message, int id) { message.add_csvactive()->set_activeid(id); }),
      [] { return keysOf(model<ExcitingActivityModel>().activeInfoHash); });
  expectFirstListToReplace(listOf<msg::ActiveInfoResMsg>(
                               [](auto& message, int id) { message.add_activeinfo()->set_activeid(id); }),
                           [] { return keysOf(model<ExcitingActivityModel>().activeHash); });
}

TEST_F(ReconnectTest, whatWasAskedForOnceIsAskedForAgain) {
  handle(msg::StoreResMsg());
  handle(msg::ChallengeListResMsg());
  EXPECT_TRUE(model<StoreModel>().buyBackList);
  EXPECT_TRUE(model<ChallengeModel>().isListed());
  model<UserModel>().loginOk();
  EXPECT_FALSE(model<StoreModel>().buyBackList);
  EXPECT_FALSE(model<ChallengeModel>().isListed());
}

TEST_F(ReconnectTest, whatWasSeenJustBeforeStaysSeen) {
  leaveNote(request(Ask::StorySeen));
  handle(msg::PlayerInfoResMsg());  // of a server that has not read it
  EXPECT_FALSE(model<UserModel>().userStorylineVo.storylineOpenMovieFlag);

  leaveNote(friendRequest(FriendAction::LookAtFlowers, 9));
  msg::FriendPopupResMsg friends;
  for (const int sender : {8, 9}) friends.add_flowerlist()->set_userid(sender);
  handle(friends);
  EXPECT_THAT(keysOf(model<HailFellowModel>().getHailFellowList(FriendList::Flowers)), ElementsAre(8));
}
