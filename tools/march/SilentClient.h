#pragma once

#include <vector>

#include "proto/Messages.h"
#include "server/World.h"

// Plays without a screen, on a server of its own: it asks, and sees in the player what came of it. So nothing
// is cheaper or brings more than for anybody else. Time passes when it is told to. One at a time.
class SilentClient {
 public:
  SilentClient();
  ~SilentClient();

  Player player;

  // Both answer whether it has cost or brought him anything.
  bool ask(int what, const std::vector<int>& params = {});  // Ask::…
  bool send(const Message& request);

  void pass(std::chrono::minutes time);
  void passUntilEight();  // in the morning or in the evening
  int day() const;        // since it began, from 1

 protected:
  Session& session() { return session_; }

 private:
  std::filesystem::path folder_;
  Settings settings_{.folder = folder_};
  World world_{settings_, [](Ledger::Task) {}};
  Session session_{player, world_};
};
