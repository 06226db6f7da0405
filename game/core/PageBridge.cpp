#include "game/core/PageBridge.h"

namespace {

std::unique_ptr<PageBridge>& current() {
  static auto bridge = std::make_unique<PageBridge>();
  return bridge;
}

}  // namespace

PageBridge& page() { return *current(); }

void usePage(std::unique_ptr<PageBridge> other) {
  current() = other ? std::move(other) : std::make_unique<PageBridge>();
}
