/*
 * Lets a player do the tutorial just as the server announces it, and checks that no task is told
 * that he cannot do. The server sends its list of tasks, doWhatIsAnnounced() picks one from it,
 * doStep() turns it into a request, and listen() reads the answers and takes over the new list.
 * This goes round until the list is empty, and the order of the steps is then compared. What a
 * step needs, such as the place of an item, is read from the saved player. The shorter tests start
 * with prepared tasks and check awards, reports by the client and progress made before a task
 * came.
 */
#include "game/campaign/StorylineMapInfo.h"
#include "game/guide/GuidInfo.h"
#include "proto/Battle.h"
#include "proto/Buildings.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/Souls.h"
#include "proto/campaign.pb.h"
#include "proto/formation.pb.h"
#include "proto/item.pb.h"
#include "proto/league.pb.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/campaign/Campaign.h"
#include "server/formation/LineUps.h"
#include "server/item/Items.h"
#include "tests/server/Fighting.h"

using namespace testing;

namespace {

// Somebody who does what the tutorial tells him, and nothing else.
class GuideTest : public Fighting {
 protected:
  static std::vector<GuideTask> tasksIn(const msg::GuideResMsg& list) {
    std::vector<GuideTask> tasks;
    for (const msg::Quest& quest : list.quests()) {
      // The protocol carries the number twice, and both have to agree.
      EXPECT_EQ(quest.questid(), quest.actionid());
      tasks.push_back({quest.questid(), quest.nowcount()});
    }
    return tasks;
  }
  std::vector<GuideTask> hearTasks() {
    const auto list = tom.hear<msg::GuideResMsg>();
    // A task -1 stands for no message at all, which is something else than an empty list.
    return list ? tasksIn(*list) : std::vector<GuideTask>{{-1}};
  }

  // Until all that he has asked for is answered.
  void listen() {
    // Serves as an end mark: requests are answered in order, so once this answer is there, those
    // before it are dealt with.
    ask(Ask::Challenges, {});
    // The name is qualified because the testing namespace, opened above, has a Message too.
    while (const auto message = tom.hear<::Message>()) {
      ASSERT_FALSE(dynamic_cast<const msg::ErrorResMsg*>(message.get())) << "refused";
      // The last list wins. When none comes, the old tasks stay, and doWhatIsAnnounced() notices
      // that nothing has changed.
      if (const auto* list = dynamic_cast<const msg::GuideResMsg*>(message.get())) tasks = tasksIn(*list);
      if (dynamic_cast<const msg::ChallengeListResMsg*>(message.get())) return;
    }
    FAIL() << "no answer";
  }

  // What he is told is on disk already.
  Player tomNow() const { return readPlayer(content(folder / "players/10001.json")); }

  // Takes the first item of this type, which has to exist. The slot on the hero is the type less
  // one, so a weapon, type 1, goes to slot 0.
  void wear(int type) {
    const Player player = tomNow();
    const Item item = *std::ranges::find(player.items, type, &Item::type);
    ask(Ask::MoveItem, {item.container, item.cell, ROLE_HERO, type - 1});
  }

  // The last hero in the list is the newest. He gets the first seat that holds 0, a free one; a
  // seat with -1 isn't open. There has to be a free seat.
  void lineUpTheNewest() {
    const Player player = tomNow();
    const SavedLineUp& lineUp = player.lineUps.front();
    std::vector<int> seats = seatsOf(player, lineUp);
    *std::ranges::find(seats, 0) = player.heroes.back().id;
    msg::ZhenfaReqMsg wish;
    wish.set_currentlyzhenfaid(lineUp.formation);
    wish.add_params()->set_id(lineUp.formation);
    wish.mutable_params(0)->set_position(joined(seats));
    tom.send(wish);
  }

  // No seats are sent along, so the wish is about the skill and not about who stands where.
  void lead(int skill) {
    msg::ZhenfaReqMsg wish;
    wish.set_currentlyzhenfaid(1);
    wish.set_skillid(skill);
    tom.send(wish);
  }

