// The battle of the leagues, as a member sees it: he signs up, cheers his line-up on, and watches the riders.

#include <utility>

#include "game/core/Countdowns.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/league/BundBattleCavalry.h"
#include "game/league/BundBattleKillListView.h"
#include "game/league/BundBattleModel.h"
#include "game/league/BundBattleQuestions.h"
#include "game/league/BundBattleScene.h"
#include "game/league/BundBattleStateView.h"
#include "game/league/MembersPanel.h"
#include "game/net/ServerClock.h"
#include "game/player/Spending.h"
#include "game/ui/Alert.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/TimerText.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "proto/Activities.h"
#include "proto/Cheers.h"

namespace {

// Two things drive this view: the phase, checked at every TimeUpdate, and the rounds that the
// server sends. Outside the battle refresh() chooses what stands on the field; during it
// followRounds() plays each new round and showNext() fills the time between. While duels_ stands,
// whatever would give the result away is held back.
class BundBattleMainView : public MembersPanel {
  static constexpr auto UI_NAME = "UIBundBattle";
  ELEMENT(Node, con_field);
  ELEMENT(Node, con_kill);
  ELEMENT(Node, con_state);
  ELEMENT(Node, img_tmzksdjs);
  ELEMENT(Label, lb_startTime);
  ELEMENT(Button, btn_ybgwbutton);
  ELEMENT(Button, btn_qbgwbutton);
  ELEMENT(Node, img_dqsh);
  ELEMENT(Label, lb_harm);
  ELEMENT(Node, img_lunzi);
  ELEMENT(Label, lb_round);
  ELEMENT(Node, img_huang);
  ELEMENT(Label, lb_nameA);
  ELEMENT(Node, img_lan);
  ELEMENT(Label, lb_nameB);
  ELEMENT(Node, img_vs);
  ELEMENT(Node, img_jinji);
  ELEMENT(Node, img_zidi);
  ELEMENT(Label, lb_textTime);
  ELEMENT(Node, img_tongmengzhan);
  ELEMENT(Node, img_baitu);
  ELEMENT(Node, img_shengtu);
  ELEMENT(Node, img_jiangli);

 public:
  BundBattleMainView() : MembersPanel(UI_NAME) {
    for (Label* label : {&lb_startTime, &lb_harm, &lb_round, &lb_nameA, &lb_nameB}) label->outline();
    toolTip(btn_ybgwbutton, tip<LinesTip>(lang("bundBattleYuanBaoGuTips")), TipSide::Up);
    toolTip(btn_qbgwbutton, tip<LinesTip>(lang("bundBattleQianbiGuTips")), TipSide::Up);
    btn_ybgwbutton.onTap([this] { cheerForGold(); });
    btn_qbgwbutton.onTap([this] { cheerForCoins(); });
    on<TimeUpdate>([this](auto&) { followPhase(); });
    on<BundBattleSign>([this](auto&) { followState(); });
    on<BundBattleDataCome>([this](auto&) { followRounds(); });
    on<BundBattleKill>([this](auto&) {
      if (!duels_) kills_.setView();  // else it would tell who wins
    });
    // A new view plays no duels yet. A number left by a view that closed in mid-round would keep
    // that round's results hidden in the detail list.
    model<BundBattleModel>().underway = 0;
    // Rounds that are already known count as seen, so that only later ones are played.
    if (const BundBattleFruitVo* latest = latestRound()) seen_ = latest->round;
    show(Field::Bare);
    refresh();
    if (phase_ == BundBattlePhase::Battle) showNext();
  }

 private:
  // What stands on the field, one of them at a time.
  enum class Field { Bare, SignedUp, Header, Duels, NextRound, Victory, Defeat };

  void close() override { ::close(BUND_BATTLE); }

