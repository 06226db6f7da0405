#pragma once

#include <string>

// A distribution channel can want to know who plays and what is said. A channel build fills these settings
// in; everywhere else nothing is reported.
struct ChannelReportSettings {
  bool open = false;
  std::string address;     // "/player" and "/chat" follow
  std::string gameKey;     // sent with each report
  std::string signingKey;  // never sent
};
ChannelReportSettings& channelReport();

struct ReportedPlayer {
  int server, level;
  std::string name, sex;
};
void reportPlayer(const ReportedPlayer& player);

namespace ReportedChannel {
enum { Private = 1, Loudspeaker = 2, World = 4, League = 6 };
}
void reportChat(const ReportedPlayer& player, int channel, const std::string& line);
