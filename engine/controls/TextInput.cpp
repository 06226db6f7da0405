/*
 * Collects what is typed, composed or pasted in draft_ and draws it with selection and caret.
 * Writing and caret moves by the player run through edit(), which asks for a new layout and calls
 * changed_ if the text differs. layOut() builds layout_ from the draft with the unfinished word at
 * its caret, then scrolls the caret into sight. Places are read from layout_, which is why touches
 * and caret keys call settle() first.
 */
#include "engine/controls/TextInput.h"

#include <SDL_clipboard.h>

#include "engine/platform/Clipboard.h"
#include "engine/scene/Mouse.h"

namespace {

constexpr auto BLINK = 500ms;
constexpr float CARET_WIDTH = 1, UNDERLINE = 1, PROMPT_ALPHA = 0.6f, SELECTION_ALPHA = 0.5f;
constexpr Color SELECTION = 0x3C6DF0;
constexpr float SLIP = 8;     // a finger that moves less still taps
constexpr float NOTCH = 40;   // how far a notch of the wheel scrolls
constexpr float PULL = 0.1f;  // how much of its way beyond the edge a mouse scrolls, each step

bool isBlank(std::u32string_view text) { return text.find_first_not_of(' ') == text.npos; }

// Moves as little as shows the caret.
float follow(float scroll, float caret, float caretEnd, float room) {
  // With a room of 100, a caret at 130 to 131 moves a scroll of 0 to 31, and a caret at 20 moves a
  // scroll of 50 back to 20. One already in sight changes nothing.
  return std::max(caretEnd - room, std::min(scroll, caret));
}

// Never past the words, and nowhere while all of them are in sight.
float bounded(float scroll, float words, float wordsEnd, float room) {
  // Words from 0 to 300 in a room of 100 scroll from 0 to 200. The test also keeps clamp() from
  // getting a lower bound above its upper one.
  return wordsEnd - words <= room ? 0 : std::clamp(scroll, words, wordsEnd - room);
}

}  // namespace

TextInput::TextInput(float width, float height, const TextStyle& style) : style_(style) {
  resize({width, height});
  onTouch([this](Touch& touch) { touched(touch); });
  every(BLINK, [this] {
    if (!focused_) return;
    caretShown_ = !caretShown_;
    redraw();
  });
}

void TextInput::text(std::string_view text) {
  draft_.text(characters(text));
  layOutLater();
}

void TextInput::left() {
  if (focused_) stage().dropFocus();
}

// ---- Writing

template <class Edit>
void TextInput::edit(Edit edit) {
  // Kept for the comparison below: moving the caret or selecting shows the caret afresh, but is no
  // change to tell of.
  std::u32string before = draft_.text();
  edit();
  caretShown_ = true;
  layOutLater();
  if (draft_.text() != before) changed_.call();
}

void TextInput::write(std::u32string_view text) {
  bool isTaken = true;
  edit([&] { isTaken = draft_.write(text); });
  if (!isTaken) lost_.call();
}

void TextInput::focused(bool now) {
  // What is still being composed stands there, and so it is written: unless he can't see what it says.
  const std::u32string composed = std::exchange(composing_, {});
  if (!composed.empty()) hidden_ ? lost_.call() : write(composed);
  focused_ = caretShown_ = now;
  // Spaces alone count as nothing written: they go when he leaves, so that the prompt can show.
  if (!now && !prompt_.empty() && isBlank(draft_.text())) draft_.text({});
  layOutLater();
  focusMoved_.call(now);
}

void TextInput::typed(const std::string& text) {
  composing_.clear();
  write(characters(text));
}

void TextInput::composing(const std::string& text, int caret) {
  // Asked before the edit, which overwrites composing_. After typed() it is empty already, so a
  // finished word does not count as given up.
  const bool isGivenUp = text.empty() && !composing_.empty();
  edit([&] {
    if (!text.empty()) draft_.write({});  // it takes the place of what is selected
    composing_ = characters(text);
    caretInComposing_ = std::clamp(caret, 0, static_cast<int>(composing_.size()));
  });
  if (!composing_.empty()) composes();
  if (isGivenUp) composes_.call(false);
}

