#include "game/ui/DisplayImageLoader.h"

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
  picture(file.empty() ? Picture() : partOf(withoutFolderAndEnding(file), atlas_));
  if (size_.width > 0) width(size_.width);
  if (size_.height > 0) height(size_.height);
}
