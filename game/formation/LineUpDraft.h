#pragma once

#include <map>
#include <set>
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
  const LineUp& lineUp() const { return lineUpOf(formation_); }
  bool isChanged() const { return changed_; }

  void choose(int formation);  // each keeps the seats that it was given
  void lead(int skill);
  void place(int heroId, int seat);  // whoever stood there is off the field
  void exchange(int seat, int other);
  void takeDown(int seat);
  void succeed(int formation, int leaves,
               int comes);  // to his seat, wherever that is by now; 0: nobody comes
  void follow();            // what has opened, and who has left: all else stays as he has it

  // A battle takes it along, since the save comes later.
  void addTo(msg::BattleReqMsg& battle) const;
  void save(int from = 0);  // LineUpFrom::…, 0 anywhere else

 private:
  const LineUp& lineUpOf(int formation) const;
  LineUp& change(int formation);

  std::map<int, LineUp> drafts_;  // of the formations that he has changed: what is saved holds for all others
  std::set<int> seen_;
  int formation_, leadSkill_;
  bool changed_ = false;
};
