#include "game/main/SystemNews.h"

#include <algorithm>

#include "game/net/Handles.h"
#include "proto/connection.pb.h"

namespace {

// The last one is the newest. They take the place of those that still wait.
const Handles<msg::NoticeResMsg> notices{[](const msg::NoticeResMsg& message) {
  std::vector<SystemNewsVo>& waiting = model<SystemNewsModel>().waiting;
  waiting.clear();
  for (const msg::NoticeInfo& notice : message.list())
    waiting.push_back({notice.id(), notice.content(), notice.interval(), notice.expire()});
  std::ranges::reverse(waiting);
  emit(SystemNewsCom{});
}};

}  // namespace
