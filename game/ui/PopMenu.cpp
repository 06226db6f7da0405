/*
 * Builds the paper and the rows on a bare panel and only then places it, since the place depends
 * on the finished size. The menu goes when the next touch begins, or when its owner ends.
 */
#include "game/ui/PopMenu.h"

#include "engine/controls/Label.h"
#include "game/ui/Parts.h"
#include "game/ui/PopUpLayer.h"

namespace {

constexpr float ROW_WIDTH = 66, ROW_HEIGHT = 21, PITCH = 22, SIDE = 5, EDGE = 8, GAP = 10;
constexpr float ONE_ROW = 36;  // the height of the shortest

void addRow(Node& menu, const MenuRow& row, float y, const Owner& owner) {
  Button& button = menu.adopt(makeButton("btn_hliangdibutton", "UIResCommon"));
  button.position(SIDE, y);
  button.size(ROW_WIDTH, ROW_HEIGHT);
  button.caption().style({.size = 14});
  button.caption(row.text);
  // A row acts as the touch begins, not on a tap, because that same touch removes the menu.
  button.onTouch([chosen = Callback<>(owner, row.chosen)](const Touch& touch) {
    if (touch.phase == Phase::Began) chosen();
  });
}

}  // namespace

void showMenu(const Owner& owner, Point onStage, const std::vector<MenuRow>& rows) {
  Node& menu = showPanel(std::make_unique<Node>(), {.modal = false, .centred = false});
  Node& paper = menu.adopt(makePicture("img_daojudkss", "UIResCommon"));
  // One row makes 36, three make 36 + 2 * 22 = 80.
  paper.size(ROW_WIDTH + 2 * SIDE, ONE_ROW + PITCH * (static_cast<float>(rows.size()) - 1));
  float y = EDGE;
  for (const MenuRow& row : rows) {
    addRow(menu, row, y, owner);
    y += PITCH;
  }
  const float top = onStage.y - menu.height() / 2;
  // Near the right edge it moves back to fit: 76 wide on a stage of 800, it begins at 724 at most.
  menu.position(std::min(onStage.x + GAP, stage().width() - menu.width()),
                std::clamp(top, 0.f, stage().height() - menu.height()));
  closeWith(menu, owner);
  stage().onTouch(menu, [&menu](const Touch& touch) {
    if (touch.phase == Phase::Began) menu.remove();
  });
}
