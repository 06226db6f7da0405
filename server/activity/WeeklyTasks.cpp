/*
 * Keeps a set of tasks that changes on Monday, counts the days on which the player did them, and
 * pays a reward for each step of days. The week's tasks follow from its Monday alone; what he has
 * done and taken lies in player.weeklyTasks under the task's id. Listing, claiming and counting
 * call beginWeek first, which mails what was left unclaimed and clears the record. The functions
 * that report finished tasks and news do not, so beginWeek has to run before them.
 */
#include "server/activity/WeeklyTasks.h"

#include <algorithm>
#include <utility>

#include "engine/platform/Time.h"
#include "game/activity/WeeklyTaskInfo.h"
#include "game/core/Icons.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/social/Letters.h"

namespace {

using Task = WeeklyTaskInfo;

constexpr size_t TASKS = 3;
// A step is an index into this list, from 0, and the same index picks from the task's awards. A
// step added here needs an award in every task, or at() throws.
constexpr std::pair<int, const char*> STEPS[] = {{2, "满两天"}, {4, "满四天"}, {6, "满六天"}};

enum State { NotYet, Waits, Taken };  // Bonus.state

// Takes the next TASKS rows each week and wraps round at the table's end. With 9 rows, week 2800
// starts at 8400 % 9 = 3 and gives rows 3, 4 and 5; the week after gives 6, 7 and 8. Since nothing
// is stored, changing the number or order of rows changes the tasks of a running week.
std::vector<const Task*> tasksOf(const WeeklyTasks& week) {
  constexpr int64_t WEEK = 7 * DAY;
  const auto& all = table<Task>();
  const auto first = static_cast<size_t>(midnightOf(week.monday) / WEEK) * TASKS;
  std::vector<const Task*> tasks;
  for (size_t place = first; place < first + TASKS; ++place) tasks.push_back(&all[place % all.size()]);
  return tasks;
}

State stateOf(WeeklyTasks& week, const Task& task, int step) {
  // Taken is asked first, because the days stay counted after the claim and would otherwise show
  // the step as waiting again.
  if (std::ranges::count(week.taken[task.id], step)) return Taken;
  return week.days[task.id] >= STEPS[step].first ? Waits : NotYet;
}

// Marks the step and returns its reward without checking, so the caller must have seen Waits and
// must hand the reward over.
Reward take(WeeklyTasks& week, const Task& task, int step) {
  week.taken[task.id].push_back(step);
  return rewardOf(task.awards.at(step));
}

// ---- What he is told

// "5:20,10:30": icons and amounts.
std::string textOf(const Reward& reward) {
  static const std::map<int, Icon> icons = {{AwardKind::Coin, Icon::Coin},
                                            {AwardKind::Gold, Icon::GoldCoin},
                                            {AwardKind::Prestige, Icon::Prestige},
                                            {AwardKind::StrengthenStone, Icon::StrengthenStone},
                                            {AwardKind::HeroSoul, Icon::JiangHunShi}};
  std::string text;
  for (const auto& [kind, amount] : amountsOf(reward)) {
    // A kind without an icon throws here, so a task that awards a new kind needs an entry above.
    const int icon = static_cast<int>(icons.at(kind));
    text += (text.empty() ? "" : ",") + std::to_string(icon) + ":" + std::to_string(amount);
  }
  return text;
}

// Both the address told to the client and the list in taskPictures come from here, which keeps
// them the same.
std::string pathOf(const std::string& picture) { return "/img/web/" + picture; }

std::string addressOf(const Settings& server, const std::string& picture) {
  return "http://" + server.address + ":" + std::to_string(server.loginPort) + pathOf(picture);
}

void addStep(WeeklyTasks& week, const Task& task, int step, msg::NewActive& told) {
  const auto& [days, text] = STEPS[step];
  // Capped at the step's own goal: after five days the three steps read 2/2, 4/4 and 5/6.
  const int done = std::min(week.days[task.id], days);
  msg::Bonus& bonus = *told.add_bonus();
  bonus.set_bonusdesc(std::string(text) + " " + std::to_string(done) + "/" + std::to_string(days));
  bonus.set_bonusids(textOf(rewardOf(task.awards.at(step))));
  bonus.set_radiotype("get");
  bonus.set_definedbonusiconurls("");
  bonus.set_definedbonusnames("");
  bonus.set_definedbonusmethods("");
  bonus.set_state(stateOf(week, task, step));
}

msg::NewActive told(Session& session, const Task& task) {
  const Settings& server = session.world.settings;
  WeeklyTasks& week = session.player.weeklyTasks;
  // The end is the midnight seven days after Monday's, which is where the next week begins.
  const int64_t begins = midnightOf(week.monday), ends = midnightOf(week.monday, 7);
  msg::NewActive told;
  told.set_no(task.id);
  told.set_name(task.name);
  told.set_activeiconurl(addressOf(server, task.icon));
  told.set_linkname("");
  told.set_linkaddress("");
  told.set_ordernum(task.id);
  told.set_starttime(begins);
  told.set_endtime(ends);
  told.set_bonusstarttime(begins);
  told.set_bonusendtime(ends);
  told.set_adiconurl1("");
  told.set_adiconurl2("");
  told.set_titleiconurl(addressOf(server, task.title));
  told.set_activedesc(task.text + ";周日午夜前没有领取的奖励，会以邮件送达。");
  told.set_notedesc("");
  for (int step = 0; step < int(std::size(STEPS)); ++step) addStep(week, task, step, told);
  return told;
}

const AnswersAsk list(Ask::NewActivities, [](Session& session, const msg::IntReqMsg&) {
  beginWeek(session);
  msg::NewActiveListResMsg all;
  for (const Task* task : tasksOf(session.player.weeklyTasks)) *all.add_activeinfo() = told(session, *task);
  session.send(all);
});

// ---- What he gets

// Who has not heard that he has got it already asks again.
const AnswersAsk claim(Ask::TakeNewActivityAward, [](Session& session, const msg::IntReqMsg& ask) {
  // A claim that arrives after the week has turned is judged by the new tasks; the old reward has
  // then gone out by letter.
  beginWeek(session);
  WeeklyTasks& week = session.player.weeklyTasks;
  const auto tasks = tasksOf(week);
  // The id comes from the client, so it is looked for among this week's tasks and not in the whole
  // table.
  const auto task = std::ranges::find(tasks, numberOf(ask, 0), &Task::id);
  const int step = numberOf(ask, 1);
  if (task == tasks.end() || step < 0 || step >= int(std::size(STEPS))) return session.refuse();
  const State state = stateOf(week, **task, step);
  if (state == NotYet) return session.refuse();
  // The step is recorded before the reward is given, and the message below is built afterwards, so
  // it shows the step as taken.
  if (state == Waits) give(session, take(week, **task, step), AwardShowType::Panel);
  session.send(told(session, **task));
});

// He may still look at the old tasks, which have nothing more to give.
void sendWhatIsLeft(Session& session) {
  WeeklyTasks& week = session.player.weeklyTasks;
  Mail letter{.title = "限时活动", .content = "主公，这是您在上次的限时活动中赢得的奖励，请查收！"};
  for (const Task* task : tasksOf(week)) {
    // take adds to this list, so a longer list afterwards means that the task has changed and is
    // worth sending again.
    const size_t before = week.taken[task->id].size();
    for (int step = 0; step < int(std::size(STEPS)); ++step)
      if (stateOf(week, *task, step) == Waits) enclose(letter, take(week, *task, step));
    if (week.taken[task->id].size() > before) session.send(told(session, *task));
  }
  if (!letter.attachment.empty()) writeLetter(session, std::move(letter));
}

}  // namespace

