#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "game/core/Json.h"

// What a build for a distribution channel brings of its own: its accounts, its payment, its way out. Where
// nobody brings anything the game has accounts of its own, and the trace says what a channel would have done.

// What a shop may want to know of whoever buys gold. Channels differ in what they read.
struct PayOrder {
  std::string name, userId, serverId;
  std::string userBalance;  // his gold
  std::string vip, lv;
  std::string pf;         // the login server's word for where his account comes from
  std::string partyName;  // his league
  std::string orderId, attach;
  Json platform;  // as the login server gave it; null: it gave none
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
  virtual bool hasShop() const { return false; }                // that takes money and reports it
  virtual bool isShowDuanxinChongzhi() const { return false; }  // whether a text message pays, too
  virtual void duanxinChongzhi(const PayOrder&) {}
  virtual void platformExit();
  virtual bool hasExitDialogue() const { return false; }  // of its own, in place of ours
};
PlatformRun& platformRun();
void usePlatformRun(std::unique_ptr<PlatformRun> other);

// Newer files than the installed ones, and what else the patch service does for the device.
class PatchService {
 public:
  virtual ~PatchService() = default;
  // Tells the folder of the newer files; an empty path when there are none. They are data, never code. Ours
  // are whatever lies in the folder "patch" beside the device's records.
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
