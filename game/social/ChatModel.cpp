#include "game/social/ChatModel.h"

#include <algorithm>
#include <iterator>

#include "game/core/Language.h"
#include "proto/Chat.h"

void ChatModel::setChatVo(SingleChatVo line) {
  const bool isNews = isShown(line.channel);
  chatList.push_back(std::move(line));
  if (chatList.size() > MAX) chatList.pop_front();
  if (isNews) emit(ChatUpdate{});
}

void ChatModel::setFirst() {
  addChatType(ChatChannel::System);
  for (int i = 1; i <= 5; ++i)
    setChatVo({.channel = ChatChannel::System, .tidings = lang("chatOne" + std::to_string(i))});
}

std::vector<SingleChatVo> ChatModel::filterData() const {
  std::vector<SingleChatVo> lines;
  std::ranges::copy_if(chatList, std::back_inserter(lines),
                       [this](const SingleChatVo& line) { return isShown(line.channel); });
  return lines;
}
