// What the days bring: signing in, the seven days of a newcomer and those of a recharge, a gift that makes up
// for something, and the month.

#include "game/ui/Alert.h"
#include "game/ui/Badges.h"
#include "game/welfare/GiftModel.h"
#include "tools/tour/Tour.h"

namespace {

// Closes an award that is already on the screen. The pause after the tap lets it vanish, so that
// what comes next reaches the panel beneath.
void close(Tour& tour, std::string_view picture) {
  tour.pass(500ms);
  tour.picture(picture);
  tour.tap("btn_quedingbutton");
  tour.pass(300ms);
}

const TourPart signIn(69, [](Tour& tour) {
  tour.playAs("besieger");
  tour.visit(DAY_SIGN, "btn_qiandaobutton", "211-sign-in-new");
  tour.tap("btn_qiandaobutton");
  // The award comes only after the server has answered, so the tour waits for a label of its panel
  // instead of a fixed time.
  tour.waitFor("the award", there("lb_txtAdd"));
  close(tour, "211-first-day-signed");
  tour.leave(DAY_SIGN.name);
  tour.visit(LANDING_AWARD, "btn_lingqubutton", "211-seven-days-third");
  tour.leave(LANDING_AWARD.name);

  tour.playAs("veteran");
  tour.visit(DAY_SIGN, "btn_qiandaobutton", "211-sign-in-before-a-chest");
  tour.tap("btn_qiandaobutton");
  tour.waitFor("the award", there("lb_txtAdd"));
  close(tour, "211-a-chest-opens");
  tour.leave(DAY_SIGN.name);
});

const TourPart others(69, [](Tour& tour) {
  tour.playAs("champion");
  tour.visit(DAY_SIGN, "btn_buqianbutton", "211-days-to-make-up");
  tour.tap("btn_buqianbutton");
  // The question is an alert of its own and not part of the panel, hence the different test.
  tour.waitFor("the question", isAlertOpen);
  tour.pass(500ms);
  tour.picture("211-for-gold");
  // The question is taken away unanswered: no gold is spent, and the missed day stays as it is.
  removeAlert();
  tour.pass(300ms);
  tour.leave(DAY_SIGN.name);
  tour.visit(SIGN, "lb_month", "211-the-month");
  tour.leave(SIGN.name);
  tour.visit(SEVEN_DAY_AWARD, "btn_lingqubutton", "211-seven-days-of-recharge");
  tour.leave(SEVEN_DAY_AWARD.name);

  tour.playAs("traveller");
  tour.visit(LANDING_AWARD, "btn_lingqubutton", "211-seven-days-first");
  tour.leave(LANDING_AWARD.name);
  // The gift is laid straight into the model, as no server sends one here. Each award is a pair,
  // the second number being its amount.
  model<GiftModel>().backGift = {.compenId = 1,
                                 .awards = {{2, 20000}, {4, 200}, {9, 20}},
                                 .title = "致歉补偿",
                                 .content = "服务器方才意外中断，扰了主公的雅兴。特备薄礼赔罪，请主公笑纳！"};
  // The model is filled before the event and the badge, since both make others look at it. The
  // picture that follows shows the notice from outside, and only then is the gift opened.
  emit(BackGiftUpdate{});
  refreshBadge(BACK_GIFT);
  tour.pass(300ms);
  tour.picture("211-a-compensation-waits");
  tour.visit(BACK_GIFT, "btn_get", "211-compensation");
  tour.leave(BACK_GIFT.name);
});

}  // namespace
