#pragma once

#include "engine/render/Geometry.h"
#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/home.pb.h"

// What the player asks of the buildings in his city.

struct Produce {
  int building, product;
  auto message() const { return request(Ask::Produce, {building, product}); }
  bool isAnswer(const msg::BuildingResMsg&) const { return true; }
};

struct ProduceForGold {
  enum What { FinishWhatRuns = 1, StartAndFinish = 2 } what;
  int building, product;
  auto message() const { return request(Ask::ProduceForGold, {what, building, product}); }
  bool isAnswer(const msg::BuildingResMsg&) const { return true; }
};

// One is still on its way to it: until that is answered, the building takes no other.
bool hasWish(int building);

bool hasProvisions(int building, int product);  // for the one that is to begin

// The yield rises from there, also when the panel is closed by then.
void buyYield(const ProduceForGold& wish, int yield, int price, Point from);

// Brings in what a building has made, whoever asks for it; the map shows how it ended.
void harvest(int building);
struct Harvested {
  int building;
  int amount;  // 0: it is still there
};
