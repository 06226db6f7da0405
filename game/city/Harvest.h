#pragma once

#include "engine/render/Geometry.h"
#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/home.pb.h"

// What the player asks of the buildings in his city.

// In provisions. A building rises with its player, and takes more by then: our server takes no more than he
// has read.
int costOf(int building, int product);
msg::IntReqMsg at(int cost, msg::IntReqMsg wish);

struct Produce {
  int building, product;
  int cost = costOf(building, product);
  auto message() const { return at(cost, request(Ask::Produce, {building, product})); }
  bool isAnswer(const msg::BuildingResMsg&) const { return true; }
};

struct ProduceForGold {
  enum What { FinishWhatRuns = 1, StartAndFinish = 2 } what;
  int building, product;
  int cost = costOf(building, product);
  auto message() const { return at(cost, request(Ask::ProduceForGold, {what, building, product})); }
  bool isAnswer(const msg::BuildingResMsg&) const { return true; }
};

// One is still on its way to it: until that is answered, the building takes no other.
bool hasWish(int building);

void produce(const Produce& wish);

// The yield rises from there, also when the panel is closed by then.
void buyYield(const ProduceForGold& wish, int gold, Point from);

// Brings in what a building has made, whoever asks for it; the map shows how it ended.
void harvest(int building);
struct Harvested {
  int building;
  int amount;  // 0: it is still there
};
