/*
 * Checks how wins in the storyline and the challenges open further points, what they bring and how
 * often. Some tests play through the guest tom and read progress, awards and gains from the
 * messages; others call win and opponents on a Session in a World of their own, where the player
 * can be inspected directly. An invincible player makes wins certain, so that the rewards and not
 * the fights are tested. The clock stands still until a test moves it, which is how a new day
 * begins.
 */
#include <atomic>

#include "engine/platform/Time.h"
#include "game/campaign/ChallengePointInfo.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/item/GemstoneInfo.h"
#include "game/item/TalismanInfo.h"
#include "proto/Battle.h"
#include "proto/Items.h"
#include "proto/Souls.h"
#include "proto/campaign.pb.h"
#include "server/Connection.h"
#include "server/campaign/Campaign.h"
#include "tests/server/Fighting.h"
#include "tests/server/Prepared.h"
#include "tests/server/StandingClock.h"

using namespace testing;

namespace {

// Where wins lead, and what they bring.
class CampaignTest : protected StandingClock, public Fighting {
 protected:
  CampaignTest() : StandingClock(1'800'000'000'000) {}

  std::unique_ptr<msg::NextNodesResMsg> progress() { return tom.hear<msg::NextNodesResMsg>(); }
  std::unique_ptr<msg::PropertiesResMsg> gain() { return tom.hear<msg::PropertiesResMsg>(); }
  std::unique_ptr<msg::ChallengeListResMsg> challenges() { return tom.hear<msg::ChallengeListResMsg>(); }
  // Gives the morale, its limit and the milliseconds until the next point, or -1 when none is on
  // its way. Other number messages are dropped, and the result is empty if no morale was told.
  std::vector<int> morale() {
    auto told = tom.hear<msg::IntResMsg>();
    while (told && told->msgtype() != Told::Morale) told = tom.hear<msg::IntResMsg>();
    return told ? std::vector(told->params().begin(), told->params().end()) : std::vector<int>();
  }
};

// For example "9 x1" for a run that stands at point 9, and "-1 x0" when today's is used up.
std::string textOf(const msg::ChallengeInfo& map) {
  return std::to_string(map.nodeid()) + " x" + std::to_string(map.lefttimes());
}

// One against whom nobody stands.
Player invincible() {
  Player player = preparedPlayer(
      R"({"level": 90, "functions": [22], "lineUps": [{"formation": 1, "seats": [-1, 0, 0, -1, -1, 900, 0, -1, -1, 0, -1, -1, -1, -1, -1, -1]}]})");
  // His strength comes from these two souls and not from the line-up above; a test may lower one
  // of them to make a player who is weaker but still wins.
  player.warSouls[WarSoul::Attack].level = player.warSouls[WarSoul::Troops].level = 100'000;
  return player;
}

}  // namespace

TEST_F(CampaignTest, theFirstStoryAndTheFirstBattleComeOnce) {
  play({});
  ask(Ask::StorySeen, {});
  ask(Ask::EndBattle, {BattleType::Storyline, 20001});
  EXPECT_EQ(progress()->ShortDebugString(),
            R"(battleType: 1 chapterId: 301 nodeId: 20002 currentlyIds: "20002")");
  EXPECT_EQ(gain()->ShortDebugString(), "coin: 1000 exp: 40 blueSoul: 24 type: 10");
  // The second report of the same battle is acknowledged without another reward, and the next
  // point stays 20002.
  ask(Ask::EndBattle, {BattleType::Storyline, 20001});
  EXPECT_TRUE(isOver());
  const auto later = tom.comeBack("tom");
  EXPECT_EQ(later->zznodeid(), 20002);
  EXPECT_EQ(later->zzdialogflag(), 1);
}

