#include "game/ui/FloatingNotices.h"

#include <algorithm>

#include "engine/Unicode.h"
#include "engine/controls/Label.h"
#include "engine/scene/Tween.h"
#include "game/ui/Parts.h"
#include "game/ui/Placing.h"

namespace {

// Whatever floats ends itself, and then tells.
auto endOf(Node& node, std::function<void()> done) {
  return [&node, done = std::move(done)] {
    if (done) done();
    node.remove();
  };
}

}  // namespace

Node& floatNumber(Node& screen, int64_t change, const Rise& rise, Icon icon, std::function<void()> done) {
  Node& number = screen.adopt(getNumList(change, icon));
  number.position(rise.from.x, rise.from.y);
  number.touchable(false);
  tween(number, rise.time).y(rise.to).then(endOf(number, std::move(done)));
  if (Node* picture = number.find("iconType")) {
    centerAt(*picture, picture->bounds().center());
    tween(*picture, rise.time).scale(0.3f);
  }
  return number;
}

void moveCharacter(const std::string& text) {
  constexpr float WAY = 50;
  Label& line =
      stage().add<Label>(text, TextStyle{.size = 14, .color = 0xCCCCCC, .bold = true, .outline = 1});
  line.touchable(false);
  line.position(std::round((stage().width() - line.width()) / 2), std::round(stage().height() / 2));
  tween(line, 800ms).y(line.y() - WAY).then([&line] { line.remove(); });
}

Node& floatAlert(Node& screen, const std::string& text, std::function<void()> done) {
  constexpr float HEIGHT = 41, SIDE = 15;
  constexpr milliseconds LEAST = 667ms, PER_CHARACTER = 130ms;
  Node& notice = screen.add();
  notice.touchable(false);
  Node& box = notice.adopt(makePicture("img_tank", "UIResCommonMobile"));
  Label& label = notice.add<Label>(text, TextStyle{.size = 18, .bold = true});
  box.size(label.width() + 2 * SIDE, HEIGHT);
  label.position(SIDE, std::round((HEIGHT - label.height()) / 2));
  const auto time = static_cast<int>(characters(text).size()) * PER_CHARACTER;
  notice.after(std::max(LEAST, time), endOf(notice, std::move(done)));
  return notice;
}

void skillNameMove(Node& banner, Camp camp) {
  struct Way {
    Point from, to;
  };
  Way way = camp == Camp::Own ? Way{{620, 300}, {550, 300}} : Way{{-20, 170}, {70, 170}};
  banner.visible(true);
  banner.alpha(1);
  banner.position(way.from.x, way.from.y);
  // Taking over the alpha ends a fading that is still under way.
  tween(banner, 300ms).x(way.to.x).alpha(1).then([&banner] {
    tween(banner, 1100ms).alpha(0.15f).then([&banner] { banner.visible(false); });
  });
}
