/*
 * Keeps the player's list of functions marked as unasked and tells him how it stands. A request
 * edits the list in his record, then tellUses answers with the count of uses and the mark for the
 * whole range from MoneyTree to CheerEscort.
 */
#include <algorithm>

#include "proto/Ask.h"
#include "server/Answers.h"
#include "server/Welcome.h"

namespace {

bool isFunction(int id) { return id >= VipFunc::MoneyTree && id <= VipFunc::CheerEscort; }

const AnswersAsk askBeforeSpending{Ask::AskBeforeSpending, [](Session& session, const msg::IntReqMsg& ask) {
                                     std::vector<int>& unasked = session.player.unasked;
                                     // Number 0 of the request is the switch, so the functions
                                     // start at 1: {0, f} puts f on the list, {1, f} takes it off.
                                     for (int i = 1; i < ask.params_size(); ++i) {
                                       int function = ask.params(i);
                                       // Erasing first keeps a function from being listed twice;
                                       // tellUses sends the count of its entries as the tip, which
                                       // is so 0 or 1.
                                       std::erase(unasked, function);
                                       if (numberOf(ask, 0) == 0 && isFunction(function))
                                         unasked.push_back(function);
                                     }
                                     tellUses(session);
                                   }};

}  // namespace

void tellUses(Session& session) {
  msg::ConsumeListResMsg uses;
  for (int function = VipFunc::MoneyTree; isFunction(function); ++function) {
    auto* count = uses.add_list();
    count->set_funcid(function);
    count->set_nowcount(session.player.uses[function]);
    auto* question = uses.add_tips();
    question->set_funcid(function);
    question->set_tip(static_cast<int>(std::ranges::count(session.player.unasked, function)));
  }
  session.send(uses);
}
