/*
 * Starts, runs and ends the game's world. The constructor loads everything, sets the clock,
 * settles lords and prepared players, opens the login and then starts one thread for io_. On that
 * thread run the connections, everySecond(), which moves players and the world's course on, and
 * saveAgain(), which repeats the commit of the log. As they share it, they touch the world without
 * locks, but any co_await lets others change it. The destructor therefore joins the thread before
 * it uses the world itself.
 */
#include "server/Server.h"

#include <algorithm>
#include <stdexcept>

#include "engine/Owner.h"
#include "engine/platform/Time.h"
#include "game/core/Table.h"
#include "proto/Account.h"
#include "server/Connection.h"
#include "server/Lords.h"
#include "server/Port.h"
#include "server/PreparedPlayer.h"
#include "server/Records.h"
#include "server/Welcome.h"
#include "server/welfare/Compensation.h"

using asio::use_awaitable;
using asio::ip::tcp;
using namespace std::chrono_literals;

// Members start in the order of their declaration: the folder is locked before accounts and world
// use it, while the tables are checked on another thread. io_ must exist before the world, whose
// log posts its tasks there.
Server::Server(Settings settings)
    : settings_(std::move(settings)),
      tableFaults_(std::async(std::launch::async, checkTables)),
      lock_(settings_.folder),
      accounts_(settings_.folder / "accounts"),
      newcomers_(settings_.loginWithin),
      world_(settings_, [this](WriteAheadLog::Task task) { asio::post(io_, std::move(task)); }),
      port_(openPort(io_.get_executor(), settings_.address, settings_.gamePort)) {
  const TableFaults faults = tableFaults_.get();
  if (!(faults.missing + faults.others).empty()) throw std::runtime_error(faults.missing + faults.others);
  accounts_.giveNumbersAbove(world_.highestNumber());
  // The clock comes before the settlers, since prepared players may have times such as "now-90min"
  // that are counted from it.
  startClock();
  settleLords();
  if (!settings_.players.empty()) settlePlayers();
  course_.goOn();
  for (const Player* player : world_.everybody()) world_.power(*player);  // else the first who asks waits
  // With port 0 the system has chosen one; the real number must be in the settings before login_
  // receives them.
  settings_.gamePort = port_.local_endpoint().port();
  login_.emplace(accounts_, newcomers_, settings_);
  settings_.loginPort = login_->port();
  beginService(world_);
  // These coroutines are only queued; they first run when thread_ calls run(), after the
  // preparations above.
  asio::co_spawn(io_, acceptAll(port_, newcomers_, [this](tcp::socket client) { take(std::move(client)); }),
                 asio::detached);
  asio::co_spawn(io_, everySecond(), asio::detached);
  asio::co_spawn(io_, saveAgain(), asio::detached);
  thread_ = std::thread([this] { io_.run(); });
}

Server::~Server() {
  login_.reset();
  io_.stop();
  thread_.join();
  course_.keepTime();
  for (Session* each : world_.everybodyHere()) each->leave();
  endService(world_);
}

// Each has an account of his file's name, which is also its password. A kill may have left it without him.
void Server::settlePlayers() {
  // Checked here because readRecords() would create the missing folder and find nobody in it.
  if (!std::filesystem::is_directory(settings_.players))
    throw std::runtime_error("there is no folder " + settings_.players.string() + " with prepared players");
  readRecords(settings_.players, [this](const std::string& name, const std::string& text) {
    Player player = preparedPlayer(text);
    // A player who is in the world already keeps what he has; the file does not reset him.
    if (world_.named(player.name)) return;
    try {
      player.id = accounts_.check(name, accounts_.enroll(name, name, "")).player;
    } catch (const LoginRefused& refused) {
      if (refused.code == LoginCode::NameTaken) return;
      throw std::runtime_error("its name, a password too, needs 6 to 20 letters, digits or underscores");
    }
    world_.settle(player);
  });
}

