#include "game/ui/DisplayImageLoader.h"

#include "engine/platform/Files.h"
#include "game/core/Resources.h"
#include "game/ui/Parts.h"

namespace {

std::string_view withoutFolderAndEnding(std::string_view file) {
  file.remove_prefix(file.rfind('/') + 1);  // npos + 1 is 0
  return file.substr(0, file.rfind('.'));
}

}  // namespace

DisplayImageLoader::DisplayImageLoader(std::string_view file, Size size, std::string atlas)
    : size_(size), atlas_(std::move(atlas)) {
  load(file);
}

void DisplayImageLoader::load(std::string_view file) {
  file_ = "img/" + atlas_ + '/' + std::string(withoutFolderAndEnding(file)) + ".png";
  if (file.empty()) return show({});
  if (!findFile(file_)) return show(partOf(withoutFolderAndEnding(file), atlas_));
  show({});
  borrowPicture(*this, img(file_, file_), [this, own = file_](const Picture& picture) {
    if (own == file_) show(picture);
  });
}

void DisplayImageLoader::show(const Picture& picture) {
  this->picture(picture);
  if (!picture) return;
  if (size_.width > 0) width(size_.width);
  if (size_.height > 0) height(size_.height);
  if (size_.width > 0 && size_.height <= 0) scale(scaleX());
}
