#include "game/ui/NameColor.h"

namespace {

Color edgeColor(Color color) {
  const uint32_t red = color >> 16 & 0xFF, green = color >> 8 & 0xFF, blue = color & 0xFF;
  constexpr uint32_t MIDDLE = 130000;  // of 255000
  return red * 299 + green * 587 + blue * 114 < MIDDLE ? 0xFFF3D8 : 0x1C0E07;
}

}  // namespace

void colorName(Label& name, Color color) {
  name.color(color);
  name.outline(edgeColor(color));
}

void colorPrice(Label& price, bool canPay, Color usual) { colorName(price, canPay ? usual : LACKING); }
