/*
 * Shows one league from the list and offers the ways into a league: apply to this one, join any,
 * or found a new one. show() keeps the league that apply() later asks for. The three buttons are
 * there only for a player without a league, which is tested at the start and after each
 * BundAction.
 */
#include "game/league/OtherBundInfoView.h"

#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/league/BundFoundView.h"
#include "game/league/LeagueQuestions.h"
#include "game/ui/Alert.h"
#include "game/ui/PopUpLayer.h"
#include "proto/GuidActionId.h"

OtherBundInfoView::OtherBundInfoView() : View(UI_NAME) {
  lb_introduce.wrap();
  btn_sqjrbutton.onTap([this] { apply(); });
  btn_ksjrbutton.onTap([] { ask(JoinAnyLeague()); });
  btn_cjtmbutton.onTap([this] { closeWith(popUp<BundFoundView>(), *this); });
  on<BundAction>([this](auto&) { offerWays(); });

  const BundModel& bund = model<BundModel>();
  // Tested only here, so the list has to be in the model before this view is built.
  const bool isAny = !bund.otherBunds.empty();
  btn_sqjrbutton.enabled(isAny);
  btn_ksjrbutton.enabled(isAny);
  offerWays();
  constexpr int LESSON = GuidActionId::LookAtLeague;
  // The lesson points at the apply button, so it opens only when there is a league to apply to and
  // the player has none.
  if (isAny && !bund.isAddBund() && model<GuideModel>().isRunning(LESSON))
    openGuid(*this, btn_sqjrbutton, lang("guidtongmeng1"), LESSON);
}

void OtherBundInfoView::show(const OtherBundVo& league) {
  // Copied, because a new list may replace the model's rows before he applies.
  league_ = league;
  lb_name.text(league.name);
  lb_hostName.text(league.bundHost);
  lb_placing.text(league.placing);
  lb_introduce.text(league.bundIntroduce);
}

void OtherBundInfoView::apply() {
  constexpr int FULL = 30;
  // A full league is turned down without asking the server: 29 members pass, 30 do not. The
  // lesson's hint then stays, as it closes only after a question was sent.
  if (league_.number >= FULL) return alert(*this, lang("bund_ccc24"));
  ask(ApplyToLeague{{league_.bundId}});
  closeGuid(*this);
}

// A member only looks, until he is one no longer.
void OtherBundInfoView::offerWays() {
  showIf(!model<BundModel>().isAddBund(), {&btn_sqjrbutton, &btn_ksjrbutton, &btn_cjtmbutton});
}