// None has an account, whose numbers begin above theirs.
void Server::settleLords() {
  constexpr int64_t FIRST_NUMBER = 1001;
  // One lord in the world is enough to skip this, even if the settings now ask for more.
  if (!settings_.lords || std::ranges::any_of(world_.everybody(), &Player::isLord)) return;
  world_.act("lords settle", [this] {
    int64_t number = FIRST_NUMBER;
    for (Player& lord : lords(settings_.lords)) {
      if (world_.named(lord.name)) continue;
      // A lord whose name is taken uses up no number: if the third of four is skipped, the fourth
      // gets 1003.
      lord.id = number++;
      world_.settle(std::move(lord));
    }
  });
}

// It never goes back behind what this world has seen.
void Server::startClock() {
  int64_t start = course_.startOfClock();
  // The setting counts minutes from midnight, so 1350 is 22:30. Days are added until the world's
  // last time is reached: at 8:00, with 9:30 of today already seen, it starts tomorrow at 8:00.
  if (settings_.clock) {
    LocalTime time = localTime(wallClock());
    time.hour = *settings_.clock / 60;
    time.minute = *settings_.clock % 60;
    time.second = 0;
    while ((start = sinceEpoch(time)) < course_.lastTime()) ++time.day;
  }
  // Without the setting the clock only ever moves forward here.
  if (start > wallClock() || settings_.clock) setWallClock(start);
}

void Server::take(tcp::socket client) {
  // Both coroutines hold the connection, so it lives until the later one ends.
  auto connection = std::make_shared<Connection>(std::move(client), accounts_, world_);
  asio::co_spawn(
      io_, [connection, this] { return connection->listen(newcomers_); }, asio::detached);
  asio::co_spawn(
      io_, [connection, this] { return connection->ping(settings_.pingEvery); }, asio::detached);
}

asio::awaitable<void> Server::everySecond() {
  constexpr int64_t PATIENCE = MINUTE;
  asio::steady_timer second(io_, std::chrono::steady_clock::now()), pause(io_);
  while (true) {
    second.expires_at(second.expiry() + 1s);  // no slower than the players' clocks, however long it works
    co_await second.async_wait(use_awaitable);
    // The ids are copied because the loop gives way to other work, which may remove sessions from
    // the map; hence also the new search for each id.
    std::vector<int64_t> online;
    for (const auto& [id, session] : world_.here) online.push_back(id);
    for (const int64_t id : online) {
      co_await asio::post(io_, use_awaitable);  // whoever has asked something needs not wait for all of them
      const auto here = world_.here.find(id);
      if (here == world_.here.end()) continue;
      Session* session = here->second;
      ++session->player.today.online;
      guarded("event times", [&] { followEventTimes(*session); });
      guarded("new day", [&] { followDay(*session); });
      guarded("friends", [&] { followFriends(*session); });
      guarded("fellows", [&] { followFellows(*session); });
      guarded("training", [&] { followTraining(*session); });
      guarded("guide", [&] { followGuide(*session); });
    }
    if (course_.lastTime() - wallClock() > PATIENCE) setWallClock(course_.startOfClock());  // it was set back
    for (bool isAll = false; !isAll;) {
      // Set before the call, since a step that throws assigns nothing and would otherwise be
      // repeated without end.
      isAll = true;  // also when it fails
      guarded("course", [&] { isAll = course_.goOnBriefly(); });
      // Each part of the course waits until the log has committed what was latest after it, so a
      // long course does not pile up unsaved work.
      const uint64_t group = world_.log.latest();
      while (!isAll && world_.log.committed() < group) {  // whoever has asked comes before the next part
        pause.expires_after(1ms);
        co_await pause.async_wait(use_awaitable);
      }
    }
    newcomers_.dismissLate();
  }
}

// What the disk did not take is tried again, also while everySecond() waits for just that.
asio::awaitable<void> Server::saveAgain() {
  asio::steady_timer pause(io_);
  while (true) {
    pause.expires_after(1s);
    co_await pause.async_wait(use_awaitable);
    guarded("save", [&] { world_.log.commit(); });
  }
}
