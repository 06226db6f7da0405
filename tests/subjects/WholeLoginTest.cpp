/*
 * Runs a client against a server that lives in a test folder and checks what reaches the client's
 * models and events after a login. The fixture points the client at that server, enter() sets off
 * the chain from registering to the login, and soon() steps the stage until the awaited result
 * shows. The tests that read heard first choose with note() which events are written into it. Two
 * of them also cut the connection and log in again, to compare the client's state before and
 * after.
 */
#include <thread>

#include "game/activity/ExcitingActivityModel.h"
#include "game/adviser/ArmyAdviserModel.h"
#include "game/core/TessarConfig.h"
#include "game/escort/DeliveryModel.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/growth/BookModel.h"
#include "game/growth/DanceSoulModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/RecruitModel.h"
#include "game/item/ItemModel.h"
#include "game/item/ItemQuestions.h"
#include "game/net/AccountServer.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/social/MailBoxModel.h"
#include "game/ui/Modules.h"
#include "game/welfare/DailyModel.h"
#include "game/welfare/DailyQuestInfo.h"
#include "game/welfare/SignModel.h"
#include "proto/Activities.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/VipFunc.h"
#include "proto/player.pb.h"
#include "tests/TestFolder.h"
#include "tests/subjects/Playing.h"
#include "tests/subjects/SmallServer.h"

using namespace testing;

namespace {

// A client and the real server, from the account to the game.
class WholeLoginTest : public Playing {
 protected:
  // The members are built before this body runs, so the server already has an address to give.
  WholeLoginTest() {
    readConfig(readFile("config/config.xml").value_or(""));
    useLoginServer(server.address());
  }

  // Answers are taken in while the stage steps, so waiting means stepping. After 10'000 rounds of
  // at least 1 ms, ten seconds or more, it gives up and returns the condition's last value, which
  // lets the caller's assertion fail instead of hanging.
  template <class Condition>
  bool soon(Condition condition) {
    for (int i = 0; i < 10'000 && !condition(); ++i) {
      stage.step();
      std::this_thread::sleep_for(1ms);
    }
    return condition();
  }

  // Only starts the chain: each reply triggers the next request, so callers must go on with
  // soon(). A failed registration ends the chain here, and the caller's wait then runs out.
  void enter() {
    registerAccount(player, "tom", "secret", [this](const AccountReply<LoggedIn>& account) {
      ASSERT_TRUE(account) << account.failure;
      goToGame(player, account.good, account.good.servers.at(0).sid,
               [](const AccountReply<Ticket>& ticket) { logIn(ticket.good); });
    });
  }

  // Needs ChooseSexSuccess among the noted events and something in heard already, because back()
  // on an empty list is undefined. The tests therefore wait for the first event of the login
  // before they call it.
  void takeRole() {
    msg::ChooseSexReqMsg role;
    role.set_name("关羽张飞");
    role.set_sex("w");
    send(role);
    ASSERT_TRUE(soon([this] { return heard.back() == "ChooseSexSuccess"; }));
  }

  Owner player;
  // Declared before the server, which takes its path from it. Destruction runs the other way, so
  // the server is gone before its folder.
  TestFolder folder;
  SmallServer server{folder.path / "server"};
};

}  // namespace

TEST_F(WholeLoginTest, tellsEverythingInItsOrder) {
  // UserBaseDataChange, EquipUpdateSuccess and RecruitComplete are noted though the list below
  // lacks them: a first login must not announce them.
  note<UserLoginDataOk, UserBaseDataChange, UpdateMorale, UpdatePower, UpdateUpStarInfo, EquipUpdateSuccess,
       VipCountUpData, BookDataUpdate, DanceSoulServerRes, ArmyAdviserUpdate, RecruitComplete>();
  enter();
  ASSERT_TRUE(soon([this] { return !heard.empty() && heard.back() == "ArmyAdviserUpdate"; }));
  EXPECT_THAT(heard,
              ElementsAre("UserLoginDataOk", "UpdateMorale", "UpdatePower", "UpdateUpStarInfo",
                          "VipCountUpData", "BookDataUpdate", "DanceSoulServerRes", "ArmyAdviserUpdate"));
  const UserVo& user = model<UserModel>().userVo;
  EXPECT_EQ(user.level, 1);
  EXPECT_EQ(user.sex, "") << "no role yet";
  EXPECT_GT(user.fightForce, 0) << "the line-up comes before the heroes";
  EXPECT_GT(user.morale, 0);

  heard.clear();
  // The second login meets models that are already filled. It must add UserBaseDataChange right
  // after the first event, and it must not append the same hero again.
  model<GameSocket>().lose("a test");
  logInAgain();
  ASSERT_TRUE(soon([this] { return !heard.empty() && heard.back() == "ArmyAdviserUpdate"; }));
  EXPECT_EQ(heard.at(1), "UserBaseDataChange") << "screens may be open";
  EXPECT_EQ(model<HeroModel>().getHeroList().size(), 1);
}

