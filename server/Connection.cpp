#include "server/Connection.h"

#include <array>
#include <random>
#include <stdexcept>

#include "engine/Owner.h"
#include "engine/platform/Log.h"
#include "engine/platform/Time.h"
#include "proto/Codec.h"
#include "proto/battle.pb.h"
#include "server/Answers.h"
#include "server/Port.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/campaign/Campaign.h"
#include "server/training/Training.h"

using asio::use_awaitable;

namespace {

constexpr int PATIENCE = 6;               // pings without a word from the client
constexpr size_t MOST_WAITING = 4 << 20;  // bytes for a client that does not read
constexpr size_t LONGEST_GREETING = 300;

int32_t newSeed() {
  static std::random_device dice;
  return std::uniform_int_distribution<int32_t>(1, 1 << 30)(dice);
}

}  // namespace

Connection::Connection(asio::ip::tcp::socket socket, const Accounts& accounts, World& world)
    : socket_(std::move(socket)), timer_(socket_.get_executor()), accounts_(accounts), world_(world) {
  // Else an answer waits until the last one is heard.
  asio::error_code hasLeft;
  socket_.set_option(asio::ip::tcp::no_delay(true), hasLeft);
}

asio::awaitable<void> Connection::listen(Newcomers& newcomers) {
  isNewcomer_ = newcomers.add({shared_from_this(), &socket_});
  try {
    co_await passGateway();
    std::array<char, 4096> bytes;
    while (true) {
      // Who has hung up was told that his last wishes came to nothing. They may still lie here when the
      // server was slow.
      while (auto frame = hasHungUp(socket_) ? std::nullopt : frames_.next()) {
        take(*frame);
        co_await asio::post(use_awaitable);  // others have their turn, however much he asks at once
      }
      size_t size = co_await socket_.async_read_some(asio::buffer(bytes), use_awaitable);
      frames_.add({bytes.data(), size});
    }
  } catch (const std::exception& end) {
    trace(std::string("a client leaves: ") + end.what());
  }
  close();
}

// Our own accounts come through a gateway, which is greeted with a few lines of text and says when it is
// ready. No login is so long that its first byte could be a letter.
asio::awaitable<void> Connection::passGateway() {
  std::string bytes;
  co_await asio::async_read(socket_, asio::dynamic_buffer(bytes), asio::transfer_at_least(1), use_awaitable);
  if (bytes.starts_with('p')) {
    auto greeting = asio::dynamic_buffer(bytes, LONGEST_GREETING);
    bytes.erase(0, co_await asio::async_read_until(socket_, greeting, "\r\n\r\n", use_awaitable));
    msg::PxgResMsg ready;
    ready.set_sid(1);
    send(ready);
  }
  frames_.add(bytes);
}

asio::awaitable<void> Connection::ping(std::chrono::milliseconds every) {
  while (socket_.is_open()) {
    timer_.expires_after(every);
    co_await timer_.async_wait(use_awaitable);
    if (++pings_ > PATIENCE) close();
    if (!session_) continue;
    msg::PingResMsg ping;
    ping.set_time(wallClock());
    answered_ = turn_.latest();  // so the client knows how much has been read
    send(ping);
    answered_ = 0;
  }
}

void Connection::take(const Frame& frame) {
  if (!turn_.next(frame)) throw std::runtime_error("a frame out of turn");
  pings_ = 0;
  static const int REPORT = idOf(msg::BatReportResMsg());
  if (frame.id == REPORT) throw std::runtime_error("a zipped message, which costs time and no client sends");
  auto message = decode(frame.id, frame.body);
  if (!message || dynamic_cast<const msg::PingReqMsg*>(message.get())) return;
  if (!session_) return logIn(*message);
  answered_ = turn_.latest();
  const bool isDone = session_->act("answer", [&] {
    answer(*session_, *message);
    guarded("guide", [&] { followGuide(*session_); });
    guarded("activities", [&] { followActivities(*session_); });
  });
  if (!isDone) session_->refuse();
  answered_ = 0;
}

void Connection::release(uint64_t group) {
  for (Outgoing& each : outgoing_)
    if (each.group == UNDECIDED) each.group = group;
  write();
}

void Connection::forget() {
  if (outgoing_.empty() || outgoing_.back().group != UNDECIDED) return;
  waiting_ -= outgoing_.back().frame.size();
  outgoing_.pop_back();
}

void Connection::logIn(const Message& message) {
  auto* login = dynamic_cast<const msg::UserLoginReqMsg*>(&message);
  if (!login) throw std::runtime_error("no login");
  std::string key = login->appcustom().substr(0, login->appcustom().find(','));
  if (auto id = accounts_.playerOf(login->openid(), key)) return enter(world_.player(*id));
  send(msg::ReLoginResMsg());
  throw std::runtime_error("a login that does not hold");
}

void Connection::enter(Player& player) {
  session_.emplace(player, world_, this);
  isNewcomer_.reset();
  // The same player may be here on another device, or on a connection that broke unnoticed.
  if (auto former = world_.here.find(player.id); former != world_.here.end()) {
    former->second->send(msg::ReLoginResMsg());
    former->second->leave();
  }
  world_.here[player.id] = &*session_;
  int32_t seed = newSeed();
  turn_.seed(seed);
  session_->act("welcome", [&] {
    const bool isFirstToday = dateOf(std::exchange(player.cameAt, wallClock())) != dateOf(wallClock());
    catchUp(player);
    passTheGone(player);
    gain(player, {});  // the levels that his experience pays for by now
    raiseAdviser(player);
    wakeWarSouls(player);
    send(snapshot(player, seed));
    guarded("welcome", [&] { welcome(*session_, isFirstToday); });  // better a part of it than none
  });
}

void Connection::send(const Message& message) {
  if (!socket_.is_open()) return;
  outgoing_.push_back({pack({answered_, idOf(message), encode(message)}), world_.isActing_ ? UNDECIDED : 0});
  if (world_.isActing_) world_.told_.push_back(this);
  waiting_ += outgoing_.back().frame.size();
  if (waiting_ > MOST_WAITING) return close();
  write();
}

void Connection::write() {
  if (isWriting_) return;
  std::vector<asio::const_buffer> ready;
  for (const Outgoing& each : outgoing_) {
    if (each.group > world_.log.committed()) break;
    ready.push_back(asio::buffer(each.frame));
  }
  if (ready.empty()) return;
  isWriting_ = true;
  asio::async_write(socket_, ready,
                    [self = shared_from_this(), count = ready.size()](auto error, size_t size) {
                      self->isWriting_ = false;
                      if (error) return self->close();
                      self->waiting_ -= size;
                      self->outgoing_.erase(self->outgoing_.begin(),
                                            self->outgoing_.begin() + static_cast<ptrdiff_t>(count));
                      self->write();
                    });
}

void Connection::close() {
  asio::error_code unimportant;
  socket_.close(unimportant);
  timer_.cancel();
  if (!session_) return;
  Player& player = session_->player;
  auto here = world_.here.find(player.id);
  if (here == world_.here.end() || here->second != &*session_) return;  // he is here on another one
  session_->act("farewell", [&player] { trainWhileAway(player); });
  world_.here.erase(player.id);
}
