// Nine cards, one of which is the way out.

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/core/Language.h"
#include "game/core/Sounds.h"
#include "game/games/TreasuryCardView.h"
#include "game/games/TreasuryTryReset.h"
#include "game/player/MoneyUnit.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Closed.h"
#include "game/ui/Effects.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "proto/VipFunc.h"

namespace {

constexpr auto FLIP = "FanPai", SHUFFLE = "XiPai";
constexpr float RATE = 24;  // of both clips

// The window with the cards. A tap only sends a question through TreasuryModel; what the cards
// show changes when TreasuryStateRes arrives. One sequence at a time, held in playing_, turns a
// card or shuffles all of them; while it runs, taps on cards and most buttons are ignored and news
// is left for the refresh at its end.
class TreasuryGameView : public View {
  static constexpr auto UI_NAME = "UITreasuryGame";
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_text1);
  ELEMENT(Label, lb_text3);
  ELEMENT(Node, con_1);
  ELEMENT(Button, btn_xpbutton);
  ELEMENT(Button, btn_czcsbutton);
  ELEMENT(Button, btn_qjbutton);
  ELEMENT(Button, btn_fhqdbutton);
  ELEMENT(Button, btn_cxxpbutton);
  ELEMENT(Button, btn_guanbibutton);

 public:
  TreasuryGameView() : View(UI_NAME) {
    // First of all, since refresh() reaches into cards_ for every place.
    layCards();
    btn_cxxpbutton.visible(false);
    btn_xpbutton.onTap([this] { wash(); });
    btn_czcsbutton.onTap([this] { dealAgain(); });
    btn_qjbutton.onTap([this] { goOn(); });
    btn_fhqdbutton.onTap([this] {
      if (isAtRest()) tryReset(*this);
    });
    btn_guanbibutton.onTap([this] { remove(); });
    toolTip(btn_xpbutton, tip<TxtTip>(lang("treasury_tips_shuffle")), TipSide::Up);
    toolTip(btn_qjbutton, tip<TxtTip>(lang("treasury_tips_moveForward")), TipSide::Up);
    toolTip(btn_fhqdbutton, tip<TxtTip>(lang("treasury_tips_restart")), TipSide::Up);
    on<TreasuryStateRes>([this](auto&) { hear(); });
    refresh();
    // Rewards of earlier cards that are still in the pool are shown now.
    realizeGemAward();
  }

  std::optional<Rect> extent() const override { return Rect{0, 0, 600, 400}; }

 private:
  void layCards() {
    constexpr float GAP = 5;
    constexpr int COLUMNS = 3;
    for (size_t place = 0; place < cards_.size(); ++place) {
      auto& card = table_.add<TreasuryCardView>();
      // Cards lie 179 apart across and 90 down. Place 4 has its corner at 179, 90 and its middle
      // at 266, 132.5, which is CENTRE, where the shuffle gathers them.
      const Point corner{static_cast<float>(place % COLUMNS) * (CARD.width + GAP),
                         static_cast<float>(place / COLUMNS) * (CARD.height + GAP)};
      homes_[place] = corner + MIDDLE_OF_CARD;
      // With the pivot in the middle a card turns and grows in its place, and its position means
      // its middle, as in homes_.
      card.pivot(MIDDLE_OF_CARD.x, MIDDLE_OF_CARD.y);
      put(card, homes_[place]);
      card.picked = [this, place] { pick(place); };
      card.name("card" + std::to_string(place));
      cards_[place] = &card;
    }
  }
  static void put(Node& card, Point at) { card.position(at.x, at.y); }

  const TreasuryCardVo* cardAt(size_t place) const {
    // Null for a place of which nothing was told. The pointer is good only until the next state
    // arrives, as that empties and refills cardVos.
    const auto card =
        std::ranges::find(treasury_.cardVos, static_cast<int>(place), &TreasuryCardVo::position);
    return card == treasury_.cardVos.end() ? nullptr : &*card;
  }

