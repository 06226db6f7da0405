#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

// A small menu to the right of the finger, its middle at the finger's height. The next touch anywhere closes
// it, after a row below it has acted.
//   showMenu(*this, touch.at, {{"查看资料", [=] { open(ROLEINFO, id); }}, {"发送私聊", [=] { whisper(id,
//   name); }}});
struct MenuRow {
  std::string text;
  std::function<void()> chosen;
};
void showMenu(const Owner& owner, Point onStage, const std::vector<MenuRow>& rows);
