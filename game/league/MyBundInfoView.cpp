/*
 * Shows a summary of the player's league and starts what he can do about it: quit, look at other
 * leagues or, as the leader, change the settings. refresh() copies the model into the labels and
 * copes with data that is not there yet. The buttons only ask questions or open other panels; no
 * league data is changed here.
 */
#include "game/league/MyBundInfoView.h"

#include "game/core/Language.h"
#include "game/league/BundLevelExpInfo.h"
#include "game/league/BundModel.h"
#include "game/league/BundSetUpView.h"
#include "game/league/LeagueQuestions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/LeaveOut.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/PopUpLayer.h"

MyBundInfoView::MyBundInfoView()
    : View(UI_NAME), introduceLab_(con_introduce.add<Label>("", TextStyle{.size = 16, .color = 0x3A2412})) {
  leaveOut(*this, {"btn_jstmbutton"});  // nobody dissolves a league
  introduceLab_.wrap();
  introduceLab_.width(con_introduce.width());
  btn_tctmbutton.onTap([this] { quit(); });
  btn_qttmbutton.onTap([this] {
    ask(*this, OpenLeague(), [this](Ending) {  // the list is as old as this panel
      openInstead(*this, OTHER_BUND);
      close(BUND);
    });
  });
  btn_shezhibutton.onTap([this] { setUp(); });
  refresh();
}

void MyBundInfoView::refresh() {
  const BundModel& bund = model<BundModel>();
  const MyBundInfoVo& league = bund.bundInfo;
  // The leader stands first in master. The members come in a message of their own, so he may not
  // be among them yet, and his name then stays empty.
  const MyBundMemberVo* leader = league.master.empty() ? nullptr : bund.getBundMemberVo(league.master[0]);
  // A level without a row in the table shows the experience alone, "120" instead of "120/500".
  const BundLevelExpInfo* level = table<BundLevelExpInfo>().find(league.level);
  lb_name.text(league.name);
  lb_level.text(league.level);
  lb_hostName.text(leader ? leader->name : "");
  lb_number.text(league.members.size());
  lb_exp.text(std::to_string(league.exp) + (level ? "/" + std::to_string(level->exp) : ""));
  introduceLab_.text(league.notice);
}

void MyBundInfoView::quit() {
  const bool isAlone = hasOurRules() && model<BundModel>().members.size() == 1;  // the league ends with him
  // The league's number is read when he agrees, not when the question opens, so it names the
  // league that the model holds at that moment.
  alert(*this, lang(isAlone ? "bund_quitAlone" : "bund_ccc5"),
        {.mode = AlertMode::ButtonOkAndCancel,
         .agreed = [] { ask(QuitLeague{{model<BundModel>().bundInfo.id}}); }});
}

void MyBundInfoView::setUp() {
  if (model<BundModel>().getPlace(user().userId) != BundModel::Leader) return alert(*this, lang("bund_ccc6"));
  closeWith(popUp<BundSetUpMainView>(), *this);
}