int64_t mondayOf(int64_t date) {
  // With Sunday as 0, this gives 0 for Monday and 6 for Sunday, so a Sunday still belongs to the
  // Monday six days before.
  const int sinceMonday = (localTime(midnightOf(date)).weekday + 6) % 7;
  return dateOf(midnightOf(date, -sinceMonday));
}

void beginWeek(Session& session) {
  WeeklyTasks& week = session.player.weeklyTasks;
  const int64_t monday = mondayOf(session.player.today.date);
  if (week.monday == monday) return;
  // A monday of 0 means that no week has begun for him, so there is nothing to send. This must
  // come before the reset, which drops the old days and claims.
  if (week.monday) sendWhatIsLeft(session);
  // The fresh value also clears isTold, so the new week is announced again.
  week = {.monday = monday};
}

// Adds a day at each call without looking at the date, so the caller must call it once a day for
// an action. Two tasks with the same action both move on.
void countTaskDay(Session& session, int action) {
  beginWeek(session);
  WeeklyTasks& week = session.player.weeklyTasks;
  for (const Task* task : tasksOf(week)) {
    if (task->action != action) continue;
    ++week.days[task->id];
    session.send(told(session, *task));
  }
}

void tellFinishedTasks(Session& session) {
  for (const Task* task : tasksOf(session.player.weeklyTasks)) {
    const msg::NewActive now = told(session, *task);
    if (std::ranges::count(now.bonus(), Waits, &msg::Bonus::state)) session.send(now);
  }
}

std::string newsOfWeek(Session& session) {
  constexpr int FIRST_LEVEL = 10;  // who is below can do none of them
  // This comes before isTold is set, so a player who reaches the level during the week still hears
  // the news.
  if (session.player.level < FIRST_LEVEL) return "";
  WeeklyTasks& week = session.player.weeklyTasks;
  if (std::exchange(week.isTold, true)) return "";
  std::string names;
  for (const Task* task : tasksOf(week)) names += (names.empty() ? "" : "、") + task->name;
  return "限时：" + names;  // as the button is called
}

// Goes over the whole table, not just this week's rows, and the set drops pictures that tasks
// share.
std::set<std::string> taskPictures() {
  std::set<std::string> paths;
  for (const Task& task : table<Task>()) paths.insert({pathOf(task.icon), pathOf(task.title)});
  return paths;
}
