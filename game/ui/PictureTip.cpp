/*
 * Builds a tip from the top down. head() sets the title and the framed picture and starts the
 * lines below, and each write() puts a line at y_ and moves y_ on. last_ keeps the top of the
 * newest line, so beside() has to follow the write() whose line it adds to.
 */
#include "game/ui/PictureTip.h"

#include "game/ui/DisplayImageLoader.h"
#include "game/ui/NameColor.h"
#include "game/ui/Parts.h"

std::optional<Rect> PictureTip::extent() const {
  if (!children()) return {};
  // The height follows y_ alone: what beside() adds does not make the tip taller.
  return Rect{0, 0, width_, y_ + MARGIN - 4};
}

void PictureTip::head(const std::string& name, Color color, const std::string& file,
                      const std::string& pack) {
  constexpr float FRAME = 64, EDGE = 5, BELOW = 30;
  Node& frame = adopt(makePicture("img_regandaojuk", "UIResCommon"));
  frame.size(FRAME, FRAME);
  const Point corner{width_ - MARGIN - FRAME, MARGIN - 2};
  frame.position(corner.x, corner.y);
  add<DisplayImageLoader>(file, Size{FRAME - 2 * EDGE, FRAME - 2 * EDGE}, pack)
      .position(corner.x + EDGE, corner.y + EDGE);
  Label& title = add<Label>(name, TextStyle{.size = 20, .bold = true});
  colorName(title, color);
  title.position(MARGIN, MARGIN - 3);
  y_ = MARGIN + BELOW;
}

Label& PictureTip::write(const std::string& text, Color color, float indent) {
  Label& words = add<Label>(text, TextStyle{.size = 14, .color = color});
  words.position(MARGIN + indent, y_);
  // With a width of 200 and an indent of 10, 166 units are left for the words.
  if (const float room = width_ - 2 * MARGIN - indent; words.width() > room) {
    words.wrap();
    words.width(room);
  }
  last_ = y_;
  // Low lines still take a full ROW, so that they stay evenly spaced; a wrapped one takes its own
  // height and 2 more.
  y_ += std::max(ROW, words.height() + 2);
  return words;
}

Node& PictureTip::beside(std::unique_ptr<Node> more, float x) {
  more->position(x, last_);
  return adopt(std::move(more));
}

Label& PictureTip::beside(const std::string& text, Color color, float x) {
  auto words = std::make_unique<Label>(text, TextStyle{.size = 14, .color = color});
  return static_cast<Label&>(beside(std::move(words), x));
}
