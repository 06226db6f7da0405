#pragma once

#include <map>
#include <utility>
#include <vector>

#include "game/formation/LineUp.h"
#include "proto/battle.pb.h"

struct LineUpsTold {};  // by the server

// The server may still tell what was before it has read what the player saved last: that holds. Once it has
// answered its word does, since it may have refused.
void keepSaved(std::vector<std::pair<int, LineUp>>& told);

// What the player changes on the line-up screen. Everything else goes on with what is saved until he saves
// it.
class LineUpDraft {
 public:
  LineUpDraft();

  int formation() const { return formation_; }
  int leadSkill() const { return leadSkill_; }
  const LineUp& lineUp() const { return seen_.at(formation_).now; }
  bool isChanged() const { return changed_; }

  void choose(int formation);  // each keeps the seats that it was given
  void lead(int skill);
  void place(int heroId, int seat);  // whoever stood there is off the field
  void exchange(int seat, int other);
  void takeDown(int seat);
  void follow();  // what has opened, and who has left: all else stays as he has it

  // A battle takes it along, since the save comes later.
  void addTo(msg::BattleReqMsg& battle) const;
  void save(int from = 0);  // LineUpFrom::…, 0 anywhere else

 private:
  struct Seen {
    LineUp saved, now;
  };
  LineUp readyLineUp(int formation) const;
  LineUp& now() { return seen_.at(formation_).now; }

  std::map<int, Seen> seen_;  // the formations that he has looked at
  int formation_, leadSkill_;
  bool changed_ = false;
};

// In what is saved somebody takes another's seat, or nobody (0) does, and all else stays as it is.
void saveSuccessor(int formation, int leaves, int comes, int from);
