#pragma once

#include "engine/controls/List.h"
#include "game/league/BundModel.h"
#include "game/ui/View.h"

class MyBundMemderItem;

// Who belongs to the player's league. A tap on one tells what the player can do with him.
class MyBundMemberView : public View {
  static constexpr auto UI_NAME = "UIMyBundMemder";
  ELEMENT(Button, btn_tmanniubutton1);
  ELEMENT(Button, btn_tmanniubutton2);
  ELEMENT(Button, btn_tmanniubutton3);
  ELEMENT(Button, btn_tmanniubutton4);
  ELEMENT(Button, btn_tmanniubutton5);
  ELEMENT(Node, con_list);

 public:
  MyBundMemberView();
  void refresh();
  void expelSelected();

 private:
  using Key = int64_t (*)(const MyBundMemberVo&);
  void sortBy(Key key);  // the highest first
  const MyBundMemberVo* selected() const;

  Key key_ = nullptr;  // none: in the server's order
  List<MyBundMemderItem, MyBundMemberVo>& list_;
};
