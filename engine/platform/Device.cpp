/*
 * Holds the one Device the program asks: an SDL desktop until useDevice puts another in its place.
 * leave() merely sets a flag, which leaving() reports.
 */
#include "engine/platform/Device.h"

#include <SDL.h>

#include <utility>

namespace {

class Desktop : public Device {
 public:
  bool openAddress(const std::string& url) override {
    bool page = url.starts_with("https://") || url.starts_with("http://");
    return page && SDL_OpenURL(url.c_str()) == 0;
  }
  void keepAwake(bool awake) override { awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }
  bool hasMouse() const override { return true; }
  void leave() override { leaving_ = true; }
  bool leaving() const override { return leaving_; }

 private:
  bool leaving_ = false;
};

std::unique_ptr<Device>& used() {
  static std::unique_ptr<Device> device = std::make_unique<Desktop>();
  return device;
}

}  // namespace

Device& device() { return *used(); }

void useDevice(std::unique_ptr<Device> other) {
  // The old device is destroyed here, so no reference from an earlier device() may be used
  // afterwards.
  used() = other ? std::move(other) : std::make_unique<Desktop>();
}
