/*
 * Finds a picture by its bare name, first in the loaded pack and then as a file of its own, which
 * shows once it has been read. file_ holds the latest wish, and late arrivals are measured against
 * it.
 */
#include "game/ui/DisplayImageLoader.h"

#include "engine/platform/Files.h"
#include "game/core/Resources.h"
#include "game/ui/Parts.h"

namespace {

// "a/b/x.png" becomes "x"; without a dot the whole name stays.
std::string_view withoutFolderAndEnding(std::string_view file) {
  file.remove_prefix(file.rfind('/') + 1);  // npos + 1 is 0
  return file.substr(0, file.rfind('.'));
}

// Most pictures are, and to look for a file of each would take longer than to show it.
bool isInPack(std::string_view name, const std::string& atlas) {
  const auto isIt = [name](std::string_view frame) {
    return frame == name || frame == std::string(name) + "0000";
  };
  return isLoaded(atlas) && std::ranges::any_of(packOf(atlas)->names(name), isIt);
}

}  // namespace

DisplayImageLoader::DisplayImageLoader(std::string_view file, Size size, std::string atlas)
    : size_(size), atlas_(std::move(atlas)) {
  load(file);
}

void DisplayImageLoader::load(std::string_view file) {
  const std::string_view name = withoutFolderAndEnding(file);
  std::string wanted = "img/" + atlas_ + '/' + std::string(name) + ".png";
  if (picture() && file_ == wanted) return;  // read again, it would vanish for a moment
  file_ = std::move(wanted);
  // file_ has changed by now, so a picture still on its way won't show either.
  if (file.empty()) return show({});
  if (isInPack(name, atlas_) || !findFile(file_)) return show(partOf(name, atlas_));
  show({});
  borrowPicture(*this, img(file_, file_), [this, own = file_](const Picture& picture) {
    // A slow picture must not replace one that was asked for later.
    if (own == file_) show(picture);
  });
}

void DisplayImageLoader::show(const Picture& picture) {
  this->picture(picture);
  if (!picture) return;
  if (size_.width > 0) width(size_.width);
  if (size_.height > 0) height(size_.height);
  // The width has set the scale, and the height follows: 200 × 100 at a width of 50 becomes 50 ×
  // 25.
  if (size_.width > 0 && size_.height <= 0) scale(scaleX());
}
