#pragma once

#include <functional>

#include "server/Session.h"

// The tutorial's tasks, GuidActionId::…: points of the campaign hand them out, and whoever answers a step
// counts it. A task waits, unseen, until the server would accept its step, so that nobody is told to do what
// he cannot. The file that answers the step says when that is:
//   const GuideStep dig{GuidActionId::DigInQuarry, [](Player& player) { return player.purse.hoe > 0; }};
struct GuideStep {
  using Test = std::function<bool(Player&)>;

  // `isDone`: for what he may have done before, since nothing that he does again would tell.
  GuideStep(int task, Test isPossible, Test isDone = nullptr);
};

void countGuideStep(Session& session, int task);
void handOut(Session& session, const std::vector<int>& tasks);
void handOut(Player& player, const std::vector<int>& tasks);  // without a word; each comes once