void TextInput::pressed(const KeyPress& key) {
  if (!key.down || !composing_.empty()) return;  // what the input method gets is not for us
  if (key.control) return shortcut(key.key);
  edit([&] {
    switch (key.key) {
      case Key::Backspace:
        return draft_.eraseBefore();
      case Key::Delete:
        return draft_.eraseAfter();
      case Key::Enter:
        if (multiline_) draft_.write(U"\n");
        return;
      default:
        if (auto place = placeTowards(key.key)) draft_.moveTo(*place, key.shift);
    }
  });
}

std::optional<size_t> TextInput::placeTowards(Key key) const {
  settle();
  size_t caret = draft_.caret();
  Rect place = caretPlace();
  auto inLineAt = [&](float y) { return static_cast<size_t>(layout_.caretAt({place.x, y})); };
  switch (key) {
    case Key::Left:
      // A size_t below 0 would wrap round to a huge place.
      return caret > 0 ? caret - 1 : 0;
    case Key::Right:
      return caret + 1;
    case Key::Up:
      return inLineAt(place.y - place.height / 2);
    case Key::Down:
      return inLineAt(place.bottom() + place.height / 2);
    case Key::Home:
      // Home and End go to the ends of the whole text, also where it has several lines.
      return 0;
    case Key::End:
      return draft_.text().size();
    default:
      return {};
  }
}

void TextInput::shortcut(Key key) {
  // Stays outside the edit() below, because write() has its own: one inside the other would call
  // changed_ twice.
  if (key == Key::V) return paste();
  edit([&] {
    if (key == Key::A) {
      draft_.moveTo(0, false);
      draft_.moveTo(draft_.text().size(), true);
    }
    // Nothing selected leaves the clipboard as it was, and a hidden text can be neither copied nor
    // cut.
    bool copies = (key == Key::C || key == Key::X) && !hidden_ && !draft_.selected().empty();
    if (copies) SDL_SetClipboardText(utf8(draft_.selected()).c_str());
    if (copies && key == Key::X) draft_.write({});
  });
}

void TextInput::paste() {
  constexpr size_t ENOUGH = 1000;  // for any field, also one that has no limit
  std::u32string text = characters(clipboardText());
  // Control characters go, so a tab, and a line break too unless there are several lines. This
  // comes before the cut to ENOUGH, so they do not use up its room.
  std::erase_if(text,
                [this](char32_t character) { return character < ' ' && !(character == '\n' && multiline_); });
  write(std::u32string_view(text).substr(0, ENOUGH));
}

// ---- Touches

void TextInput::touched(Touch& touch) {
  if (!composing_.empty()) return;
  settle();
  if (touch.phase == Phase::Rolled) return roll(touch);
  touch.finger == MOUSE ? select(touch) : drag(touch);
}

// A mouse selects from where it was pressed on. Beyond the edge it brings what lies there into sight.
void TextInput::select(const Touch& mouse) {
  const bool begins = mouse.phase == Phase::Began;
  // Stationary counts as well, so that a mouse held still beyond the edge goes on scrolling.
  if (!begins && mouse.phase != Phase::Moved && mouse.phase != Phase::Stationary) return;
  const Point at = mouse.in(*this);
  const Point inside{std::clamp(at.x, 0.f, size_.width), std::clamp(at.y, 0.f, size_.height)};
  // A mouse 50 beyond the right edge scrolls by 5. The caret then goes to the edge itself, so the
  // selection grows with what comes into sight.
  if (!begins) scrollTo(scroll_ + (at - inside) * PULL);
  moveCaretTo(inside, !begins);
}

