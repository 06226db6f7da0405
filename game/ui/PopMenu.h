#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

// A small menu beside the finger. The next touch anywhere closes it, after a row below it has acted.
//   showMenu(*this, touch.at, {{"查看信息", [=] { openProfile(id); }}, {"私聊", [=] { whisper(name); }}});
struct MenuRow {
  std::string text;
  std::function<void()> chosen;
};
void showMenu(const Owner& owner, Point onStage, const std::vector<MenuRow>& rows);
