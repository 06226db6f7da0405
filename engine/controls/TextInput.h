#pragma once

#include "engine/Unicode.h"
#include "engine/controls/Control.h"
#include "engine/controls/Draft.h"
#include "engine/render/Text.h"

// Where the player writes, with an input method or without: one line, or several that wrap.
class TextInput : public Control, private Typist {
 public:
  TextInput(float width, float height, const TextStyle& style = {});

  std::string text() const { return utf8(draft_.text()); }
  void text(std::string_view text);  // onChange() does not hear of it

  void focus() { stage().focus(*this, *this); }
  void onChange(std::function<void()> changed) { changed_.add(*this, std::move(changed)); }
  void onFocus(std::function<void(bool gained)> moved) { focusMoved_.add(*this, std::move(moved)); }
  // Something that he has written was not taken, or not all of it.
  void onLoss(std::function<void()> lost) { lost_.add(*this, std::move(lost)); }
  // An input method is at work on a word for it, or has just written one; or he has given the word up.
  void onComposing(std::function<void(bool goesOn)> composes) { composes_.add(*this, std::move(composes)); }

  void align(Align align) { change(align_, align); }
  void multiline(bool multiline = true) { change(multiline_, multiline); }
  void hidden(bool hidden = true) { change(hidden_, hidden); }         // a dot for each character
  void prompt(const std::string& prompt) { change(prompt_, prompt); }  // shown while nothing is written

  // What the player may write: single characters and ranges, such as "a-zA-Z0-9_".
  void allow(std::string_view characters) { draft_.allow(characters); }
  // How much. The server counts names in bytes of GB2312.
  void limit(size_t characters, size_t gb2312Bytes = Draft::UNLIMITED) {
    draft_.limit(characters, gb2312Bytes);
  }

 protected:
  void layOut() override;
  void draw(Painter& painter, const Look& look) override;
  void left() override;

 private:
  void typed(const std::string& text) override;
  void composing(const std::string& text, int caret) override;
  void composes() override { composes_.call(true); }
  void pressed(const KeyPress& key) override;
  void focused(bool now) override;
  Rect caretOnStage() const override;

  template <class Edit>
  void edit(Edit edit);
  void write(std::u32string_view text);
  void shortcut(Key key);
  void paste();
  std::optional<size_t> placeTowards(Key key) const;

  void touched(Touch& touch);
  void select(const Touch& mouse);
  void drag(const Touch& finger);
  void roll(Touch& wheel);
  void moveCaretTo(Point seen, bool selects);

  Rect caretPlace() const;
  void scrollToCaret();
  void scrollTo(Point to);
  Rect words() const;  // with the caret behind them
  bool overflows() const;

  Draft draft_;
  std::u32string composing_;  // the input method's, not yet written
  int caretInComposing_ = 0;
  bool focused_ = false, caretShown_ = false;

  TextStyle style_;
  Align align_ = Align::Left;
  bool multiline_ = false, hidden_ = false;
  std::string prompt_;

  TextLayout layout_;
  Point scroll_;
  Listeners<> changed_, lost_;
  Listeners<bool> focusMoved_, composes_;
};