// Without a client, since nobody could watch so many fights.
TEST_F(CampaignTest, everyPointOfTheStorylineOpensInItsTurn) {
  const Settings alone{.folder = folder / "alone"};
  // The world hands its log tasks to a function that drops them, so the fights run without waiting
  // for a log.
  World world(alone, [](WriteAheadLog::Task) {});
  Player player = invincible();
  Session session(player, world);
  std::set<int> opened;
  // The test follows the order of the table and wins each point once. A point that an earlier win
  // failed to open would stop it at the assertion.
  for (const StorylineMapInfo& map : table<StorylineMapInfo>())
    for (const int point : map.allPoint) {
      const std::vector<int>& open = player.campaign.open;
      // A set drops duplicates, so a difference in size means that a point was opened twice.
      EXPECT_EQ(std::set(open.begin(), open.end()).size(), open.size()) << "twice, before " << point;
      opened.insert(open.begin(), open.end());
      EXPECT_FALSE(opponents(player, BattleType::Storyline, point).fighters.empty()) << point;
      ASSERT_TRUE(win(session, BattleType::Storyline, point)) << point;
    }
  EXPECT_EQ(opened.size(), 560u);
  // 0 means that no point of the storyline is left.
  EXPECT_EQ(player.campaign.next(), 0);
  EXPECT_FALSE(win(session, BattleType::Storyline, 20570)) << "but its reward comes once";
}

TEST_F(CampaignTest, aFirstWinBringsThingsThatItsRewardShows) {
  Player player = invincible();
  player.campaign = {.point = 20013, .open = {20013}};
  playAs(player);
  // Only 20013 is open at the start; the second round relies on the first win having opened 20014.
  // The things are listed in the order in which the award names them.
  for (const auto& [point, things] : {std::pair(20013, std::vector{ItemType::Weapon, ItemType::Armor}),
                                      std::pair(20014, std::vector{ItemType::MagicWeapon})}) {
    fight(BattleType::Storyline, point);
    const auto award = tom.hear<msg::StorylineAwardResMsg>();
    const auto shown = gain();
    ASSERT_EQ(award->items_size(), static_cast<int>(things.size()));
    ASSERT_EQ(shown->otheritems_size(), award->items_size());
    for (int i = 0; i < award->items_size(); ++i) {
      const msg::ItemInfoResMsg& item = award->items(i);
      EXPECT_EQ(item.itemtype(), things[i]);
      EXPECT_EQ(item.itemid(), things[i] == ItemType::MagicWeapon ? 2 : 1);
      EXPECT_EQ(item.source(), ItemSource::Silent);
      // The shown reward names a magic weapon by the id of the single piece, but a weapon or armor
      // by its kind.
      EXPECT_EQ(shown->otheritems(i).id(),
                things[i] == ItemType::MagicWeapon ? item.signalid() : item.itemid());
      EXPECT_EQ(shown->otheritems(i).type(), item.itemtype());
    }
  }
}

TEST_F(CampaignTest, whatOpensTheTalismansBringsTheFirstAndGemsForTwoOfItsHoles) {
  Player player = invincible();
  player.campaign = {.map = 302, .point = 20039, .open = {20039}};
  playAs(player);
  fight(BattleType::Storyline, 20039);
  const auto award = tom.hear<msg::StorylineAwardResMsg>();
  const auto shown = gain();
  ASSERT_EQ(award->items_size(), 3);
  ASSERT_EQ(shown->otheritems_size(), 3);
  // Talismans and gems are shown by the id of the piece, as magic weapons are.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(shown->otheritems(i).id(), award->items(i).signalid());
  EXPECT_EQ(award->items(0).itemtype(), ItemType::Talisman);
  EXPECT_EQ(table<TalismanInfo>().find(award->items(0).itemid())->hole, 2);
  // The talisman is item 0, so the number of a hole is also the index of its gem in the award.
  for (const int hole : {1, 2}) {
    EXPECT_EQ(award->items(hole).itemtype(), ItemType::Gem);
    EXPECT_EQ(table<GemstoneInfo>().find(award->items(hole).itemid())->position, hole);
  }
}

