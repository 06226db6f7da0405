/*
 * Writes down what the player owns and has done as sorted lines of text, so that two states can be
 * compared line by line. belongings reads the models, beginning with the player's own values, then
 * adds heroes, items and tasks, and hands the same list to addCompany and addPastimes. line builds
 * each entry from a label and its numbers. Nothing is changed in the models' data here; they must
 * have been filled before.
 */
#include "tests/monkey/Belongings.h"

#include <algorithm>

#include "game/activity/ExcitingActivityModel.h"
#include "game/adviser/ArmyAdviserModel.h"
#include "game/arena/ArenaModel.h"
#include "game/economy/QuarryModel.h"
#include "game/escort/DeliveryModel.h"
#include "game/formation/FormationModel.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/growth/BookModel.h"
#include "game/growth/DanceSoulModel.h"
#include "game/growth/HeroTrainModel.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroModel.h"
#include "game/item/ItemModel.h"
#include "game/league/BundModel.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/social/HailFellowModel.h"
#include "game/social/MailBoxModel.h"
#include "game/training/DiGongModel.h"
#include "game/training/TrainingModel.h"
#include "game/welfare/DailyModel.h"
#include "game/welfare/SignModel.h"
#include "proto/Activities.h"
#include "proto/Friends.h"
#include "proto/VipFunc.h"

namespace {

// Appends the numbers in the order given, each after a space: line("signed", 3) gives "signed 3".
// Flags come out as 0 or 1. The label keeps equal numbers of different kinds apart.
template <class... Numbers>
std::string line(std::string what, Numbers... numbers) {
  ((what += " " + std::to_string(numbers)), ...);
  return what;
}

// Whom he knows, and what he is to them.
void addCompany(std::vector<std::string>& all) {
  // The list's number is part of the line, so somebody who moves from one list to another shows as
  // a change, and somebody on two lists has two lines.
  for (const int list : {FriendList::Friends, FriendList::Blocked, FriendList::Requests, FriendList::Close})
    for (const auto& [id, fellow] : model<HailFellowModel>().getHailFellowList(list))
      all.push_back(line("fellow", list, id));
  const BundModel& league = model<BundModel>();
  const MyBundVo& own = league.myBund;
  // This line is written even without a league, with the id 0, so joining and leaving both show.
  all.push_back(line("league", own.leagueId, own.devoteCurrent, own.devoteToday, own.devoteTotal));
  // What follows describes a league, and is left out for a player who has none.
  if (!own.leagueId) return;
  const MyBundInfoVo& info = league.bundInfo;
  all.push_back(line("its level, banner", info.level, info.exp, info.flag) + " " + info.name + info.notice);
  for (const int64_t id : info.master) all.push_back(line("officer", id));
  for (const int64_t id : info.watering) all.push_back(line("watered", id));
  // A line for each member, so a contribution by one of them changes that line alone.
  for (const MyBundMemberVo& member : league.members)
    all.push_back(line("member", member.userId, member.devoteToday, member.devoteTotal));
}

// How far he is in what he does.
void addPastimes(std::vector<std::string>& all) {
  // Whether a letter was read and whether its contents were taken are separate flags: doing either
  // changes the line.
  for (const auto& [id, mail] : model<MailBoxModel>().allMails())
    all.push_back(line("letter", id, mail.isRead, mail.isTaken));
  for (const int day : model<SignModel>().dayList) all.push_back(line("signed", day));
  for (const auto& [action, done] : model<DailyModel>().actionV)
    all.push_back(line("done today", action, done.nowCount));
  for (const auto& [id, quest] : model<DailyModel>().questV)
    all.push_back(line("quest", id, quest.awardGained));
  // One line for each training of each hero, so a hero without any adds nothing.
  for (const auto& [id, hero] : model<HeroTrainModel>().heroList)
    for (const auto& [training, level] : hero.lines) all.push_back(line("trained", id, training, level));
  const TrainingModel& ladder = model<TrainingModel>();
  all.push_back(line("ladder", ladder.trainingLv, ladder.nowChapterId, ladder.nowNodeId, ladder.energy));
  all.push_back(line("palace", model<DiGongModel>().passLevel, model<DiGongModel>().leaveTimes));
  all.push_back(line("quarry", model<QuarryModel>().multi));
  // Goes through the numbers from MoneyTree to Last, both included, so a function numbered outside
  // that range would not be told.
  for (int function = VipFunc::MoneyTree; function <= VipFunc::Last; ++function)
    all.push_back(line("used today", function, model<VipModel>().getVipFunc(function)));
  for (const auto& [id, activity] : model<ExcitingActivityModel>().activeHash) {
    // Its state would differ between two looks at the same belongings merely because time had
    // passed.
    if (id == Activity::Online) continue;  // counts the seconds
    all.push_back(line("activity", id, activity.isClose));
    // The states are appended to the line just added, so nothing else may be added to the list
    // between these two statements.
    for (const std::string& state : activity.paramArr) all.back() += " " + state;
  }
  const ArenaModel& arena = model<ArenaModel>();
  all.push_back(line("arena", arena.myArenaVo.rank, arena.leaveTimes));
  const XiaoYaoYouModel& board = model<XiaoYaoYouModel>();
  // The energy is asked for at this moment through a call, unlike the stored fields beside it.
  all.push_back(line("board", board.nowMapId, board.nowPoint, board.telecontrol, board.energyNow()));
  const DeliveryBaseVo& cart = model<DeliveryModel>().baseVo;
  all.push_back(line("cart", cart.vehicleid, cart.bufcount, cart.friendid, cart.transcount, cart.robcount));
}

}  // namespace

