#pragma once

#include <string>
#include <string_view>

#include "engine/controls/Label.h"

// Writes a text into a label, one character after the other. It is added to the view that holds the label.
class TextTypewriter : public Node {
 public:
  TextTypewriter(Label& label, std::string_view text, milliseconds interval = 30ms);

  bool ifShowAll() const { return shown_ == text_.size(); }
  void showAll() { show(text_.size()); }

 private:
  void show(size_t characters);

  Label& label_;
  std::u32string text_;
  size_t shown_ = 0;
  Lease typing_{*this};
};
