#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "engine/controls/Button.h"
#include "engine/scene/Clip.h"
#include "engine/scene/Image.h"

// What screens are drawn from: the parts of texture packs, by name. The first word of a name says what a part
// is: img, buf, btn or mov. A part that its pack lacks is a trace and draws nothing; where the whole pack is
// not loaded, a stand-in takes its place. A clip lasts a while in any case, so that whoever waits for its end
// is told.

enum class ElementKind { Image, Button, Clip, Container, Label, Unknown };
ElementKind kindOfPart(std::string_view part);

// Nine slices where the grid, or the pack, says so. Buttons are silent: those of a layout click.
std::unique_ptr<Node> makePicture(std::string_view part, std::string_view pack,
                                  std::optional<Rect> grid = {});
std::unique_ptr<Button> makeButton(std::string_view part, std::string_view pack,
                                   std::optional<Rect> grid = {});
std::unique_ptr<Clip> makeClip(std::string_view part, std::string_view pack);  // on no clock yet

Picture partOf(std::string_view part, std::string_view pack);

inline constexpr std::string_view STAND_INS = "UIResStandIn";

// An empty place of a size, for what comes later.
class Container : public Node {
 public:
  explicit Container(Size size) : size_(size) {}

 protected:
  std::optional<Rect> area() const override { return Rect{0, 0, size_.width, size_.height}; }
  Node* hit(Point own) override;  // only what lies in it takes touches

 private:
  Size size_;
};

// Covers a view's area with the paper that panels lie on, below all but its first child.
inline constexpr std::string_view TILED_PATTERN = "img_dikuanghuawen";
void tile(Node& view, Size area);