  // Sets the visibility of every group anew, so no caller has to clear what stood there before.
  void show(Field field) {
    const bool isOver = field == Field::Victory || field == Field::Defeat;
    const bool hasFought = model<BundBattleModel>().state != LeagueBattleState::NotSignedUp;
    showIf(field == Field::SignedUp,
           {&img_tmzksdjs, &lb_startTime, &btn_ybgwbutton, &btn_qbgwbutton, &img_dqsh, &lb_harm});
    showIf(field == Field::Header,
           {&img_lunzi, &lb_round, &img_huang, &lb_nameA, &img_lan, &lb_nameB, &img_vs});
    showIf(field == Field::NextRound, {&img_jinji, &img_zidi, &lb_textTime});
    img_tongmengzhan.visible(field == Field::Bare && phase_ != BundBattlePhase::Battle);
    img_shengtu.visible(field == Field::Victory);
    img_baitu.visible(field == Field::Defeat);
    // The reward picture needs a finished battle and a league that had signed up.
    img_jiangli.visible(isOver && hasFought);
  }

  static const BundBattleFruitVo* latestRound() {  // null: the league has not fought
    const auto& rounds = model<BundBattleModel>().rounds;
    // The rounds are keyed by their number, so the last entry is the latest.
    return rounds.empty() ? nullptr : &std::prev(rounds.end())->second;
  }

  // ---- Before the battle

  void followPhase() {
    const BundBattlePhase now = bundBattlePhase();
    // Called at every tick, so all below runs only when the phase changes.
    if (now == phase_) return;
    phase_ = now;
    // A new lease takes the place of the old one, and the questions about cheers that hung on it
    // go.
    if (phase_ != BundBattlePhase::Waiting) questions_.emplace(*this);
    if (phase_ != BundBattlePhase::Battle) seen_ = 0;  // the next one begins with nothing behind it
    model<BundBattleModel>().forgetOthers();
    ask(LookAtBundBattle());
    // Clears the field first, since refresh() leaves it alone during the battle.
    show(Field::Bare);
    refresh();
  }

  // The other states only answer who wants to sign up, and change nothing.
  void followState() {
    const int state = model<BundBattleModel>().state;
    showHarm();
    if (state == LeagueBattleState::NotSignedUp || state == LeagueBattleState::SignedUp) refresh();
  }

  void refresh() {
    showHarm();
    state_.setState(phase_);
    // From here on the rounds decide what stands on the field.
    if (phase_ == BundBattlePhase::Battle) return;
    const int64_t begins = eventTime(EventTime::LeagueBattle);
    // The countdown needs both a league that has signed up and a beginning that still lies ahead;
    // otherwise the field stays bare.
    const bool isReady =
        model<BundBattleModel>().state != LeagueBattleState::NotSignedUp && begins > serverTime();
    show(isReady ? Field::SignedUp : Field::Bare);
    if (isReady) startTime_.countDownTo(begins);
  }

  void showHarm() {
    lb_harm.text(lang("bundBattleHarm", {{"harm", HARM_BY_CHEER * model<BundBattleModel>().harm}}));
  }

  // What he has agreed to a moment before may be the last that he can have.
  static bool mayCheer(int most) { return model<BundBattleModel>().harm < most; }

  void cheerForGold() {
    if (!mayCheer(LEAGUE_CHEERS.most)) return alert(*this, lang("bundBattleGuWuShangXian"));
    // The limit is checked at the tap and handed on as a condition too, because the number of
    // cheers can rise while the question is open.
    spendGold(*questions_, {ASKED_ALWAYS, LEAGUE_CHEERS.gold}, lang("bundBattleGuWu"), CheerForGold(),
              [] { return mayCheer(LEAGUE_CHEERS.most); });
  }

  void cheerForCoins() {
    // One cheer for coins at a time: until the answer comes, harm doesn't count the one on its
    // way.
    if (waiting<CheerForCoins>()) return;
    if (!mayCheer(LEAGUE_CHEERS.mostForCoins)) return alert(*this, lang("bundBattleQianbiGuWuShangXian"));
    if (user().coin < LEAGUE_CHEERS.coins) return alert(*this, lang("bund_ccc21"));
    const std::string question = lang("bundBattleCionGuWu");
    alert(*questions_, question,
          {.mode = AlertMode::ButtonOkAndCancel,
           .agreed = [] { ask(CheerForCoins()); },
           .follows = [question] { return mayCheer(LEAGUE_CHEERS.mostForCoins) ? question : ""; }});
  }

  // ---- The battle