// A finger takes the words along, and writes where it taps.
void TextInput::drag(const Touch& finger) {
  if (finger.phase == Phase::Moved) scrollTo(scroll_ + fromStage(finger.before) - finger.in(*this));
  // Words that fit cannot scroll, so there the finger writes where it is lifted, however far it
  // slid.
  const bool scrolls = overflows() && (finger.at - finger.began).length() > SLIP;
  if (finger.phase == Phase::Ended && !scrolls) moveCaretTo(finger.in(*this), false);
}

void TextInput::roll(Touch& wheel) {
  if (!overflows()) return;
  wheel.stop();
  const float way = wheel.rolled * NOTCH;
  scrollTo(scroll_ + (multiline_ ? Point{0, way} : Point{way, 0}));
}

void TextInput::moveCaretTo(Point seen, bool selects) {
  const auto place = static_cast<size_t>(layout_.caretAt(seen + scroll_));
  focus();
  // A held mouse comes here again and again. Without this test each time would lay out anew and
  // keep the caret from blinking.
  if (!selects || place != draft_.caret()) edit([&] { draft_.moveTo(place, selects); });
}

// ---- Looks

void TextInput::layOut() {
  std::u32string shown = draft_.text();
  shown.insert(draft_.caret(), composing_);
  // One dot for each character keeps the length, so places in the draft still fit the layout.
  if (hidden_) shown.assign(shown.size(), U'•');
  layout_ = TextLayout(shown.empty() && !focused_ ? prompt_ : utf8(shown), style_,
                       {.width = size_.width, .align = align_, .wrap = multiline_});
  clip(area());
  scrollToCaret();
}

// The layout has the composed word inside it: with the draft's caret at 3 and the word's at 2, the
// caret stands before character 5.
Rect TextInput::caretPlace() const {
  Rect place =
      layout_.character(static_cast<int>(draft_.caret()) + (composing_.empty() ? 0 : caretInComposing_));
  place.width = CARET_WIDTH;
  return place;
}

void TextInput::scrollToCaret() {
  const Rect caret = caretPlace();
  scrollTo({follow(scroll_.x, caret.x, caret.right(), size_.width),
            follow(scroll_.y, caret.y, caret.bottom(), size_.height)});
}

void TextInput::scrollTo(Point to) {
  const Rect words = this->words();
  scroll_.x = bounded(to.x, words.x, words.right(), size_.width);
  // A single line is centred: 20 high in a field of 30, it gets a scroll of -5, which draw() turns
  // into 5 downwards.
  scroll_.y =
      multiline_ ? bounded(to.y, words.y, words.bottom(), size_.height) : (words.height - size_.height) / 2;
  redraw();
}

Rect TextInput::words() const {
  // Aligned words need not begin at 0, so the first character tells where they do. The added width
  // leaves room for a caret behind the last one.
  return {layout_.character(0).x, 0, layout_.size().width + CARET_WIDTH, layout_.size().height};
}

bool TextInput::overflows() const {
  return words().width > size_.width || (multiline_ && words().height > size_.height);
}

Rect TextInput::caretOnStage() const {
  settle();
  return (toStage() * Matrix::shift(scroll_ * -1)).around(caretPlace());
}

void TextInput::draw(Painter& painter, const Look& look) {
  Look inside = look.moved(Matrix::shift(scroll_ * -1));
  auto [from, to] = draft_.selection();
  if (focused_)
    for (const Rect& area : layout_.areas(static_cast<int>(from), static_cast<int>(to)))
      painter.fill(inside, area, SELECTION, SELECTION_ALPHA);

  Look words = inside;
  if (draft_.text().empty() && !focused_) words.alpha *= PROMPT_ALPHA;
  layout_.draw(painter, words);

  int composed = static_cast<int>(draft_.caret());
  for (const Rect& area : layout_.areas(composed, composed + static_cast<int>(composing_.size())))
    painter.fill(inside, {area.x, area.bottom() - UNDERLINE, area.width, UNDERLINE}, style_.color);
  if (focused_ && caretShown_) painter.fill(inside, caretPlace(), style_.color);
}
