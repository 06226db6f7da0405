#include "game/guide/GuidCaseView.h"

#include <algorithm>

#include "engine/scene/Tween.h"
#include "game/core/Resources.h"
#include "game/ui/Loading.h"
#include "game/ui/View.h"

namespace {

class GuidCaseView : public View {
  static constexpr auto UI_NAME = "UIGuid";
  ELEMENT(Node, img_ydkuang);
  ELEMENT(Node, img_youshang);
  ELEMENT(Node, img_youxia);
  ELEMENT(Label, lb_txt);

 public:
  GuidCaseView(const std::string& text, const GuidCase& look) : View(UI_NAME) {
    touchable(false);
    img_youshang.visible(look.isUp);
    img_youxia.visible(!look.isUp);
    lb_txt.wrap();
    lb_txt.markup(text);
    fitTo(look);
    if (!look.pointsLeft) return;
    for (Node* pointer : {&img_youshang, &img_youxia}) {  // the words are not turned around
      pointer->scaleX(-1);
      pointer->x(whole_.width - pointer->x());
    }
  }

 private:
  // A few words hide less of the screen than many. The corner with the pointer stays where it is.
  void fitTo(const GuidCase& look) {
    constexpr float ACROSS = 40, ABOVE = 46, LEAST = 110, POINTER = 16;
    const Size words = lb_txt.layout().size();
    const float width = std::clamp(words.width + ACROSS, LEAST, whole_.width);
    const float height = std::min(words.height + ABOVE, whole_.height);
    img_ydkuang.size(width, height);
    img_ydkuang.position(look.pointsLeft ? whole_.x : whole_.right() - width,
                         look.isUp ? whole_.y : whole_.bottom() - height);
    const Point middle = img_ydkuang.bounds().center() + Point{0, look.isUp ? POINTER / 2 : -POINTER / 2};
    lb_txt.position(std::round(middle.x - lb_txt.width() / 2), std::round(middle.y - words.height / 2));
  }

  const Rect whole_ = img_ydkuang.bounds();
};

Ref<Node> hint;  // or its place, while it loads

}  // namespace

void openGuid(Node& on, Point at, const std::string& text, const GuidCase& look) {
  deleteGuid();
  Node& place = on.add();
  place.position(at.x, at.y);
  hint = place;
  loadQuietly(place, {layout("UIGuid")}, [&place, text, look](bool complete) {
    if (!complete) return;
    place.add<GuidCaseView>(text, look);
    tween(place, 500ms, Ease::InOut).y(place.y() - 6).repeat().toAndFro();
  });
}

void openGuid(Node& on, const Node& target, const std::string& text, const GuidCase& look) {
  const Point endOfPointer{look.pointsLeft ? 10.f : 166.f, look.isUp ? -1.f : 123.f};
  openGuid(on, target.bounds(on).center() - endOfPointer, text, look);
}

void deleteGuid() {
  if (hint) hint->remove();
}
