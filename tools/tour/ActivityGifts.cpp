// Gifts for a code, for whoever has come far and for gold that was spent; and three pages that are never
// listed.

#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/core/Resources.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/ui/Alert.h"
#include "game/ui/Loading.h"
#include "game/ui/Parts.h"
#include "proto/Activities.h"
#include "proto/Awards.h"
#include "proto/player.pb.h"
#include "proto/social.pb.h"
#include "tools/tour/ActivityNews.h"
#include "tools/tour/Catalogue.h"

namespace {

// Tapping the button with no code typed brings up an alert, which has to go before the field can
// be tapped. The typed code is never sent: the redeemed page comes from the news that sets the
// state to 2.
void visitCode(Tour& tour) {
  tellActivity(Activity::GiftCode, {"1"});
  showActivity(tour, Activity::GiftCode, "txt_code", "216-code");
  show(tour, "btn_get", "216-code-missing");
  removeAlert();
  tour.pass(500ms);
  tour.tap("txt_code");
  tour.type("开仓放粮");
  tour.pass(300ms);
  tour.picture("216-code-typed");
  tellActivity(tour, Activity::GiftCode, {"2"}, "216-code-redeemed");
  tour.leave(EXCITING_ACTIVITY.name);
}

// The states run the other way round than for the code: 2 shows the gift waiting, 1 shows it
// taken.
void visitMagicWeapon(Tour& tour) {
  tellActivity(Activity::VipGift, {"2"});
  showActivity(tour, Activity::VipGift, "btn_get", "216-magic-weapon");
  tellActivity(tour, Activity::VipGift, {"1"}, "216-magic-weapon-taken");
  tour.leave(EXCITING_ACTIVITY.name);
}

// No bag is really opened. The award message is handed to the game as if the server had sent it,
// and its panel is closed before the news of 64 and 0 changes the page below.
void visitBags(Tour& tour) {
  tellActivity(Activity::GoldSpent, {"400", "2"});
  showActivity(tour, Activity::GoldSpent, "lb_cost", "216-lucky-bags");
  msg::PropertiesResMsg content;
  content.set_type(AwardShowType::Panel);
  content.set_coin(60'000);
  // Goes straight to the game's handler, so the content is the same on every tour.
  handle(content);
  tour.pass(700ms);
  tour.picture("216-what-was-in-the-bag");
  tour.tap("btn_quedingbutton");
  tour.pass(1s);
  tellActivity(tour, Activity::GoldSpent, {"64", "0"}, "216-lucky-bags-all-open");
  show(tour, "btn_1", "216-lucky-bags-too-little-gold");
  removeAlert();
  tour.pass(500ms);
  tour.leave(EXCITING_ACTIVITY.name);
}

// No list leads to these, and our server has no answer to what one asks.
void lookAtPage(Tour& tour, int activity, const char* picture, const Message* answer = nullptr) {
  // The pointer is followed at once, so the activity must be one that pageOf() finds.
  const ActivityPage& page = *pageOf(activity);
  Catalogue& sheet = openCatalogue(tour, "精彩活动");
  bool isLoaded = false;
  // The callback writes to a local variable, so the function has to wait for it before it goes on.
  // It sets the flag whatever result it is given.
  loadQuietly(sheet, {layout(page.layout), layout(page.row)}, [&](bool) { isLoaded = true; });
  tour.waitFor("its pictures", [&] { return isLoaded; });
  // The background goes onto the sheet first and the page after it, at the same place.
  sheet.put(makePicture("img_shanghaidk", "UIResCommonMobile"), 111, 60).size(578, 376);
  sheet.put(makePage(page), 111, 60);
  // The answer is matched to the latest question sent, so it can only be given once the page has
  // been made and has asked.
  if (answer) model<Questions>().hear(answer, model<GameSocket>().latest());
  tour.pass(500ms);
  tour.picture(picture);
  sheet.remove();
}

// Login is shown twice, with its news told before each look, because lookAtPage() builds the page
// anew each time.
void visitUnlistedPages(Tour& tour) {
  tellActivity(Activity::Login, {"1,", "2,"});
  lookAtPage(tour, Activity::Login, "216-login-gold");
  tellActivity(Activity::Login, {"1,2,3,", ""});
  lookAtPage(tour, Activity::Login, "216-login-gold-all-taken");
  lookAtPage(tour, Activity::Score, "216-score");
  msg::InviteFriendResMsg invited;
  for (const char* name : {"赵铁柱", "林小满", "钱多多", "慕容雪"}) invited.add_friends(name);
  invited.set_bonus("1,2;2,2;3,1;4,1;5,0;6,0;7,0;8,0;");
  invited.set_bonusflag(1);
  handle(invited);
  lookAtPage(tour, Activity::Invitations, "216-invitations", &invited);
  // The same message is used again: the friends stay in it, while the bonus and its flag are
  // replaced. In the first picture the pairs end in 2, 1 or 0, in this one all end in 2.
  invited.set_bonus("1,2;2,2;3,2;4,2;5,2;6,2;7,2;8,2;");
  invited.set_bonusflag(0);
  handle(invited);
  lookAtPage(tour, Activity::Invitations, "216-invitations-all-taken", &invited);
}

// The schedule is sent before the visits, since it empties the activeInfoHash of the model. Each
// visit then tells the state it wants to show.
const TourPart activityGifts(74, [](Tour& tour) {
  tour.playAs("challenger");
  scheduleActivities({Activity::GiftCode, Activity::VipGift, Activity::GoldSpent});
  tellActivity(Activity::GoldSpent, {"0", "0"});
  visitCode(tour);
  visitMagicWeapon(tour);
  visitBags(tour);
  visitUnlistedPages(tour);
});

}  // namespace
