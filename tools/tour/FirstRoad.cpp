// An account, a server, the loading, the role, a broken connection.

#include "tools/tour/FirstRoad.h"

#include "game/net/GameSocket.h"

namespace {

// Walks from the login panel to the first story by taps and typing, with pictures numbered 010 to
// 019. Each screen is reached through the one before it, so the steps cannot change places, and a
// wait for some element of the next screen stands between them. The connection is cut while the
// role is being made.
const TourPart firstRoad(10, walkFirstRoad);

}  // namespace

void walkFirstRoad(Tour& tour) {
  tour.waitFor("the login panel", there("btn_denglu"));
  tour.pass(300ms);
  tour.picture("010-login");

  tour.tap("btn_zhuce");
  for (const char* field : {"txt_account", "txt_password", "txt_repeat"}) {
    tour.tap(field);
    // The string_view makes this compare the text; two plain char pointers would be compared by
    // address.
    tour.type(field == std::string_view("txt_account") ? "liubei" : "taoyuan3");
  }
  tour.picture("011-new-account");
  tour.tap("btn_zhuce");
  tour.waitFor("the servers", there("btn_jinru"));
  tour.pass(100ms);
  tour.picture("012-servers");

  tour.tap("btn_jinru");
  tour.waitFor("the loading", there("lb_progress"));
  tour.picture("013-loading");
  tour.waitFor("the role creation", there("img_skip"));
  tour.pass(4s);
  tour.picture("014-intro");
  tour.pass(3s);
  tour.tapAt({400, 225});
  tour.pass(2500ms);
  tour.picture("015-woman");

  tour.tap("btn_man");
  tour.pass(2500ms);
  tour.tap("txt_name");
  tour.type("刘玄德");
  tour.picture("016-man");

  model<GameSocket>().lose("the tour pulls the plug");
  tour.waitFor("the network issue", there("btn_chonglbutton"));
  tour.pass(500ms);
  tour.picture("017-network-issue");
  tour.tap("btn_chonglbutton");
  // The condition does the work itself: each time it is asked it tries to send a request, and the
  // wait ends once send reports success.
  tour.waitFor("the next login", [] { return send(request(0)); });
  tour.pass(100ms);  // until the screen can be touched again

  tour.tap("btn_go");
  tour.waitFor("the first story", there("img_dhzidi"));
  tour.pass(1500ms);
  tour.picture("018-first-story");
  tour.tapAt({400, 60});
  tour.pass(1500ms);
  tour.picture("019-the-hero-speaks");
}
