// Everybody against Lü Bu: the soldiers that he has left, what the player can do, and who has done most.

#include <algorithm>

#include "engine/controls/List.h"
#include "engine/controls/ProgressBar.h"
#include "engine/scene/Image.h"
#include "game/battle/KeepCurrent.h"
#include "game/core/Countdowns.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/economy/MysticalStoreTopView.h"
#include "game/main/MainUIView.h"
#include "game/net/Questions.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/training/WorldBossModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/Backdrop.h"
#include "game/ui/CallOutMobile.h"
#include "game/ui/Closed.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/ScreenBorder.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "proto/contest.pb.h"

namespace {

// What he buys there is in his state.
template <int ASK>
struct BossPurchase {
  // ASK makes each purchase a type of its own. That lets waiting<GoldEncourage>() ask about the
  // cheers alone, although one kind of message answers all three.
  auto message() const { return request(ASK); }
  bool isAnswer(const msg::WorldBossUserResMsg&) const { return true; }
};
using GoldEncourage = BossPurchase<Ask::CheerWorldBoss>;
using BuyBattleTimes = BossPurchase<Ask::BuyWorldBossAttempt>;
using ClearCoolTime = BossPurchase<Ask::ClearWorldBossPause>;

constexpr auto BACKGROUND = "BJ_TaoFaLvBu.jpg";

const WorldBossModel& boss() { return model<WorldBossModel>(); }
bool isDown() { return boss().bossNowHp <= 0; }
// The model also says "below 10" of a boss at 0, so one who is down has to be ruled out first.
bool isWeak() { return !isDown() && boss().nowBossHpBelow10(); }

void login() { send(request(Ask::EnterWorldBoss)); }
void logout() { send(request(Ask::LeaveWorldBoss)); }

// "234.5万"
std::string shortly(int damage) {
  constexpr int LONG = 100'000;
  if (damage < LONG) return std::to_string(damage);
  // Cut off, not rounded: 2345678 gives 234 and 5 tenths, so "234.5", while 2340999 has 0 tenths
  // and is written "234".
  const int tenths = damage / 1000 % 10;
  return std::to_string(damage / 10'000) + (tenths ? "." + std::to_string(tenths) : "") + lang("gameWan");
}

// The second that has begun counts.
std::string clockOf(int64_t left) { return msToNormativeString(left + 999); }

class WorldBossItemView : public View {
  static constexpr auto UI_NAME = "UIWorldBossItem";
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_text1);
  ELEMENT(Label, lb_text2);

 public:
  WorldBossItemView() : View(UI_NAME) {
    for (Label* words : {&lb_text, &lb_text1, &lb_text2}) words->outline();
  }

  void show(const WorldBossItemVo& fighter) {
    lb_text.text(std::to_string(fighter.id) + ".");
    lb_text1.text(fighter.name);
    lb_text2.text(getAb(fighter.damageNum, 6));
  }
};

// Draws the state of WorldBossModel and keeps next to nothing itself: the damage last shown, and
// two Refs that are set only while their sequence runs. refresh() covers everything but the
// ranking, refreshPlayer() the player's part and the times, and refreshTimes() the clocks alone.
// What the player buys is sent off, and the view changes when the model reports the new state.
class WorldBossView : public View {
  static constexpr auto UI_NAME = "UIWorldBoss";
  ELEMENT(Node, img_lb);
  ELEMENT(Node, img_lbdi);
  ELEMENT(NineSlice, img_lbtiao);
  ELEMENT(Node, img_lbguang);
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_textEnd);
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Button, btn_kstzbutton);
  ELEMENT(Button, btn_ybgwbutton);
  ELEMENT(Label, lb_text10);
  ELEMENT(Button, btn_goumaibutton);
  ELEMENT(Label, lb_cstext);
  ELEMENT(Label, lb_text111);
  ELEMENT(Node, img_xctz);
  ELEMENT(Label, lb_text3);
  ELEMENT(Node, img_jrpm);
  ELEMENT(Label, lb_text2);
  ELEMENT(Node, img_ljsh);
  ELEMENT(Node, img_bx);
  ELEMENT(Node, img_shanghaidk1);
  ELEMENT(Node, img_hongsedi);
  ELEMENT(Node, img_shpm);

 public:
  WorldBossView() : View(UI_NAME) {
    // The counterpart of the logout() in left().
    login();
    for (Label* words : {&lb_text, &lb_textEnd, &lb_text111, &lb_text2, &lb_text3}) words->outline();
    lb_text111.touchable(false);
    // bar_ is added as a member, after the elements of the layout, and would cover them. The
    // labels are raised after the glow, so that the figures stay readable over it.
    img_lbguang.raise();
    img_lbguang.visible(false);
    lb_text.raise();
    lb_textEnd.raise();
    putBoard();
    btn_kstzbutton.onTap([this] { challenge(); });
    btn_ybgwbutton.onTap([this] { cheer(); });
    btn_goumaibutton.onTap([this] { buyAttempt(); });
    sp_ybgwbutton_.position(btn_ybgwbutton.x() + 15, btn_ybgwbutton.y() + 15);
    // Fully transparent instead of hidden, because it still has to catch touches for its tip.
    sp_ybgwbutton_.alpha(0);
    const TipMaker cheers = tip<TxtTip>(lang("worldBoss_tips_goldEncourage"));
    toolTipTouch(btn_ybgwbutton, cheers, TipSide::AboveQuestion);
    toolTipTouch(sp_ybgwbutton_, cheers);
    toolTipTouch(img_bx, tip<TxtTip>(lang("worldBoss_award")));
    listen();
    refresh();
    showRanking();
  }

 private:
  void left() override { logout(); }

  // Folded it leaves its headline, and the player's own standing above it.
  void putBoard() {
    callout_.swapEnabled = false;
    for (Node* part : {&img_hongsedi, &img_shpm, &img_jrpm, &img_ljsh}) {
      // The offset is taken before the move, while the part is still placed in this view: one at x
      // 540 with the board at x 500 ends up at 40 inside it.
      const Point at = part->position() - callout_.position();
      part->moveTo(callout_);
      part->position(at.x, at.y);
    }
    const Point at = Point{522, 182} - callout_.position();
    ranking_.position(at.x, at.y);
    ranking_.width(178);
    ranking_.arrange(column({.gap = 2}));
    callout_.list(ranking_);
  }

  void listen() {
    keepCurrent<BossHpRes, WorldBossUpdate, Reborn>(*this, [this] { refresh(); });
    keepCurrent<UserRes>(*this, [this] { refreshPlayer(); });
    keepCurrent<RankListRes>(*this, [this] { showRanking(); });
    on<TimeUpdate>([this](auto&) { refreshTimes(); });
    // A second listener for the same event, apart from refresh(): it steps in only if the player
    // is lining up at the moment the boss falls.
    keepCurrent<BossHpRes>(*this, [this] {
      if (isDown() && liningUp_) turnBack();
    });
    // Whoever has only watched his own fight hears what the others have done.
    on<BattleLeft>([this](auto&) {
      login();
      // The difference is taken now, as an argument, because refreshPlayer() sets damageSeen_ to
      // the new total. With 12000 seen before and 15500 now, -3500 floats up.
      play(*this, showHarm(boss().userDamage - damageSeen_));
    });
  }

  // In the boss's place, when nothing that the fight has brought lies over it.
  Sequence showHarm(int soldiers) {
    co_await pause(0ms);
    co_await untilClosed(REWARD);
    // A fight that brought no damage shows no number.
    if (soldiers <= 0) co_return;
    constexpr float SCALE = 1.5f, UP = 70;
    const Point middle = img_lb.bounds().center();
    Node& harm = floatNumber(*this, -soldiers, {.from = middle, .to = middle.y - UP, .time = 2s});
    harm.scale(SCALE);
    // The width of the number is known only once it has been made, so it is centred afterwards.
    harm.x(middle.x - harm.width() / 2);
  }

  // ---- What he sees

  void refresh() {
    // A boss who is down gives 0 without a division. The limit of 1 keeps the bar from running
    // over its end: 1200 of 1000 would be 1.2.
    bar_.value(isDown() ? 0 : std::min(1.f, static_cast<float>(boss().bossNowHp) / boss().bossMaxHp));
    lb_text.text(std::to_string(boss().bossNowHp) + "/" + std::to_string(boss().bossMaxHp));
    lb_text.visible(!isDown() && !isWeak());
    lb_textEnd.visible(isDown());
    img_lb.visible(!isDown());
    // glow_ is empty again once the sequence has ended, so repeated refreshes do not start a
    // second pulse beside the first.
    if (isWeak() && !glow_) glow_ = play(*this, glow());
    if (isDown() && glow_) glow_->remove();
    // A sequence removed halfway never reaches its own last line, so the glow has to be hidden
    // here as well.
    if (isDown()) img_lbguang.visible(false);
    showLevel();
    refreshPlayer();
  }

  Sequence glow() {
    img_lbguang.alpha(0);
    img_lbguang.visible(true);
    // Looked at once a round, and a round takes 700 + 300 + 700 + 300 = 2000 ms. If the boss is no
    // longer weak but still stands, the glow may go on that long.
    while (isWeak()) {
      co_await over(tween(img_lbguang, 700ms).alpha(1));
      co_await pause(300ms);
      co_await over(tween(img_lbguang, 700ms).alpha(0));
      co_await pause(300ms);
    }
    img_lbguang.visible(false);
  }

  void showLevel() {
    const int level = boss().bossLv;
    // There is room for two digits. A level outside 0 to 99 leaves the old pictures in place; 7 is
    // shown as 0 and 7.
    if (level < 0 || level > 99) return;
    for (const auto& [place, digit] : {std::pair(&con_1, level / 10), std::pair(&con_2, level % 10)}) {
      place->removeChildren();
      place->adopt(makePicture("img_lb" + std::to_string(digit), "UIResWorldBoss"));
    }
  }

  void refreshPlayer() {
    lb_text3.text(boss().userRank ? std::to_string(boss().userRank) : lang("worldBoss_unrank"));
    lb_text2.text(shortly(boss().userDamage));
    // Whatever is on screen counts as seen; showHarm() gets only what comes on top of it.
    damageSeen_ = boss().userDamage;
    lb_cstext.text(boss().battleTimesLast);
    lb_text10.text(boss().buffNum());
    btn_ybgwbutton.enabled(boss().isGoldBuffEnable());
    // The opposite of the line above: either the button is enabled or the transparent field over
    // it takes the touch.
    sp_ybgwbutton_.touchable(!boss().isGoldBuffEnable());
    refreshTimes();
  }

  void refreshTimes() {
    const int64_t pause = boss().getCoolLastTime();
    showIf(pause > 0, {&lb_text111, &img_xctz});
    // With 61500 ms left clockOf() adds 999, which makes 62 whole seconds: "00:01:02". Dropping
    // the first three characters leaves "01:02". The text must have at least three characters, or
    // substr() throws.
    lb_text111.text(clockOf(pause).substr(3));  // minutes and seconds
    lb_textEnd.text(lang("worldBoss_bossRebornTip", {{"value", clockOf(boss().getBossRebornLastTime())}}));
  }

  void showRanking() {
    constexpr size_t SHOWN = 6;
    // A copy, so that cutting it to six places leaves the model's list whole. A shorter list stays
    // as it is.
    std::vector<WorldBossItemVo> first = boss().rankVos;
    first.resize(std::min(first.size(), SHOWN));
    ranking_.data(std::move(first));
    // The player's own rank stands beside the list and is brought up to date with it.
    refreshPlayer();
  }

  // ---- What he does

  void challenge() {
    if (isDown()) return alert(*this, lang("worldBoss_bossEndTip"));
    // First: without an attempt a pause is worth nothing.
    if (boss().battleTimesLast <= 0) return alert(*this, lang("worldBoss_battleTimeLate"));
    if (boss().getCoolLastTime() > 0) return offerEndOfPause();
    // Kept so that the listener for BossHpRes can tell whether he is still lining up.
    liningUp_ = play(*this, lineUp());
  }

  static Sequence lineUp() {
    boss().battle();
    // There is nothing to do afterwards. The wait only keeps the sequence, and with it liningUp_,
    // alive as long as the line-up is open.
    co_await untilClosed(ZHENGFA);
  }

  // Somebody else has driven him off meanwhile.
  void turnBack() {
    // This also ends lineUp(), which empties liningUp_, so further news of the fallen boss does
    // not bring the message again.
    close(ZHENGFA);
    alert(*this, lang("worldBoss_bossEndTip"));
  }

  // He is asked even when he has too little.
  void offerEndOfPause() {
    // Kept as a string because follows returns the very same text while the question still makes
    // sense. The empty text, given once the pause is over or the boss is down, makes the alert
    // close itself.
    const std::string question = lang("worldBoss_coolMoney", {{"value", WorldBossModel::goldCoolCost}});
    alert(*this, question,
          {.mode = AlertMode::ConsumeMoney,
           .agreed =
               [this] {
                 // The gold is counted when he agrees, not when he is asked, as it may have
                 // changed in between.
                 if (user().goldCoin < WorldBossModel::goldCoolCost)
                   alertLackOfGold(*this, WorldBossModel::goldCoolCost);
                 else
                   ask(ClearCoolTime());
               },
           .follows = [question] { return boss().getCoolLastTime() > 0 && !isDown() ? question : ""; }});
  }

  void cheer() {
    // While one purchase is still unanswered, another tap does nothing.
    if (waiting<GoldEncourage>()) return;
    if (isDown()) return alert(*this, lang("worldBoss_bossEndTip"));
    const auto cheer = [this] {
      // Tested again when he agrees, because the last cheer may have been used up while the
      // question was open. Within this method cheer means the lambda.
      if (boss().isGoldBuffEnable())
        ask(GoldEncourage());
      else
        alert(*this, lang("worldBoss_goldEncorageMask"));
    };
    spendGold(*this, {VipFunc::CheerWorldBoss, WorldBossModel::goldEncourageCost},
              lang("worldBoss_tips_goldCast", {{"use", lang("worldBoss_cheer")}}), cheer,
              [] { return !isDown() && boss().isGoldBuffEnable(); });
  }

  void buyAttempt() {
    const Price price(VipFunc::BuyWorldBossAttempt);
    const VipModel& vip = model<VipModel>();
    const bool isRich = user().goldCoin >= price.now();
    // Only a player who could pay is told that no purchases are left. One with too little gold
    // goes on to spendGold(), whatever his count is.
    if (isRich && vip.usesLeft(VipFunc::BuyWorldBossAttempt, &VipInfo::bossBuyTimes) <= 0)
      return alert(*this, vip.whyNoneLeft("worldBoss_buytimelate", &VipInfo::bossBuyTimes));
    spendGold(*this, price, lang("worldBoss_tips_goldCast", {{"use", lang("worldBoss_attempt")}}),
              BuyBattleTimes());
  }

  // The order counts: ranking_ is added inside callout_, so callout_ has to exist before it.
  ProgressBar& bar_ = add<ProgressBar>(img_lbtiao, img_lbdi);
  CallOutMobile& callout_ = add<CallOutMobile>(img_shanghaidk1, 30.f);
  List<WorldBossItemView, WorldBossItemVo>& ranking_ =
      callout_.add<List<WorldBossItemView, WorldBossItemVo>>();
  Fill& sp_ybgwbutton_ = add<Fill>(52.f, 52.f);  // tells of the cheers when no more are for sale
  int damageSeen_ = 0;
  Ref<Node> glow_;      // there while it pulses
  Ref<Node> liningUp_;  // and this one while he lines up against the boss
};