TEST_F(WholeLoginTest, whatThePlayerDoesComesBackToHim) {
  note<ArmyAdviserUpdate, ChooseSexSuccess>();
  enter();
  ASSERT_TRUE(soon([this] { return !heard.empty(); }));
  takeRole();
  const ItemModel& items = model<ItemModel>();
  const UserVo& user = model<UserModel>().userVo;
  ASSERT_EQ(items.getBagItemCount(Bag::Equip), 2) << "a first sword and armour";
  const int64_t weak = user.fightForce;
  ask(MoveItem{Bag::Equip, 0, ROLE_HERO, 0});
  // Still pending, because the stage has not stepped since the request. Once the sword counts in
  // the fight force, the request must be settled too.
  EXPECT_TRUE(waiting<MoveItem>());
  EXPECT_TRUE(soon([&] { return user.fightForce > weak; }));
  EXPECT_FALSE(waiting<MoveItem>());
  EXPECT_TRUE(items.isHeroEquip(ItemType::Weapon, ROLE_HERO));

  // A refused move has to end the waiting as well, or the client would hold the request open for
  // good.
  ask(MoveItem{Bag::Equip, 7, ROLE_HERO, 1});
  EXPECT_TRUE(soon([] { return !waiting<MoveItem>(); })) << "there is nothing in cell 7";

  send(request(Ask::AskBeforeSpending, {0, VipFunc::OfferPeaches}));
  EXPECT_TRUE(soon([] { return !model<VipModel>().isHasTips(VipFunc::OfferPeaches); }));
}

TEST_F(WholeLoginTest, aSwordSoldWhileTheWireWasCutIsGone) {
  note<LoginComplete, ChooseSexSuccess, EquipSellSuccess>();
  enter();
  ASSERT_TRUE(soon([this] { return !heard.empty(); }));
  takeRole();
  const ItemModel& items = model<ItemModel>();
  // A copy, since the test still needs the sword's place and id after the item has left the model.
  const ItemVo sword = *items.getDataItem(ItemType::Weapon, 1);

  heard.clear();
  std::vector<Ending> endings;
  ask(player, SellEquip{sword.containerId, sword.containerIndex},
      [&](Ending how) { endings.push_back(how); });
  // Sleeps without stepping the stage, so the client has not handled the server's answer when the
  // connection is cut.
  std::this_thread::sleep_for(200ms);  // the server has sold it
  model<GameSocket>().lose("a test");
  // The cut itself ends the request, before any further step. Lost says nothing about the sale, so
  // the sword stays in the bag until the next login shows that it is gone.
  EXPECT_THAT(endings, ElementsAre(Ending::Lost));
  EXPECT_TRUE(items.getItem(sword.signalId));
  logInAgain();
  ASSERT_TRUE(soon([this] { return !heard.empty() && heard.back() == "LoginComplete"; }));
  EXPECT_FALSE(items.getItem(sword.signalId));
  // Heard was cleared before the sale, so this one event covers both the lost answer and the new
  // login: the sale is announced once, neither dropped nor doubled.
  EXPECT_EQ(std::ranges::count(heard, "EquipSellSuccess"), 1);
  EXPECT_EQ(items.getBagItemCount(Bag::Equip), 1) << "the armour";
}

TEST_F(WholeLoginTest, knowsWhatWaitsForThePlayer) {
  enter();
  // Waits on a model instead of an event. As this is the last thing asked for, the checks below
  // can read the other models without waits of their own.
  ASSERT_TRUE(soon([] { return model<DeliveryModel>().baseVo.transcount > 0; })) << "asked last of all";
  EXPECT_EQ(model<MailBoxModel>().canIsRead(), 1);
  EXPECT_FALSE(model<SignModel>().isSign());
  EXPECT_GT(model<SignModel>().day, 0);
  EXPECT_EQ(model<DailyModel>().questV.size(), table<DailyQuestInfo>().size());
  EXPECT_TRUE(model<ExcitingActivityModel>().activeInfoHash.find(Activity::LevelGifts));
  EXPECT_TRUE(model<ExcitingActivityModel>().isGet7Award());
  const XiaoYaoYouModel& game = model<XiaoYaoYouModel>();
  ASSERT_TRUE(game.nowMap());
  EXPECT_TRUE(game.nowMap()->points.find(game.nowPoint));
  EXPECT_FALSE(isOpen(XIAOYAOYOU)) << "the board opens only when the player wants it";
}
