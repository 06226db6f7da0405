#pragma once

#include "game/ui/Tips.h"

// A name with a picture beside it, and lines below.
class PictureTip : public BaseTip {
 public:
  std::optional<Rect> extent() const override;

 protected:
  static constexpr Color CAPTION = 0xFF9710, GROWS = 0x41F015, HEADING = 0xFFCC00, FAINT = 0x999999;

  explicit PictureTip(float width) : width_(width) {}
  void head(const std::string& name, Color color, const std::string& file, const std::string& pack);

  // The next line; one that is too long is wrapped.
  Label& write(const std::string& text, Color color, float indent = 0);
  // On the line that was written last.
  Node& beside(std::unique_ptr<Node> more, float x);
  Label& beside(const std::string& text, Color color, float x);
  void skip(float height) { y_ += height; }

 private:
  static constexpr float MARGIN = 12, ROW = 19;
  const float width_;
  float y_ = MARGIN, last_ = MARGIN;
};
