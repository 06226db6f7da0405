/*
 * Runs the study page: it counts the studies left today, sends the two kinds of study and plays
 * what they bring. shown_ holds the adviser as last drawn; update() compares it with the model to
 * see whether stars must be drawn anew and a gain shown, and then replaces it. recount() looks
 * after the daily counts and follows the VIP counts and the player's data, while update() follows
 * the adviser. The study methods change nothing on the page themselves: results reach it through
 * the model and its event.
 */
#include "game/adviser/ArmyAdviserRankView.h"

#include "engine/scene/Stage.h"
#include "engine/scene/Tween.h"
#include "game/adviser/AdviserQuestions.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipInfo.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/AtTheTop.h"
#include "game/ui/Effects.h"
#include "game/ui/FloatingNotices.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"

namespace {

constexpr int STARS = ArmyAdviserVo::STARS;
constexpr float STAR = 41;  // from one to the next; the grounds that they lie on can overlap

// The allowance of the player's VIP level, from the column that the member pointer picks, less the
// count in VipModel. It stops at 0: with 5 allowed and a count of 7 nothing is left. A VIP level
// that the table lacks allows nothing.
int leftToday(int VipInfo::*allowed, int function) {
  const VipInfo* vip = table<VipInfo>().find(user().vipLevel);
  return std::max(0, (vip ? vip->*allowed : 0) - model<VipModel>().getVipFunc(function));
}
int leftForPages() { return leftToday(&VipInfo::offerUpFreeNum, VipFunc::OfferPeaches); }
int leftForGold() { return leftToday(&VipInfo::offerUpYBNum, VipFunc::OfferGold); }

}  // namespace

ArmyAdviserRankView::ArmyAdviserRankView()
    : View(UI_NAME), shown_(model<ArmyAdviserModel>().adviser.value_or(ArmyAdviserVo())) {
  for (Label* label : {&readLab, &readLabs}) label->text(lang("armyAdviser_3"));
  canjuanLab.text(lang("armyAdviser_6"));
  btn_yueducjbutton.onTap([this] { studyForPages(); });
  btn_gaojiydbutton.onTap([this] { studyForGold(); });
  recount();
  on<VipCountUpData>([this](auto&) { recount(); });
  on<UserBaseDataChange>([this](auto&) { recount(); });

  // Lays the ten grounds once, with their centres at 20.5, 61.5 and so on, 41 apart. They have a
  // container of their own, so showStars() can clear the stars without touching them.
  for (int place = 0; place < STARS; ++place)
    centerAt(con_xingxingdi.adopt(spare("img_xingxingdi")),
             {(static_cast<float>(place) + 0.5f) * STAR, STAR / 2});
  // Level 10 gives ten stars and level 11 one. Level 0 gives none, since -1 % 10 is -1. The stars
  // are needed here because update() draws them only when the level has changed.
  showStars((shown_.level - 1) % STARS + 1);
  // shown_ was just taken from the model, so this first call flies no star and shows no gain; it
  // only sets the bar and the buttons.
  update();
  on<ArmyAdviserUpdate>([this](auto&) { update(); });
  teach();
}

void ArmyAdviserRankView::teach() {
  constexpr int LESSON = GuidActionId::StudyWithAdviser;
  if (model<GuideModel>().isRunning(LESSON)) openGuid(*this, btn_yueducjbutton, lang("guidJunshi1"), LESSON);
}

void ArmyAdviserRankView::recount() {
  const int forPages = leftForPages(), forGold = leftForGold();
  // There are three cases: studies and pages left show the count, studies without pages show
  // canjuanLab, and no studies show img_jrsycszi. The button stays enabled without pages, and
  // studyForPages() then tells what is missing.
  const bool hasPages = user().peach > 0;
  commonCount.text(forPages);
  goldCount.text(forGold);
  showIf(forPages && hasPages, {&readLab, &commonCount});
  canjuanLab.visible(forPages && !hasPages);
  img_jrsycszi.visible(!forPages);
  btn_yueducjbutton.enabled(forPages);
  showIf(forGold, {&readLabs, &goldCount});
  img_jrsycszi1.visible(!forGold);
  btn_gaojiydbutton.enabled(forGold);
}

