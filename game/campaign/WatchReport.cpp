/*
 * Asks for the fight and runs the caller's function, if there is one, only on an answer; a refusal
 * opens a panel unless isTold() says that it is told already.
 */
#include "game/campaign/WatchReport.h"

#include "game/core/Language.h"
#include "game/net/Questions.h"
#include "game/ui/SmallPanel.h"

void watchReport(const Owner& owner, const WatchReport& report, std::function<void()> begins) {
  ask(owner, report, [begins = std::move(begins)](Ending how) {
    if (how == Ending::Answered && begins) begins();
    if (how == Ending::Refused && !isTold(how)) openSmallPanel(lang("battleReport_gone"));
  });
}
