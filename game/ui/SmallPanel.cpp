/*
 * Traces each notice, then shows it on the pop-up layer unless its layout is not loaded or the
 * same text already stands there. The view fits the text around the line that the layout gave it,
 * and its button removes the panel before it calls back.
 */
#include "game/ui/SmallPanel.h"

#include "engine/platform/Log.h"
#include "game/core/Resources.h"
#include "game/ui/MainView.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"

namespace {

class CommonSmallPanelView : public View {
  static constexpr auto UI_NAME = "UICommonSmallPanel";
  ELEMENT(Label, lb_txt);
  ELEMENT(Button, btn_ok);

 public:
  CommonSmallPanelView(const std::string& text, std::function<void()> pressed, bool closes) : View(UI_NAME) {
    // Read before the text changes, since the new text changes the bounds.
    const float middle = lb_txt.bounds().center().y;  // of its line or box, as the layout has it
    lb_txt.wrap();
    lb_txt.text(text);
    // Around a middle of 100, a text 60 high begins at 70 and grows equally both ways.
    lb_txt.y(std::round(middle - lb_txt.layout().size().height / 2));
    btn_ok.visible(closes);
    btn_ok.onTap([this, pressed = std::move(pressed)] {
      remove();
      if (pressed) pressed();
    });
  }

  static bool shows(const std::string& text) {
    const Node& layer = mainView().popLayer;
    for (int i = 0; i < layer.children(); ++i) {
      auto* panel = dynamic_cast<CommonSmallPanelView*>(&layer.child(i));
      if (panel && panel->lb_txt.text() == text) return true;
    }
    return false;
  }
};

}  // namespace

void openSmallPanel(std::string text, std::function<void()> pressed, bool closes) {
  trace(text);
  // It also tells what could not be loaded, and its own layout may be among that.
  if (!isLoaded("UICommonSmallPanel") || CommonSmallPanelView::shows(text)) return;
  // Without a button it ranks as a Connection, and so lies above questions too.
  showPanel(std::make_unique<CommonSmallPanelView>(text, std::move(pressed), closes),
            {.kind = closes ? PanelKind::Panel : PanelKind::Connection});
}