class WorldBossBaseView : public View {
  static constexpr auto UI_NAME = "UIWorldBossBase";
  ELEMENT(Node, img_title);
  ELEMENT(Node, img_zidi1);
  ELEMENT(Node, img_zidi2);
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);

 public:
  WorldBossBaseView() : View(UI_NAME) {
    anchor(img_title, Anchor::TopLeft);
    con_1.add<MysticalStoreTopView>();
    for (Node* part : {&img_zidi1, &img_zidi2, &con_1}) anchor(*part, Anchor::Top);
    con_2.add<WorldBossView>();
    anchor(con_2, Anchor::Center);
  }
};

class WorldBossScene : public Node {
 public:
  // Built from the back to the front, which leaves the help mark and MiniMainUI above the boss.
  WorldBossScene() {
    constexpr float AS_DRAWN = 1;
    addBackdrop(*this, BACKGROUND, AS_DRAWN).touchable(false);
    buildScreenBorder(*this);
    add<WorldBossBaseView>();
    add<MiniMainUI>(Hidden{"news"}).moveTask({306, 45});
    Node& help = adopt(makeMark(11));
    help.position(620, 12);
    anchor(help, Anchor::Top);
  }
};

// The server is told twice that he comes, and twice that he goes: a view that never comes up says neither.
const ModuleSpec worldBoss = module<WorldBossScene>(
    WORLD_BOSS,
    {.form = Form::Scene,
     .layouts = MainUIView::getLoadUIResList(
         {"UIWorldBoss", "UIWorldBossItem", "UIWorldBossBase", "UIMysticalStoreTop"}),
     .optional = [](auto&) { return std::vector{img(BACKGROUND, std::string("img/") + BACKGROUND)}; },
     .asks = [](auto&) { login(); },
     .entersAgain = true,
     .again = Again::Nothing,
     .blanksFirst = false,
     .closed =
         [] {
           close(ZHENGFA);  // which may only be coming up
           logout();
         }});

}  // namespace
