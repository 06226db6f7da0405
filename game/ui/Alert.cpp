/*
 * Asks or tells the player something in a box, of which there is one at a time. alert() waits a
 * frame, then show() binds the callbacks to the owner, puts up a UICommonPopup and remembers it in
 * shown. A text that finds the place taken is told above the open box if it only informs; a
 * question is dropped, and its unanswered callback runs. A box ends either through answer(), which
 * runs the callback of the button, or by any other removal, which runs unanswered from left().
 */
#include "game/ui/Alert.h"

#include "engine/scene/Gestures.h"
#include "game/core/Language.h"
#include "game/ui/Modules.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/TellAbove.h"
#include "game/ui/View.h"

namespace {

class UICommonPopup : public View {
  static constexpr auto UI_NAME = "UICommonPopup";
  ELEMENT(Node, img_hdbiank);
  ELEMENT(Node, img_jinggaoquan);
  ELEMENT(Label, lb_infomation);
  ELEMENT(Node, img_dagoukuang);
  ELEMENT(Node, img_dagou);
  ELEMENT(Label, lb_txt);
  ELEMENT(Button, btn_quedingtwobutton);
  ELEMENT(Button, btn_quedingbutton);
  ELEMENT(Button, btn_qwczbutton);
  ELEMENT(Button, btn_qwdhbutton);
  ELEMENT(Button, btn_quxiaobutton);

 public:
  UICommonPopup(const std::string& text, AlertOptions options) : View(UI_NAME), options_(std::move(options)) {
    btn_quedingtwobutton.onTap([this] { spend(); });
    btn_quedingbutton.onTap([this] { answer(options_.agreed); });
    btn_quxiaobutton.onTap([this] { answer(options_.refused); });
    btn_qwczbutton.onTap([this] { leadTo(FILLMONEY); });
    btn_qwdhbutton.onTap([this] { alertLinks().canExchange() ? leadTo(MONEY_TREE) : remove(); });
    // The frame, the tick and the words beside them all switch the tick.
    for (Node* part : std::initializer_list<Node*>{&img_dagoukuang, &img_dagou, &lb_txt})
      onTap(*part, [this](Touch&) { img_dagou.visible(!img_dagou.visible()); });
    arrangeButtons();
    arrangeText(text);
    // Runs on every frame while the box is open, so the callback has to be cheap.
    if (options_.follows) onFrame([this] { follow(options_.follows()); });
  }

 private:
  void arrangeButtons() {
    switch (options_.mode) {
      case AlertMode::ReConsumeMoney:
      case AlertMode::ConsumeMoney:
        return offer({&btn_quedingtwobutton, &btn_quxiaobutton});
      case AlertMode::LackMoney:
        return offer({&btn_qwczbutton, &btn_quxiaobutton});
      case AlertMode::OnlyButtonOk:
      case AlertMode::ConsumeMoneyOnlyBtnOk:
        return offer({&btn_quedingbutton});
      case AlertMode::OnlyButtonCancel:
        return offer({&btn_quxiaobutton});
      case AlertMode::ButtonOkAndCancel:
        return offer({&btn_quedingbutton, &btn_quxiaobutton});
      case AlertMode::QianBiBuZu:
        return offer({&btn_qwdhbutton, &btn_quxiaobutton});
    }
  }

  void offer(const std::vector<Button*>& buttons) {
    for (Button* each :
         {&btn_quedingtwobutton, &btn_quedingbutton, &btn_qwczbutton, &btn_qwdhbutton, &btn_quxiaobutton})
      each->visible(std::ranges::count(buttons, each) > 0);
    // A button alone is centred: 400 wide with a button of 121 gives 139.5, rounded to 140.
    if (buttons.size() == 1) buttons.front()->x(std::round((width() - buttons.front()->width()) / 2));
  }

  void arrangeText(const std::string& text) {
    // Boxes that merely tell something have no warning sign, and their text is centred over the
    // full width of the frame.
    bool warns = options_.mode != AlertMode::OnlyButtonOk && options_.mode != AlertMode::OnlyButtonCancel;
    bool ticks = options_.mode == AlertMode::ReConsumeMoney;
    img_jinggaoquan.visible(warns);
    img_dagoukuang.visible(ticks);
    lb_txt.visible(ticks);
    img_dagou.visible(false);

    constexpr float MARGIN = 16;
    Rect room = img_hdbiank.bounds();
    if (!warns) {
      lb_infomation.align(Align::Center);
      lb_infomation.x(room.x + MARGIN);
      lb_infomation.width(room.width - 2 * MARGIN);
    }
    lb_infomation.wrap();
    // Comes last because write() measures the text, which depends on the width and wrapping, and
    // asks whether lb_txt is visible.
    write(text);
  }

