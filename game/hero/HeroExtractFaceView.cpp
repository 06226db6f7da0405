/*
 * Offers the search for coins and the one for gold, each with a fan of portraits, a button and the
 * state of its free tries. The buttons just pass their SearchKind to the enter callback. What is
 * free is read from HeroExtractModel in refresh(), which runs at the start, after each
 * GetHeroSuccess and when a countdown calls back, so labels and timers are always set together.
 */
#include "game/hero/HeroExtractFaceView.h"

#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroExtractModel.h"
#include "game/ui/DisplayImageLoader.h"
#include "proto/GuidActionId.h"

namespace {

// Three of those who may be found, like cards in a hand.
void fanOut(Node& place, const char* paper, const char* border, const std::array<const char*, 3>& portraits) {
  constexpr float APART = 88, LEAN = 0.13F, SMALLER = 0.88F;
  constexpr int OUTWARDS[] = {-1, 1, 0};  // the last one lies in front, in the middle
  const Rect area = *place.extent();
  // Clipped, as the leaning outer cards may reach beyond the place.
  place.clip(area);
  for (size_t i = 0; i < portraits.size(); ++i) {
    Node& card = place.add();
    const Node& ground = card.adopt(makePicture(paper, "UIResHeroExtract"));
    card.add<DisplayImageLoader>(portraits[i], Size(), "ImageFace").position(4, 4);
    card.adopt(makePicture(border, "UIResCommonMobile")).size(ground.size());
    const Point middle = ground.bounds().center();
    // Turns and scales the card about its middle, and makes position() below mean that middle. An
    // outer card thus sits 88 to the side and 12 lower than the front one.
    card.pivot(middle.x, middle.y);
    const auto side = static_cast<float>(OUTWARDS[i]);
    card.position(area.center().x + side * APART, area.center().y + std::abs(side) * 12);
    card.rotation(side * LEAN);
    if (OUTWARDS[i]) card.scale(SMALLER);
  }
}

// Shows a countdown and the words after it only for a moment still to come; no time, or one that
// has passed, hides the words. The timer is stopped in either case, so that an earlier countdown
// can't run on.
void count(TimerText& timer, Node& suffix, std::optional<int64_t> until) {
  suffix.visible(until && *until > serverTime());
  timer.stop();
  if (suffix.visible()) timer.countDownTo(*until);
}

}  // namespace

HeroExtractFaceView::HeroExtractFaceView(const std::function<void(SearchKind)>& enter) : View(UI_NAME) {
  for (Button* button : {&btn_annioubutton1, &btn_annioubutton2}) button->caption().fontSize(22);
  btn_annioubutton1.onTap([enter] { enter(SearchKind::Coins); });
  btn_annioubutton2.onTap([enter] { enter(SearchKind::Gold); });
  fanOut(con_coin, "img_lanka", "img_quality3", {"TX_KP_CaiWenJi", "TX_KP_MengHuo", "TX_KP_CaoRen"});
  fanOut(con_gold, "img_zika", "img_quality4", {"TX_KP_ZhangFei", "TX_KP_ZhouYu", "TX_KP_ZhuGeLiang"});
  refresh();
  on<GetHeroSuccess>([this](auto&) { refresh(); });
  if (model<GuideModel>().isRunning(GuidActionId::FirstSearch))
    openGuid(*this, btn_annioubutton1, lang("guidtanxun1"), GuidActionId::FirstSearch);
}

void HeroExtractFaceView::refresh() {
  const HeroExtractModel& search = model<HeroExtractModel>();
  lb_coinmiefen.visible(search.freeCoin == 0);
  img_coinmianfei.visible(search.isCoinFree());
  img_goldmianfei.visible(search.isYuanbaoFree());
  // The two kinds differ: coins count down while freeCoin is above 0, gold while freeYuanbao is 0.
  // With freeCoin at 0 lb_coinmiefen shows instead, and no countdown runs even if freeCoinTime
  // lies ahead.
  count(coinTime, lb_coinMiefei, search.freeCoin > 0 ? search.freeCoinTime : std::nullopt);
  count(goldTime, lb_goldMiefei, search.freeYuanbao == 0 ? search.freeYuanbaoTime : std::nullopt);
}
