/*
 * Checks that the server keeps its bounds when a player asks too often, and when the saved world
 * holds more than it allows. Apart from the first test, they follow one course: let players come,
 * stop the server, edit its JSON records, open it again and see what clients are told. The server
 * is stopped before a record is rewritten or read, so that both sides do not work on the same
 * file.
 */
#include "proto/Chat.h"
#include "proto/Friends.h"
#include "proto/contest.pb.h"
#include "tests/server/Fellows.h"

using testing::HasSubstr;

namespace {

class MannersTest : public Fellows {
 protected:
  // Whom somebody may have brought along to harm others. They come while nobody plays, and have been away for
  // a year, the first the longest.
  static constexpr int CROWD = 1400, FIRST = 50'001;
  static constexpr int64_t YEAR = 365 * DAY;
  void bringCrowd() const {
    for (int id = FIRST; id < FIRST + CROWD; ++id) {
      // The id is added as milliseconds, so no two came at the same time and a higher id means a
      // later visit.
      const json player = {
          {"id", id}, {"name", "众" + std::to_string(id)}, {"sex", "m"}, {"cameAt", now - YEAR + id}};
      std::ofstream(folder / "players" / (std::to_string(id) + ".json")) << player;
    }
  }
  // Hands the parsed record to change and writes it back. A change that takes it as const merely
  // looks, and the file keeps its content.
  template <class Change>
  void rewrite(const std::string& file, Change change) const {
    json record = json::parse(content(folder / file));
    change(record);
    ASSERT_TRUE(writeWhole(folder / file, record.dump()));
  }
  static json crowd() {
    json all;
    for (int id = FIRST; id < FIRST + CROWD; ++id) all.push_back(id);
    return all;
  }
};

}  // namespace

TEST_F(MannersTest, whoeverDrownsOthersInNewsHasToRest) {
  const auto all = together({{}, {}});
  Fellow &tom = *all[0], &ann = *all[1];
  constexpr int AT_ONCE = 40;
  // The allowance is each player's own: tom's 41st request in the same moment is refused while
  // ann's passes, and a second later he may ask again.
  for (int time = 1; time <= AT_ONCE; ++time)
    ASSERT_EQ(tom.ask(LeagueAction::Settings, {1, 0, 0}, {"", ""}), LeagueAction::Settings) << time;
  EXPECT_EQ(tom.ask(LeagueAction::Settings, {1, 0, 0}, {"", ""}), REFUSED);
  EXPECT_EQ(ann.ask(LeagueAction::Settings, {1, 0, 0}, {"", ""}), LeagueAction::Settings);
  now += SECOND;
  EXPECT_EQ(tom.ask(LeagueAction::Settings, {1, 0, 0}, {"", ""}), LeagueAction::Settings);
}

// Lists that nobody had bounded once.
TEST_F(MannersTest, aWorldWithEndlessListsHeals) {
  int64_t tomId = 0;
  {
    const auto all = together({{{"gold", 9}}, {}});
    // The id names his file below, when these connections are gone.
    tomId = all[1]->members.members(0).userid();
  }
  server.reset();
  bringCrowd();
  rewrite("players/" + std::to_string(tomId) + ".json", [&](json& tom) {
    // All 1400 are entered as asking and as blocked, far more than the 100 requests that are left
    // below.
    tom["friends"]["requests"] = tom["friends"]["blocked"] = crowd();
    for (const json& id : crowd())
      tom["friends"]["gifts"].push_back({id, {{"date", 20270114}, {"count", 1}}});
  });
  rewrite("shared/leagues.json", [&](json& leagues) {
    // Leagues are saved as pairs of number and record, so [0][1] is the record of the first one.
    json& own = leagues["all"][0][1];
    for (const json& id : crowd()) own["applicants"].push_back({{"player", id}, {"time", now.load()}});
    std::string longest;
    for (int i = 0; i < 60; ++i) longest += "长";
    // Adds 400 leagues, each led by another of the crowd, from 50'201 to 50'600. Every
    // introduction has 60 characters, which are 180 bytes in UTF-8.
    for (int number = 200; number < 600; ++number)
      leagues["all"].push_back({number,
                                {{"number", number},
                                 {"name", "盟" + std::to_string(number)},
                                 {"introduction", longest},
                                 {"officers", {FIRST + number}}}});
  });
  open();

  Fellow tom = come("tom");
  const auto lists = tom.hear<msg::FriendPopupResMsg>();
  ASSERT_TRUE(lists);
  EXPECT_EQ(lists->reqlist_size(), 100);
  // The last of the crowd, 51'400, stands at the end, so the list was shortened from its
  // beginning.
  EXPECT_EQ(lists->reqlist(99).userid(), FIRST + CROWD - 1) << "the latest";
  EXPECT_EQ(tom.ask(LeagueAction::Open), LeagueAction::Open);
  EXPECT_EQ(tom.all.list_size(), 200);
  EXPECT_THAT(tom.all.list(0).introduce(), testing::AnyOf("", HasSubstr("长")));
  // He is told of 50 applicants at a time, though 1400 wait.
  ASSERT_EQ(tom.applicants.requests_size(), 50);
  const int64_t first = tom.applicants.requests(0).userid();
  EXPECT_EQ(tom.ask(LeagueAction::Refuse, {}, {}, first), LeagueAction::Refuse);
  EXPECT_EQ(tom.applicants.requests_size(), 50) << "others move up";
  EXPECT_NE(tom.applicants.requests(0).userid(), first);

  Guest eve = guest();
  const int64_t eveId = enter(eve, "eve", "貂蝉");
  act(eve, FriendAction::Add, tomId);
  auto change = tom.hear<msg::FriendPopupResMsg>();
  EXPECT_EQ(change->reqlist(0).userid(), eveId);
  EXPECT_TRUE(eve.hear<msg::ChatResMsg>());
  // Eve's request met a full list and was still taken. That the record holds 100 afterwards means
  // that an older one made room.
  server.reset();
  rewrite("players/" + std::to_string(tomId) + ".json",
          [](const json& tom) { EXPECT_EQ(tom["friends"]["requests"].size(), 100); });
}

