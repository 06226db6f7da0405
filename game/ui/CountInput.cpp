#include "game/ui/CountInput.h"

#include <algorithm>

CountInput::CountInput(const Rect& place, Button& fewer, Button& more)
    : TextInput(place.width, place.height, {.size = 16, .color = WHITE, .bold = true}) {
  constexpr size_t DIGITS = 4;
  position(place.x, place.y);
  align(Align::Center);
  allow("0-9");
  limit(DIGITS);
  onChange([this] { pick(std::atoi(text().c_str())); });
  // The old number makes room for the one that the player is about to type.
  onFocus([this](bool gained) { gained ? text("") : choose(count_); });
  fewer.onTap(*this, [this] { pick(count_ - 1); });
  more.onTap(*this, [this] { pick(count_ + 1); });
}

void CountInput::pick(int count) {
  isAsked_ = false;
  choose(count);
}

// An empty field in his hand is one that he goes on to fill, whatever changes meanwhile.
void CountInput::choose(int count) {
  count_ = std::clamp(count, std::min(1, most_), most_);
  if (!text().empty() || stage().focusedNode() != this) text(std::to_string(count_));
  chosen_.call();
}

void CountInput::most(int most) {
  most_ = std::max(0, most);
  choose(count_);
}
