#pragma once

#include <functional>
#include <memory>
#include <string>

// In the web edition the game lies in a page, and talks with its script. Elsewhere there is no page: calls do
// nothing, and nobody calls back.
class PageBridge {
 public:
  virtual ~PageBridge() = default;
  virtual void call(const std::string& /*function*/, const std::string& /*json*/ = "") {}
  virtual void offer(const std::string& /*callback*/, std::function<void(const std::string&)>) {}
};
PageBridge& page();
bool isInPage();
void usePage(std::unique_ptr<PageBridge> other);