TEST_F(MannersTest, aLeagueOfOneWhoIsAwayGivesWay) {
  constexpr int MOST = 200;
  const json rich = {{"purse", {{"coin", 100'000}}}};
  settle({{"tom", rich}, {"ann", rich}});
  { const Fellow tom = come("tom"); }
  server.reset();
  bringCrowd();
  json leagues = {{"last", 600}, {"day", now.load()}, {"all", json::array()}};
  // Numbers 401 to 600 fill the world with as many leagues as it may have.
  for (int number = 401; number <= 400 + MOST; ++number)
    leagues["all"].push_back(
        {number,
         {{"number", number}, {"name", "盟" + std::to_string(number)}, {"officers", {FIRST + number}}}});
  ASSERT_TRUE(writeWhole(folder / "shared/leagues.json", leagues.dump()));
  const std::string lonely = "players/" + std::to_string(FIRST + 450) + ".json";
  // Of all the leaders, 50'451 alone has his league in his own record, so number 450 is the one
  // that can give way.
  rewrite(lonely, [](json& leader) { leader["allegiance"]["league"] = 450; });
  open();

  Fellow tom = come("tom"), ann = come("ann");
  // Tom's league takes the place of number 450 and the count stays at 200. Nothing is left to make
  // room for ann's.
  EXPECT_EQ(tom.ask(LeagueAction::Found, {3}, {"龙虎"}), LeagueAction::Found);
  EXPECT_EQ(tom.ask(LeagueAction::Open), LeagueAction::Open);
  EXPECT_EQ(tom.all.list_size(), MOST);
  EXPECT_EQ(ann.ask(LeagueAction::Found, {3}, {"虎龙"}), LeagueAction::Refused);
  EXPECT_EQ(ann.done.refusal(), LeagueRefusal::TooManyLeagues) << "the others are not known to be alone";
  server.reset();
  // He has not logged in, so his saved record has to lose the league and gain the letter without
  // him.
  rewrite(lonely, [](const json& leader) {
    EXPECT_FALSE(leader.contains("allegiance"));
    EXPECT_EQ(leader["mails"][0]["title"], "同盟解散");
  });
}

TEST_F(MannersTest, aLordWithTooManyFriendsForgetsWhoeverIsAwayLongest) {
  constexpr int MOST = 100, LORD = 1001;
  settle({{"tom", {}}}, 40);
  { const Fellow tom = come("tom"); }
  server.reset();
  bringCrowd();
  const std::string file = "players/" + std::to_string(LORD) + ".json";
  rewrite(file, [](json& lord) {
    // Fills the list from 50'100 down to 50'001. Whoever is away longest stands last, so dropping
    // the front entry would not pass.
    for (int id = FIRST + MOST - 1; id >= FIRST; --id) lord["friends"]["friends"].push_back(id);
  });
  open();
  Fellow tom = come("tom");
  act(tom, FriendAction::Add, LORD);
  EXPECT_TRUE(heard(tom, ChatChannel::Notice)) << "he has asked";
  now += DAY;
  auto change = tom.hear<msg::FriendPopupResMsg>();
  while (change && !change->list_size()) change = tom.hear<msg::FriendPopupResMsg>();
  ASSERT_TRUE(change);
  EXPECT_EQ(change->list(0).userid(), LORD);
  server.reset();
  rewrite(file, [&](const json& lord) {
    const json& friends = lord["friends"]["friends"];
    // The list is as long as before: tom has come in and FIRST has gone.
    EXPECT_EQ(friends.size(), MOST);
    EXPECT_EQ(std::ranges::count(friends, json(FIRST)), 0);
  });
}
