#include "game/ui/Parts.h"

#include "engine/platform/Log.h"
#include "engine/scene/NineSlice.h"
#include "game/core/Resources.h"

namespace {

constexpr std::string_view COMMON_PACK = "UIResCommon";

bool isMissing(std::string_view pack) { return pack != STAND_INS && !packOf(pack); }

// The pack knows its pictures best. What a layout wishes can be meant for a larger one.
std::optional<Rect> gridOf(std::string_view part, std::string_view pack, const std::optional<Rect>& wished) {
  const auto atlas = packOf(pack);
  if (const auto own = atlas ? atlas->grid(part) : std::nullopt; own || !wished) return own;
  const Size whole = partOf(part, pack).size;
  // A wished grid counts only if cutting it to the picture changes nothing. For a part of 40 by
  // 40, {10, 10, 20, 20} passes, while {10, 10, 50, 20} would shrink and is dropped.
  return wished->common({0, 0, whole.width, whole.height}) == *wished ? wished : std::nullopt;
}

std::unique_ptr<Node> skin(Picture picture, const std::optional<Rect>& grid) {
  if (grid && picture) return std::make_unique<NineSlice>(std::move(picture), *grid);
  return std::make_unique<Image>(std::move(picture));
}

std::vector<Picture> framesOf(std::string_view part, std::string_view pack) {
  auto atlas = packOf(pack);
  auto frames = atlas ? atlas->frames(part) : std::vector<Picture>();
  if (atlas && frames.empty()) trace("the pack " + std::string(pack) + " has no " + std::string(part));
  return frames;
}

}  // namespace

ElementKind kindOfPart(std::string_view part) {
  // Without an underscore find() gives npos, and substr() then takes the whole name: "btn_ok" and
  // "btn" both count as a button.
  std::string_view word = part.substr(0, part.find('_'));
  if (word == "img" || word == "buf" || word == "ZB" || word == "FB") return ElementKind::Image;
  if (word == "btn") return ElementKind::Button;
  return word == "mov" ? ElementKind::Clip : ElementKind::Unknown;
}

std::unique_ptr<Node> makePicture(std::string_view part, std::string_view pack, std::optional<Rect> grid) {
  if (isMissing(pack)) return makePicture("img_picture", STAND_INS);
  return skin(partOf(part, pack), gridOf(part, pack, grid));
}

std::unique_ptr<Button> makeButton(std::string_view part, std::string_view pack, std::optional<Rect> grid) {
  if (isMissing(pack)) return makeButton("btn_plain", STAND_INS);
  grid = gridOf(part, pack, grid);
  auto button = std::make_unique<Button>();
  button->silent();
  constexpr ButtonLook ORDER[] = {ButtonLook::Down, ButtonLook::Up, ButtonLook::Hover, ButtonLook::Disabled};
  auto frames = framesOf(part, pack);
  if (frames.size() == 1) button->look(ButtonLook::Up, skin(frames.front(), grid));
  // The order of ORDER is that of the frames in the pack. Two frames fill Down and Up, and a fifth
  // is ignored; a single one was taken as Up above, not as Down.
  for (size_t i = 0; frames.size() > 1 && i < std::min(frames.size(), std::size(ORDER)); ++i)
    button->look(ORDER[i], skin(frames[i], grid));
  return button;
}

std::unique_ptr<Clip> makeClip(std::string_view part, std::string_view pack) {
  if (isMissing(pack)) return makeClip("mov_effect", STAND_INS);
  constexpr size_t A_WHILE = 8;
  auto frames = framesOf(part, pack);
  // Empty pictures give the clip its length where the pack has no frames.
  if (frames.empty()) frames.resize(A_WHILE);
  return std::make_unique<Clip>(std::move(frames));
}

Picture partOf(std::string_view part, std::string_view pack) {
  if (isMissing(pack)) return partOf("img_picture", STAND_INS);
  auto frames = framesOf(part, pack);
  return frames.empty() ? Picture() : frames.front();
}

// An answer that is the container itself counts as none, so its bare area catches no touch
// although area() covers the full size.
Node* Container::hit(Point own) {
  Node* found = Node::hit(own);
  return found == this ? nullptr : found;
}

void tile(Node& view, Size area) {
  Picture pattern = partOf(TILED_PATTERN, COMMON_PACK);
  // A missing pattern has no size, and the loops below would then never advance.
  if (pattern.size.width < 1 || pattern.size.height < 1) return;
  for (float x = 0; x < area.width; x += pattern.size.width)
    for (float y = 0; y < area.height; y += pattern.size.height) {
      // The last column and row are cut to fit: a pattern 100 wide fills an area of 250 with 100,
      // 100 and 50.
      Size seen{std::min(pattern.size.width, area.width - x), std::min(pattern.size.height, area.height - y)};
      Node& square = view.adopt(std::make_unique<Image>(pattern.part({0, 0, seen.width, seen.height})), 1);
      square.position(x, y);
      square.touchable(false);
    }
}
