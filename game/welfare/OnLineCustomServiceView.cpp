/*
 * Lets the player pick a kind of question, write it and send it through CustomerService. The draft
 * and the state of a running question live in that model, not in the view, so they outlast a
 * closed window. Sending turns the button off, and QuestionEnded turns it on again.
 */
#include "engine/controls/TextInput.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/ui/Alert.h"
#include "game/ui/CallOutList.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/UIPanelBase.h"
#include "game/welfare/CustomerService.h"
#include "proto/Support.h"

namespace {

// The order matters: send() makes the number of the type from the place in this list. The text
// under "4.5" is fifth and so goes out as 5.
std::vector<std::string> questionTypes() {
  std::vector<std::string> types;
  for (const char* number : {"1", "2", "3", "4", "4.5"})
    types.push_back(lang(std::string("OnLineCustomServiceView_") + number));
  return types;
}

// What the player writes to the keepers of the server.
class OnLineCustomServiceView : public View {
  static constexpr auto UI_NAME = "UIOnLineCustomService";
  ELEMENT(Node, lb_kefu);
  ELEMENT(Label, lb_KIV);
  ELEMENT(Node, lb_qun);
  ELEMENT(Label, lb_KIV_qun);
  ELEMENT(Node, con_type);
  ELEMENT(Node, con_content);
  ELEMENT(Button, btn_fasongbutton);

 public:
  OnLineCustomServiceView() : View(UI_NAME) {
    lb_KIV.text(service_.contact);
    lb_KIV_qun.text(service_.group);
    showIf(!service_.contact.empty(), {&lb_kefu, &lb_KIV});
    showIf(!service_.group.empty(), {&lb_qun, &lb_KIV_qun});
    type_.dataProvider(types_, types_.front());
    con_type.raise();  // its list opens over the words
    words_.name("txt_content");
    words_.multiline();
    words_.limit(QUESTION_LENGTH, QUESTION_BYTES);
    words_.prompt(lang("OnLineCustomServiceView_prompt"));
    // The draft is put in before onChange is set, so the callback starts with the words already
    // restored.
    words_.text(service_.draft);
    words_.onChange([this] { service_.draft = words_.text(); });
    // The view may open while an earlier question is still under way, and then the button starts
    // turned off.
    btn_fasongbutton.enabled(!service_.isAsking());
    btn_fasongbutton.onTap([this] { send(); });
    on<QuestionEnded>([this](const QuestionEnded& question) {
      btn_fasongbutton.enabled(true);
      if (question.isTaken) words_.text(service_.draft);  // others stay, for another try
    });
  }

 private:
  void send() {
    // Trimming serves just this test. Words with blanks around them are sent as they were written.
    if (trim(words_.text()).empty()) return alert(*this, lang("OnLineCustomServiceView_5"));
    if (service_.hasToWait()) return alert(*this, lang("OnLineCustomServiceView_6"));
    // Both refusals come before the button is turned off, as no QuestionEnded would follow to turn
    // it on again.
    btn_fasongbutton.enabled(false);
    const auto type = std::ranges::find(types_, type_.getSelectedText());
    // A place counts from 0 and a type from 1, so the third text gives 3. A selection that matches
    // no text falls back to 1.
    service_.ask(type == types_.end() ? 1 : static_cast<int>(type - types_.begin()) + 1, words_.text());
  }

  CustomerService& service_ = model<CustomerService>();
  // Must stand before the constructor's body, which takes the first text as the selection.
  const std::vector<std::string> types_ = questionTypes();
  CallOutList& type_ = con_type.add<CallOutList>(280.f, 180.f, 40.f);
  TextInput& words_ =
      con_content.add<TextInput>(con_content.width(), con_content.height(), TextStyle{.size = 16});
};

class OnLineCustomServiceMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIOnLineCustomServices";
  ELEMENT(Node, con_1);

 public:
  OnLineCustomServiceMainView() : UIPanelBase(UI_NAME) { con_1.add<OnLineCustomServiceView>(); }
};

const ModuleSpec customerService = module<OnLineCustomServiceMainView>(
    ONLINECUSTOMSERVICE, {.layouts = {"UIOnLineCustomServices", "UIOnLineCustomService"}});

}  // namespace
