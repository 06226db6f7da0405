/*
 * Tells how many uses of a function are left today and what more of them cost, and keeps whether a
 * function asks before gold is spent. The player's choice counts here at once and goes to the
 * server as a note; while that note is on its way, addFuncTip passes over what the server says of
 * the same function.
 */
#include "game/player/VipModel.h"

#include <algorithm>

#include "game/core/Language.h"
#include "game/net/GameSocket.h"
#include "game/net/Notes.h"
#include "game/player/ConsumeInfo.h"
#include "game/player/UserModel.h"
#include "proto/Ask.h"

namespace {

// Whether functions ask first: by function, the latest note that says so to the server.
struct Choices : Model {
  std::map<int, std::vector<int>> notes;
};

}  // namespace

int VipModel::getVipFunc(int func) const {
  const auto count = used.find(func);
  return count == used.end() ? 0 : count->second;
}

int VipModel::usesLeft(int func, int VipInfo::*most) const {
  const VipInfo* info = table<VipInfo>().find(user().vipLevel);
  // With no row for the level nothing is allowed, so two uses give -2.
  return (info ? info->*most : 0) - getVipFunc(func);
}

bool VipModel::canRise(int VipInfo::*most) const {
  const VipInfo* info = table<VipInfo>().find(user().vipLevel);
  return !info || std::ranges::any_of(table<VipInfo>(), [=](const VipInfo& other) {
    return other.level > info->level && other.*most > info->*most;
  });
}

std::string VipModel::whyNoneLeft(const char* advice, int VipInfo::*most) const {
  return lang(canRise(most) ? advice : "vip_noneLeft");
}

bool VipModel::isHasTips(int func) const {
  const auto tip = funcTipMap.find(func);
  return tip == funcTipMap.end() || tip->second == 0;
}

void VipModel::askBeforeSpending(bool asks, const std::vector<int>& functions) {
  std::vector<int> values{asks};
  std::ranges::copy(functions, std::back_inserter(values));
  for (const int func : functions) {
    // The map holds the reverse of what is sent: asking is 1 in the note and 0 here.
    funcTipMap[func] = !asks;
    model<Choices>().notes[func] = values;
  }
  leaveNote(request(Ask::AskBeforeSpending, values));
}

void VipModel::addFuncTip(int func, int tip) {
  const auto& notes = model<Choices>().notes;
  const auto choice = notes.find(func);
  // The request is built again from the kept values, because it has to equal the one that was
  // sent. Without this check an older word from the server would undo the choice.
  if (choice != notes.end() && isOnItsWay(request(Ask::AskBeforeSpending, choice->second))) return;
  funcTipMap[func] = tip;
}

std::optional<int> VipModel::calcGoldCoin(int func, int uses) const {
  return priceOf(tiersOf(func), getVipFunc(func), uses);
}
