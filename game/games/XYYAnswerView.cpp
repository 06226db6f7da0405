// The sage on the board. He goes on asking until an answer is wrong.

#include <cmath>

#include "game/core/Language.h"
#include "game/games/XYYAnswerInfo.h"
#include "game/games/XYYPopUps.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/net/Questions.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"
#include "proto/Ask.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"

namespace {

struct AnswerRiddle {
  int option;  // from 1
  auto message() const { return request(Ask::BoardGame, {BoardAction::Answer, option}); }
  bool isAnswer(const msg::MyZillionaireResMsg& news) const { return news.type() == BoardNews::Quiz; }
};

class XYYAnswerView : public View {
  static constexpr auto UI_NAME = "UIXYYAnswer";
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_question);
  ELEMENT(Label, lb_option1);
  ELEMENT(Label, lb_option2);
  ELEMENT(Label, lb_option3);
  ELEMENT(Button, btn_option1);
  ELEMENT(Button, btn_option2);
  ELEMENT(Button, btn_option3);
  ELEMENT(Button, btn_close);

 public:
  XYYAnswerView() : View(UI_NAME) {
    lb_question.wrap();
    for (Label* label : {&lb_option1, &lb_option2, &lb_option3}) label->touchable(false);
    int option = 0;
    for (Button* button : {&btn_option1, &btn_option2, &btn_option3})
      button->onTap([this, option = ++option] { answer(option); });
    btn_close.onTap([this] { remove(); });
    on<XYYAnswerNext>([this](auto&) { refresh(); });
    refresh();
  }

 private:
  // The next riddle is not read yet while he waits for the judgement. That of the last one comes with the
  // award.
  void answer(int option) {
    if (waiting<AnswerRiddle>()) return;
    const bool isLast = game_.openAnswer() == &game_.answers.back();
    ask(mainView(), AnswerRiddle{option}, [isLast](Ending how) {
      const bool goesOn = model<XiaoYaoYouModel>().openAnswer();
      if (how == Ending::Answered && (goesOn || !isLast)) say(lang(goesOn ? "xyy_right" : "xyy_wrong"));
    });
  }

  static void say(const std::string& judgement) {
    constexpr float TOP = 6;  // above this panel, and the one with the award
    Node& notice = floatAlert(mainView().topLayer, judgement);
    notice.position(std::round((stage().width() - notice.width()) / 2), TOP);
  }

  void refresh() {
    const XYYOffer* open = game_.openAnswer();
    if (!open) return remove();
    lb_txt1.text(lang("xyy_answer" + std::to_string(open - game_.answers.data())));
    const XYYAnswerInfo* riddle = table<XYYAnswerInfo>().find(open->id);
    lb_question.text(riddle ? riddle->question : "");
    Label* labels[] = {&lb_option1, &lb_option2, &lb_option3};
    for (size_t i = 0; i < std::size(labels); ++i)
      labels[i]->text(std::string{"ABC"[i], ':'} + (riddle ? riddle->options[i] : ""));
  }

  const XiaoYaoYouModel& game_ = model<XiaoYaoYouModel>();
};

const ModuleSpec xyyAnswer = module<XYYAnswerView>(XYY_ANSWER, {.layouts = {"UIXYYAnswer"}});

}  // namespace
