#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/ui/ToolTip.h"

// Enemies on a picture: the drill ground and the merit field.
struct ChapterPoint {
  enum State { Locked, Fightable, Defeated };

  Point at;  // the middle of his figure
  std::string modelRes;
  State state = Locked;
  TipMaker tip;
  std::function<void()> fight;  // what a tap begins
};

class ChapterMap : public Node {
 public:
  // The points are asked for anew at each refresh().
  ChapterMap(const std::string& picture, std::function<std::vector<ChapterPoint>()> points);

  // Not while the player watches a fight: who has lost it falls when he is back.
  void refresh();

  const Node* nearest() const;  // who can be fought: nobody stands before him. Null: they have all fallen

 private:
  class ChapterPointView;
  class Field;

  std::function<std::vector<ChapterPoint>()> points_;
  Node& field_;
  std::vector<ChapterPointView*> views_;  // the nearest last
};
