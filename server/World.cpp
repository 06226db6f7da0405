#include "server/World.h"

#include <utility>

#include "engine/platform/Files.h"
#include "engine/platform/Time.h"
#include "server/Records.h"

World::World(std::filesystem::path folder) : reports(folder / "reports"), folder_(folder / "players") {
  readRecords(folder_, [this](const std::string& text) {
    Player player = readPlayer(text);
    players_[player.id] = std::move(player);
  });
}

World::~World() {
  if (writing_.valid()) changed_.merge(writing_.get());
  write(takeChanged());
}

Player& World::player(int64_t id) {
  Player& player = players_[id];
  player.id = id;
  return player;
}

Player* World::named(std::string_view name) {
  for (auto& [id, player] : players_)
    if (player.name == name) return &player;
  return nullptr;
}

Player* World::known(int64_t id) {
  auto player = players_.find(id);
  return player == players_.end() ? nullptr : &player->second;
}

std::vector<const Player*> World::everybody() const {
  std::vector<const Player*> players;
  for (const auto& [id, player] : players_) players.push_back(&player);
  return players;
}

std::vector<Session*> World::everybodyHere() const {
  std::vector<Session*> sessions;
  for (const auto& [id, session] : here) sessions.push_back(session);
  return sessions;
}

void World::save() {
  if (writing_.valid()) {
    if (writing_.wait_for(0s) != std::future_status::ready) return;
    changed_.merge(writing_.get());  // what failed is tried again
  }
  if (changed_.empty()) return;
  writing_ = std::async(std::launch::async, [this, texts = takeChanged()] { return write(texts); });
}

std::map<int64_t, std::string> World::takeChanged() {
  std::map<int64_t, std::string> texts;
  for (int64_t id : std::exchange(changed_, {})) texts[id] = written(players_.at(id));
  return texts;
}

std::set<int64_t> World::write(const std::map<int64_t, std::string>& texts) const {
  std::set<int64_t> failed;
  for (const auto& [id, text] : texts)
    if (!writeWhole(folder_ / (std::to_string(id) + ".json"), text)) failed.insert(id);
  return failed;
}
