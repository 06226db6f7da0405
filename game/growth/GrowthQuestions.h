#pragma once

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/hero.pb.h"
#include "proto/home.pb.h"

// What the player asks for to grow stronger. Which hero an answer names counts only where the server doesn't
// say what it answers.

struct LightStar {
  int star;
  auto message() const { return request(Ask::LightStar, {star}); }
  bool isAnswer(const msg::BookResMsg&) const { return true; }
};

struct TrainHero {  // by one level
  int heroId;
  auto message() const { return request(Ask::TrainHero, {1, heroId}); }
  bool isAnswer(const msg::HeroListResMsg&) const { return true; }
};

struct RaiseHeroStar {
  int heroId;
  auto message() const { return request(Ask::TrainHero, {2, heroId}); }
  bool isAnswer(const msg::HeroStarResMsg& risen) const { return risen.heroid() == heroId; }
};

struct TrainWarSouls {  // the server decides which of them gain
  auto message() const { return request(Ask::TrainWarSouls); }
  bool isAnswer(const msg::BookUpgradeResMsg&) const { return true; }
};

struct AdvanceHero {  // he passes the next of his quests
  int heroId;
  bool forGold;
  auto message() const { return request(Ask::AdvanceHero, {heroId, forGold}); }
  bool isAnswer(const msg::HuDetailResMsg& quests) const { return quests.heroid() == heroId; }
};

struct TrainHeroLine {  // gold makes up for missing martial souls
  int heroId;
  int line;
  auto message() const { return request(Ask::TrainHeroLine, {heroId, line}); }
  bool isAnswer(const msg::HtHeroResMsg& training) const { return training.heroid() == heroId; }
};