  // Each round is shown once, however often the server tells of it.
  void followRounds() {
    // The data can come before the next tick, so the phase is brought up to date first. It may
    // also reset seen_, which is compared below.
    followPhase();
    const BundBattleFruitVo* latest = latestRound();
    if (phase_ != BundBattlePhase::Battle) return;
    // Stores the new number and compares the old one in a single step. With seen_ 2 and a latest
    // round 3 the round is played; when round 3 is told again, nothing starts anew.
    if (latest && std::exchange(seen_, latest->round) != latest->round) {
      // A newer round cuts off the one still playing.
      if (duels_) duels_->remove();
      if (latest->action == LeagueRound::Fought) duels_ = con_field.add();
      // A round without a fight makes no node, so nothing is underway and showNext() follows at
      // once.
      model<BundBattleModel>().underway = duels_ ? latest->round : 0;
      // Played on duels_ itself, so that the sequence ends together with the node.
      if (duels_) play(*duels_, showRound(*latest));
    }
    if (!duels_) showNext();
  }

  // Takes the round by value: the sequence runs on long after the call, while the model may
  // change.
  Sequence showRound(BundBattleFruitVo round) {
    co_await pause(800ms);
    introduce(round);
    co_await pause(5s);
    show(Field::Duels);
    for (BundBattleBatch& batch : batchesOf(round)) {
      auto& scene = duels_->add<BundBattleScene>();
      // The batches follow one another, and each scene is removed before the next is made.
      co_await scene.playBattle(std::move(batch));
      scene.remove();
    }
    // Cleared before the event, since the detail list leaves out the results of the round that is
    // underway.
    model<BundBattleModel>().underway = 0;
    emit(BundBattleShown{});
    showNext();
    // Last, because this sequence plays on the node that it removes here.
    duels_->remove();
  }

  void introduce(const BundBattleFruitVo& round) {
    lb_round.text(round.round);
    // A round without an opponent leaves the name empty.
    lb_nameA.text(round.otherBund() ? round.otherBund()->bundName : "");
    lb_nameB.text(round.ownBund() ? round.ownBund()->bundName : "");
    show(Field::Header);
  }

  void showNext() {
    kills_.setView();
    const BundBattleFruitVo* latest = latestRound();
    // A league without any round yet counts as still in. Otherwise it needs the flag of its latest
    // round, and must not be out.
    const bool isIn = !latest || (latest->isFlag() && latest->action != LeagueRound::Out);
    const int64_t next = model<BundBattleModel>().nextTime;
    if (next < 0 || (!latest && !next)) return;  // neither victory nor defeat
    // After a won round, a next time of 0 means victory and a later time starts the countdown.
    // After a lost one it is defeat, even if the others fight on.
    if (!isIn || !next) return show(isIn ? Field::Victory : Field::Defeat);
    show(Field::NextRound);
    nextRound_.countDownTo(next);
  }

  BundBattlePhase phase_ = bundBattlePhase();
  // Declared after phase_ and held as optional so that followPhase() can replace it.
  std::optional<Lease> questions_{*this};  // about cheers: they go when the battle begins
  int seen_ = 0;     // the latest round that was shown, or was over when the player came
  Ref<Node> duels_;  // while a round is shown
  BundBattleKillListView& kills_ = con_kill.add<BundBattleKillListView>();
  BundBattleStateView& state_ = con_state.add<BundBattleStateView>();
  TimerText startTime_{lb_startTime}, nextRound_{lb_textTime};
};

// Not every server tells the rounds again to whoever looks: what was heard this evening counts.
void enter(const Owner& opening, const std::any& none, const Continue& go, const GiveUp& giveUp) {
  // Comes before the question, so that the answer finds only what forgetOthers() has kept.
  model<BundBattleModel>().forgetOthers();
  answer<LookAtBundBattle>()(opening, none, go, giveUp);
}

const ModuleSpec bundBattle = module<BundBattleMainView>(
    BUND_BATTLE, {.layouts = {"UIBundBattle", "UIBundBattleKill", "UIBundBattleState1", "UIBundBattleState2",
                              "UIBundBattleDetail", "Battle_comm"},
                  .takes = isMember,
                  .optional =
                      [](auto&) {
                        return std::vector{avatarPack(BundBattleCavalry::MAN, FACE_RIGHT),
                                           avatarPack(BundBattleCavalry::WOMAN, FACE_RIGHT)};
                      },
                  .waitsFor = enter,
                  .entersAgain = true});

}  // namespace
