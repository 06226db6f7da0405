// Gold for three logins. The server decides which of the three the player takes.

#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/core/Cell.h"
#include "proto/Activities.h"

namespace {

class LoginView : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveLogin";
  ELEMENT(Node, img_lingqu1);
  ELEMENT(Node, img_lingqu2);
  ELEMENT(Node, img_lingqu3);
  ELEMENT(Button, btn_get);

 public:
  LoginView() : View(UI_NAME) {
    btn_get.onTap(takes(Activity::Login, {}));
    followActivities(*this, [this] { refresh(); });
  }

 private:
  // The first parameter lists the numbers of the awards already taken. Counting starts at 1
  // because `award` is raised before it is compared: a list of 1 and 3 shows the first and the
  // third stamp and hides the second.
  void refresh() {
    const ActiveVo state = model<ExcitingActivityModel>().stateOf(Activity::Login);
    const std::vector<int> taken = Cell(state.param(0));
    for (int award = 0; Node * stamp : {&img_lingqu1, &img_lingqu2, &img_lingqu3})
      stamp->visible(std::ranges::count(taken, ++award) > 0);
    // What counts here is a comma, not a number: "2," enables the button, while "2" or an empty
    // text leaves it disabled.
    btn_get.enabled(std::ranges::count(state.param(1), ',') > 0);
  }
};

const ShowsActivity loginGold({.id = Activity::Login,
                               .title = "img_dlslzi",
                               .layout = "UIExcitingActiveLogin",
                               .make = newView<LoginView>});

}  // namespace
