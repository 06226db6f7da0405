/*
 * Holds the players in memory and lets them be changed in deeds. act runs the outermost deed, and
 * attempt puts back what willChange has saved if it fails. Then act picks out the players and
 * shared records to be written, hands them to the log, commits, and releases the connections that
 * were told something. Within a deed, whatever is about to change has to be announced first,
 * through change, session or willChange; otherwise a failure leaves the change standing.
 */
#include "server/World.h"

#include <algorithm>
#include <mutex>
#include <utility>

#include "engine/Owner.h"
#include "engine/platform/Time.h"
#include "server/Connection.h"
#include "server/Records.h"
#include "server/Welcome.h"
#include "server/battle/Armies.h"

namespace {

std::string fileOf(const Player& player) { return "players/" + std::to_string(player.id) + ".json"; }

// He comes every six hours, for two: each at minutes of his own.
int64_t minutesSinceLordCame(int64_t id) {
  // Number 1 at 6:00: 360 + 37 = 397, which modulo 360 is 37, so he came 37 minutes ago and is
  // here until it reaches 120. A day is four times 360 minutes, so midnight breaks no visit.
  constexpr int EVERY = 6 * 60, APART = 37;
  const LocalTime now = localTime(wallClock());
  return (now.hour * 60 + now.minute + id * APART) % EVERY;
}

bool isLordHere(int64_t id) { return minutesSinceLordCame(id) < 2 * 60; }

}  // namespace

World::World(const Settings& settings, std::function<void(WriteAheadLog::Task)> post)
    : settings(settings),
      log(settings.folder, std::move(post),
          [this] {
            for (Session* session : everybodyHere()) session->sendKept();
          }),
      shared(SharedRecord::makeAll()),
      sharedByNumber(SharedRecord::byNumber(shared)) {
  constexpr unsigned READERS = 3;  // more would be in each other's way
  std::mutex oneByOne;
  const auto take = [&](const std::string& name, const std::string& text) {
    Player player = readPlayer(text);
    if (std::to_string(player.id) != name)
      throw std::runtime_error("it is of player " + std::to_string(player.id));
    const std::lock_guard lock(oneByOne);
    players_[player.id] = std::move(player);
  };
  // The log, made before this, has already written what a crash left unfinished into these files.
  readRecords(settings.folder / "players", take, READERS);
  readRecords(settings.folder / "shared", [this](const std::string& name, const std::string& text) {
    if (const auto record = shared.find(name); record != shared.end()) record->second->read(text);
  });
  // Last, since a record can tell who is gone only when all players are there.
  for (SharedRecord* record : sharedByNumber) record->leaveOutUnknown(*this);
}

const Player* World::known(int64_t id) const {
  const auto player = players_.find(id);
  return player == players_.end() ? nullptr : &player->second;
}

const Player* World::named(std::string_view name) const {
  for (const auto& [id, player] : players_)
    if (!player.sex.empty() && player.name == name) return &player;
  return nullptr;
}

std::vector<const Player*> World::everybody() const {
  std::vector<const Player*> players;
  for (const auto& [id, player] : players_)
    if (!player.sex.empty()) players.push_back(&player);
  return players;
}

int64_t World::highestNumber() const { return players_.empty() ? 0 : players_.rbegin()->first; }

bool World::isHere(const Player& player) const {
  return player.isLord ? isLordHere(player.id) : here.contains(player.id);
}

int64_t World::cameAt(const Player& player) {
  return player.isLord ? wallClock() - minutesSinceLordCame(player.id) * MINUTE : player.cameAt;
}

int World::power(const Player& player) const {
  // During a deed his army may change again and again, so its power is worked out anew and not
  // kept. act drops the old value afterwards if he has changed.
  if (changed_.contains(player.id)) return powerOf(armyOf(player));
  const auto [known, isNew] = powers_.try_emplace(player.id);
  if (isNew) known->second = powerOf(armyOf(player));
  return known->second;
}

