/*
 * Turns what the server tells of the mines into the state of GoldOreModel and then emits an event
 * for the views. The overview replaces baseVo, and a list of holes is taken only for the level
 * that is looked at. Notices of robberies are saved on the device under the player's name; those
 * that come before the login wait in early_ until UserLoginDataOk. The attempts left are worked
 * out from the VIP table and the counts of use.
 */
#include "game/escort/GoldOreModel.h"

#include <algorithm>
#include <utility>

#include "game/core/Bounded.h"
#include "game/core/Cell.h"
#include "game/core/Settings.h"
#include "game/escort/GoldOreQuestions.h"
#include "game/net/Handles.h"
#include "game/net/News.h"
#include "game/player/UserModel.h"
#include "game/player/VipInfo.h"
#include "game/player/VipModel.h"
#include "proto/Ask.h"
#include "proto/Mines.h"
#include "proto/VipFunc.h"
#include "proto/road.pb.h"

namespace {

const News overview(Told::GoldMine, [](const msg::IntResMsg& news) {
  const std::string league = textOf(news, 2);
  model<GoldOreModel>().baseVo = {.roleList = Cell(textOf(news, 0)),
                                  .myIndex = Cell(textOf(news, 1)),
                                  .bundName = league.empty() ? "无" : league};
  emit(GoldOreCom{});
});

const News robbed(Told::GoldMineRobbed, [](const msg::IntResMsg& news) {
  model<GoldOreModel>().addRobbery(textOf(news, 0));
  emit(GoldOreBeiLueDuo{});
});

// A server that doesn't say whose holes these are tells of those that he has asked for first.
int levelOf(const msg::GoldMineListResMsg& message) {
  if (message.has_level()) return message.level();
  // Answers are matched to the oldest open question. If he asked for level 3 and then 4, the first
  // list counts as level 3 and is dropped, because selectedType is 4 by then. With no question
  // open, the list is taken for the level he looks at.
  const std::vector<LookAtHoles> asked = onTheirWay<LookAtHoles>();
  return asked.empty() ? model<GoldOreModel>().selectedType : asked.front().level;
}

const Handles<msg::GoldMineListResMsg> holes{[](const msg::GoldMineListResMsg& message) {
  if (levelOf(message) != model<GoldOreModel>().selectedType) return;  // he has gone on to another one
  std::vector<GoldOreVo>& holes = model<GoldOreModel>().holes;
  holes.clear();
  // The order of the message is kept, since a hole is known by its index in this list.
  for (const msg::GoldMineResMsg& hole : message.goldmine())
    holes.push_back({.heroId = hole.userid(),
                     .name = hole.name(),
                     .leagueName = hole.leaguename(),
                     .startTime = hole.begintime(),
                     .accumulateGold = hole.accumulategold(),
                     .gold = hole.gold(),
                     .isDouble = hole.isdouble() == 1,
                     .power = hole.power()});
  emit(GoldOreUpdate{});
}};

// The name keeps players on one device apart. It is known only after the login, hence early_.
std::string robberiesOf() { return "goldMineRobberies" + user().name; }

}  // namespace

GoldOreModel::GoldOreModel() {
  on<UserLoginDataOk>([this](auto&) {
    // early_ is emptied before the loop, so addRobbery() could put a notice back without
    // disturbing it.
    for (const std::string& notice : std::exchange(early_, {})) addRobbery(notice);
  });
}

void GoldOreModel::lookAt(int level) {
  selectedType = level;
  // Otherwise the holes of the former level would pass for those of the new one until the answer
  // comes.
  holes.clear();
}

std::vector<std::string> GoldOreModel::robberies() const {
  return savedVar<std::vector<std::string>>(robberiesOf(), {});
}

void GoldOreModel::addRobbery(const std::string& notice) {
  if (!model<UserModel>().logins) return early_.push_back(notice);
  auto all = robberies();
  all.push_back(notice);
  saveVar(robberiesOf(), all);
}

void GoldOreModel::dropRobbery() {
  auto all = robberies();
  if (!all.empty()) all.erase(all.begin());
  // After the last notice a null is saved in place of an empty list.
  saveVar(robberiesOf(), all.empty() ? nlohmann::json() : nlohmann::json(all));
}

// The level of VIP that he has used them at may have been higher.
int GoldOreModel::getSurplusNum() const {
  const VipInfo* vip = table<VipInfo>().find(user().vipLevel);
  const VipModel& uses = model<VipModel>();
  // With 3 times from the table, 2 bought and 4 used, 1 is left. If the table now gives only 1,
  // the sum is -1 and he gets 0. A VIP level without a row counts as 0 times.
  const int left = Bounded(vip ? vip->goldMineTimes : 0) + uses.getVipFunc(VipFunc::BuyGoldMine) -
                   uses.getVipFunc(VipFunc::GoldMine);
  return std::max(0, left);
}

bool GoldOreModel::canBuyAttempt() const {
  return model<VipModel>().getVipFunc(VipFunc::BuyGoldMine) < MINE_ATTEMPTS_FOR_SALE;
}
