/*
 * Registers the two calls the page may make: a payment is read from JSON and confirmed, an invited
 * friend is reported to the server.
 */
#include "game/app/PageCallbacks.h"

#include <nlohmann/json.hpp>

#include "engine/platform/Log.h"
#include "game/core/PageBridge.h"
#include "game/net/GameSocket.h"
#include "game/net/Recharge.h"
#include "proto/Ask.h"

namespace {

int64_t orderIn(const nlohmann::json& id) {
  // The page may send "1234" or 1234, and both give the same number.
  return id.is_string() ? std::stoll(id.get<std::string>()) : id.get<int64_t>();
}

void paid(const std::string& text) {
  // Broken JSON, a missing key or an unreadable number all end in the trace, and nothing is
  // confirmed.
  try {
    auto payment = nlohmann::json::parse(text);
    confirmRecharge(payment.at("token"), orderIn(payment.at("orderId")));
  } catch (const std::exception&) {
    trace("the page tells of a payment that cannot be read");
  }
}

}  // namespace

void offerPageCallbacks() {
  page().offer("paySucCallBack", paid);
  page().offer("inviteFriendCallBack", [](const std::string&) { send(request(Ask::FriendInvited)); });
}