  // ---- What lies there

  // Who plays looks at what was told meanwhile when he has ended.
  void hear() {
    // The number of turns is brought up to date even while something moves; only the cards have to
    // wait.
    countTurns();
    if (playing_) return;
    // New cards were asked for and this is the answer, so they are shuffled at once, without being
    // shown first.
    if (treasury_.isDealing() && treasury_.isFresh()) return start(shuffle());
    // Cards that are gained but still lie face down. A single one is the card just picked and is
    // turned for the player to see; none or several are simply set right.
    std::vector<size_t> turned;
    for (size_t place = 0; place < cards_.size(); ++place)
      if (const TreasuryCardVo* card = cardAt(place); card && card->isGained && !cards_[place]->isFaceUp())
        turned.push_back(place);
    turned.size() == 1 ? start(turn(turned.front())) : refresh();
  }

  void start(Sequence sequence) { playing_ = play(*this, std::move(sequence)); }
  // Each sequence has to finish here: this frees the taps again and catches up with what hear()
  // passed over.
  void end() {
    playing_ = {};
    refresh();
  }

  void refresh() {
    const bool isShown = treasury_.gamePhase == TreasuryGamePhase::Show;
    const bool isLastForCoins = treasury_.gamePhase == TreasuryGamePhase::NoExit && treasury_.moneyGame == 1;
    for (size_t place = 0; place < cards_.size(); ++place) {
      TreasuryCardView& view = *cards_[place];
      const TreasuryCardVo* card = cardAt(place);
      const bool isFaceUp = card && (isShown || card->isGained);
      isFaceUp ? view.showFace(*card) : view.showBack(true);
      // Once the way out is found the other cards can still be picked; only while all are shown is
      // nothing to be had.
      view.canBePicked(!isShown && !isFaceUp);
      view.beats(isLastForCoins && !isFaceUp);
    }
    countTurns();
    toolTip(btn_czcsbutton,
            tip<TxtTip>(lang("treasury_tips_reset", {{"value", treasury_.getResetCardsCost()}})),
            TipSide::Up);
    offerWays();
  }

  void countTurns() {
    constexpr Color LAST = 0xFF8A5A, USUAL = 0xFFE27A;
    lb_text3.text(treasury_.moneyGame);
    lb_text3.color(treasury_.moneyGame == 1 ? LAST : USUAL);
  }

  void offerWays() {
    const auto phase = treasury_.gamePhase;
    const bool isLost = phase == TreasuryGamePhase::NoExit, isLast = treasury_.nowLv == TREASURY_HOUSES;
    btn_xpbutton.visible(phase == TreasuryGamePhase::Show);
    btn_qjbutton.visible(phase == TreasuryGamePhase::Exited);
    // Other cards are offered when coins no longer pay for a turn and the way out is not found. In
    // the last house starting again takes their place.
    btn_czcsbutton.visible(isLost && !isLast && treasury_.isPaidWithGold());
    btn_fhqdbutton.visible(isLost && isLast && !treasury_.isFresh());
  }

  // ---- What the player does

  bool isAtRest() const { return !playing_ && !treasury_.isWaiting(); }

  void pick(size_t place) {
    if (!isAtRest()) return;
    // Asked again when it is carried out, since a question to the player may come between: by then
    // another card may be turning, or this one lie open.
    const auto turnsIt = [this, place] {
      if (isAtRest() && !cards_[place]->isFaceUp()) treasury_.cardReq(static_cast<int>(place));
    };
    if (!treasury_.isPaidWithGold()) return payCoins(treasury_.getGameCost(), turnsIt);
    // The price goes along as a function, because in gold it depends on how many cards are turned.
    spendGold(*this, {VipFunc::TreasuryCard, [this] { return treasury_.getGameCost(); }},
              lang("treasury_cart_cost"), turnsIt);
  }