TEST_F(CampaignTest, theFirstWinOverTheSleepingDragonBringsHisFan) {
  constexpr int ZHUGE_LIANG = 56, FAN = 12;
  Player player = invincible();
  // A map has seven points, so point 56 is the last one of map 8.
  player.campaign.challengeMap = 8;
  player.campaign.challengePoint = ZHUGE_LIANG;
  playAs(player);
  fight(BattleType::Challenge, ZHUGE_LIANG);
  // In a challenge the thing comes as a message of its own and not within a storyline award.
  const auto fan = tom.hear<msg::ItemInfoResMsg>();
  ASSERT_TRUE(fan);
  EXPECT_EQ(fan->itemid(), FAN);
  const auto shown = gain();
  ASSERT_EQ(shown->otheritems_size(), 1);
  EXPECT_EQ(shown->otheritems(0).id(), fan->signalid());
}

TEST_F(CampaignTest, aKeeperGivesHisMagicWeaponOnceWhateverBecomesOfIt) {
  constexpr int HUA_TUO = 10, HIS = 6, ZHUGE_LIANG = 56, FAIRY = 61, BOOK = 23;
  const Settings alone{.folder = folder / "alone"};
  World world(alone, [](WriteAheadLog::Task) {});
  const auto bag = [](Player& player, int row) {
    player.items.push_back({.id = 1, .type = ItemType::MagicWeapon, .row = row, .container = Bag::Equip});
  };
  // Here next is the point that he has reached, keeper the one he fights, and most the exact
  // number of pieces expected after the win. In the last two cases he owns the same book, but at
  // 57 he has already passed its former keeper, so it counts as the gift and stays the only one.
  // At 56 he has not, so it came from elsewhere and the keeper still gives his own, which makes 2.
  const struct {
    const char* who;
    int next, keeper, row, most;
    std::function<void(Player&)> had;
  } cases[] = {
      {"comes for the first time", HUA_TUO, HUA_TUO, HIS, 1, [](Player&) {}},
      {"came when he had nothing to give", 15, HUA_TUO, HIS, 1, [](Player&) {}},
      {"has it", 15, HUA_TUO, HIS, 1, [&](Player& player) { bag(player, HIS); }},
      {"has sold it", 15, HUA_TUO, HIS, 1, [](Player& player) { player.soldMagicWeapons = {HIS}; }},
      {"finds it in a letter", 15, HUA_TUO, HIS, 1,
       [](Player& player) { player.mails = {{.thing = {.type = ItemType::MagicWeapon, .row = HIS}}}; }},
      {"has the book from its former keeper", ZHUGE_LIANG + 1, FAIRY, BOOK, 1,
       [&](Player& player) { bag(player, BOOK); }},
      {"has the book for his reputation", ZHUGE_LIANG, FAIRY, BOOK, 2,
       [&](Player& player) { bag(player, BOOK); }},
  };
  for (const auto& [who, next, keeper, row, most, had] : cases) {
    SCOPED_TRACE(who);
    Player player = invincible();
    // Seven points to a map: 10 is on map 2, 15 on map 3 and 57 on map 9.
    player.campaign.challengeMap = 1 + (next - 1) / 7;
    player.campaign.challengePoint = next;
    had(player);
    catchUp(player);
    Session session(player, world);
    // Counts the pieces in the bag, in letters and among the sold ones, so a piece is still
    // counted after it has moved from one to another. The capture row = row makes a plain copy of
    // the structured binding.
    const auto pieces = [&player, row = row] {
      const auto isIt = [row](const Item& thing) {
        return thing.type == ItemType::MagicWeapon && thing.row == row;
      };
      return std::ranges::count_if(player.items, isIt) + std::ranges::count(player.soldMagicWeapons, row) +
             std::ranges::count_if(player.mails, isIt, &Mail::thing);
    };
    // The second win must leave the number as it is.
    for (int run = 0; run < 2; ++run) {
      win(session, BattleType::Challenge, keeper);
      EXPECT_EQ(pieces(), most);
    }
    // Now the sold piece is his only trace of the weapon. The expected 1 is that record itself, so
    // neither catchUp nor the win may add a piece.
    player.items.clear();
    player.mails.clear();
    player.soldMagicWeapons = {row};
    catchUp(player);
    win(session, BattleType::Challenge, keeper);
    EXPECT_EQ(pieces(), 1) << "nor after he has sold it";
  }
}

