/*
 * Supplies the platform, patch and analytics services, each replaceable at run time. The default
 * methods mostly just write a trace line, and those that take a callback call it before they
 * return, so the game's flow goes on without a real channel.
 */
#include "game/core/PlatformRun.h"

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"

namespace {

// One service at a time; ours until a build brings another.
template <class Service>
std::unique_ptr<Service>& kept() {
  // Each service type has its own static, filled at first use.
  static std::unique_ptr<Service> service = std::make_unique<Service>();
  return service;
}

template <class Service>
void use(std::unique_ptr<Service> other) {
  // Null brings back the default, so the pointer is never empty and the accessors can dereference
  // it. The replaced service is destroyed, so references to it must not be kept.
  kept<Service>() = other ? std::move(other) : std::make_unique<Service>();
}

}  // namespace

void PlatformRun::platformInit(std::function<void()> ready) {
  trace("the channel would introduce itself");
  ready();
}
// Null tells the caller that the channel supplies no user.
void PlatformRun::platformLogin(std::function<void(const PlatformUser*)> done) { done(nullptr); }
void PlatformRun::platformPay(const PayOrder& order) {
  trace("the channel would charge order " + order.orderId);
}
void PlatformRun::platformExit() { trace("the channel would say goodbye"); }

void PatchService::checkUpdate(std::function<void(const std::filesystem::path&)> complete) {
  trace("the patch service would look for newer files");
  // Nothing is fetched; the caller gets the local patch folder at once.
  complete(findRecordFolder("patch"));
}
void PatchService::vibrateMe() { trace("the device would shake"); }
void PatchService::sendNotification(int id, const std::string& text, int64_t) {
  trace("the device would remind the player: " + std::to_string(id) + " " + text);
}
void PatchService::cancelNotification(int id) {
  trace("the device would forget reminder " + std::to_string(id));
}

void Analytics::track(const std::string& event) { trace("the makers would hear of: " + event); }
void Analytics::report(const std::string&) { trace("the makers would hear of this failure"); }

PlatformRun& platformRun() { return *kept<PlatformRun>(); }
void usePlatformRun(std::unique_ptr<PlatformRun> other) { use(std::move(other)); }
PatchService& patchService() { return *kept<PatchService>(); }
void usePatchService(std::unique_ptr<PatchService> other) { use(std::move(other)); }
Analytics& analytics() { return *kept<Analytics>(); }
void useAnalytics(std::unique_ptr<Analytics> other) { use(std::move(other)); }
