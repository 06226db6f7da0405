/*
 * Turns touches into taps and decides which look is seen. touched() has follow() update the
 * finger, the pressed and the hovered state, asks for a new layout if the look changed, and calls
 * the listeners last, when the button is already released. layOut() later settles the size and
 * makes one look visible; draw() paints a plain plate as long as no look was given.
 */
#include "engine/controls/Button.h"

#include "engine/controls/Plate.h"
#include "engine/controls/Theme.h"
#include "engine/platform/Cursor.h"

Button::Button(std::string caption) : skin_(add()) {
  skin_.touchable(false);
  cursor(HAND);
  this->caption(std::move(caption));
  onTouch([this](const Touch& touch) { touched(touch); });
  layOutLater();
}

void Button::look(ButtonLook look, std::unique_ptr<Node> node) {
  Node*& place = looks_[static_cast<size_t>(look)];
  if (place) place->remove();
  place = &skin_.adopt(std::move(node));
  // Only Up sets the natural size; the other looks are stretched to the button in layOut().
  if (look == ButtonLook::Up) natural_ = {place->width(), place->height()};
  layOutLater();
}

void Button::selected(bool selected) {
  selected_ = selected;
  layOutLater();
}

void Button::selectedLook(ButtonLook look) {
  selectedLook_ = look;
  layOutLater();
}

Label& Button::caption() {
  if (!caption_) {
    caption_ =
        &adopt(std::make_unique<Label>("", theme().caption), 1);  // above the looks, below what the game adds
    caption_->align(Align::Center);
    caption_->touchable(false);
  }
  layOutLater();  // who asks for it is about to change it
  return *caption_;
}

// ---- Touches

void Button::touched(const Touch& touch) {
  ButtonLook before = currentLook();
  bool tapped = follow(touch);
  if (currentLook() != before) layOutLater();
  if (tapped) tapped_.call();
}

bool Button::follow(const Touch& touch) {
  if (touch.phase == Phase::Hover || touch.phase == Phase::Left) hovered_ = touch.phase == Phase::Hover;
  // The first finger keeps the button until it ends or is cancelled; others that come down
  // meanwhile are ignored.
  if (touch.phase == Phase::Began && !finger_ && enabled()) press(touch.finger);
  if (finger_ != touch.finger) return false;

  bool inside = area()->contains(touch.in(*this));
  bool over = touch.phase == Phase::Ended || touch.phase == Phase::Cancelled;
  // Sliding out lifts the button and sliding back in presses it again, as the finger is still
  // remembered.
  down_ = inside && !over;
  if (over) finger_.reset();
  // Asked again at the end, since the button may have been disabled or hidden while it was held.
  return inside && enabled() && shown() && touch.phase == Phase::Ended;
}

void Button::press(int finger) {
  finger_ = finger;
  click();
}

void Button::click() const {
  if (!silent_) guarded("click", theme().click);
}

void Button::tap() {
  if (!enabled()) return;
  click();
  tapped_.call();
}

void Button::left() {
  // With the finger forgotten, its later end is no tap.
  finger_.reset();
  down_ = hovered_ = false;
  layOutLater();
}

// ---- Looks

ButtonLook Button::currentLook() const {
  // The order is the precedence: disabled, pressed, selected, hovered.
  if (!enabled()) return ButtonLook::Disabled;
  if (down_) return ButtonLook::Down;
  if (selected_) return selectedLook_;
  return hovered_ ? ButtonLook::Hover : ButtonLook::Up;
}

void Button::layOut() {
  constexpr float SIDE = 16, ABOVE = 8;  // room around the caption of a plain button
  Size text = caption_ ? caption_->layout().size() : Size{};
  // Without a size from Up, a caption of 60 by 20 asks for 92 by 36.
  need(natural_ == Size{} ? Size{text.width + 2 * SIDE, text.height + 2 * ABOVE} : natural_);

  Node* shown = looks_[static_cast<size_t>(currentLook())];
  if (!shown) shown = looks_[static_cast<size_t>(ButtonLook::Up)];
  for (Node* look : looks_)
    if (look) look->visible(look == shown);
  if (shown) shown->size(size_.width, size_.height);
  if (!caption_) return;
  caption_->width(size_.width);
  caption_->y((size_.height - text.height) / 2);
}

void Button::draw(Painter& painter, const Look& look) {
  if (skin_.children() > 0) return;
  // Indexed by ButtonLook, so the order must match that enum.
  constexpr Color COLORS[] = {PLATE, PLATE_PRESSED, PLATE_LIT, PLATE_OFF};
  drawPlate(painter, look, *area(), COLORS[static_cast<size_t>(currentLook())]);
}
