// What moves, folds and floats.

#include "engine/controls/List.h"
#include "game/ui/CallOutMobile.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/Modules.h"
#include "game/ui/PopMenu.h"
#include "game/ui/SelectorMobile.h"
#include "game/ui/Tips.h"
#include "tools/tour/Catalogue.h"

namespace {

constexpr auto PACK = "UIResCommonMobile";

// One line of the ranking: the list hands its string over through show(). The label belongs to the
// row, so the reference is good for as long as the row lives.
struct RankRow : Control {
  RankRow() { size(160, 26); }
  void show(const std::string& who) { name.text(who); }
  Label& name = add<Label>("", TextStyle{.size = 16});
};

std::unique_ptr<Node> plate(int level) {
  auto plate = makePicture("img_zidi", PACK);
  Label& label = plate->add<Label>("VIP " + std::to_string(level), TextStyle{.size = 18, .color = 0xFFE0A0});
  label.position(42, 7);
  return plate;
}

// The paper goes onto the sheet first, because the board is built around it. The list and the
// button become children of the board and are then made known to it by list() and btnSp(). With a
// width of 206, boards at 24 and 244 stand 14 apart.
CallOutMobile& putBoard(Catalogue& sheet, float x) {
  Node& paper = sheet.put(makePicture("img_shanghaidk", PACK), x, 150);
  paper.size(206, 270);
  CallOutMobile& board = sheet.body.add<CallOutMobile>(paper, 40.f);
  auto& ranks = board.add<List<RankRow, std::string>>();
  ranks.position(20, 48);
  ranks.width(166);
  ranks.data({"1  赵子龙", "2  马孟起", "3  黄汉升", "4  夏侯元让", "5  太史子义", "6  甘兴霸"});
  board.list(ranks);
  Button& fold = board.adopt(makeButton("btn_xialaxiabutton", PACK));
  fold.position(164, 4);
  board.btnSp(fold);
  board.add<Label>("伤害排行", TextStyle{.size = 16, .color = 0xFFE0A0, .bold = true}).position(20, 11);
  return board;
}

const TourPart widgets(7, [](Tour& tour) {
  Catalogue& sheet = openCatalogue(tour, "活动的器物");
  auto& levels = sheet.put<SelectorMobile>({24, 76}, 752.f, 60.f, 190.f);
  for (int level = 1; level <= 10; ++level) levels.addItem(plate(level));
  levels.scrollToIndex(4, true);
  // Taken relative to the stage, because drag() works with stage points and not with those of the
  // sheet.
  Point middle = levels.bounds(stage()).center();
  tour.drag(middle, middle - Point{70, 0});

  putBoard(sheet, 24);
  CallOutMobile& folded = putBoard(sheet, 244);
  // Folded before the pause, so that a single picture shows both states side by side.
  folded.unfold(false);
  tour.pass(1s);

  Node& mark = sheet.put(makeMark(3), 252, 220);
  sheet.caption("轻触问号看说明", 294, 227);
  sheet.put(getIcon(Icon::StrengthenStone), 254, 270);
  sheet.caption("图标也有说明", 294, 277);
  // What floats is made after the long pause, since it does not stay: the numbers rise from 390 to
  // 330, and the short pass below catches them on their way.
  floatAlert(sheet.body, "强化成功，攻击提升").position(548, 136);
  floatNumber(sheet.body, 1250, {.from = {560, 390}, .to = 330}, Icon::StrengthenStone);
  floatNumber(sheet.body, -35, {.from = {710, 390}, .to = 330});
  tour.pass(300ms);
  tour.tap(mark);
  showMenu(sheet, sheet.body.toStage({270, 320}), {{"查看信息", [] {}}, {"私聊", [] {}}, {"送花", [] {}}});
  tour.picture("007-widgets");
  sheet.remove();

  open(LEVEL_UP);
  tour.pass(600ms);
  tour.picture("007-level-up");
  tour.pass(3s);
});

}  // namespace
