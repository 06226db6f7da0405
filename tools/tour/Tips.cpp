// Tips opened by a tap and by a press, and a map dragged to its edge.

#include "game/ui/Tips.h"
#include "game/core/Resources.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/DragScrollSprite.h"
#include "game/ui/ToolTip.h"
#include "tools/tour/Catalogue.h"

namespace {

// Gives back the slot and not the face on it. The face takes no touches, so they reach the slot,
// where the callers attach their tips.
Node& icon(Catalogue& sheet, const std::string& file, float x, float y) {
  auto& slot = sheet.put(makePicture("img_regandaojuk53", "UIResCommon"), x, y);
  sheet.put<DisplayImageLoader>({x + 6, y + 6}, file, Size{48, 48}).touchable(false);
  return slot;
}

const TourPart tips(4, [](Tour& tour) {
  Catalogue& sheet = openCatalogue(tour, "提示");
  sheet.caption("点一下", 60, 66);
  Node& tapped = icon(sheet, "img/ZB_Face_GuanYu.png", 60, 90);
  toolTipTouch(tapped, tip<TxtTip>("关羽，字云长，河东解县人。"));
  sheet.caption("按住", 60, 190);
  Node& pressed = icon(sheet, "img/ZB_Face_ZhangFei.png", 60, 214);
  toolTip(pressed, tip<TxtTip>("张飞，字益德，涿郡人。"));
  sheet.caption("在旁边", 60, 314);
  Node& beside = icon(sheet, "img/ZB_Face_LiuBei.png", 60, 338);
  toolTip(beside, tip<TxtTip>("刘备，字玄德，涿郡人。"), TipSide::Right);

  tour.tap(tapped);
  // A pointer of its own, 1, because tap() uses 0: the tapped tip can stay while another node is
  // hovered over. picture() runs a step first, which lets the tip appear.
  stage().touch(1, Phase::Hover, pressed.bounds(stage()).center());
  tour.picture("004-tips-tapped-and-hovered");
  // The finger stays down while the picture is taken, and is lifted before the sheet with the node
  // under it goes.
  stage().touch(0, Phase::Began, beside.bounds(stage()).center());
  tour.picture("004-tips-pressed");
  stage().touch(0, Phase::Ended, beside.bounds(stage()).center());
  sheet.remove();
});

const TourPart map(4, [](Tour& tour) {
  tour.load({img("ZZ_ChiBi.jpg", "img/ZZ_ChiBi.jpg")});
  Picture painted = pictureOf("ZZ_ChiBi.jpg");
  auto& map = stage().root().add<DragScrollSprite>(painted.size);
  map.add<Image>(painted);
  tour.picture("004-map");
  // A way of 1000 to the left and 600 up, ending outside the stage, so that the map is pulled as
  // far as it goes.
  tour.drag({600, 300}, {-400, -300});
  tour.picture("004-map-at-its-edge");
  map.remove();
});

}  // namespace