TEST_F(CampaignTest, aMagicWeaponThatFindsNoRoomWaitsInOneLetter) {
  constexpr int HUA_TUO = 10, HIS = 6;
  const Settings alone{.folder = folder / "alone"};
  World world(alone, [](WriteAheadLog::Task) {});
  Player player = invincible();
  // Every cell is taken, each by a piece with its own id, so the gift can't go into the bag.
  for (int cell = 0; cell < BagSize::Equip; ++cell)
    player.items.push_back(
        {.id = 1 + cell, .type = ItemType::Weapon, .row = 1, .container = Bag::Equip, .cell = cell});
  Session session(player, world);
  // The letter of the first win has to count as having the weapon, or the second win would write
  // another.
  for (int run = 0; run < 2; ++run) {
    win(session, BattleType::Challenge, HUA_TUO);
    ASSERT_EQ(player.mails.size(), 1u);
    EXPECT_EQ(player.mails.front().thing.row, HIS);
  }
}

TEST_F(CampaignTest, enemiesOfOneKindAreEquallyStrong) {
  constexpr int SCOUT = 1025;
  playAs(prepared("traveller"));
  // The battle is only begun, since the soldiers at its start are what matters.
  begin(BattleType::Storyline, 20013);
  std::vector<int> soldiers;
  const auto begun = battle();
  for (const msg::Hero& enemy : begun->list(0).eh())
    if (enemy.id() == SCOUT) soldiers.push_back(enemy.hp());
  EXPECT_THAT(soldiers, ElementsAre(1760, 1760));
}

TEST_F(CampaignTest, aChallengeCostsMoraleAndBringsMaterials) {
  Player player = invincible();
  player.level = 20;
  playAs(player);
  fight(BattleType::Challenge, 1);
  // The challenge costs one of 30, and the next point is due in at most ten minutes.
  EXPECT_THAT(morale(), ElementsAre(29, 30, AllOf(Gt(9 * MINUTE), Le(10 * MINUTE))));
  EXPECT_EQ(progress()->ShortDebugString(),
            "battleType: 3 chapterId: 1 nodeId: 2 reChapterId: 1 reNodeId: 2 leftTimes: 1 morale: 29");
  const json materials = json::parse(gain()->heroitems());
  ASSERT_EQ(materials.size(), 1u);
  // The materials are a JSON object whose keys are item ids as text. One of several possible kinds
  // comes, so the test asks whether it belongs to the point and not which it is.
  EXPECT_THAT(table<ChallengePointInfo>().find(1)->itemIds,
              Contains(Field(&ItemCount::id, std::stoi(materials.begin().key()))));
  ask(Ask::BuyMorale, {});
  EXPECT_EQ(gain()->yuanbao(), -20);
  // Bought morale goes past the limit, 29 + 10 = 39, and then no further point is on its way.
  EXPECT_THAT(morale(), ElementsAre(39, 30, -1));
}

TEST_F(CampaignTest, everyDayEachChallengeMapHasAnotherRun) {
  Player player = prepared("challenger");
  // Map 2 has the points from 8 to 14, so its run stands at the second of them.
  player.campaign.challenges[2] = 9;  // from a map that he has begun
  playAs(player);
  fight(BattleType::Challenge, 7);
  const auto next = progress();
  // Point 7 is the last of map 1, so the campaign moves on to map 2 while today's run of map 1 is
  // over.
  EXPECT_EQ(next->chapterid(), 2);
  EXPECT_EQ(next->renodeid(), -1);
  EXPECT_EQ(next->lefttimes(), 0);
  ask(Ask::Challenges, {});
  const auto today = challenges();
  ASSERT_EQ(today->list_size(), 9);
  EXPECT_EQ(textOf(today->list(0)), "-1 x0");
  EXPECT_EQ(textOf(today->list(1)), "9 x1");
  begin(BattleType::Challenge, 1);
  EXPECT_TRUE(refused());

  now += DAY;
  // Nobody has asked for this list: the server tells it by itself when the day changes. Map 1
  // starts again at 1, while the run begun on map 2 goes on at 9.
  const auto tomorrow = challenges();
  EXPECT_EQ(textOf(tomorrow->list(0)), "1 x1");
  EXPECT_EQ(textOf(tomorrow->list(1)), "9 x1");
  fight(BattleType::Challenge, 1);
  EXPECT_EQ(progress()->renodeid(), 2);
}

