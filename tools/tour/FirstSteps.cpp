// The runtime by itself: words, buttons, a list, a field to write in, and something that moves.

#include "engine/controls/Button.h"
#include "engine/controls/List.h"
#include "engine/controls/TextInput.h"
#include "engine/scene/Tween.h"
#include "game/core/Resources.h"
#include "game/ui/Parts.h"
#include "tools/tour/Tour.h"

namespace {

// Builds a small scene from the bare controls, works it with taps, typing and a drag, and takes
// one picture of the result. HeroRow is what the list makes its rows of: show fills in a name and
// selected colours it. Everything hangs on one scene node, so removing that node at the end clears
// it all away.
struct HeroRow : Control {
  HeroRow() { size(220, 34); }
  void show(const std::string& hero) { name.text(hero); }
  void selected(bool selected) { name.color(selected ? 0xFFD080 : WHITE); }
  Label& name = add<Label>("", TextStyle{.size = 18});
};

const TourPart firstSteps(0, [](Tour& tour) {
  Node& scene = stage().root().add<Fill>(stage().width(), stage().height(), 0x2A3A4A);
  // The button below is made from this pack, so it has to be loaded first.
  tour.load({pack("UIResCommon")});

  Label& title =
      scene.add<Label>("群雄逐鹿", TextStyle{.size = 40, .color = 0xFFE0A0, .bold = true, .outline = 2});
  title.position(60, 30);
  Label& verse = scene.add<Label>("", TextStyle{.size = 16, .lineSpacing = 6});
  verse.position(60, 100);
  verse.markup(
      "滚滚长江东逝水，浪花淘尽<font "
      "color=\"#FF9900\">英雄</font>。<br>是非成败转头空，<b>青山</b>依旧在，几度夕阳红。");

  Button& button = scene.adopt(makeButton("btn_hong", "UIResCommon"));
  button.position(60, 190);
  button.size(140, 48);
  button.caption("出征");
  TextInput& field = scene.add<TextInput>(220.f, 34.f, TextStyle{.size = 18});
  field.position(60, 270);
  field.prompt("主公尊姓大名");
  auto& heroes = scene.add<List<HeroRow, std::string>>();
  heroes.position(500, 60);
  heroes.size(230, 300);
  // Twelve rows of 34 need at least 408, more than the 300 of the list, so there is something to
  // scroll.
  heroes.data(
      {"赵云", "关羽", "张飞", "马超", "黄忠", "诸葛亮", "庞统", "姜维", "魏延", "廖化", "周仓", "王平"});

  Node& wheel = scene.add();
  wheel.position(300, 300);
  for (int i = 0; i < 8; ++i) {
    Node& spoke = wheel.add<Fill>(60, 8, 0xC8A060);
    // The pivot lies 20 outside the left end and at half the height, so each spoke reaches from 20
    // to 80 from the hub.
    spoke.pivot(-20, 4);
    // An eighth of a turn in radians, so eight spokes close the circle.
    spoke.rotation(static_cast<float>(i) * 0.785398f);
  }
  // One full turn, so each repeat begins where the last one ended, without a jump.
  tween(wheel, 4s).rotation(6.283185f).repeat();

  button.onTap([&] { title.text("大军出征"); });
  tour.pass(700ms);
  tour.tap(button);
  // The tap puts the field in use, and the typing that follows goes there.
  tour.tap(field);
  tour.type("刘玄德");
  tour.drag({600, 300}, {600, 200});
  tour.pass(500ms);
  tour.tapAt({560, 150});
  tour.picture("000-first-steps");
  scene.remove();
});

}  // namespace
