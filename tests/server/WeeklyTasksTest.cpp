/*
 * Follows the weekly tasks from the first day to the letter that brings what was not claimed. The
 * clock begins at noon on a Monday and moves only when a test moves it, so days and weeks pass at
 * once. A task counts the days on which something was done for it and has three steps, at two,
 * four and six days. The tests read them from the list that the client asks for and from the
 * messages that the server sends by itself.
 */
#include <atomic>

#include "engine/platform/Time.h"
#include "game/activity/WeeklyTaskInfo.h"
#include "game/adviser/ArmyAdviserLevelInfo.h"
#include "game/economy/Quarry.h"
#include "proto/Ask.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"
#include "tests/server/Playing.h"
#include "tests/server/StandingClock.h"

using namespace testing;

namespace {

constexpr int64_t MONDAY = 2'039'731'200'000;  // 21 August 2034

enum { DIG = 1, ARENA = 2, MERIT = 3, ADVISER = 4 };  // tasks of that week, and the first one of the next

// Bases are built in this order and destroyed in reverse, so the clock stands before Playing
// begins and until it has ended.
class WeeklyTasksTest : protected StandingClock, public Playing {
 protected:
  WeeklyTasksTest() : StandingClock(MONDAY + 12 * HOUR) {}

  void begin(const json& tasks = json::object()) {
    play({{"level", 30}, {"purse", {{"hoe", 99}}}, {"weeklyTasks", tasks}});
    // The notice of his arrival is heard here, so that nextDay cannot take it for the one that the
    // new day brings.
    tom.hear<msg::NoticeResMsg>();
  }
  void nextDay() {
    now += DAY;
    ASSERT_TRUE(tom.hear<msg::NoticeResMsg>());
  }
  void dig() {
    ask(Ask::Dig, {static_cast<int>(QuarryType::Silver)});
    ask(Ask::ChooseAfterDig, {static_cast<int>(QuarryChoice::Stone)});  // if there is a choice
  }
  std::vector<msg::NewActive> list() {
    ask(Ask::NewActivities, {});
    const auto told = tom.hear<msg::NewActiveListResMsg>();
    // Three empty tasks, so that a test that reads list()[0] or [1] fails in its comparison and
    // does not read past the end.
    if (!told) return std::vector<msg::NewActive>(3);
    return {told->activeinfo().begin(), told->activeinfo().end()};
  }
  std::vector<int> tasks() {
    std::vector<int> numbers;
    for (const msg::NewActive& task : list()) numbers.push_back(static_cast<int>(task.no()));
    return numbers;
  }
  // "满两天 1/2: 0" for each
  static std::vector<std::string> steps(const msg::NewActive& task) {
    // The number after the colon is 0 for a step not reached, 1 for one that can be claimed and 2
    // for one that is paid.
    std::vector<std::string> steps;
    for (const msg::Bonus& bonus : task.bonus())
      steps.push_back(bonus.bonusdesc() + ": " + std::to_string(bonus.state()));
    return steps;
  }
  std::vector<std::string> claim(int task, int step) {
    ask(Ask::TakeNewActivityAward, {task, step});
    const auto now = tom.hear<msg::NewActive>();
    return now ? steps(*now) : std::vector<std::string>();
  }
  HttpAnswer get(const std::string& path) {
    std::optional<HttpAnswer> answer;
    httpGet(tom, "http://127.0.0.1:" + std::to_string(tom.server().loginPort) + path,
            [&](const HttpAnswer& given) { answer = given; });
    EXPECT_TRUE(soon([&] { return answer.has_value(); }));
    return answer.value_or(HttpAnswer());
  }
};

}  // namespace

TEST_F(WeeklyTasksTest, areThreeFromMondayToSunday) {
  begin();
  const std::vector<msg::NewActive> told = list();
  ASSERT_EQ(told.size(), 3);
  const msg::NewActive& task = told[0];
  EXPECT_EQ(task.no(), DIG);
  EXPECT_EQ(task.name(), "开山采石");
  EXPECT_EQ(task.starttime(), MONDAY);
  EXPECT_EQ(task.bonusstarttime(), MONDAY);
  EXPECT_EQ(task.endtime(), MONDAY + 7 * DAY);
  EXPECT_EQ(task.bonusendtime(), MONDAY + 7 * DAY);
  EXPECT_THAT(steps(task), ElementsAre("满两天 0/2: 0", "满四天 0/4: 0", "满六天 0/6: 0"));
}

TEST_F(WeeklyTasksTest, countDaysAndPayOnce) {
  begin();
  for (int i = 0; i < 3; ++i) dig();
  EXPECT_THAT(steps(list()[0]), Contains("满两天 1/2: 0")) << "more on one day is one day";
  ask(Ask::TakeNewActivityAward, {DIG, 0});
  EXPECT_TRUE(refused());
  nextDay();
  dig();
  const std::vector<std::string> reached = {"满两天 2/2: 1", "满四天 2/4: 0", "满六天 2/6: 0"};
  EXPECT_EQ(steps(*tom.hear<msg::NewActive>()), reached) << "for a mark on the main screen";
  EXPECT_EQ(steps(list()[0]), reached);
  ASSERT_TRUE(tom.comeBack("tom"));
  EXPECT_EQ(steps(*tom.hear<msg::NewActive>()), reached);

  ask(Ask::TakeNewActivityAward, {DIG, 0});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->ShortDebugString(), "coin: 50000 type: 13");
  const std::vector<std::string> stamped = {"满两天 2/2: 2", "满四天 2/4: 0", "满六天 2/6: 0"};
  EXPECT_EQ(steps(*tom.hear<msg::NewActive>()), stamped);
  // Asking twice is no error: the same stamps come back, and the 50000 coins in the file at the
  // end show that they were paid once. Refused are a step not yet reached and the rows beside 0 to
  // 2.
  EXPECT_EQ(claim(DIG, 0), stamped) << "he has not heard of it, and asks again";
  for (const int row : {1, 3, -1}) {
    ask(Ask::TakeNewActivityAward, {DIG, row});
    EXPECT_TRUE(refused()) << row;
  }
  EXPECT_EQ(json::parse(content(folder / "players/10001.json"))["purse"]["coin"], 50000);
}

