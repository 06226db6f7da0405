#include "server/Newcomers.h"

#include <algorithm>

using asio::ip::tcp;
using std::chrono::steady_clock;

namespace {

constexpr auto MOST = 250;  // a whole world of players may come through one proxy at the same instant

}  // namespace

std::shared_ptr<void> Newcomers::add(const std::shared_ptr<tcp::socket>& client) {
  asio::error_code hasLeft;
  const std::string address = client->remote_endpoint(hasLeft).address().to_string();
  const auto isNeighbour = [&](const auto& other) { return other.second.address == address; };

  const std::lock_guard lock(mutex_);
  if (std::ranges::count_if(all_, isNeighbour) >= MOST) dismiss(std::ranges::find_if(all_, isNeighbour));
  all_[++latest_] = {address, steady_clock::now(), client->get_executor(), client};
  return {this, [this, number = latest_](void*) {
            const std::lock_guard lock(mutex_);
            all_.erase(number);
          }};
}

void Newcomers::dismissLate() {
  const std::lock_guard lock(mutex_);
  while (!all_.empty() && all_.begin()->second.since < steady_clock::now() - patience_) dismiss(all_.begin());
}

bool Newcomers::makeRoom() {
  const std::lock_guard lock(mutex_);
  if (all_.empty()) return false;
  dismiss(all_.begin());
  return true;
}

// Whoever listens to him notices. To hold him here, even for a moment, could free him under the lock.
void Newcomers::dismiss(Place newcomer) {
  asio::post(newcomer->second.port, [silent = newcomer->second.client] {
    asio::error_code hasLeft;
    if (const auto client = silent.lock()) client->shutdown(tcp::socket::shutdown_both, hasLeft);
  });
  all_.erase(newcomer);
}
