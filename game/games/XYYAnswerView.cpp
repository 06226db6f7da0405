// The sage on the board. He goes on asking until an answer is wrong.

#include <array>

#include "engine/scene/Sequence.h"
#include "game/core/Language.h"
#include "game/games/XYYAnswerInfo.h"
#include "game/games/XYYPopUps.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/TellAbove.h"
#include "game/ui/View.h"
#include "proto/Ask.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"

namespace {

struct AnswerRiddle {
  int option;  // from 1
  auto message() const { return request(Ask::BoardGame, {BoardAction::Answer, option}); }
  // News of other kinds comes in the same message type, so the type has to be compared.
  bool isAnswer(const msg::MyZillionaireResMsg& news) const { return news.type() == BoardNews::Quiz; }
};

// A tap leads through judge() to answer(), which waits for the server and then lets refresh() show
// the next riddle or close the box. The model alone decides which riddle is open.
class XYYAnswerView : public View {
  static constexpr auto UI_NAME = "UIXYYAnswer";
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_question);
  ELEMENT(Label, lb_award);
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
    for (size_t i = 0; i < options_.size(); ++i)
      options_[i]->onTap([this, i] { judge({static_cast<int>(i) + 1}); });
    btn_close.onTap([this] { remove(); });
    on<XYYAnswerNext>([this](auto&) {
      if (!judging_) refresh();
    });
    refresh();
    // He may have given it, closed the box and come back before he knows.
    for (const AnswerRiddle& given : onTheirWay<AnswerRiddle>()) judge(given);
  }

 private:
  // Who was wrong reads the answer, wherever he is by then; that to the last riddle comes with the award.
  void judge(const AnswerRiddle& given) {
    const XYYOffer* riddle = game_.openAnswer();
    // One answer at a time: while judging_ is set, further taps are dropped.
    if (judging_ || !riddle) return;
    // If no riddle is open after the answer, it was wrong. After the last one none is open either
    // way, so this test would call a right answer wrong; hence the exception. The callback keeps
    // just the id and asks the model anew, because the box may be gone by then.
    if (riddle->id != game_.answers.back().id)
      ask(game_, given, [id = riddle->id](Ending how) {
        if (how == Ending::Answered && !model<XiaoYaoYouModel>().openAnswer()) tellAnswer(id);
      });
    judging_ = play(*this, answer(given));
  }

  // The next riddle comes when he has seen that he was right: a finger that taps twice doesn't answer it.
  Sequence answer(AnswerRiddle given) {
    const Ending how = co_await answered(given);
    // Another open riddle means that he was right. Otherwise refresh() closes the box, or shows
    // the same riddle again if no answer came.
    if (how == Ending::Answered && game_.openAnswer()) {
      const auto option = static_cast<size_t>(given.option) - 1;
      lb_txt1.text(lang("xyy_right"));
      lb_award.text("");
      for (Button* each : options_) each->visible(each == options_[option]);
      for (Label* each : labels_) each->visible(each == labels_[option]);
      co_await pause(900ms);
    }
    refresh();
  }

  static void tellAnswer(int id) {
    const XYYAnswerInfo* riddle = table<XYYAnswerInfo>().find(id);
    if (!riddle) return;
    // The table counts answers from 1: answer 2 is options[1], the one labelled B.
    const std::string& right = riddle->options[riddle->answer - 1];
    tellAbove(lang("xyy_wrong", {{"answer", right}}));
  }

  void refresh() {
    const XYYOffer* open = game_.openAnswer();
    if (!open) return remove();
    // The open riddle's index is also the number solved: at the third one it is 2, which picks the
    // text xyy_answer2. This needs openAnswer() to point into answers itself.
    const auto solved = static_cast<int>(open - game_.answers.data());
    lb_txt1.text(lang("xyy_answer" + std::to_string(solved)));
    const XYYAnswerInfo* riddle = table<XYYAnswerInfo>().find(open->id);
    lb_question.text(riddle ? riddle->question : "");
    for (size_t i = 0; i < options_.size(); ++i) {
      // answer() hides the two options that were not chosen, so all have to be brought back.
      options_[i]->visible(true);
      labels_[i]->visible(true);
      labels_[i]->text(std::string{"ABC"[i], ':'} + (riddle ? riddle->options[i] : ""));
    }
    if (!hasOurRules()) return;
    const XYYAttributeInfo* enemies = game_.getAddAttribute(user().level);
    const int level = enemies ? enemies->heroLevel : 0;
    // With 2 solved, "now" is the award for 2 riddles and "next" that for 3.
    lb_award.text(lang("xyy_riddleAward", {{"next", coinsForRiddles(solved + 1, level)},
                                           {"now", coinsForRiddles(solved, level)}}));
  }

  const XiaoYaoYouModel& game_ = model<XiaoYaoYouModel>();
  // Both arrays keep the order A, B, C: index i joins a button to its label, and i + 1 is the
  // option sent.
  const std::array<Button*, 3> options_{&btn_option1, &btn_option2, &btn_option3};
  const std::array<Label*, 3> labels_{&lb_option1, &lb_option2, &lb_option3};
  Ref<Node> judging_;
};

const ModuleSpec xyyAnswer = module<XYYAnswerView>(XYY_ANSWER, {.layouts = {"UIXYYAnswer"}});

}  // namespace
