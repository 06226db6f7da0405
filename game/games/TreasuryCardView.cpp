/*
 * Draws one card of the treasury from either side and answers the finger on it. Face and back
 * share one view, so showing one side hides the parts of the other; the price on the back is read
 * from the treasury model and coloured by the player's money. The card decides nothing about the
 * game: it reports a touch through picked, and its owner says when it may be picked, turned or set
 * beating.
 */
#include "game/games/TreasuryCardView.h"

#include <cmath>

#include "engine/platform/Cursor.h"
#include "engine/scene/Glow.h"
#include "game/award/ItemIcon.h"
#include "game/player/UserModel.h"
#include "game/ui/CenterPrice.h"
#include "game/ui/NameColor.h"
#include "game/ui/NumberHelp.h"
#include "proto/Awards.h"

namespace {

constexpr auto PACK = "UIResTreasuryGame";

// Six digits and more are told in ten thousands.
std::vector<std::string> signsOf(int64_t number) {
  // 99,999 is written out in full; 123,456 becomes the pictures for 1 and 2 and then img_wan, the
  // rest being cut off, not rounded.
  constexpr int64_t LONG = 100'000, TEN_THOUSAND = 10'000;
  std::vector<std::string> signs;
  for (const char digit : std::to_string(number < LONG ? number : number / TEN_THOUSAND))
    signs.push_back(std::string("img_") + digit);
  if (number >= LONG) signs.push_back("img_wan");
  return signs;
}

// Two beats, and a rest.
float heartAt(float time) {
  // Each beat is a peak that falls off steeply on both sides. At .15 the sum would be about 1.31
  // and is cut to 1; by the end of the period it has sunk back to about .3.
  const auto beat = [time](float at) { return std::exp(-std::abs(time - at) * 16); };
  return std::min(1.f, .3f + beat(.15f) + .7f * beat(.42f));
}

}  // namespace

TreasuryCardView::TreasuryCardView() : View(UI_NAME) {
  img_guang.visible(false);
  img_guang.touchable(false);
  glow(img_chukou);
  showBack(false);
  onTouch([this](const Touch& touch) { touched(touch); });
  // Money may change while the back lies open, and the price has to follow.
  on<UserBaseDataChange>([this](auto&) { colorPrice(); });
}

void TreasuryCardView::showFace(const TreasuryCardVo& card) {
  isFaceUp_ = true;
  const bool isExit = card.id == TreasuryCardVo::EXIT;
  showIf(false, {&img_liangmian, &img_icoqianbi, &img_icoyuanbao, &lb_text});
  img_chukou.visible(isExit);
  showIf(!isExit, {&img_anmizn, &con_1});
  tell(card);
}

void TreasuryCardView::tell(const TreasuryCardVo& card) {
  constexpr float OVERLAP = 8;
  con_1.removeChildren();
  con_2.removeChildren();
  // The way out, and an award without a number, get neither digits nor a caption.
  const bool isCounted = card.id != TreasuryCardVo::EXIT && card.number > 0;
  showIf(isCounted, {&img_chenghao, &con_2});
  caption(isCounted ? card.id : 0);
  if (card.id != TreasuryCardVo::EXIT) con_1.adopt(makeIcon(card, con_1.size()));
  if (isCounted) con_2.adopt(pictureRow(signsOf(card.number), PACK, OVERLAP));
}

void TreasuryCardView::caption(int kind) {
  const std::pair<int, Node*> captions[] = {
      {AwardKind::Piece1, &img_suipian},      {AwardKind::Piece2, &img_jinghua},
      {AwardKind::BattleSoul, &img_yuanshen}, {AwardKind::PurpleSoul, &img_zihun},
      {AwardKind::Merit, &img_gongxun},       {AwardKind::StrengthenStone, &img_qianghuashi},
      {AwardKind::HeroSoul, &img_jianghunshi}};
  for (const auto& [ofKind, words] : captions) words->visible(kind == ofKind);
}

void TreasuryCardView::showBack(bool hasPrice) {
  const TreasuryModel& treasury = model<TreasuryModel>();
  isFaceUp_ = false;
  hide({&img_anmizn, &con_1, &img_chenghao, &con_2, &img_chukou});
  caption(0);
  img_liangmian.visible(true);
  lb_text.visible(hasPrice);
  lb_text.text(treasury.getGameCost());
  img_icoqianbi.visible(hasPrice && !treasury.isPaidWithGold());
  img_icoyuanbao.visible(hasPrice && treasury.isPaidWithGold());
  colorPrice();
  // Comes last, when the text and the icon that is to be seen are settled.
  centerPrice({&img_icoqianbi, &img_icoyuanbao}, lb_text, img_liangmian);
}

void TreasuryCardView::colorPrice() {
  constexpr Color PAYABLE = 0xFFE9A8;
  const TreasuryModel& treasury = model<TreasuryModel>();
  ::colorPrice(lb_text, treasury.getGameCost() <= (treasury.isPaidWithGold() ? user().goldCoin : user().coin),
               PAYABLE);
}

Sequence TreasuryCardView::turn(std::function<void()> shows) {
  constexpr auto HALF = 140ms;
  co_await over(tween(*this, HALF).scaleX(0));
  shows();
  // Scales both axes, not only the width, so a card that was enlarged before it turned also comes
  // back to its usual size.
  co_await over(tween(*this, HALF, Ease::Out).scale(1));
}

void TreasuryCardView::canBePicked(bool can) {
  canBePicked_ = can;
  cursor(can ? HAND : "");
  // A finger may still rest on the card when it is locked, so the light goes out here and does not
  // wait for the next touch.
  if (!can && light() > 0) tween(*this, 200ms).light(0);
}

void TreasuryCardView::beats(bool beats) {
  // The owner repeats its wish at every refresh; an unchanged one must not start the rhythm
  // afresh.
  if (beats == bool(beat_)) return;
  img_guang.visible(beats);
  if (beat_) return beat_->stop();
  beat_ = tween(*this, 1100ms).number(0, 1, [this](float time) { img_guang.alpha(heartAt(time)); }).repeat();
}

void TreasuryCardView::touched(const Touch& touch) {
  constexpr float BRIGHT = .5f, SECONDS = .4f;  // for all of it
  const bool isOn =
      touch.phase != Phase::Ended && touch.phase != Phase::Cancelled && touch.phase != Phase::Left;
  const float goal = isOn && canBePicked_ ? BRIGHT : 0;
  // The time goes with the distance: from 0 to .5 takes .2 s, from .25 only .1 s. Moves start no
  // tween, or each of them would begin it again.
  if (touch.phase != Phase::Moved && touch.phase != Phase::Stationary && light() != goal)
    tween(*this, std::abs(goal - light()) * SECONDS * 1s).light(goal);
  if (touch.phase == Phase::Began && canBePicked_ && picked) picked();
}