  // Looks for a gem in the bag and not for any gem, since one that is set already has a talisman
  // as its container. This lets the step be done twice with two gems.
  void setGem() {
    const Player player = tomNow();
    const Item gem = *std::ranges::find(player.items, int{Bag::Gem}, &Item::container);
    ask(Ask::SetGem, {gem.container, gem.cell, ROLE_HERO, ItemType::Talisman - 1, 0});
  }
  // Here the first gem of all is taken, wherever it is, and named by its id. It has to sit in the
  // worn talisman, so the gems must be set before.
  void trainGem() {
    const Player player = tomNow();
    const Item gem = *std::ranges::find(player.items, int{ItemType::Gem}, &Item::type);
    ask(Ask::TrainGem, {ROLE_HERO, ItemType::Talisman - 1, gem.id, 0});
  }

  void upgradeMagicWeapon() {
    const Player player = tomNow();
    msg::MagicStageReqMsg wish;
    wish.set_signalid(std::ranges::find(player.items, int{ItemType::MagicWeapon}, &Item::type)->id);
    wish.set_msgtype(MagicAction::Upgrade);
    tom.send(wish);
  }

  void foundLeague() {
    msg::LeagueReqMsg wish;
    wish.set_action(LeagueAction::Found);
    wish.add_intparams(1);
    wish.add_strparams("龙虎");
    tom.send(wish);
  }

  void recruit(int hero) {
    msg::HireHeroReqMsg wish;
    wish.set_msgtype(RecruitState::Open);
    wish.set_heroid(hero);
    tom.send(wish);
  }

  // One request for each task, with the least that fulfils it. Tasks that need several steps come
  // here again for each of them.
  void doStep(int task) {
    constexpr int FIRST_HERO = 1, NEXT_HERO = 2, RING = 11;
    switch (task) {
      case GuidActionId::FirstSearch:
        return ask(Ask::SearchHeroes, {1, 1});
      case GuidActionId::SecondSearch:
        return ask(Ask::SearchHeroes, {1, 2});
      case GuidActionId::FillLineUp:
        return lineUpTheNewest();
      case GuidActionId::WearEquipment:
        return wear(ItemType::Weapon);
      case GuidActionId::StrengthenEquipment:
        return ask(Ask::StrengthenEquip, {ROLE_HERO, 0});
      case GuidActionId::LightBookStar:
        return ask(Ask::LightStar, {1});
      case GuidActionId::RaiseReputation:
        return ask(Ask::RaisePrestige, {});
      case GuidActionId::WearMagicWeapon:
        return wear(ItemType::MagicWeapon);
      case GuidActionId::UpgradeMagicWeapon:
        return upgradeMagicWeapon();
      case GuidActionId::StudyWithAdviser:
        return ask(Ask::OfferToAdviser, {1});
      case GuidActionId::TrainHero:
        return ask(Ask::TrainHero, {1, FIRST_HERO});
      case GuidActionId::DigInQuarry:
        return ask(Ask::Dig, {1});
      case GuidActionId::VisitHome:
        return ask(Ask::Produce, {Building::StrengthenStones, RING});
      case GuidActionId::BackToCampaign:
        // The way back is something that the client alone can see, so it reports the step itself.
        return ask(Ask::GuideStepDone, {GuidActionId::BackToCampaign});
      case GuidActionId::RecruitHero:
        return recruit(NEXT_HERO);
      case GuidActionId::SwitchLeadSkill:
        return lead(1904);
      case GuidActionId::LookAtLeague:
        return foundLeague();
      case GuidActionId::WearTalisman:
        return wear(ItemType::Talisman);
      case GuidActionId::SetGems:
        return setGem();
      case GuidActionId::TrainGem:
        return trainGem();
      case GuidActionId::PlayBoardGame:
        return ask(Ask::BoardGame, {BoardAction::Roll});
      case GuidActionId::OpenChallenges:
        return fight(BattleType::Challenge, 1);
      case GuidActionId::RaiseHeroStar:
        return ask(Ask::TrainHero, {2, FIRST_HERO});
    }
    // Reached by a task that the server announces and no case knows. A new task therefore needs a
    // case here.
    FAIL() << "nobody has shown how to do " << task;
  }