Session& World::session(int64_t id) {
  Player& player = players_.at(id);
  // Before beginDay, so that a failed deed also takes back what the new day changed.
  change(player);
  beginDay(player);
  if (const auto connected = here.find(id); connected != here.end()) {
    willChange<Presence>(*connected->second);
    return *connected->second;
  }
  // Lives until the outermost deed ends and act clears silent_, so nobody may hold on to the
  // reference.
  return silent_.try_emplace(id, player, *this).first->second;
}

std::vector<Session*> World::everybodyHere() const {
  std::vector<Session*> sessions;
  for (const auto& [id, session] : here) sessions.push_back(session);
  return sessions;
}

std::vector<Session*> World::everybodyIn(Session::Room room) const {
  std::vector<Session*> sessions = everybodyHere();
  std::erase_if(sessions, [room](const Session* session) { return !session->rooms.contains(room); });
  return sessions;
}

bool World::act(const char* what, const std::function<void()>& deed) {
  if (isActing_) {
    // An exception passes through to the deed or attempt around it, which takes back the whole.
    deed();
    return true;
  }
  isActing_ = true;
  const bool isDone = attempt(what, deed);
  isActing_ = false;
  silent_.clear();
  for (auto& [file, text] : std::exchange(kept_, {})) log.keep(file, std::move(text));
  for (const int64_t id : std::exchange(changed_, {})) {
    const Player& player = players_.at(id);
    if (!writtenDown_.contains(id) && !isChanged(&player)) continue;
    // Holds a copy of the player, since the log makes the text later, on a thread of its own,
    // while he may change again.
    if (log.isWritten()) log.keep(fileOf(player), [player] { return written(player); });
    powers_.erase(id);
  }
  for (const auto& [name, record] : shared)
    if (std::exchange(record->isChanged, false) && log.isWritten() && isChanged(record->address()))
      log.keep("shared/" + name + ".json", record->text());
  writtenDown_.clear();
  before_.clear();
  log.commit();
  for (Connection* each : std::exchange(told_, {})) each->release(log.latest());
  return isDone;
}

bool World::attempt(const char* what, const std::function<void()>& part) {
  // The part starts with nothing saved, so it has to announce its changes anew. Say a value is
  // 100, the deed makes it 80 and the part 50: when the part fails it is 80 again, and when the
  // whole deed fails, 100.
  auto before = std::exchange(before_, {});
  const size_t toldBefore = told_.size(), keptBefore = kept_.size();
  bool isDone = false;
  guarded(what, [&] {
    part();
    isDone = true;
  });
  if (isDone) {
    before.merge(before_);  // what was there first stays
  } else {
    for (const auto& [thing, former] : before_) former->restore();
    for (; told_.size() > toldBefore; told_.pop_back()) told_.back()->forget();
    kept_.resize(keptBefore);
  }
  before_ = std::move(before);
  return isDone;
}

bool World::isHeardByOthers(const Session& who) const {
  return std::ranges::any_of(told_, [&](const Connection* line) { return !who.speaksThrough(line); });
}

void World::change(const Player& player) {
  changed_.insert(player.id);
  // The player in the map is saved, not the argument, which may be one that settle is about to put
  // there.
  if (const auto known = players_.find(player.id); known != players_.end()) willChange(known->second);
}

void World::writeDown(const Player& player) {
  change(player);
  writtenDown_.insert(player.id);
}

void World::keep(const std::string& file, WriteAheadLog::Text text) {
  kept_.emplace_back(file, std::move(text));
}

std::string World::content(const std::string& file) const {
  // From the back, since a later text for the same file replaces an earlier one.
  const auto latest =
      std::find_if(kept_.rbegin(), kept_.rend(), [&](auto& each) { return each.first == file; });
  return latest == kept_.rend() ? log.content(file) : latest->second();
}

// Most of what players ask for changes nothing. Who is new was not there before.
bool World::isChanged(const void* thing) const {
  const auto before = before_.find(thing);
  return before == before_.end() || !before->second->isSame();
}

Player& World::player(int64_t id) {
  Player& player = players_[id];
  player.id = id;
  return player;
}

void World::settle(Player player) {
  act("a new neighbour", [&] {
    // Comes first, while the map still has the former player, if there was one.
    change(player);
    players_[player.id] = std::move(player);
  });
}
