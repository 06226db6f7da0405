#pragma once

#include "engine/scene/Sequence.h"
#include "game/ui/View.h"

// What would help after a lost fight: a small notice on the lower bar, with a button that leads there.
enum class GuidRemindType { EquipHeroes, SwitchLeadSkill, ChangeFormation, LightBookStar, FillLineUp };

struct OpenRemind {
  GuidRemindType type;
};
constexpr auto REMINDER = "reminder";  // the node that holds it, from the wish for it until it is read

// The campaign's table knows what is lacking where the player stands. It is one thing, which a reminder
// names, or else the panel with all that there is to improve. Whoever closes that one without a choice is
// reminded too. Heroes who stay at home matter more, and so do weapons in the bag when nothing else is
// lacking. In rooms with boxes of their own it is the panel, and no reminder follows.
void remindOfStrength(int battleType);  // BattleType::… of the lost fight
void remindOfStronghold();

Sequence untilAdvised();  // panel and reminder have gone, and so has the screen to which it has led

bool isSomebodyIdle();  // while there is a seat for him

class GuidRemindView : public View {
  static constexpr auto UI_NAME = "UIGuidRemind";
  ELEMENT(Label, lb_txt);
  ELEMENT(Button, btn_ljckbutton);

 public:
  explicit GuidRemindView(GuidRemindType type);
};
