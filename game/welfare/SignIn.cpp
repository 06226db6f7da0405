/*
 * Sends the signing of a day, and tells what it brought once the server has answered and no fight
 * is on. It also writes the text that explains signing. The awards come from the sign award table
 * by id, and SignModel supplies the signed days, the tier reached and the days left.
 */
#include "game/welfare/SignIn.h"

#include "engine/scene/Sequence.h"
#include "game/award/ItemIcon.h"
#include "game/battle/FightModel.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"
#include "game/welfare/SignAwardInfo.h"
#include "game/welfare/SignModel.h"

namespace {

class SignAwardPopup : public View {
  static constexpr auto UI_NAME = "UISignAwardPopup";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Label, lb_qianbi);
  ELEMENT(Label, lb_zihun);
  ELEMENT(Label, lb_txtVip);
  ELEMENT(Label, lb_txtAdd);
  ELEMENT(Button, btn_quedingbutton);

 public:
  SignAwardPopup() : View(UI_NAME) {
    const std::vector<ItemShowVo> today = getSignAward(SignAward::EveryDay);
    // The table may give fewer than two items, and then a place stays empty.
    if (!today.empty()) show(today[0], con_1, lb_qianbi);
    if (today.size() > 1) show(today[1], con_2, lb_zihun);
    if (user().vipLevel) list(getSignAward(SignAward::EveryDayWithVip), lb_txtVip);
    // The days left are written first. If a tier was reached and has items, list() hides these
    // words and puts the icons there; tier 0 leaves them.
    lb_txtAdd.text(lang("sign_daysLeft", {{"num", model<SignModel>().daysToNextTier()}}));
    if (const int tier = model<SignModel>().tierReached()) list(getSignAward(tier), lb_txtAdd);
    btn_quedingbutton.onTap([this] { remove(); });
  }

 private:
  static void show(const ItemShowVo& item, Node& place, Label& words) {
    constexpr size_t SHORTENED = 5;
    place.adopt(makeIcon(item, {50, 50}));
    words.outline();
    words.text("×" + getAb(item.number, SHORTENED));
  }

  // In place of the words.
  void list(const std::vector<ItemShowVo>& items, Label& words) {
    constexpr float ICON = 20, STEP = 80;
    // Without items the words stay visible, so the place is not left blank.
    words.visible(items.empty());
    Point at = words.position();
    for (const ItemShowVo& item : items) {
      adopt(makeIcon(item, {ICON, ICON})).position(at.x, at.y);
      add<Label>("×" + std::to_string(item.number), TextStyle{.size = 14, .outline = 1})
          .position(at.x + ICON + 2, at.y + 1);
      // Icons stand 80 apart; the number starts 22 right of its icon.
      at.x += STEP;
    }
  }
};

const ModuleSpec signAward =
    module<SignAwardPopup>(SIGN_AWARD, {.layouts = {"UISignAwardPopup"}, .isNews = true});

Sequence tellAward() {
  // The popup would otherwise open over a running fight.
  co_await untilNoFight();
  open(SIGN_AWARD);
}

std::string written(const std::vector<ItemShowVo>& items) {
  std::string text;
  // Two items read like A×2、B×1, and no items give an empty text.
  for (const ItemShowVo& item : items)
    text += (text.empty() ? "" : "、") + item.name + "×" + std::to_string(item.number);
  return text;
}

}  // namespace

void explainSigning(const std::array<Label*, 3>& paragraphs) {
  constexpr float GAP = 8;
  const std::string more = written(getSignAward(SignAward::EveryDayWithVip));
  float y = paragraphs[0]->y();
  for (size_t i = 0; i < paragraphs.size(); ++i) {
    Label& words = *paragraphs[i];
    words.wrap();
    words.text(lang("signExplain" + std::to_string(i + 1), {{"award", more}}));
    words.y(y);
    // The height is read after the text is set and wrapped, so a longer paragraph pushes the next
    // one down.
    y += words.height() + GAP;
  }
}

// The answer may be that no day was signed.
void signIn(int action) {
  const SignModel& sign = model<SignModel>();
  // The list of days is copied before the request goes out, while sign refers to the live model.
  // Comparing the two shows whether the answer signed a day; a request that ended otherwise opens
  // nothing.
  ask(mainView(), SignDay{action}, [&sign, before = sign.dayList](Ending how) {
    if (how == Ending::Answered && sign.dayList != before) play(mainView(), tellAward());
  });
}