  // As the main screen names them: the first one that runs, and only then those that are done.
  void doWhatIsAnnounced() {
    while (!tasks.empty()) {
      // A task runs while its steps are fewer than the count in the table. With a count of 2 it is
      // still chosen at 1 and is done at 2.
      const auto running = std::ranges::find_if(
          tasks, [](const GuideTask& task) { return task.steps < table<GuidInfo>().find(task.id)->count; });
      const std::vector<GuideTask> before = tasks;
      if (running == tasks.end()) {
        // Nothing runs any more, so the first finished task is cashed in, which takes it off the
        // list and may bring new ones.
        ask(Ask::TakeGuideAward, {tasks.front().id});
      } else {
        // Noted for every step and not for every task, so a task of two steps appears twice.
        done.push_back(running->id);
        doStep(running->id);
      }
      ASSERT_NO_FATAL_FAILURE(listen()) << "at " << before.front().id;
      // A step that changes nothing would be chosen again without end, so the test stops here.
      ASSERT_NE(tasks, before) << "nothing came of it";
    }
  }

  // War souls of such a level that the fights on the way are won and the tests depend on the tasks
  // alone.
  static json invincible() {
    return {{WarSoul::Attack, {{"level", 100'000}}}, {WarSoul::Troops, {{"level", 100'000}}}};
  }

  // What the server has announced last. The saved player can have more tasks, since those that he
  // cannot do yet are held back.
  std::vector<GuideTask> tasks;
  std::vector<int> done;
};

}  // namespace

TEST_F(GuideTest, nobodyIsToldToDoWhatHeCannot) {
  play({{"items", {{{"type", ItemType::Weapon}, {"row", 1}}, {{"type", ItemType::Armor}, {"row", 1}}}},
        {"warSouls", invincible()}});
  for (const int point : table<StorylineMapInfo>().find(301)->allPoint) {
    // The first point is only reported as ended, while the others are fought.
    point == 20001 ? ask(Ask::EndBattle, {BattleType::Storyline, point})
                   : fight(BattleType::Storyline, point);
    // The list that came with the point has to be read before it is worked off.
    ASSERT_NO_FATAL_FAILURE(listen()) << point;
    ASSERT_NO_FATAL_FAILURE(doWhatIsAnnounced()) << "after " << point;
  }
  EXPECT_EQ(tomNow().campaign.map, 302);
  EXPECT_THAT(done, ElementsAre(17, 18, 15, 1, 2, 5, 4, 11, 6, 7, 8, 21, 23, 9, 10));
  std::vector<int> waiting;
  // These two are saved but were not announced, otherwise the loop would have tried them.
  for (const GuideTask& task : tomNow().tasks) waiting.push_back(task.id);
  EXPECT_THAT(waiting, ElementsAre(3, 22)) << "for a lead skill and for souls";
}

