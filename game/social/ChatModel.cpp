#include "game/social/ChatModel.h"

#include <algorithm>
#include <iterator>

#include "game/core/Language.h"
#include "proto/Chat.h"

void ChatModel::setChatVo(SingleChatVo line) {
  const bool isNews = isShown(line.channel);
  line.number = ++lines;
  chatList.push_back(std::move(line));
  if (chatList.size() > MAX) chatList.pop_front();
  if (isNews) emit(ChatUpdate{});
}

void ChatModel::setFirst() {
  if (!chatList.empty()) return;  // the line was broken for a moment
  for (int i = 1; i <= 5; ++i)
    setChatVo({.channel = ChatChannel::System, .tidings = lang("chatOne" + std::to_string(i))});
}

void ChatModel::sendSystemNews(const std::string& markup) {
  setChatVo({.channel = ChatChannel::Notice, .tidings = markup});
}

void ChatModel::show(int channel, bool isShown) {
  if (isShown == this->isShown(channel)) return;
  isShown ? void(hidden.erase(channel)) : void(hidden.insert(channel));
  emit(ChatUpdate{});
}

std::vector<SingleChatVo> ChatModel::filterData() const {
  std::vector<SingleChatVo> lines;
  std::ranges::copy_if(chatList, std::back_inserter(lines),
                       [this](const SingleChatVo& line) { return isShown(line.channel); });
  return lines;
}
