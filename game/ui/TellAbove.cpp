#include "game/ui/TellAbove.h"

#include <algorithm>
#include <cmath>
#include <deque>

#include "game/ui/FloatingNotices.h"
#include "game/ui/MainView.h"

namespace {

// One after the other, each as long as it takes to read.
class NoticesAbove : public Node {
 public:
  void say(const std::string& text) {
    if (std::ranges::count(texts_, text)) return;  // he has tapped again
    texts_.push_back(text);
    if (texts_.size() == 1) show();
  }

 private:
  void show() {
    constexpr float TOP = 6;
    Node& notice = floatAlert(*this, texts_.front());
    notice.position(std::round((stage().width() - notice.width()) / 2), TOP);
    notice.onLeft(*this, [this] { nextFrame([this] { goOn(); }); });
  }
  void goOn() {
    texts_.pop_front();
    texts_.empty() ? remove() : show();
  }

  std::deque<std::string> texts_;  // the first stands there
};

}  // namespace

void tellAbove(const std::string& text) {
  static Ref<NoticesAbove> notices;
  if (!notices) notices = mainView().topLayer.add<NoticesAbove>();
  std::string inOneLine = text;
  std::ranges::replace(inOneLine, '\n', ' ');
  notices->say(inOneLine);
}
