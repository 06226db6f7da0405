/*
 * Shows the collected trace in a scrolling label over a dimmed background, with buttons to empty
 * and to hide it. The view is added once to the stage's system layer and starts hidden; while
 * visible, it compares the trace with its label on each frame. showTrace does nothing until
 * installTraceView has run.
 */
#include "game/ui/TraceView.h"

#include "engine/controls/Button.h"
#include "engine/controls/Scroller.h"
#include "game/core/Language.h"
#include "game/core/TraceConsole.h"

namespace {

constexpr float MARGIN = 8, BAR = 30, BUTTON = 64;

class TraceView : public Node {
 public:
  TraceView() {
    back_.alpha(0.75f);
    lines_.wrap();
    clear_.onTap(clearTrace);
    close_.onTap([this] { visible(false); });
    for (Button* button : {&clear_, &close_}) button->size(BUTTON, BAR - 6);
    stage().onResize(*this, [this] { fill(); });
    stage().onKey(*this, [this](const KeyPress& key) {
      // Repeats are left out, or a held F1 would make the view flicker.
      if (key.key == Key::F1 && key.down && !key.repeated) visible(!visible());
    });
    onFrame([this] { refresh(); });
    fill();
    visible(false);
  }

 private:
  void fill() {
    const Size screen = stage().size();
    back_.size(screen.width, screen.height);
    scroller_.position(MARGIN, BAR);
    scroller_.size(screen.width - 2 * MARGIN, screen.height - BAR - MARGIN);
    // One margin more than the scroller loses: on a screen of 800 the scroller is 784 wide and the
    // text 776.
    lines_.width(screen.width - 3 * MARGIN);
    close_.position(screen.width - BUTTON - MARGIN, 3);
    clear_.position(close_.x() - BUTTON - MARGIN, 3);
  }

  void refresh() {
    if (!visible()) return;
    std::string text;
    for (const std::string& line : traceLines()) text += line + "\n";
    // Unchanged text ends here, so that somebody who has scrolled back is not thrown to the end on
    // every frame.
    if (text == lines_.text()) return;
    lines_.text(text);
    scroller_.scrollTo(scroller_.farthest());  // the latest lines
  }

  Node& back_ = add<Fill>(1.f, 1.f);
  Scroller& scroller_ = add<Scroller>();
  Label& lines_ = scroller_.content().add<Label>("", TextStyle{.size = 11});
  Button& clear_ = add<Button>(lang("traceClear"));
  Button& close_ = add<Button>(lang("traceClose"));
};

Ref<Node> view;

}  // namespace

void installTraceView() { view = stage().system().add<TraceView>(); }

void showTrace(bool shown) {
  if (view) view->visible(shown);
}
