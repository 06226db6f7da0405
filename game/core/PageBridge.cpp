/*
 * Keeps the current page bridge; without one, page() gives a base object whose calls do nothing.
 */
#include "game/core/PageBridge.h"

namespace {

std::unique_ptr<PageBridge>& current() {
  static std::unique_ptr<PageBridge> bridge;
  return bridge;
}

}  // namespace

bool isInPage() { return current() != nullptr; }

PageBridge& page() {
  static PageBridge none;
  return isInPage() ? *current() : none;
}

void usePage(std::unique_ptr<PageBridge> other) { current() = std::move(other); }
