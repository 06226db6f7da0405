#include "server/World.h"

#include <utility>

#include "server/Records.h"
#include "server/Session.h"

World::World(const Settings& settings, std::function<void(Ledger::Task)> post)
    : settings(settings),
      reports(settings.folder / "reports"),
      ledger(settings.folder / "players", std::move(post), [this] {
        for (Session* session : everybodyHere()) session->sendKept();
      }) {
  readRecords(settings.folder / "players", [this](const std::string&, const std::string& text) {
    Player player = readPlayer(text);
    players_[player.id] = std::move(player);
  });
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

uint64_t World::keep(const Player& player) {
  return ledger.keep(std::to_string(player.id) + ".json", written(player));
}
