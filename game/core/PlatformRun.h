#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

// What a build for a distribution channel brings of its own: its accounts, its payment, its way out. Where
// nobody brings anything the game has accounts of its own, and the trace says what a channel would have done.

struct PayOrder {
  std::string orderId, attach;
};

struct PlatformUser {
  std::string name, token;
};

class PlatformRun {
 public:
  virtual ~PlatformRun() = default;
  virtual void platformInit(std::function<void()> ready);
  // Asks the player to log in with the channel. Our own accounts have a panel for that, and this gives no
  // user.
  virtual void platformLogin(std::function<void(const PlatformUser*)> done);
  virtual void platformPay(const PayOrder& order);
  virtual void platformExit();
  virtual bool hasExitDialogue() const { return false; }  // of its own, in place of ours
};
PlatformRun& platformRun();
void usePlatformRun(std::unique_ptr<PlatformRun> other);

// Newer files than the installed ones, and what else the patch service does for the device.
class PatchService {
 public:
  virtual ~PatchService() = default;
  // Tells the folder of the newer files; an empty path when there are none. They are data, never code.
  virtual void checkUpdate(std::function<void(const std::filesystem::path& newer)> complete);
  virtual void vibrateMe();
  virtual void sendNotification(int id, const std::string& text, int64_t at);
  virtual void cancelNotification(int id);
};
PatchService& patchService();
void usePatchService(std::unique_ptr<PatchService> other);

// What the makers want to know of how the game is played.
class Analytics {
 public:
  virtual ~Analytics() = default;
  virtual void track(const std::string& event);
  virtual void report(const std::string& failure);
};
Analytics& analytics();
void useAnalytics(std::unique_ptr<Analytics> other);
