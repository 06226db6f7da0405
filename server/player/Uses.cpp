/*
 * Counts how often a player has used each function today and tells his client. use and buy raise a
 * count in today.uses, askBeforeSpending edits the unasked list, and a success in any of them ends
 * in tellUses, which sends both for the whole range of functions.
 */
#include "server/player/Uses.h"

#include <algorithm>

#include "game/main/MainIconButtonInfo.h"
#include "game/player/ConsumeInfo.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"

namespace {

bool isFunction(int id) { return id >= VipFunc::MoneyTree && id <= VipFunc::Last; }

const AnswersAsk askBeforeSpending(Ask::AskBeforeSpending, [](Session& session, const msg::IntReqMsg& ask) {
  // The first number is the switch, the rest are functions: after 0 they join unasked, after
  // another number they leave it. Erasing first keeps a function from being listed twice, so its
  // tip is 0 or 1.
  std::vector<int>& unasked = session.player.unasked;
  for (int i = 1; i < ask.params_size(); ++i) {
    int function = ask.params(i);
    std::erase(unasked, function);
    if (numberOf(ask, 0) == 0 && isFunction(function)) unasked.push_back(function);
  }
  tellUses(session);
});

}  // namespace

bool hasFunction(const Player& player, std::string_view button) {
  const MainIconButtonInfo* function = getMainIconButtonInfoByButtonName(button);
  return function && std::ranges::count(player.functions, function->id) > 0;
}

const VipInfo& vipOf(const Player& player) {
  static const VipInfo none;
  // A level without a row gets the defaults of VipInfo, so callers need no test for null.
  const VipInfo* row = table<VipInfo>().find(player.vipLevel);
  return row ? *row : none;
}

int usedToday(const Player& player, int function) {
  const auto used = player.today.uses.find(function);
  return used == player.today.uses.end() ? 0 : used->second;
}

bool use(Session& session, int function, int most) {
  int& uses = session.player.today.uses[function];
  if (uses >= most) return false;
  ++uses;
  tellUses(session);
  return true;
}

bool buy(Session& session, int function, int most) {
  const int uses = session.player.today.uses[function];
  const auto price = priceOf(tiersOf(function), uses, 1);
  // The limit and the price are tested before pay, so a refusal costs nothing. With most at 3 and
  // 2 uses so far, one purchase goes through and the next stops before the gold.
  return uses < most && price && pay(session, {.gold = *price}) && use(session, function, most);
}

void tellUses(Session& session) {
  msg::ConsumeListResMsg message;
  for (int function = VipFunc::MoneyTree; isFunction(function); ++function) {
    auto* count = message.add_list();
    count->set_funcid(function);
    count->set_nowcount(session.player.today.uses[function]);
    auto* question = message.add_tips();
    question->set_funcid(function);
    question->set_tip(static_cast<int>(std::ranges::count(session.player.unasked, function)));
  }
  session.send(message);
}
