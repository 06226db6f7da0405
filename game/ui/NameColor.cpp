#include "game/ui/NameColor.h"

#include "game/core/Language.h"

namespace {

constexpr Color EDGE = 0x1C0E07;

// Blue, purple and red are too dark for small letters: they get some white.
Color readable(Color color) {
  const uint32_t red = color >> 16 & 0xFF, green = color >> 8 & 0xFF, blue = color & 0xFF;
  constexpr uint32_t MIDDLE = 130000;  // of 255000
  if (red * 299 + green * 587 + blue * 114 >= MIDDLE) return color;
  const auto lit = [](uint32_t part) { return part + (255 - part) * 2 / 5; };
  return lit(red) << 16 | lit(green) << 8 | lit(blue);
}

}  // namespace

void colorName(Label& name, Color color) {
  name.color(readable(color));
  name.outline(EDGE);
}

void colorPrice(Label& price, bool canPay, Color usual) { colorName(price, canPay ? usual : LACKING); }

void compareStrength(Label& label, int theirs, int own) {
  label.text(lang("arena_compare", {{"value", theirs}, {"own", own}}));
  label.color(theirs <= own ? 0x88FF64 : 0xFF9070);
}