  void payCoins(int price, const std::function<void()>& pays) {
    if (user().coin >= price) return pays();
    // Nothing is sent. If the player agrees, this game closes and the money tree opens.
    alert(*this, lang("ms_coinLack"), {.mode = AlertMode::ButtonOkAndCancel, .agreed = [] {
                                         close(TREASURY_GAME);
                                         open(MONEY_TREE);
                                       }});
  }

  void wash() {
    if (!isAtRest()) return;
    // The phase changes first, and without asking the server. Were it still Show, the refresh
    // after the shuffle would lay all cards open again.
    treasury_.findGamePhase(true);
    start(shuffle());
  }

  void dealAgain() {
    if (isAtRest()) payCoins(treasury_.getResetCardsCost(), [this] { treasury_.gameReset(); });
  }

  void goOn() {
    if (!isAtRest()) return;
    treasury_.upLv();
    remove();
  }

  // ---- What moves

  // What it brings is his when he has seen it.
  Sequence turn(size_t place) {
    TreasuryCardView& card = *cards_[place];
    // A copy, because a state that arrives during the pauses refills cardVos and the pointer would
    // lead nowhere.
    const TreasuryCardVo told = *cardAt(place);
    // When the way out is turned the phase has already moved on, so isExit stands for the suspense
    // that held until this card.
    const bool isExit = told.id == TreasuryCardVo::EXIT,
               isStillLost = isExit || treasury_.gamePhase == TreasuryGamePhase::NoExit;
    card.raise();
    card.beats(false);
    // The told card is already counted, so equality means that it was the last one for coins.
    if (isStillLost && std::ssize(treasury_.cardVos) == CARDS_FOR_COINS) co_await holdBreath(place);
    playSound("kapaifanpa", 0.6f);
    Clip& light = addEffect(table_, movie(FLIP), stage().clock(), homes_[place], RATE);
    light.touchable(false);
    // Runs beside the light and is not waited for; the sequence goes on when the clip is over.
    play(card, card.turn([&card, told] { card.showFace(told); }));
    co_await over(light);
    light.remove();
    // Brings back the cards that holdBreath() dimmed; for the others nothing changes.
    showOthers(1, place);
    if (isExit) playSound("jueseshengji", 0.5f);
    // Only now, after the face was seen, is the award credited. If the window closes before, the
    // module's closed handler does it.
    realizeAward();
    end();
  }

  // The last one that coins pay for: the heart beats twice before it turns.
  Sequence holdBreath(size_t place) {
    constexpr float NEAR = 1.14f, NEARER = 1.24f;
    TreasuryCardView& card = *cards_[place];
    showOthers(0.4f, place);
    playSound("xintiao", 1);
    // The card stays enlarged at the end of this; its turn brings it back to size 1.
    co_await over(tween(card, 160ms, Ease::Out).scale(NEAR));
    for (int beat = 0; beat < 2; ++beat) {
      co_await over(tween(card, 90ms, Ease::Out).scale(NEARER));
      co_await over(tween(card, 260ms, Ease::InOut).scale(NEAR));
    }
  }

  void showOthers(float alpha, size_t except) {
    for (size_t place = 0; place < cards_.size(); ++place)
      if (place != except) tween(*cards_[place], 200ms).alpha(alpha);
  }

