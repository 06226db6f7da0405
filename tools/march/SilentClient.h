#pragma once

#include <optional>
#include <vector>

#include "proto/Messages.h"
#include "server/Happenings.h"

// Plays without a screen, on a server of its own: it asks, and sees in the player what came of it. So nothing
// is cheaper or brings more than for anybody else. Time passes when it is told to. One at a time.
class SilentClient {
  std::filesystem::path folder_;
  Settings settings_{.folder = folder_};
  World world_{settings_};

 public:
  explicit SilentClient(int lords = 0);  // who live beside him, and do what they do while time passes
  virtual ~SilentClient();

  Player& player;

  // Both answer whether it has cost or brought him anything.
  bool ask(int what, const std::vector<int>& params = {});  // Ask::…
  bool send(const Message& request);

  void pass(std::chrono::minutes time);
  void passUntilEight();                        // in the morning or in the evening
  void passUntil(std::chrono::minutes ofADay);  // of this one, or else he is late
  std::chrono::minutes hour() const;            // of this day
  int day() const;                              // since it began, from 1
  const World& world() const { return world_; }

 protected:
  Session& session() { return session_; }
  virtual void notice(const Message*) {}  // what was answered; null: time has passed

 private:
  Session session_;
  std::optional<Course> course_;  // among lords
};
