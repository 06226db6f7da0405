/*
 * Fills the shared theme with a caption style and with functions that make pictures and buttons on
 * demand.
 */
#include "game/ui/MobileTheme.h"

#include "engine/controls/Theme.h"
#include "game/ui/Parts.h"

void useMobileTheme() {
  // Gives back a maker, not a picture. It holds only the pointer, so the text must live as long as
  // the theme, as a literal does.
  auto mobile = [](const char* part) { return [part] { return makePicture(part, "UIResCommonMobile"); }; };
  theme().caption = {.size = 16, .color = 0xFFF2D0, .bold = true, .outline = 1, .outlineColor = 0x2E1008};
  theme().thinThumb = mobile("img_xialatiao");
  theme().tickFrame = mobile("img_dagoukuang");
  theme().tick = mobile("img_dagou");
  theme().fullBar = [] {
    constexpr auto PACK = "UIResCommon";
    return ScrollBarParts{.thumb = makeButton("btn_xialatiaobutton", PACK),
                          .track = makePicture("img_xialtdi", PACK),
                          .back = makeButton("btn_uplatiaobutton", PACK),
                          .forth = makeButton("btn_downlatiaobutton", PACK)};
  };
}
