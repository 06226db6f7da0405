/*
 * Draws a track, a filling whose width follows the share of experience, and the numbers on top.
 */
#include "game/ui/ExpBar.h"

#include "game/ui/Parts.h"
#include "game/ui/Placing.h"

namespace {

constexpr auto PACK = "UIResCommon";

}  // namespace

ExpBar::ExpBar()
    : track_(adopt(makePicture("img_jindutiaodi", PACK))),
      fill_(adopt(makePicture("img_jindutiao", PACK))),
      caption_(adopt(makePicture("img_jingyanzhizi", PACK))),
      text_(add<Label>("", TextStyle{.size = 16, .color = 0xF3F9FC, .bold = true})) {
  track_.width(WIDTH);
  fill_.position(RIM, RIM);
  caption_.position(118, 5);
  text_.position(194, 5);
  text_.outline();
}

void ExpBar::setExp(int current, int maximum) {
  constexpr float SHORTEST = 46;  // less would be all ends
  // 40 of 148 gives 377 * 40 / 148 = 101.9, less 6 for both rims: 95.9. Counting in double keeps
  // the product from overflowing an int.
  const float width = maximum ? static_cast<float>(static_cast<double>(WIDTH) * current / maximum) - 2 * RIM
                      : current < 0 ? 0
                                    : WIDTH - 2 * RIM;
  // With a maximum of 148 the filling first shows at 21, where it is 47.5 wide.
  fill_.visible(width > SHORTEST);
  if (width > SHORTEST) fill_.width(width);
  text_.text(std::to_string(current) + "/" + std::to_string(maximum));
  showIf(maximum != 0, {&caption_, &text_});
}
