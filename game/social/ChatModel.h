#pragma once

#include <cstdint>
#include <deque>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/core/Model.h"
#include "game/social/Speaking.h"

struct ChatUpdate {};  // there is something new in what the player wants to see

// A part of a line that leads somewhere.
struct NeedClickVo {
  int type = 0;            // ChatPiece::…
  int64_t currencyId = 0;  // a player's number, or the row of what it names
  std::string name;
  int index = 0;  // its first character, and how many it has
  int length = 0;
};

struct SingleChatVo {
  int number = 0;       // of the lines so far
  int channel = 0;      // ChatChannel::…
  std::string tidings;  // markup
  std::vector<NeedClickVo> clickVoList;
};

class ChatModel : public Model {
 public:
  static constexpr size_t MAX = 25;

  std::deque<SingleChatVo> chatList;  // of all channels, the oldest first
  void setChatVo(SingleChatVo line);
  void setFirst();  // at each login: a few words of welcome

  // For this player alone, who sees it whatever he has ticked.
  void sendSystemNews(const std::string& markup);

  // The player ticks the channels that he wants to see.
  void addChatType(int channel) { show(channel, true); }
  void removeChatType(int channel) { show(channel, false); }
  bool isShown(int channel) const { return !hidden.contains(channel); }
  std::vector<SingleChatVo> filterData() const;

  std::optional<SiLiao> siLiao;   // the private partner, while a chat is open
  int unheard = 0;                // lines to the player alone since he last had the chat before him
  std::optional<double> spokeAt;  // to all or to the league, by the steady clock

 private:
  void forgetOne();
  void show(int channel, bool isShown);

  std::set<int> hidden;
  int lines = 0;
};
