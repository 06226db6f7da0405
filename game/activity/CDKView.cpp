// A gift for whoever knows its code.

#include "engine/controls/TextInput.h"
#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/TakeActivityAward.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/ui/Alert.h"
#include "game/ui/InReach.h"
#include "game/ui/MainView.h"
#include "proto/Activities.h"
#include "proto/ActivityGifts.h"

namespace {

// Carries the typed code to the server as the only parameter. Any news of the GiftCode activity
// counts as its answer, whether the code was accepted or not, so redeem() has to read the outcome
// from the model afterwards.
struct RedeemCode {
  std::string code;
  auto message() const {
    msg::StrReqMsg message;
    message.set_msgtype(AskByText::RedeemCode);
    message.add_params(code);
    return message;
  }
  bool isAnswer(const msg::ActiveInfoResMsg& news) const { return tellsOf(news, Activity::GiftCode); }
};

class CDKView : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveCDK";
  ELEMENT(Button, btn_get);

 public:
  CDKView() : View(UI_NAME), code_(add<TextInput>(300.f, 44.f, TextStyle{.size = 16})) {
    code_.name("txt_code");
    code_.position(95, 176);
    code_.align(Align::Center);
    code_.prompt(lang("e_active_CDK1"));
    code_.limit(GiftCode::LONGEST);
    // Enter does not go through the button, so it has to ask for itself whether redeeming is still
    // possible.
    onEnter(code_, [this] {
      if (btn_get.enabled()) redeem();
    });
    btn_get.onTap([this] { redeem(); });
    // Runs at once and again after each change, so the button goes grey as soon as the activity's
    // first parameter says Over.
    followActivities(*this, [this] { btn_get.enabled(state() != GiftCode::Over); });
  }

 private:
  static int state() { return Cell(model<ExcitingActivityModel>().stateOf(Activity::GiftCode).param(0)); }

  void redeem() {
    if (code_.text().empty()) return alert(*this, lang("e_active_101"));
    // The question belongs to the main view and the callback captures nothing, so it touches no
    // member of this page, which may be closed before the answer comes.
    ask(mainView(), RedeemCode{code_.text()}, [](Ending how) {
      const bool isOver = model<ExcitingActivityModel>().stateOf(Activity::GiftCode).isClose;
      // A code can fail in two ways: the request itself is refused, or it is answered and the
      // activity's state then reads Refused. The state counts only while the activity is not
      // closed.
      const bool isRefused =
          how == Ending::Refused || (how == Ending::Answered && !isOver && state() == GiftCode::Refused);
      if (isRefused && !isTold(how)) alert(mainView(), lang("e_active_CDK2"));
    });
  }

  TextInput& code_;
};

const ShowsActivity giftCode({.id = Activity::GiftCode,
                              .title = "img_cdklbzi",
                              .layout = "UIExcitingActiveCDK",
                              .make = newView<CDKView>});

}  // namespace
