#pragma once

#include <vector>

#include "engine/controls/Scroller.h"
#include "game/ui/ToolTip.h"

// A picture that can be chosen when it is open.
struct FormationGridVo {
  int id = 0;
  bool isOpen = false, isNew = false;
  std::function<std::unique_ptr<Node>()> icon;  // it says whether it is open, but for what has a lock
  std::string name;                             // across its foot
  bool hasLock = false;
  TipMaker tip;
};

// Four in a row; one of them is in use.
class FormationGridList : public Scroller {
 public:
  using Items = std::vector<FormationGridVo>;
  FormationGridList(Items (*items)(), int inUse, std::function<void(int id)> chosen);
  void refresh(int inUse);  // another may be open
  void select(int id);
  const Node* itemOf(int id) const;  // null: there is none

 private:
  Items (*items_)();
  std::function<void(int)> chosen_;
  std::vector<std::pair<int, Node*>> marks_;
};

struct FormationInfoView : FormationGridList {
  FormationInfoView(int inUse, std::function<void(int formation)> chosen);
};

// Under a title whose four characters stand over the columns.
struct HeroSkillShowView : Node {
  HeroSkillShowView(int inUse, std::function<void(int skill)> chosen);
  FormationGridList& list;
};

// The sign of a formation, lit or dark. Both the picker and the tab show it.
std::unique_ptr<Node> signOf(int formation, bool isLit = true);
