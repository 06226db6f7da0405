#include "proto/Ask.h"
#include "server/Answers.h"
#include "server/Rewards.h"

namespace {

// What a tester wants to have: [AwardKind::…, how much].
const AnswersAsk test(Ask::Test, [](Session& session, const msg::IntReqMsg& ask) {
  constexpr int PLENTY = 1000;
  if (!session.world.settings.takesCommands) return session.refuse();
  give(session, rewardOf({{numberOf(ask, 0), ask.params_size() > 1 ? numberOf(ask, 1) : PLENTY}}));
});

}  // namespace
