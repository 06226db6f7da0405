#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Image.h"

// One picture of the icons that all screens share, by the file name that tables and messages give:
//   con_1.add<DisplayImageLoader>(info.icon, Size{55, 55});
// Large ones, such as portraits, have files of their own, in a folder named like the pack: they are read when
// they are shown, and take memory no longer than that.
class DisplayImageLoader : public Image {
 public:
  // Without a size the picture keeps its own, and without a height its proportions. "ImageIcon" holds things,
  // skills and heads, "ImageFace" portraits.
  explicit DisplayImageLoader(std::string_view file = "", Size size = {}, std::string atlas = "ImageIcon");

  void load(std::string_view file);  // a whole address will do; "" shows nothing

 private:
  void show(const Picture& picture);

  Size size_;
  std::string file_;  // that was asked for last
  std::string atlas_;
};