std::vector<std::string> belongings() {
  const UserVo& user = model<UserModel>().userVo;
  const UserStorylineVo& campaign = model<UserModel>().userStorylineVo;
  // The labels name the numbers in their order. A value added to a line needs its word in the
  // label at the same place, or a difference would be misread.
  std::vector<std::string> all = {
      line("level, experience", user.level, user.exp, user.maxExp),
      line("coins, gold, provisions", user.coin, user.goldCoin, user.anima),
      line("peaches, war souls, stones", user.peach, user.battleSoul, user.strengthenStone),
      line("merit, shovels, gem pieces", user.minStone, user.hoe, user.piece1, user.piece2),
      line("souls", user.blueSoul, user.purpleSoul, user.orangeSoul, user.heroSoul, user.wuSoul),
      line("prestige", user.prestige, user.prestigeLevel),
      line("power", user.fightForce, user.firstFightValue),
      line("map, stronghold", campaign.storylineMapId, campaign.storylineNowPointId),
      line("star of the book", model<BookModel>().currentNowId)};
  for (const int button : user.openMainIconButtonIds) all.push_back(line("function", button));
  for (const int point : campaign.storylineOpenPointIdList) all.push_back(line("open stronghold", point));
  for (const auto& [id, count] : user.heroItems) all.push_back(line("material", id, count));
  for (const auto& [id, hero] : model<HeroModel>().getHeroList())
    all.push_back(line("hero", id, hero.star, hero.trainLevel, hero.hp, hero.attack, hero.combatPower));
  // Container and index are included, so an item that is only moved to another place counts as a
  // change.
  for (const auto& [id, item] : model<ItemModel>().allItemList())
    all.push_back(line("item", id, item.itemType, item.itemId, item.containerId, item.containerIndex));
  // The formation describes itself as text, which is put behind its id.
  for (const auto& [id, lineUp] : model<FormationModel>().getAllFormation())
    all.push_back(line("line-up", id) + " " + lineUp.text());
  for (const auto& soul : model<DanceSoulModel>().getVos())
    all.push_back(line("war soul", soul.id, soul.lv, soul.exp));
  // There may be no adviser yet; then no line is written, and gaining one shows as a new line.
  if (const auto& adviser = model<ArmyAdviserModel>().adviser)
    all.push_back(line("adviser", adviser->level, adviser->exp));
  for (const auto& task : model<GuideModel>().guidArr())
    all.push_back(line("task", task.questId, task.nowCount));
  addCompany(all);
  addPastimes(all);
  // Sorting makes the result independent of the order in which the models hold their entries.
  // Lines are compared as text, so "item 10" comes before "item 9", which does no harm as long as
  // both sides are sorted alike.
  std::ranges::sort(all);
  return all;
}
