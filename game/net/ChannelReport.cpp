/*
 * Posts to the distribution channel who plays and what is said in the chat, each report signed
 * with the channel's key. reportPlayer() and reportChat() do nothing unless the settings are open,
 * so these must be filled in first. The answers are only traced; no caller learns whether a report
 * arrived.
 */
#include "game/net/ChannelReport.h"

#include <initializer_list>
#include <map>

#include "engine/platform/Log.h"
#include "engine/platform/Network.h"
#include "game/core/Model.h"
#include "game/net/Login.h"
#include "proto/Md5.h"

namespace {

struct Reporter : Model {};  // what it has posted ends with the login

// The channel's signature: the MD5 of the values and the key, joined by points.
std::string sign(std::initializer_list<std::string> values) {
  // Each value is followed by a point, the key by none: the values a and b with the key c give the
  // MD5 of a.b.c.
  std::string text;
  for (const std::string& value : values) text += value + ".";
  text += channelReport().signingKey;
  return md5(text);
}

void post(const std::string& path, const std::string& kind, const std::map<std::string, std::string>& form) {
  httpPost(model<Reporter>(), channelReport().address + path, form, [kind](const HttpAnswer& answer) {
    trace("收到ruvo(" + kind + ")返回:" + (answer.status ? answer.body : answer.failure));
  });
}

// Server 12 is told as S12, in the form and in the signature alike.
std::string serverId(const ReportedPlayer& player) { return "S" + std::to_string(player.server); }

}  // namespace

ChannelReportSettings& channelReport() {
  // One set of settings for the whole program, made at the first call; the reference lets a
  // channel build fill it in.
  static ChannelReportSettings settings;
  return settings;
}

void reportPlayer(const ReportedPlayer& player) {
  if (!channelReport().open) return;
  const std::string &key = channelReport().gameKey, &id = ticket().openId;
  const std::string level = std::to_string(player.level);
  // The signature has an order of its own, which is not that of the form. Changing it changes the
  // hash.
  post("/player", "Player",
       {{"qid", id},
        {"server_id", serverId(player)},
        {"gkey", key},
        {"level", level},
        {"name", player.name},
        {"gender", player.sex},
        {"sign", sign({player.sex, key, level, player.name, id, serverId(player)})}});
}

void reportChat(const ReportedPlayer& player, int channel, const std::string& line) {
  if (!channelReport().open) return;
  const std::string &key = channelReport().gameKey, &id = ticket().openId;
  // The time is sent in seconds, while wallClock() gives ms. It is taken once, as form and
  // signature must agree.
  const std::string type = std::to_string(channel), time = std::to_string(wallClock() / 1000);
  post("/chat", "Chat",
       {{"qid", id},
        {"server_id", serverId(player)},
        {"gkey", key},
        {"name", player.name},
        {"type", type},
        {"content", line},
        {"time", time},
        {"sign", sign({key, serverId(player), id, player.name, type, time})}});
}
