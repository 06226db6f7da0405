/*
 * Sends what the player says and keeps him from speaking too often. speak() first looks for an
 * obstacle, then sends the line and waits until it comes back as his own. Lines outside the
 * private channel and callToWater() share one waiting time through ChatModel::spokeAt.
 */
#include "game/social/Speaking.h"

#include "engine/scene/Stage.h"
#include "game/core/Json.h"
#include "game/core/Language.h"
#include "game/net/ChannelReport.h"
#include "game/net/GameSocket.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/social/ChatModel.h"
#include "game/ui/Modules.h"
#include "proto/Chat.h"
#include "proto/social.pb.h"

namespace {

int reportedChannel(int channel) {
  switch (channel) {
    case ChatChannel::World:
      return ReportedChannel::World;
    case ChatChannel::League:
      return ReportedChannel::League;
  }
  return ReportedChannel::Private;
}

bool hasJustSpoken() {
  constexpr double TIME = 5000;
  // Empty until he has first spoken. With spokeAt at 12000, 16999 is still too soon and 17000 is
  // not.
  const std::optional<double> spokeAt = model<ChatModel>().spokeAt;
  return spokeAt && stage().steadyClock().now() - *spokeAt < TIME;
}

// What keeps others from hearing him: a text, or "".
std::string obstacle(int channel) {
  constexpr int LEVEL = 20;
  // Decided before the rest, so private talk knows neither waiting time nor level. It also ensures
  // that speak() finds a partner in siLiao when it sets the receiver.
  if (channel == ChatChannel::Private) return model<ChatModel>().siLiao ? "" : "chatToNobody";
  if (hasJustSpoken()) return "chatAction2";
  if (channel == ChatChannel::World && user().level < LEVEL) return "chatAction5";
  return "";
}

// The answer is what he hears himself say, where the server lets him.
struct Speak {
  msg::ChatReqMsg line;
  const msg::ChatReqMsg& message() const { return line; }
  bool isAnswer(const msg::ChatResMsg& said) const {
    // Others' lines come over the same channel, so the userId in the first piece of appended data
    // must be his own.
    return said.channel() == line.channel() && said.appenddata_size() &&
           numberIn(readJson(said.appenddata(0)), "userId") == line.sender();
  }
};

}  // namespace

void whisper(int64_t id, const std::string& name) {
  // Set before the event, whose listeners look for the partner in ChatModel.
  model<ChatModel>().siLiao = SiLiao{id, name};
  // The friends' panel is used only when the chat is closed; with both open, the chat gets him.
  const bool isAmongFriends = isOpen(HAILFELLOW) && !isOpen(CHAT);
  if (isAmongFriends || isOpen(CHAT)) emit(SelectedSiLiao{});
  open(isAmongFriends ? HAILFELLOW : CHAT);
}

void speak(const Owner& owner, int channel, const std::string& words, std::function<void()> heard) {
  ChatModel& chat = model<ChatModel>();
  if (const std::string why = obstacle(channel); !why.empty()) return chat.sendSystemNews(lang(why));
  msg::ChatReqMsg line;
  line.set_channel(channel);
  line.set_sender(user().userId);
  line.set_content(words);
  if (channel == ChatChannel::Private) line.set_receiver(chat.siLiao->id);
  ask(owner, Speak{line}, [&chat, channel, heard = std::move(heard)](Ending how) {
    // After a refusal or a loss heard() isn't called, so his words can stay, and no waiting time
    // begins.
    if (how == Ending::Refused || how == Ending::Lost) return;
    if (channel != ChatChannel::Private) chat.spokeAt = stage().steadyClock().now();
    heard();
  });
  // Reported right after sending, whatever the answer will be.
  reportChat({user().serverId, user().level, user().name, user().sex}, reportedChannel(channel), words);
}

void callToWater() {
  if (hasJustSpoken()) return;
  msg::ChatReqMsg call;
  call.set_channel(ChatChannel::League);
  call.set_sender(user().userId);
  call.set_code(ChatCode::CallToWater);
  // Counts from sending, without waiting for an answer, and so holds up his next line to the world
  // or the league too.
  if (send(call)) model<ChatModel>().spokeAt = stage().steadyClock().now();
}
