#pragma once

#include <map>

#include "engine/scene/Tween.h"
#include "game/ui/ToolTip.h"

// One side's seats as they lie on the battlefield, with those who stand there.
class EmbattleView : public Node {
 public:
  EmbattleView(int camp, std::function<void(int seat)> tapped);  // 1 the player's, 2 the enemy's

  struct Unit {
    std::string modelRes;
    std::string name;  // over his head; none for enemies
    Color color = WHITE;
    TipMaker tip;
  };

  void setEmbattleType(const std::vector<int>& seats);  // those that there are. Nobody stands there yet
  void comeUp(int seat, const Unit& unit);
  void comeDown(int seat);
  void addLock(int seat);  // it opens next

  const Node& placeOf(int seat) const { return *seats_.at(seat).place; }  // its tile, where a tap means it

  void setSelected(int seat);            // 0 none
  void setCanUpFormation(bool movable);  // whoever is tapped changes his seat
  void offer(int seat);                  // it shines through whoever stands before it; 0 none

  // Whom a skill of the other side would strike, with an arrow on whom it aims at.
  void addAttackScope(const std::vector<int>& seats, int target);
  void closeAttackScope();

 private:
  struct Seat {
    Ref<Node> unit, touched, place;
  };
  Node& mark(Node& on, std::string_view part, int seat);
  void takeTouches(int seat, const TipMaker& tip);

  const int camp_;
  std::function<void(int)> tapped_;
  Node &tiles_, &attackScopeBox_, &selection_, &roleBox_, &offered_, &jianBox_, &touches_;
  std::map<int, Seat> seats_;
  Ref<Tween> pulse_;  // of the scope that is shown
  int selected_ = 0;
  bool movable_ = false;
};
