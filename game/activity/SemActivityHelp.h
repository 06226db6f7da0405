#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/scene/Image.h"

// What the server tells of an activity that it made up, as its panel shows it.

// "3月1日8时 至 3月7日23时", in the device's time zone; 0 is no limit.
std::string getTimeArea(int64_t start, int64_t end);

// The picture at an address. It is empty until that has come, if it ever does; then `arrange` gives it its
// size.
std::unique_ptr<Image> getImage(const std::string& address, std::function<void(Image&)> arrange);