TEST_F(CampaignTest, aRunThatEndsAfterMidnightWasYesterdays) {
  const Settings alone{.folder = folder / "alone"};
  World world(alone, [](WriteAheadLog::Task) {});
  Player player = prepared("challenger");
  Session session(player, world);
  // A challenge point that isn't open has no opponents, which makes an empty army the sign for it.
  const auto isOpen = [&player] { return !opponents(player, BattleType::Challenge, 1).fighters.empty(); };
  // With false the win doesn't count for today, so today's run of map 1 stays open; the same win
  // without it closes the run.
  ASSERT_TRUE(win(session, BattleType::Challenge, 7, false));
  EXPECT_TRUE(isOpen()) << "today's run";
  ASSERT_TRUE(win(session, BattleType::Challenge, 7));
  EXPECT_FALSE(isOpen());
}

TEST_F(CampaignTest, whoHasFinishedAllChallengesStandsBehindTheLastMap) {
  Player player = invincible();
  player.campaign.challengeMap = 9;
  player.campaign.challengePoint = 63;
  playAs(player);
  fight(BattleType::Challenge, 63);
  // There are nine maps, so 10 stands for having finished them.
  EXPECT_EQ(progress()->chapterid(), 10);
  EXPECT_EQ(tom.comeBack("tom")->tzchapterid(), 10);
  ask(Ask::Challenges, {});
  EXPECT_EQ(textOf(challenges()->list(8)), "-1 x0");
}

// The reports of a point are for all who come there.
TEST_F(CampaignTest, aThirdPlayerFindsWhoHasWonBeforeHim) {
  server.reset();
  // The new server keeps the folder and both ports of the old one, so that tom reaches it under
  // the same numbers, and takes the players from the files written below.
  settings = {.folder = folder,
              .players = folder / "prepared",
              .loginPort = tom.server().loginPort,
              .gamePort = tom.server().gamePort};
  std::filesystem::create_directories(settings.players);
  for (const auto& [name, charm] : {std::pair("former", 90'000), std::pair("latter", 100'000)}) {
    Player player = invincible();
    player.name = name;
    player.sex = "m";
    // Both win with certainty, but the former has the weaker attack, which makes the two
    // distinguishable in the ranking by strength.
    player.warSouls[WarSoul::Attack].level = charm;
    player.campaign = {.point = 20003, .open = {20003}};
    ASSERT_TRUE(writeWhole(settings.players / (std::string(name) + ".json"), written(player)));
  }
  open();
  for (const char* name : {"former", "latter"}) {
    ASSERT_TRUE(tom.arriveAgain(name, name));
    fight(BattleType::Storyline, 20003);
    ASSERT_TRUE(progress());
  }
  enter(tom, "third", "third");
  ask(Ask::PointReports, {BattleType::Storyline, 20003});
  const auto reports = tom.hear<msg::PveRecordResMsg>();
  const auto nameIn = [](const std::string& record) { return json::parse(record)["0"].get<std::string>(); };
  // The second win doesn't displace the first as the fastest. Among the lowest the weaker player
  // stands first, among the latest the one who won last, so the two lists have opposite orders.
  EXPECT_EQ(nameIn(reports->fastest()), "former");
  EXPECT_THAT(reports->lowest(), ElementsAre(ResultOf(nameIn, "former"), ResultOf(nameIn, "latter")));
  EXPECT_THAT(reports->latest(), ElementsAre(ResultOf(nameIn, "latter"), ResultOf(nameIn, "former")));
}
