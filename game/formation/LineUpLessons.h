#pragma once

#include <string>

#include "game/formation/EmbattleView.h"
#include "game/formation/FormationPickers.h"
#include "game/formation/LineUpDraft.h"
#include "game/formation/PartnerListView.h"

struct LineUpWanted {};  // to see what is new there: the player may be there already

// What the tutorial points at on the line-up screen.
class LineUpLessons {
 public:
  struct Screen {
    Node& self;
    const LineUpDraft& draft;
    EmbattleView& heroes;
    PartnerListView& partners;
    FormationGridList &formations, &skills;
    const Node &formationTab, &partnerTab, &skillTab;
    const Node& end;  // the button that leads on
  };
  explicit LineUpLessons(const Screen& screen);

  void begin();                                       // also anew, for somebody or something else
  void teach(int selectedSeat, const Node* openTab);  // null: the drawer is closed
  void placed() { hasPlaced_ = true; }                // somebody

  // After a lost fight the tutorial may want somebody on a seat. It says so once for each of them.
  void suggest();

 private:
  bool inviteSomebody(int selectedSeat, const Node* openTab);
  bool replaceSomebody(int selectedSeat, const Node* openTab);
  void pointAtSeat(int seat, const std::string& text);
  bool recommend(const Node* openTab);
  bool recommend(const Node& tab, const Node* openTab, FormationGridList& list, int id,
                 const std::string& text);
  int unusedLeadSkill() const;

  const Screen screen_;
  const int cameWith_;     // lead skill
  bool isTaught_ = false;  // to fill free seats
  bool hasPlaced_ = false;
  bool isRecommended_ = false;  // something was, and is chosen by now
  bool isSuggesting_ = false;
};