void ArmyAdviserRankView::studyForPages() {
  if (!shown_.nextLevel()) return alert(*this, lang("armyAdviser_7"));
  if (user().peach <= 0) return alert(*this, lang("home_3"));
  ask(StudyWithAdviser{StudyWithAdviser::ForPages});
}

void ArmyAdviserRankView::studyForGold() {
  // Comes before the gold question, so that nobody at the top is asked to pay for a study that
  // leads no further.
  if (!shown_.nextLevel()) return alert(*this, lang("armyAdviser_7"));
  spendGold(*this, Price(VipFunc::OfferGold).orElse("home_2"), lang("armyAdviser_4"),
            StudyWithAdviser{StudyWithAdviser::ForGold});
}

void ArmyAdviserRankView::update() {
  const ArmyAdviserVo now = model<ArmyAdviserModel>().adviser.value_or(ArmyAdviserVo());
  const bool rises = now.level != shown_.level;
  if (rises) {
    // One star fewer than the level has, as flyIn() adds the last one. At level 13 two stars stand
    // at once and the third flies to place 2; at level 11 the row is emptied and its first star
    // flies in.
    const int newest = (now.level - 1) % STARS;
    showStars(newest);
    flyIn(newest);
  }
  // Each result is shown once: what a lost answer has changed is none of it.
  if (rises || now.exp != shown_.exp)
    if (const auto gain = std::exchange(model<ArmyAdviserModel>().offer, {})) showGain(*gain);
  // Replaced only here, since the comparisons above need the old values.
  shown_ = now;
  const ArmyAdviserLevelInfo* level = now.lvInfo();
  for (Button* button : {&btn_yueducjbutton, &btn_gaojiydbutton}) restAtTheTop(*button, !now.nextLevel());
  expBar_.setExp(now.exp, level && now.nextLevel() ? level->exp : 0);  // full at the top
}

void ArmyAdviserRankView::showGain(const ArmyAdviserOfferVo& gain) {
  constexpr float HEIGHT = 40;
  constexpr Point MARK{-90, -20};
  const Point from = con_exp.position() + Point{210, -5};
  Node& number =
      floatNumber(*this, gain.exp, {.from = from, .to = from.y - HEIGHT, .time = 800ms}, Icon::Exp);
  const char* mark = gain.crit == ArmyAdviserOfferVo::CRITICAL ? "img_baojizi"
                     : gain.crit == ArmyAdviserOfferVo::DOUBLE ? "img_shuangbeizi"
                                                               : nullptr;
  // Any other crit shows the number without a mark. The mark is a child of the number, so it moves
  // along with it.
  if (mark) number.adopt(makePicture(mark, "UIResCommonMobile")).position(MARK.x, MARK.y);
}

void ArmyAdviserRankView::showStars(int count) {
  // Takes away stars still in flight and the clips of flash() too, as they are children of the
  // same node.
  con_xingxing.removeChildren();
  for (int place = 0; place < count; ++place) addStar(place);
}

Node& ArmyAdviserRankView::addStar(int place) {
  Node& star = con_xingxing.adopt(spare("img_xingxing"));
  star.x(static_cast<float>(place) * STAR);
  return star;
}

void ArmyAdviserRankView::flyIn(int place) {
  constexpr float AWAY = 20, LARGE = 90;
  Node& star = addStar(place);
  // Place and scale are read while the star is still where it belongs. It is then moved back by 20
  // on both axes and enlarged to 90, and the tween brings it to the values kept here. Read after
  // the resizing, they would be the wrong goal.
  const Rect goal = star.bounds();
  const float scale = star.scaleX();
  star.position(goal.x - AWAY, goal.y - AWAY);
  star.size(LARGE, LARGE);
  tween(star, 400ms).x(goal.x).y(goal.y).scale(scale).then([this, goal] { flash(goal.center()); });
}

void ArmyAdviserRankView::flash(Point middle) {
  Clip& clip = con_xingxing.adopt(spare<Clip>("mov_yanxibingfa"));
  centerAt(clip, middle);
  clip.runOn(::stage().clock());
  playOnce(clip);
}
