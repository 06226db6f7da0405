#include "game/main/SystemNews.h"

#include <algorithm>

#include "game/net/Handles.h"
#include "game/social/ChatModel.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "proto/Chat.h"
#include "proto/connection.pb.h"

namespace {

// The last one is the newest. They take the place of those that still wait, and whoever is busy elsewhere
// sees none of them, so all stand in the chat as well: what repeats once, though each login tells it anew.
Sequence tell(msg::NoticeResMsg message) {
  co_await untilClosed(BATTLE);  // whose end one of them may tell
  SystemNewsModel& news = model<SystemNewsModel>();
  news.waiting.clear();
  for (const msg::NoticeInfo& notice : message.list()) {
    news.waiting.push_back({notice.id(), notice.content(), notice.interval(), notice.expire()});
    if (!notice.interval() || news.inTheChat.emplace(notice.expire(), notice.content()).second)
      model<ChatModel>().setChatVo({.channel = ChatChannel::System, .tidings = notice.content()});
  }
  std::ranges::reverse(news.waiting);
  emit(SystemNewsCom{});
}

const Handles<msg::NoticeResMsg> notices{
    [](const msg::NoticeResMsg& message) { play(mainView(), tell(message)); }};

}  // namespace