TEST_F(GuideTest, whoeverHasWhatItTakesIsToldOfTheLaterTasks) {
  play({{"level", 20},
        {"warSouls", invincible()},
        {"star", 8},
        {"heroes", {{{"id", ROLE_HERO}}, {{"id", 1}, {"training", 20}}}},
        {"materials", {{4, 2}, {11, 2}, {106, 2}}},
        {"purse", {{"coin", 100'000}, {"gemFragments", 100}}},
        {"items",
         {{{"type", 4}, {"row", 1}},
          {{"type", 5}, {"row", 1}},
          {{"type", 5}, {"row", 4}}}},  // as the story has given them
        {"tasks",
         {{{"id", 3}},
          {{"id", 12}},
          {{"id", 13}},
          {{"id", 14}},
          {{"id", 16}},
          {{"id", 19}},
          {{"id", 20}},
          {{"id", 22}}}}});
  // The list of the login is the starting point. Left empty, there would be nothing to do and the
  // loop would end at once.
  tasks = hearTasks();
  doWhatIsAnnounced();
  // 14 stands there twice because two gems have to be set.
  EXPECT_THAT(done, ElementsAre(3, 12, 13, 14, 14, 16, 19, 20, 22));
}

TEST_F(GuideTest, theTasksOfAPointAreThereBeforeTheMapGoesOn) {
  play({});
  ask(Ask::EndBattle, {BattleType::Storyline, 20001});
  // The list of tasks has to be among the messages before the next points of the map. Coming
  // later, it would be missing here.
  EXPECT_THAT(tom.hearUntil<msg::NextNodesResMsg>(), Contains(msg::GuideResMsg().GetTypeName()));
  ASSERT_TRUE(tom.comeBack("tom"));
  EXPECT_THAT(hearTasks(), ElementsAre(GuideTask{17}, GuideTask{18})) << "and at every login";
}

// The merit field taught its lesson much later in former days.
TEST_F(GuideTest, whoPassedALessonBeforeItWasThereGetsItWhenHeComesIn) {
  // Works on a player in memory and asks catchUp() directly, without a login.
  const auto lessonsOf = [](const Player& player) {
    return std::ranges::count(player.tasks, int{GuidActionId::FightForMerit}, &GuideTask::id);
  };
  // The lesson is made up for from point 20055 to 20075. The points just outside, 20054 and 20076,
  // bring none.
  for (const auto& [point, lessons] : {std::pair(20054, 0), {20055, 1}, {20075, 1}, {20076, 0}}) {
    // Names the point in the message of a failure, as the checks are the same for all four.
    SCOPED_TRACE(point);
    Player player;
    player.campaign = {.map = point < 20070 ? 303 : 304, .point = point, .open = {point}};
    catchUp(player);
    EXPECT_EQ(lessonsOf(player), lessons);
    // The whole list is counted too, so that no other task slips in.
    EXPECT_EQ(player.tasks.size(), static_cast<size_t>(lessons)) << "and none that he had";
    player.tasks.clear();  // he has done it
    // Catching up twice must not bring the lesson back once it is done and gone from the list.
    catchUp(player);
    EXPECT_EQ(lessonsOf(player), 0);
  }
}

TEST_F(GuideTest, anAwardIsPaidOnce) {
  play({{"tasks", {{{"id", 18}, {"steps", 1}}, {{"id", 17}}}}});
  ask(Ask::TakeGuideAward, {17});
  EXPECT_TRUE(refused()) << "it runs";
  // Both requests are sent before an answer is read. The first is paid and the second refused.
  for (int i = 0; i < 2; ++i) ask(Ask::TakeGuideAward, {18});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), 2000);
  EXPECT_THAT(hearTasks(), ElementsAre(GuideTask{17}));
  EXPECT_TRUE(refused());
  // Waits until everything is answered, so that the saved player read next is the final one.
  listen();
  // One award of 2000 on top of the 2000 that he began with. A second payment would make it 6000.
  EXPECT_EQ(tomNow().purse.coin, 4000);
}

TEST_F(GuideTest, theClientReportsTheWayBackAndNothingElse) {
  play({{"tasks", {{{"id", 17}}, {{"id", 10}}}}});
  // Task 17 is one whose progress the server sees for itself, so a report from the client doesn't
  // count.
  ask(Ask::GuideStepDone, {17});
  EXPECT_TRUE(refused());
  ask(Ask::GuideStepDone, {10});
  EXPECT_THAT(hearTasks(), ElementsAre(GuideTask{17}, GuideTask{10, 1}));
}

// It once asked for the one that the story gave.
TEST_F(GuideTest, whoHasSetHisOnlyGemHasDoneThatLesson) {
  // The gem below names this id as its container, which is how it counts as set and not as lying
  // in the bag.
  constexpr int TALISMAN = 20001;
  play({{"items",
         {{{"id", TALISMAN}, {"type", ItemType::Talisman}, {"row", 1}},
          {{"type", ItemType::Gem}, {"row", 1}, {"container", TALISMAN}}}},
        {"tasks", {{{"id", GuidActionId::SetGems}, {"steps", 1}}}}});
  // One step was done and one was missing, but no gem is left in the bag to do it with. The login
  // therefore counts the second step.
  EXPECT_THAT(hearTasks(), ElementsAre(GuideTask{GuidActionId::SetGems, 2}));
}

// Nothing that he does again would tell the server.
TEST_F(GuideTest, whatIsDoneBeforeItsTaskComesCounts) {
  // The hero wears his equipment and hero 1 has a seat already, while the four tasks are stored
  // without a step.
  play({{"heroes", {{{"id", ROLE_HERO}, {"wears", {0, 1, 1, 1}}}, {{"id", 1}}}},
        {"lineUps",
         {{{"formation", 1}, {"seats", {-1, 1, 0, -1, -1, 900, 0, -1, -1, 0, -1, -1, -1, -1, -1, -1}}}}},
        {"tasks", {{{"id", 1}}, {{"id", 6}}, {{"id", 13}}, {{"id", 15}}}}});
  // All four come back with their one step done, in the order in which they were stored.
  EXPECT_THAT(hearTasks(), ElementsAre(GuideTask{1, 1}, GuideTask{6, 1}, GuideTask{13, 1}, GuideTask{15, 1}));
}
