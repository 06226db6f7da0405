#include "game/social/Speaking.h"

#include "engine/scene/Stage.h"
#include "game/core/Language.h"
#include "game/net/ChannelReport.h"
#include "game/net/GameSocket.h"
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
  const std::optional<double> spokeAt = model<ChatModel>().spokeAt;
  return spokeAt && stage().steadyClock().now() - *spokeAt < TIME;
}

// What keeps others from hearing him: a text, or "".
std::string obstacle(int channel) {
  constexpr int LEVEL = 20;
  if (channel == ChatChannel::Private) return model<ChatModel>().siLiao ? "" : "chatToNobody";
  if (hasJustSpoken()) return "chatAction2";
  if (channel == ChatChannel::World && user().level < LEVEL) return "chatAction5";
  return "";
}

}  // namespace

void whisper(int64_t id, const std::string& name) {
  model<ChatModel>().siLiao = SiLiao{id, name};
  isOpen(CHAT) || isOpen(HAILFELLOW) ? emit(SelectedSiLiao{}) : open(CHAT);
}

bool speak(int channel, const std::string& words) {
  ChatModel& chat = model<ChatModel>();
  if (const std::string why = obstacle(channel); !why.empty()) {
    chat.sendSystemNews(lang(why));
    return false;
  }
  msg::ChatReqMsg line;
  line.set_channel(channel);
  line.set_sender(user().userId);
  if (channel == ChatChannel::Private) line.set_receiver(chat.siLiao->id);
  line.set_content(words);
  if (!send(line)) return false;
  reportChat({user().serverId, user().level, user().name, user().sex}, reportedChannel(channel), words);
  if (channel != ChatChannel::Private) chat.spokeAt = stage().steadyClock().now();
  return true;
}

void callToWater() {
  if (hasJustSpoken()) return;
  msg::ChatReqMsg call;
  call.set_channel(ChatChannel::League);
  call.set_sender(user().userId);
  call.set_code(ChatCode::CallToWater);
  if (send(call)) model<ChatModel>().spokeAt = stage().steadyClock().now();
}
