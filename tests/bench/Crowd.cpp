/*
 * Plays one client over a socket of its own and times how long the server takes to answer. Logging
 * in sends the first request and starts a chain of reads; after that a timer sends random
 * requests, one at a time. Each answered request goes into the shared waits, which must outlive
 * the client. Reads and timer advance only while the io_context runs, but connecting and writing
 * block.
 */
#include "tests/bench/Crowd.h"

#include "proto/Codec.h"
#include "proto/connection.pb.h"
#include "proto/player.pb.h"
#include "tests/bench/Requests.h"

using asio::ip::tcp;
using std::chrono::duration, std::chrono::steady_clock, std::chrono::milliseconds;

namespace {

double msSince(steady_clock::time_point start) {
  return duration<double, std::milli>(steady_clock::now() - start).count();
}

// Has a role already, so this is answered and changes nothing: the answer comes when all before it is done.
msg::ChooseSexReqMsg lastWord() {
  msg::ChooseSexReqMsg role;
  role.set_name("-");
  role.set_sex("m");
  return role;
}

}  // namespace

// Seeded with the player's id, so his draws repeat from run to run. The member is read because the
// parameter has been moved from.
Somebody::Somebody(asio::io_context& io, std::string account, std::string key, Player player, Waits& waits)
    : player(std::move(player)),
      account_(std::move(account)),
      key_(std::move(key)),
      waits_(waits),
      socket_(io),
      timer_(io),
      luck_(static_cast<unsigned>(this->player.id)) {}

void Somebody::enter(uint16_t port) {
  socket_.connect({asio::ip::address_v4::loopback(), port});
  socket_.set_option(tcp::no_delay(true));
  msg::UserLoginReqMsg login;
  login.set_openid(account_);
  login.set_openkey("qzv");
  login.set_pf("0");
  login.set_appcustom(key_ + ",");
  ask("log in", login);
  listen();
}

void Somebody::play(milliseconds pause) {
  // Even between 0 and twice the pause, which makes the pause the average: 200 ms gives 0 to 400.
  timer_.expires_after(milliseconds(any(0, 2 * static_cast<int>(pause.count()))));
  timer_.async_wait([this, pause](auto cancelled) {
    if (cancelled) return;
    if (asked_.empty()) {  // else he waits, as any player does
      const Request request = anyOf(allRequests());
      ask(request.what, *request.make(*this));
    }
    play(pause);
  });
}

void Somebody::ask(const std::string& what, const Message& message) {
  std::string bytes = framed(message);
  // Until the welcome has come, the welcome itself ends the wait, so logging in goes without a
  // last word.
  if (isHere_) bytes += framed(lastWord());
  asked_ = what;
  since_ = steady_clock::now();
  asio::write(socket_, asio::buffer(bytes));
}

std::string Somebody::framed(const Message& message) {
  const std::string body = encode(message);
  // The number goes up before use, so messages must be framed in the order they are sent. If the
  // welcome brought 41, the next request takes 42 and its last word 43.
  return pack({checkValue(++count_, body), idOf(message), body});
}

void Somebody::listen() {
  socket_.async_read_some(asio::buffer(bytes_), [this](auto error, size_t size) {
    if (error) return;
    frames_.add({bytes_.data(), size});
    while (const auto frame = frames_.next()) hear(*frame);
    listen();
  });
}

void Somebody::hear(const Frame& frame) {
  static const int WELCOME = idOf(msg::PlayerInfoResMsg()), LAST_WORD = idOf(msg::ChooseSexResMsg()),
                   REFUSAL = idOf(msg::ErrorResMsg());
  // Only noted here: the wait ends with the last word, which then records the refusal and clears
  // it.
  if (frame.id == REFUSAL) isRefused_ = true;
  if (frame.id == WELCOME) {
    count_ = static_cast<msg::PlayerInfoResMsg&>(*decode(frame.id, frame.body)).msgcheckcode();
    isHere_ = true;
  }
  if (frame.id == WELCOME || frame.id == LAST_WORD) {
    waits_.add(asked_, msSince(since_), std::exchange(isRefused_, false));
    asked_.clear();
  }
  for (Message* known : std::initializer_list<Message*>{&arena, &holes, &carts})
    if (frame.id == idOf(*known)) known->CopyFrom(*decode(frame.id, frame.body));
}
