/*
 * Declares the view that raises one piece of equipment. It remembers which item it shows, the
 * level last drawn and the state of a held button; everything else is read from the models when
 * needed.
 */
#pragma once

#include "engine/scene/Sequence.h"
#include "game/ui/View.h"

struct BaseEquipInfo;
struct ItemVo;

// A weapon or armour that somebody wears, beside what its next level makes of it.
class UpgradeEquipView : public View {
  static constexpr auto UI_NAME = "UIEquipEquipUpgrade";
  ELEMENT(Node, con_equipIcon);
  ELEMENT(Label, lb_strenghthenLel);
  ELEMENT(Label, lb_name);
  ELEMENT(Label, lb_levelName);
  ELEMENT(Label, lb_title_attackOrDef);
  ELEMENT(Label, lb_attackOrDef);
  ELEMENT(Label, lb_magic);
  ELEMENT(Label, lb_hp);
  ELEMENT(Label, lb_nextName);
  ELEMENT(Label, lb_nextLevelName);
  ELEMENT(Label, lb_title_nextAttackOrDef);
  ELEMENT(Label, lb_nextAttackOrDef);
  ELEMENT(Label, lb_nextMagic);
  ELEMENT(Label, lb_nextHp);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Label, lb_needMoney);
  ELEMENT(Node, img_icoqianghuashi);
  ELEMENT(Label, lb_needStone);
  ELEMENT(Button, btn_upgrade);
  ELEMENT(Node, img_maxLvl);
  ELEMENT(Node, img_successUpgrade);
  ELEMENT(Node, img_stopMovie);
  ELEMENT(Clip, mov_upgrade);

 public:
  explicit UpgradeEquipView(const ItemVo& item);

 private:
  // One column of labels, for the present level or the next. The members are filled by position,
  // so their order must match the lists in show.
  struct Lines {
    Label &name, &levelName, &title, &strength, &magic, &hp;
  };
  void show(const ItemVo& item);
  void write(const Lines& lines, int itemType, const BaseEquipInfo* info);
  void showPrice();
  bool canRise() const;
  void upgrade();
  void hold(const Touch& touch);
  Sequence goOn();
  void celebrate(bool isNewKind);  // of weapon or armour

  // An id and not a pointer, because the item can change or go while the view is open.
  int signalId_;
  int level_ = 0;
  Ref<Node> rise_;  // of its levels, while the button is held down
  // Set once a hold has begun to upgrade, to silence the tap that ends it.
  bool goesOn_ = false;
};