  void write(const std::string& text) {
    text_ = text;
    lb_infomation.markup(text);
    const Rect room = img_hdbiank.bounds();
    const float foot = lb_txt.visible() ? img_dagoukuang.y() : room.bottom();
    // Centres the text between the top of the frame and the tick row, or the bottom if there is no
    // row. With a top of 40, a foot of 200 and a text 60 high, y is 90, which leaves 50 on either
    // side.
    lb_infomation.y(std::round((room.y + foot - lb_infomation.layout().size().height) / 2));
  }

  void follow(const std::string& text) {
    // An empty text takes the question back. That goes past answer(), so it counts as unanswered.
    // The same text again costs no new layout.
    if (text.empty())
      remove();
    else if (text != text_)
      write(text);
  }

  void spend() {
    // The tick counts only together with agreeing, and only for a question that has a functionId;
    // -1 stands for none.
    if (img_dagou.visible() && options_.functionId != -1) alertLinks().askNoMore(options_.functionId);
    answer(options_.agreed);
  }

  void leadTo(const Module<>& module) {
    open(module);
    // Going elsewhere is no answer either, so unanswered still runs.
    remove();
  }

  void answer(const std::function<void()>& told) {
    // Cleared before remove(), or left() would run it in addition to the chosen callback.
    options_.unanswered = nullptr;
    remove();  // first, so that the answer may ask the next question
    told();
  }

  void left() override {
    if (options_.unanswered) options_.unanswered();
  }

  AlertOptions options_;
  std::string text_;
};

// Becomes empty when the box is gone, which is how isAlertOpen() knows.
Ref<Node> shown;

bool onlyTells(const AlertOptions& options) {
  return options.mode == AlertMode::OnlyButtonOk || options.mode == AlertMode::OnlyButtonCancel ||
         options.mode == AlertMode::ConsumeMoneyOnlyBtnOk || options.mode == AlertMode::LackMoney ||
         options.mode == AlertMode::QianBiBuZu;  // which lead on besides
}

void show(const Owner& owner, const std::string& text, AlertOptions options) {
  for (auto* told : {&options.agreed, &options.refused, &options.unanswered})
    *told = Callback<>(owner, std::move(*told));
  // If the player no longer wants to be asked about this function, he is taken to have agreed, and
  // no box appears.
  if (options.functionId != -1 && !alertLinks().asksFirst(options.functionId)) return options.agreed();
  // A screen that was on its way would hide it, and nothing else be asked.
  Node& box = showPanel(std::make_unique<UICommonPopup>(text, options),
                        {.modal = options.isLock, .kind = PanelKind::Question});
  // alert() also compares this name with a new text, so as not to repeat what the box already
  // says.
  box.name(text);  // the next question has other buttons, however alike the boxes are
  closeWith(box, owner);
  shown = box;
}

}  // namespace

void alert(const Owner& owner, std::string text, AlertOptions options) {
  const bool isFree = !isAlertOpen();
  // One frame later, when whatever led to it is done.
  stage().steadyClock().after(owner, 0ms, [=, &owner, text = std::move(text), options = std::move(options)] {
    // A question needs a free place both when it was asked and now; a mere message needs it only
    // now. Of two questions in one frame both find it free at first, the first gets the box, and
    // the second ends as unanswered.
    if ((isFree || onlyTells(options)) && !isAlertOpen()) return show(owner, text, options);
    // A message gets this far only if a box is open, so shown can be used without a test.
    if (onlyTells(options) && text != shown->name()) tellAbove(text);
    if (options.unanswered) options.unanswered();
  });
}

void alertLackOfGold(const Owner& owner, int64_t price, const char* text) {
  // The price goes in under both names, so the text may use either.
  alert(owner, lang(text, {{"value", price}, {"count", price}}), {.mode = AlertMode::LackMoney});
}

void alertLackOfCoins(const Owner& owner) {
  alert(owner, lang("coinBuyNotice"), {.mode = AlertMode::QianBiBuZu});
}

bool isAlertOpen() { return bool(shown); }

void removeAlert() {
  // Counts as no answer, so the box's unanswered callback runs.
  if (shown) shown->remove();
}

bool isPlayerAsked() { return isAlertOpen() || isOpen(NETWORK_ISSUE); }

AlertLinks& alertLinks() {
  static AlertLinks links;
  return links;
}
