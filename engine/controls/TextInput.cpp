#include "engine/controls/TextInput.h"

#include <SDL_clipboard.h>

#include "engine/platform/Clipboard.h"

namespace {

constexpr auto BLINK = 500ms;
constexpr float CARET_WIDTH = 1, UNDERLINE = 1, PROMPT_ALPHA = 0.6f, SELECTION_ALPHA = 0.5f;
constexpr Color SELECTION = 0x3C6DF0;

bool isBlank(std::u32string_view text) { return text.find_first_not_of(' ') == text.npos; }

// Moves as little as shows the caret, and never past the text.
float follow(float scroll, float caret, float caretEnd, float text, float textEnd, float room) {
  if (textEnd - text <= room) return 0;
  float shown = std::max(caretEnd - room, std::min(scroll, caret));
  return std::clamp(shown, text, textEnd - room);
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
  std::u32string before = draft_.text();
  edit();
  caretShown_ = true;
  layOutLater();
  if (draft_.text() != before) changed_.call();
}

void TextInput::focused(bool now) {
  focused_ = caretShown_ = now;
  composing_.clear();
  if (!now && !prompt_.empty() && isBlank(draft_.text())) draft_.text({});
  layOutLater();
  focusMoved_.call(now);
}

void TextInput::typed(const std::string& text) {
  composing_.clear();
  edit([&] { draft_.write(characters(text)); });
}

void TextInput::composing(const std::string& text, int caret) {
  edit([&] {
    if (!text.empty()) draft_.write({});  // it takes the place of what is selected
    composing_ = characters(text);
    caretInComposing_ = std::clamp(caret, 0, static_cast<int>(composing_.size()));
  });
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
      return caret > 0 ? caret - 1 : 0;
    case Key::Right:
      return caret + 1;
    case Key::Up:
      return inLineAt(place.y - place.height / 2);
    case Key::Down:
      return inLineAt(place.bottom() + place.height / 2);
    case Key::Home:
      return 0;
    case Key::End:
      return draft_.text().size();
    default:
      return {};
  }
}

void TextInput::shortcut(Key key) {
  edit([&] {
    if (key == Key::A) {
      draft_.moveTo(0, false);
      draft_.moveTo(draft_.text().size(), true);
    }
    bool copies = (key == Key::C || key == Key::X) && !hidden_ && !draft_.selected().empty();
    if (copies) SDL_SetClipboardText(utf8(draft_.selected()).c_str());
    if (copies && key == Key::X) draft_.write({});
    if (key == Key::V) paste();
  });
}

void TextInput::paste() {
  constexpr size_t ENOUGH = 1000;  // for any field, also one that has no limit
  std::u32string text = characters(clipboardText());
  std::erase_if(text,
                [this](char32_t character) { return character < ' ' && !(character == '\n' && multiline_); });
  draft_.write(std::u32string_view(text).substr(0, ENOUGH));
}

void TextInput::touched(const Touch& touch) {
  if (touch.phase != Phase::Began) return;
  focus();
  if (!composing_.empty()) return;
  settle();
  auto place = static_cast<size_t>(layout_.caretAt(touch.in(*this) + scroll_));
  edit([&] { draft_.moveTo(place, false); });
}

// ---- Looks

void TextInput::layOut() {
  std::u32string shown = hidden_ ? std::u32string(draft_.text().size(), U'•') : draft_.text();
  shown.insert(draft_.caret(), composing_);
  layout_ = TextLayout(shown.empty() && !focused_ ? prompt_ : utf8(shown), style_,
                       {.width = size_.width, .align = align_, .wrap = multiline_});
  clip(area());
  scrollToCaret();
}

Rect TextInput::caretPlace() const {
  Rect place =
      layout_.character(static_cast<int>(draft_.caret()) + (composing_.empty() ? 0 : caretInComposing_));
  place.width = CARET_WIDTH;
  return place;
}

void TextInput::scrollToCaret() {
  Rect caret = caretPlace();
  float begin = layout_.character(0).x;
  scroll_.x = follow(scroll_.x, caret.x, caret.right(), begin, begin + layout_.size().width + CARET_WIDTH,
                     size_.width);
  scroll_.y = multiline_ ? follow(scroll_.y, caret.y, caret.bottom(), 0, layout_.size().height, size_.height)
                         : (layout_.size().height - size_.height) / 2;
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
