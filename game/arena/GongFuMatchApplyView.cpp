// Signing up for the tournament, and cheers that make the troops stronger while it lasts.

#include <sstream>

#include "engine/platform/Time.h"
#include "game/arena/GongFuMatchModel.h"
#include "game/arena/GongFuMatchPanels.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/net/Questions.h"
#include "game/net/ServerClock.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "game/ui/TimerText.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "game/ui/View.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/Cheers.h"
#include "proto/contest.pb.h"

namespace {

struct SignUp {
  auto message() const { return request(Ask::JoinTournament); }
  bool isAnswer(const msg::MyTournamentResMsg&) const { return true; }
};

// The payment goes to the server as its number, so these values must stay as they are.
struct Cheer {
  enum For { Gold = 0, Coins = 1 };
  For payment;
  auto message() const { return request(Ask::CheerTournament, {payment}); }
  bool isAnswer(const msg::MyTournamentResMsg&) const { return true; }
};

std::string percentOf(double bonus) {
  std::ostringstream text;
  text << bonus << '%';
  return text.str();
}

// One panel for the time before and after the end of signing up, for those who have joined and
// those who have not. refresh() chooses from these two flags what is visible, at the start and at
// each GongFuMatchTold. A tap on sign-up or a cheer changes nothing here by itself; the panel
// waits for the news.
class GongFuMatchApplyView : public View {
  static constexpr auto UI_NAME = "UIGongFuMatchApply";
  ELEMENT(Button, btn_bmbutton);
  ELEMENT(Button, btn_qbgwbutton);
  ELEMENT(Button, btn_ybgwbutton);
  ELEMENT(Node, img_bmjzdjs);
  ELEMENT(Node, img_huod);
  ELEMENT(Node, img_hdbmyjz);
  ELEMENT(Node, img_dangq);
  ELEMENT(Node, img_jiangli);
  ELEMENT(Label, lb_kaisai);
  ELEMENT(Label, lb_baoming);
  ELEMENT(Label, lb_HarmValue);
  ELEMENT(Label, lb_CdValue);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Label, lb_qianbi);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_yuanbao);

 public:
  GongFuMatchApplyView() : View(UI_NAME) {
    img_yiBaoMing_.name("img_yibaoming");
    // Stands where the sign-up button was, which refresh() hides once he has joined.
    img_yiBaoMing_.position(btn_bmbutton.x() - 25, btn_bmbutton.y() + 10);
    lb_qianbi.text(TOURNAMENT_CHEERS.coins);
    lb_yuanbao.text(TOURNAMENT_CHEERS.gold);
    btn_bmbutton.onTap([] { ask(SignUp()); });
    btn_qbgwbutton.onTap([this] { cheerForCoins(); });
    btn_ybgwbutton.onTap([this] { cheerForGold(); });
    on<GongFuMatchTold>([this](auto&) { refresh(); });
    refresh();
  }

 private:
  void cheerForCoins() {
    // Exactly the price is enough. With less, nothing is sent and he is offered the way to the
    // money tree.
    if (user().coin >= TOURNAMENT_CHEERS.coins) return ask(Cheer{Cheer::Coins});
    alert(*this, lang("ms_coinLack"),
          {.mode = AlertMode::ButtonOkAndCancel, .agreed = [] { open(MONEY_TREE); }});
  }
  void cheerForGold() {
    user().goldCoin >= TOURNAMENT_CHEERS.gold ? ask(Cheer{Cheer::Gold})
                                              : alertLackOfGold(*this, TOURNAMENT_CHEERS.gold);
  }

  void refresh() {
    const bool isOpen = !match_.isStopApply, isJoin = match_.isJoin;
    img_bmjzdjs.visible(isOpen);
    img_hdbmyjz.visible(!isOpen);
    img_hdbmyjz.y(isJoin ? noticeY_ : lb_CdValue.y());  // he has nothing to count down to
    img_huod.visible(!isOpen && isJoin && match_.nextRound > serverTime());
    btn_bmbutton.visible(isOpen && !isJoin);
    img_jiangli.visible(!isJoin && hasOurRules());
    showIf(!isOpen && !isJoin, {&lb_kaisai, &lb_baoming});
    if (!hasOurRules()) nameHours();
    img_yiBaoMing_.visible(isJoin);
    showIf(isJoin, {&img_dangq, &lb_HarmValue});
    lb_HarmValue.text(percentOf(match_.bonus()));
    // Cheers are for those who have joined, and just until signing up ends.
    offerCheers(isOpen && isJoin);
    // Runs to the end of signing up while that is open, then to the next round for those who have
    // joined. The others get 0, which lies in the past and stops the timer.
    countDown(isOpen ? eventTime(EventTime::TournamentSignUpEnd) : isJoin ? match_.nextRound : 0);
  }

  void nameHours() {  // the layout has those of our server
    // A time of 0 means that the hours aren't known, and then the label is left empty.
    const bool isTold = eventTime(EventTime::TournamentSignUpEnd);
    lb_kaisai.text(isTold ? lang("gongfu_match_hours", {{"from", eventHour(EventTime::TournamentSignUp)},
                                                        {"until", eventHour(EventTime::TournamentSignUpEnd)}})
                          : "");
    lb_baoming.text("");
  }

  void offerCheers(bool isOffered) {
    showIf(isOffered, {&img_icoqianbi, &lb_qianbi, &img_icoyuanbao, &lb_yuanbao});
    const std::pair<Button*, const char*> cheers[] = {{&btn_qbgwbutton, "icon_qianbiguwu"},
                                                      {&btn_ybgwbutton, "icon_yuanbaoguwu"}};
    for (const auto& [button, help] : cheers) {
      // The bonus itself tells how many cheers there were. At 5 for each and 10 at most, the
      // buttons would be disabled from 50 on.
      const bool isLeft = match_.bonus() < HARM_BY_CHEER * TOURNAMENT_CHEERS.most;
      button->visible(isOffered);
      button->enabled(isLeft);
      // Takes away the tip of an earlier refresh() before a new one is set. When no cheer is left,
      // the button stays without one.
      removeToolTip(*button);
      if (isLeft) toolTip(*button, tip<TxtTip>(lang(help)), TipSide::Up);
    }
  }

  void countDown(int64_t until) {
    const int64_t now = serverTime();
    // Whole days are dropped: a time 2 days and 3 hours ahead counts down 3 hours. A time that has
    // passed, or 0, stops the timer.
    until > now ? time_.countDownTo(now + (until - now) % DAY) : time_.stop();
  }

  const GongFuMatchModel& match_ = model<GongFuMatchModel>();
  // The height from the layout, read before refresh() first moves the picture.
  const float noticeY_ = img_hdbmyjz.y();
  Node& img_yiBaoMing_ = adopt(makePicture("img_yibaoming", "UIResGongFuMatch"));
  // When the time is up, zeros are written and the label is made visible, whatever state the timer
  // has left it in.
  TimerText time_{lb_CdValue, [this] {
                    lb_CdValue.text("00:00:00");
                    lb_CdValue.visible(true);
                  }};
};

}  // namespace

std::unique_ptr<Node> makeApplyPanel() { return std::make_unique<GongFuMatchApplyView>(); }
