/*
 * Puts short-lived nodes on a screen that remove themselves, numbers at the end of a tween and
 * notices by a timer. Neither takes touches. Notices share one static reference, so a new one
 * removes the last, whichever screen that was put on.
 */
#include "game/ui/FloatingNotices.h"

#include <algorithm>

#include "engine/Unicode.h"
#include "engine/controls/Label.h"
#include "engine/scene/Tween.h"
#include "game/ui/Parts.h"
#include "game/ui/Placing.h"

Node& floatNumber(Node& screen, int64_t change, const Rise& rise, Icon icon, std::function<void()> done) {
  Node& number = screen.adopt(getNumList(change, icon));
  number.position(rise.from.x, rise.from.y);
  number.touchable(false);
  tween(number, rise.time).y(rise.to).then([&number, done = std::move(done)] {
    // The number is still there while done runs, and goes right after.
    if (done) done();
    number.remove();
  });
  if (Node* picture = number.find("iconType")) {
    centerAt(*picture, picture->bounds().center());
    tween(*picture, rise.time < 1s ? 2s : rise.time).scale(0.3f);  // a quick one is to be seen all the way
  }
  return number;
}

Node& floatAlert(Node& screen, const std::string& text) {
  constexpr float HEIGHT = 41, SIDE = 15;
  constexpr milliseconds LEAST = 667ms, PER_CHARACTER = 130ms;
  static Ref<Node> latest;
  if (latest) latest->remove();
  Node& notice = screen.add();
  latest = notice;
  notice.touchable(false);
  Node& box = notice.adopt(makePicture("img_tank", "UIResCommonMobile"));
  Label& label = notice.add<Label>("", TextStyle{.size = 18, .bold = true});
  label.markup(text);
  box.size(label.width() + 2 * SIDE, HEIGHT);
  label.position(SIDE, std::round((HEIGHT - label.height()) / 2));
  // Five characters would give 650ms, so LEAST holds; six give 780ms. The text is counted as it is
  // written, with its markup.
  const auto time = static_cast<int>(characters(text).size()) * PER_CHARACTER;
  notice.after(std::max(LEAST, time), [&notice] { notice.remove(); });
  return notice;
}
