// The home of the player's league. Whoever has none sees all leagues instead.

#include "engine/controls/Tabs.h"
#include "game/core/Language.h"
#include "game/league/BundActivityView.h"
#include "game/league/BundAuditingView.h"
#include "game/league/BundIncidentView.h"
#include "game/league/LeagueQuestions.h"
#include "game/league/MyBundInfoView.h"
#include "game/league/MyBundMemberView.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Closed.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"

namespace {

// Holds the four pages of the league, all built at once, and shows one at a time. The expel button
// belongs to the info panel but acts on the member selected here, so it is handed in from outside.
class MyBundView : public View {
  static constexpr auto UI_NAME = "UIMyBund";
  ELEMENT(Button, btn_huodongbutton);
  ELEMENT(Button, btn_chengyuanbutton);
  ELEMENT(Button, btn_shijianbutton);
  ELEMENT(Button, btn_shenhebutton);
  ELEMENT(Node, con_1);

 public:
  explicit MyBundView(Button& expel) : View(UI_NAME), expel_(expel) {
    expel.onTap(*this, [this] { members_.expelSelected(); });
    tabs_.choose(0);
  }

  // Refreshes the hidden pages too, so that show() has merely to switch visibility.
  void refresh() {
    activities_.refresh();
    members_.refresh();
    log_.refresh();
    requests_.refresh();
  }

 private:
  void show(int tab) {
    constexpr int MEMBERS = 1;
    // The order must match the buttons given to tabs_, as the tab's number is the index here. Tab
    // 1 is the members' page, the one where expelling makes sense.
    Node* pages[] = {&activities_, &members_, &log_, &requests_};
    for (int page = 0; page < std::ssize(pages); ++page) pages[page]->visible(page == tab);
    expel_.enabled(tab == MEMBERS);
  }

  Button& expel_;
  BundActivityView& activities_ = con_1.add<BundActivityView>();
  MyBundMemberView& members_ = con_1.add<MyBundMemberView>();
  BundIncidentView& log_ = con_1.add<BundIncidentView>();
  BundAuditingView& requests_ = con_1.add<BundAuditingView>();
  // Declared last because its callback uses the pages and the expel button, which have to exist by
  // then.
  Tabs tabs_{{btn_huodongbutton, btn_chengyuanbutton, btn_shijianbutton, btn_shenhebutton},
             [this](int tab) { show(tab); }};
};

// Joins the info panel and the tabbed pages. It asks the server for fresh league data after a new
// login or when one of the modules opened above it closes; each BundAction then leads to follow(),
// which refreshes both halves or closes the panel.
class BundMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIBundMain";
  ELEMENT(Node, con_info);
  ELEMENT(Node, con_mine);
  ELEMENT(Button, btn_wenhaobutton);

 public:
  BundMainView() : UIPanelBase(UI_NAME) {
    setHelp(btn_wenhaobutton, 9);
    on<BundAction>([this](const BundAction& done) { follow(done.action); });
    on<UserLoginDataOk>([](auto&) { ask(OpenLeague()); });  // much can have changed meanwhile
    on<ModuleClosed>([](const ModuleClosed& closed) {
      for (const Module<>& above : {BUND_DONATE, OPEN_BUND_WATER, BIG_DIAL})
        if (closed.module == above.name) ask(OpenLeague());
    });
    tellWatering();                                // what came when the tree was not open
    if (!model<BundModel>().isAddBund()) close();  // he was sent away while it loaded
  }

 private:
  // The leading colons pick the free function; without them the name would find this method
  // instead.
  void close() override { ::close(BUND); }

  void follow(int action) {
    if (!model<BundModel>().isAddBund()) {
      // Quitting by himself takes both the Quit action and his own question still waiting. Then
      // the list of leagues replaces this panel; in other cases the panel just closes.
      const bool isOwnWish = action == LeagueAction::Quit && waiting<QuitLeague>();
      if (isOwnWish) openInstead(*this, OTHER_BUND);  // which would hide the notice that he was sent away
      return ::close(BUND);
    }
    info_.refresh();
    mine_.refresh();
    tellWatering();
  }

  // Must precede mine_, which is given this panel's button when it is built.
  MyBundInfoView& info_ = con_info.add<MyBundInfoView>();
  MyBundView& mine_ = con_mine.add<MyBundView>(info_.btn_tctmabutton);
};

// Decides whether the home may open, by the server's answer and not by what the model held before.
// A member goes on; everybody else ends at giveUp().
void enter(const Owner& opening, const std::any&, const Continue& go, const GiveUp& giveUp) {
  // Then he reads that he is none any more, unless he leaves it himself.
  const bool wasMember = model<BundModel>().isAddBund() && !waiting<QuitLeague>();
  ask(opening, OpenLeague(), [=, &opening](Ending how) {
    const bool isAnswered = how == Ending::Answered;
    if (isAnswered && model<BundModel>().isAddBund()) return go();
    // A player who had no league, or is just leaving his, gets the list of leagues. One who was
    // still a member a moment ago does not.
    if (isAnswered && !wasMember) openInstead(opening, OTHER_BUND);
    // After an answer the argument is true in either case; after a failure isTold() decides.
    giveUp(isAnswered || isTold(how));
  });
}

// The list also names the layouts of the pages inside, since they are built together with the
// panel. enter() runs as the condition for opening.
const ModuleSpec bund = module<BundMainView>(
    BUND, {.layouts = {"UIBundMain", "UIMyBundInfo", "UIMyBund", "UIBundAuditing", "UIMyBundMemder",
                       "UIBundActivity", "UIBundIncident", "UIBundSetUps", "UIBundSetUp"},
           .waitsFor = enter,
           .loadsWhenAnswered = true});

}  // namespace