  Sequence shuffle() {
    // refresh() at the end decides which of them return.
    hide({&btn_xpbutton, &btn_czcsbutton, &btn_qjbutton, &btn_fhqdbutton});
    for (TreasuryCardView* card : cards_) {
      card->canBePicked(false);
      card->beats(false);
      // A card that lies face down need not turn; it only loses its price.
      if (!card->isFaceUp()) {
        card->showBack(false);
        continue;
      }
      play(*card, card->turn([card] { card->showBack(false); }));
      co_await pause(30ms);
    }
    // The last card to turn needs two halves of 140 ms; gathering them sooner would show faces on
    // the move.
    co_await pause(280ms);
    for (TreasuryCardView* card : cards_) tween(*card, 200ms, Ease::InOut).x(CENTRE.x).y(CENTRE.y);
    playSound("xipai", 0.6f);
    co_await pause(220ms);

    Clip& light = addEffect(*this, movie(SHUFFLE), RATE);
    light.position(10, 25);
    light.touchable(false);
    // Lasts exactly as long as the clip: 48 frames, for example, would make 2 s.
    tween(table_, static_cast<float>(light.frames()) / RATE * 1s).number(0, 1, [this](float time) {
      whirl(time);
    });
    co_await over(light);
    light.remove();

    for (size_t place = 0; place < cards_.size(); ++place) {
      tween(*cards_[place], 220ms, Ease::Out).x(homes_[place].x).y(homes_[place].y).scale(1);
      co_await pause(35ms);
    }
    // The last card started 35 ms ago and needs 220 ms, so all are at home before the taps are
    // freed.
    co_await pause(220ms);
    end();
  }

  // Around the middle, wider and narrower again; who is in front hides the others.
  void whirl(float time) {
    constexpr float TURNS = 2, PI = std::numbers::pi_v<float>;
    constexpr Size WIDEST{190, 72};
    // 0 at the beginning and at the end, so the ring opens out of the middle and closes into it
    // again, where the cards were gathered.
    const float breadth = std::sin(PI * time);
    std::vector<std::pair<float, Node*>> byDepth;
    for (size_t place = 0; place < cards_.size(); ++place) {
      // Nine cards stand 40 degrees apart and go round twice.
      const float angle = 2 * PI * (TURNS * time + static_cast<float>(place) / TREASURY_CARDS);
      const float depth = breadth * std::sin(angle);
      put(*cards_[place], CENTRE + Point{WIDEST.width * breadth * std::cos(angle), WIDEST.height * depth});
      // With the ring at its widest, the foremost card has size 1 and the hindmost .7; with the
      // ring closed all have size 1.
      cards_[place]->scale(1 - 0.15f * breadth + 0.15f * depth);
      byDepth.emplace_back(depth, cards_[place]);
    }
    // From back to front, so that the foremost is raised last and lies on top.
    std::ranges::stable_sort(byDepth, {}, &std::pair<float, Node*>::first);
    for (const auto& [depth, card] : byDepth) card->raise();
  }

  static constexpr Size CARD{174, 85};
  static constexpr Point MIDDLE_OF_CARD{CARD.width / 2, CARD.height / 2}, CENTRE{266, 132.5f};

  TreasuryModel& treasury_ = model<TreasuryModel>();
  MoneyUnit fragments_{lb_text, MoneyUnit::PIECE1, {.falls = true}};
  MoneyUnit essence_{lb_text1, MoneyUnit::PIECE2, {.falls = true}};
  Node& table_ = con_1.add();
  std::array<TreasuryCardView*, TREASURY_CARDS> cards_{};
  std::array<Point, TREASURY_CARDS> homes_;
  Ref<Node> playing_;  // a card turns, or all are shuffled
};

// Whoever was given something looks at that first.
void waitForReward(const Owner& opening, const std::any&, const Continue& go, const GiveUp&) {
  if (!isOpen(REWARD)) return go();
  // Other modules closing are reported here as well, so the reward window is looked at again each
  // time.
  on<ModuleClosed>(opening, [go](const ModuleClosed&) {
    if (!isOpen(REWARD)) go();
  });
}

// The reward window may still be open when this game is called, hence the wait. On closing, awards
// that no finished turn has credited are taken from the pool.
const ModuleSpec treasuryGame =
    module<TreasuryGameView>(TREASURY_GAME, {.layouts = {"UITreasuryGame", "UITreasuryCard"},
                                             .optional =
                                                 [](auto&) {
                                                   return std::vector{movie(FLIP), movie(SHUFFLE)};
                                                 },
                                             .waitsFor = waitForReward,
                                             .closed = realizeAward});

}  // namespace
