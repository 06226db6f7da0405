#pragma once

#include <functional>
#include <memory>
#include <string>

#include "server/Kept.h"
#include "server/World.h"

// What players share, such as a ladder: a record of its subject, kept as players are. Its file says
//   struct Ladder { std::vector<int64_t> ranks; bool operator==(const Ladder&) const = default; };
//   KEPT(Ladder, ranks)
//   const Shared<Ladder> ladder("ladder");
// and then ladder.of(world) to look at it, ladder.change(world) to change it in a deed.
//
// Somebody may have taken a player's file away. Before the world begins, each record that names players and
// needs to know them drops those who are gone: its leaveOutUnknown(world), if it has one.
template <class Record>
class Shared {
 public:
  explicit Shared(const char* name)
      : number_(SharedRecord::announce(name, [] { return std::unique_ptr<SharedRecord>(new Kept); })) {}

  const Record& of(const World& world) const {
    return static_cast<Kept&>(*world.sharedByNumber[number_]).record;
  }
  Record& change(World& world) const {
    Kept& kept = static_cast<Kept&>(*world.sharedByNumber[number_]);
    kept.isChanged = true;
    world.willChange(kept.record);
    return kept.record;
  }

 private:
  struct Kept : SharedRecord {
    Record record;
    void read(const std::string& text) override { record = nlohmann::json::parse(text).get<Record>(); }
    const void* address() const override { return &record; }
    void leaveOutUnknown(const World& world) override {
      if constexpr (requires { record.leaveOutUnknown(world); }) record.leaveOutUnknown(world);
    }
    std::function<std::string()> text() const override {
      return [record = record] { return keptText(record); };
    }
  };

  size_t number_;
};
