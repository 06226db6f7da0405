#include "game/main/SystemNews.h"

#include <algorithm>

#include "game/net/Handles.h"
#include "game/social/ChatModel.h"
#include "proto/connection.pb.h"

namespace {

// The last one is the newest. They take the place of those that still wait, so what is said only once stands
// in the chat as well.
const Handles<msg::NoticeResMsg> notices{[](const msg::NoticeResMsg& message) {
  std::vector<SystemNewsVo>& waiting = model<SystemNewsModel>().waiting;
  waiting.clear();
  for (const msg::NoticeInfo& notice : message.list()) {
    waiting.push_back({notice.id(), notice.content(), notice.interval(), notice.expire()});
    if (!notice.interval()) model<ChatModel>().sendSystemNews(notice.content());
  }
  std::ranges::reverse(waiting);
  emit(SystemNewsCom{});
}};

}  // namespace
