// What the platform's members get, gifts for gold and for codes, and the letter to the server's keepers.

#include <stdexcept>

#include "engine/controls/TextInput.h"
#include "game/award/AwardModel.h"
#include "game/ui/CallOutList.h"
#include "game/ui/Modules.h"
#include "game/welfare/GiftModel.h"
#include "proto/Awards.h"
#include "tools/tour/Tour.h"

namespace {

// Changes the models by hand, so a tour can show a membership without buying one. isLusterVip
// follows from the level, so level 0 would make him a stranger again. The event goes out last,
// when both models already hold the new state.
void becomes(int level, bool isYearly, std::vector<int> gifts) {
  LusterPassModel& pass = model<LusterPassModel>();
  pass.isLusterVip = level > 0;
  pass.isLusterYearVip = isYearly;
  pass.lusterVipLevel = level;
  model<AwardModel>().declareGiftsReceived(GiftType::Membership, std::move(gifts));
  emit(MembershipUpdate{});
}

// Each card has all buttons, and shows one of them.
void tapOnSomeCard(Tour& tour, std::string_view button) {
  // The first button of this name only leads to the cards: two steps up from it is their common
  // parent. So the buttons must stay direct children of their card.
  Node& cards = *Tour::the(button).parent()->parent();
  for (int i = 0; i < cards.children(); ++i)
    if (Node& found = Tour::the(button, cards.child(i)); found.shown()) return tour.tap(found);
  // Without this the tour would go on and take pictures of a screen on which nothing was tapped.
  throw std::runtime_error("no card shows " + std::string(button));
}

const TourPart gifts(70, [](Tour& tour) {
  tour.playAs("traveller");
  tour.picture("212-what-the-main-screen-offers");
  tour.visit(LUSTER_PASS, "con_list", "212-a-stranger");
  tour.leave(LUSTER_PASS.name);

  tour.visit(GOLDCOIN_AWARD, "btn_goumaibutton", "212-gifts-for-gold");
  tour.tap("btn_goumaibutton");
  tour.pass(500ms);
  tour.picture("212-the-question-before-one");
  // Two different buttons: this one agrees to the question, the next one closes what the purchase
  // brought.
  tour.tap("btn_quedingtwobutton");
  tour.pass(1s);
  tour.picture("212-what-it-brings");
  tour.tap("btn_quedingbutton");
  tour.pass(1s);
  tour.picture("212-two-are-left");
  tour.leave(GOLDCOIN_AWARD.name);

  tour.visit(PRIVILEGE_AWARD, "btn_ljlqabutton", "212-privileges");
  tapOnSomeCard(tour, "btn_duihlbutton");
  tour.pass(500ms);
  tour.picture("212-a-code-is-asked-for");
  tour.tap("btn_chabutton");
  tour.leave(PRIVILEGE_AWARD.name);

  tour.visit(ONLINECUSTOMSERVICE, "btn_fasongbutton", "212-a-letter-to-the-keepers");
  dynamic_cast<TextInput&>(Tour::the("txt_content")).text("主公，我的粮草不见了，昨晚还有三百石。");
  dynamic_cast<CallOutList&>(Tour::the("con_type").child(0)).open(true);
  tour.pass(300ms);
  tour.picture("212-what-it-is-about");
  tour.leave(ONLINECUSTOMSERVICE.name);

  becomes(1, false, {});
  tour.visit(HELPER, "btn_lusterpasslibao", "212-the-helper-leads-there");
  tour.leave(HELPER.name);
  tour.visit(LUSTER_PASS, "con_list", "212-a-member");
  // The panel stays open here, so this picture also shows that it follows the event without being
  // visited again.
  becomes(3, true, {1, 2});
  tour.pass(200ms);
  tour.picture("212-one-of-a-year-who-has-both");
  tour.leave(LUSTER_PASS.name);
});

}  // namespace