TEST_F(WeeklyTasksTest, sendAtTheWeeksEndWhatWasLeft) {
  now = MONDAY + 7 * DAY - MINUTE;
  // Sunday, a minute before midnight. Of four days of digging the first step is taken and the
  // second is not, so only the second goes into the letter; the third would need six days. One day
  // of MERIT reaches nothing.
  begin({{"monday", "monday"}, {"days", {{DIG, 4}, {MERIT, 1}}}, {"taken", {{DIG, {0}}}}});
  EXPECT_THAT(tasks(), ElementsAre(DIG, ARENA, MERIT));
  now += MINUTE;
  const auto stamped = tom.hear<msg::NewActive>();
  ASSERT_TRUE(stamped) << "for a panel that is open";
  EXPECT_THAT(steps(*stamped), ElementsAre("满两天 2/2: 2", "满四天 4/4: 2", "满六天 4/6: 0"));
  const auto letter = tom.hear<msg::MailInfoResMsg>();
  ASSERT_TRUE(letter);
  EXPECT_EQ(letter->title(), "限时活动");
  EXPECT_EQ(letter->attachment(), R"({"6":{"id":"0","num":30}})");
  ask(Ask::TakeNewActivityAward, {DIG, 2});
  EXPECT_TRUE(refused()) << "it is over";
  EXPECT_THAT(tasks(), ElementsAre(ADVISER, 5, 6));
}

TEST_F(WeeklyTasksTest, countTheDaysOfWhoeverHasNothingLeftToDo) {
  now += 7 * DAY;
  // With the adviser at the highest level there is nothing left to raise, so the day has to count
  // without a deed: 1/2 at once and 2/2 after midnight.
  play({{"level", 30}, {"adviser", {{"level", table<ArmyAdviserLevelInfo>().highest().level}}}});
  tom.hear<msg::NoticeResMsg>();
  ASSERT_EQ(list()[0].no(), ADVISER);
  EXPECT_THAT(steps(list()[0]), Contains("满两天 1/2: 0"));
  nextDay();
  EXPECT_THAT(steps(list()[0]), Contains("满两天 2/2: 1"));
}

TEST_F(WeeklyTasksTest, areNamedToWhoComesFirstInAWeek) {
  // Gives the last notice of the list, or an empty text if there is none. Both branches become a
  // std::string, so the result outlives the message.
  const auto greeting = [&] {
    const auto notices = tom.hear<msg::NoticeResMsg>();
    return notices && notices->list_size() ? notices->list().rbegin()->content() : "";
  };
  play({{"level", 10}, {"weeklyTasks", {{"monday", "monday"}, {"days", {{ARENA, 2}}}}}});
  EXPECT_THAT(greeting(), HasSubstr("开山采石、竞技争锋、功勋沙场"));
  ASSERT_TRUE(tom.comeBack("tom"));
  EXPECT_THAT(greeting(), Not(HasSubstr("开山采石")));
  // Stopped before the clock moves, so the server sees the week's end only when it opens three
  // weeks later. The two days of ARENA must still be paid then.
  server.reset();
  now += 21 * DAY;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  const auto letters = tom.hear<msg::MailListResMsg>();
  ASSERT_TRUE(letters);
  EXPECT_THAT(letters->ShortDebugString(), HasSubstr(R"({\"12\":{\"id\":\"0\",\"num\":30}})"));
  EXPECT_THAT(greeting(), HasSubstr("勤练不辍、为盟出力、讨伐吕布"));
}

TEST_F(WeeklyTasksTest, showAllThatTheyBring) {
  begin();
  std::set<int64_t> met;
  // Three tasks in each of four weeks make twelve at most. Finding as many numbers as the table
  // has rows shows that none is left out of the round.
  for (int week = 0; week < 4; ++week, now += 7 * DAY, tom.hear<msg::NoticeResMsg>())
    for (const msg::NewActive& task : list()) {
      met.insert(task.no());
      ASSERT_EQ(task.bonus_size(), 3);
      EXPECT_THAT(task.bonus(2).bonusids(), MatchesRegex("([0-9]+:[0-9]+,)*5:20,[0-9]+:[0-9]+|3:50000,5:20"));
    }
  EXPECT_EQ(met.size(), table<WeeklyTaskInfo>().size());
}

TEST_F(WeeklyTasksTest, haveTheirPicturesAtTheLoginPort) {
  begin();
  const std::string address = list()[1].titleiconurl(), server = "http://127.0.0.1:";
  ASSERT_TRUE(address.starts_with(server + std::to_string(tom.server().loginPort) + "/"));
  const std::string path = address.substr(address.find('/', server.size()));
  const HttpAnswer picture = get(path);
  EXPECT_TRUE(picture.good());
  EXPECT_EQ(picture.body, content(PROJECT_ROOT "/build/art" + path));
  for (const char* other :
       {"/img/ZZ_HuLao.jpg", "/img/web/../ZZ_HuLao.jpg", "/tables/hero.tsv", "/img/web/", "/"})
    EXPECT_FALSE(get(other).good()) << other;
}
