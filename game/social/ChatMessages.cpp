/*
 * Turns each chat message from the server into a line for ChatModel. The handler at the end calls
 * lineOf(), which reads the JSON pieces and passes them to playerLine() or systemLine(); both
 * write with Line, which keeps the markup and the places of its links in step. A message that
 * yields no line is dropped. What players say is stored at once, the rest only after a battle is
 * closed.
 */
#include <optional>

#include "engine/render/Markup.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/social/ChatInfo.h"
#include "game/social/ChatWords.h"
#include "game/social/HailFellowModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Badges.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "proto/Chat.h"
#include "proto/Friends.h"
#include "proto/social.pb.h"

namespace {

using Pieces = std::vector<Json>;

// As labels count: without markup.
int characters(std::string_view markup) {
  size_t count = 0;
  for (const TextRun& run : readMarkup(markup, 1, WHITE, false)) count += run.text.size();
  return static_cast<int>(count);
}

// A line while it is written.
class Line {
 public:
  // The channel's name goes in first and is counted, so link places are measured from the start of
  // the whole line.
  explicit Line(int channel) : line{.channel = channel} { add(lang("chatType" + std::to_string(channel))); }

  void add(std::string_view markup) {
    line.tidings += markup;
    length += characters(markup);
  }

  void add(ChatWord word) {
    if (word.link) {
      // The place has to be taken before the word is added, which moves length on. With 5
      // characters written and a word of 3, the link gets index 5 and length 3, and length becomes
      // 8.
      word.link->index = length;
      word.link->length = characters(word.markup);
      line.clickVoList.push_back(std::move(*word.link));
    }
    add(word.markup);
  }

  // "{0}将{1}升到了更高的星级" with the words of the pieces. A hole that none fills stays.
  void fill(std::string_view sentence, const std::vector<ChatWord>& words) {
    // Each round consumes the sentence up to the closing brace. "{0}将{1}" gives word 0 and leaves
    // "将{1}", then gives "将" and word 1 and leaves nothing. An opening brace that is not closed
    // ends the loop, and the rest goes in as it stands.
    for (size_t hole; (hole = sentence.find('{')) != std::string_view::npos;) {
      const size_t end = sentence.find('}', hole);
      if (end == std::string_view::npos) break;
      // A negative number becomes a huge size_t, so the one comparison with words.size() turns
      // away both ends of the range.
      const size_t place = static_cast<int>(Cell(sentence.substr(hole + 1, end - hole - 1)));
      add(sentence.substr(0, hole));
      if (place < words.size())
        add(words[place]);
      else
        add(sentence.substr(hole, end + 1 - hole));
      sentence.remove_prefix(end + 1);
    }
    add(sentence);
  }

  SingleChatVo line;

 private:
  int length = 0;
};

std::optional<SingleChatVo> systemLine(const msg::ChatResMsg& message, const Pieces& pieces) {
  const ChatInfo* info = table<ChatInfo>().find(message.code());
  if (!info) return {};
  std::vector<ChatWord> words;
  for (const Json& piece : pieces) words.push_back(chatWord(piece));
  Line line(message.channel());
  line.fill(info->content, words);
  return line.line;
}

// Keeps the link of the piece but replaces its markup with the bare name, so the colour laid over
// the whole line later applies to the name too.
ChatWord speaker(const Json& piece) {
  ChatWord word = chatWord(piece);
  word.markup = escaped(textIn(piece, "name"));
  return word;
}

// The first piece is who speaks, the second whom he speaks to.
std::optional<SingleChatVo> playerLine(const msg::ChatResMsg& message, const Pieces& pieces) {
  const bool isPrivate = message.channel() == ChatChannel::Private;
  // Guards pieces[0] below, and for a private line the second name as well.
  if (pieces.size() < (isPrivate ? 2 : 1)) return {};
  if (model<HailFellowModel>().isStayList(FriendList::Blocked, numberIn(pieces[0], "userId"))) return {};

  std::vector<ChatWord> words;
  for (const Json& piece : pieces) words.push_back(speaker(piece));
  Line line(message.channel());
  // Passing "{0}" and "{1}" as the names leaves numbered holes in the translated sentence for
  // fill() to find.
  line.fill(isPrivate ? lang("chatSiLiao", {{"name", "{0}"}, {"name1", "{1}"}}) : "{0}：", words);
  // Added after fill(), so braces that the player typed are not taken for holes.
  line.add(escaped(message.inputmsg()));
  // Colouring comes last and adds only tags, which characters() does not count, so the link places
  // stay right.
  if (message.channel() == ChatChannel::League) line.line.tidings = colored(line.line.tidings, 0x41F015);
  if (isPrivate) line.line.tidings = colored(line.line.tidings, 0xFFA8DC);
  return line.line;
}

bool aPlayerSpeaks(const msg::ChatResMsg& message) {
  const int channel = message.channel();
  // On the league's channel a code above zero names a row of ChatInfo, so the game is speaking
  // there and not a member.
  return channel == ChatChannel::World || channel == ChatChannel::Private ||
         (channel == ChatChannel::League && message.code() <= 0);
}

std::optional<SingleChatVo> lineOf(const msg::ChatResMsg& message) {
  Pieces pieces;
  for (const std::string& text : message.appenddata()) {
    pieces.push_back(readJson(text));
    // One piece that is no object drops the whole line, since the holes go by position.
    if (!pieces.back().is_object()) return {};
  }
  if (aPlayerSpeaks(message)) return playerLine(message, pieces);
  switch (message.channel()) {
    case ChatChannel::System:
    case ChatChannel::League:
      return systemLine(message, pieces);
    case ChatChannel::Notice:  // for this player alone
      return SingleChatVo{.channel = ChatChannel::Notice, .tidings = colored(message.inputmsg(), 0xCCCC00)};
  }
  return {};
}

void countUnheard(const SingleChatVo& line) {
  // The first piece is the speaker, so his link comes first. Own lines are not counted, nor those
  // that arrive while the chat or the friends' window is open.
  const bool isOwn = !line.clickVoList.empty() && line.clickVoList[0].currencyId == user().userId;
  if (isOwn || isOpen(CHAT) || isOpen(HAILFELLOW)) return;
  ++model<ChatModel>().unheard;
  refreshBadge(CHAT);
}

// What the game itself says may tell how a fight ends.
Sequence tellAfterFight(SingleChatVo line, std::string aloud) {
  // Both parameters are taken by value because the coroutine still needs them after this wait,
  // when the caller's are gone.
  co_await untilClosed(BATTLE);
  if (!aloud.empty()) alert(mainView(), std::move(aloud));
  model<ChatModel>().setChatVo(std::move(line));
}

const Handles<msg::ChatResMsg> said{[](const msg::ChatResMsg& message) {
  auto line = lineOf(message);
  if (!line) return;
  // Counted before the line is moved into the model below.
  if (line->channel == ChatChannel::Private) countUnheard(*line);
  if (aPlayerSpeaks(message)) return model<ChatModel>().setChatVo(std::move(*line));
  play(mainView(), tellAfterFight(std::move(*line), message.aloud() ? message.inputmsg() : ""));
}};

}  // namespace
