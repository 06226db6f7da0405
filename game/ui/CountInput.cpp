#include "game/ui/CountInput.h"

#include <algorithm>

CountInput::CountInput(Label& place, Button& fewer, Button& more)
    : TextInput(place.width(), place.height(), place.style()) {
  constexpr size_t DIGITS = 4;
  position(place.x(), place.y());
  align(Align::Center);
  allow("0-9");
  limit(DIGITS);
  onChange([this] { read(); });
  // The old number makes room for the one that the player is about to type.
  onFocus([this](bool gained) { gained ? text("") : choose(count_); });
  fewer.onTap(*this, [this] { choose(count_ - 1); });
  more.onTap(*this, [this] { choose(count_ + 1); });
}

void CountInput::choose(int count) {
  count_ = std::clamp(count, std::min(1, most_), most_);
  text(std::to_string(count_));
  chosen_.call();
}

void CountInput::most(int most) {
  most_ = std::max(0, most);
  choose(count_);
}

// An empty field is one that he goes on to fill.
void CountInput::read() {
  const std::string digits = text();
  choose(std::atoi(digits.c_str()));
  if (digits.empty()) text("");
}
