/*
 * Keeps the latest lines of all channels and tells the views when something they show has changed.
 * Lines enter through setChatVo(), which numbers them and drops one when there are too many;
 * hidden channels are stored too, and only filterData() leaves them out, so ticking a channel
 * again brings its lines back.
 */
#include "game/social/ChatModel.h"

#include <algorithm>
#include <iterator>

#include "game/core/Language.h"
#include "proto/Chat.h"

void ChatModel::setChatVo(SingleChatVo line) {
  // Asked first, because the line is moved away below.
  const bool isNews = isShown(line.channel);
  line.number = ++lines;
  chatList.push_back(std::move(line));
  if (chatList.size() > MAX) forgetOne();
  if (isNews) emit(ChatUpdate{});
}

// What was said to the player alone is not to drown in what all the others say.
void ChatModel::forgetOne() {
  constexpr int KEPT = 10;
  const bool isFull = std::ranges::count(chatList, ChatChannel::Private, &SingleChatVo::channel) > KEPT;
  const auto isOther = [](const SingleChatVo& line) { return line.channel != ChatChannel::Private; };
  // At 26 lines with 11 private ones the oldest goes, whatever its channel. With 10 or fewer, at
  // least 16 are others, so find_if() finds one to erase.
  chatList.erase(isFull ? chatList.begin() : std::ranges::find_if(chatList, isOther));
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
