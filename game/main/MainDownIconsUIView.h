#pragma once

#include "game/main/MainUIView.h"
#include "game/main/NewFunctions.h"

struct ChangeOpenBtn {  // the lower bar has folded or unfolded
  bool isOpen;
};

struct OpenGuid;
struct OpenRemind;

// The lower bar: a row along the bottom and a column up the right side, which fold into the button in their
// corner.
class MainDownIconsUIView : public View {
  static constexpr auto UI_NAME = "UIMainDownIcons";
  ELEMENT(Button, btn_zhengzhan);
  ELEMENT(Button, btn_tiaozhan);
  ELEMENT(Button, btn_wujiangliezhuan);
  ELEMENT(Button, btn_guanqia);
  ELEMENT(Button, btn_jiangli);
  ELEMENT(Button, btn_xyybutton);
  ELEMENT(Button, btn_home);
  ELEMENT(Button, btn_hufu);
  ELEMENT(Button, btn_haoyou);
  ELEMENT(Button, btn_tongmeng);
  ELEMENT(Button, btn_junshi);
  ELEMENT(Button, btn_zhuangbei);
  ELEMENT(Button, btn_tianshu);
  ELEMENT(Button, btn_wuhun);
  ELEMENT(Button, btn_zhenxing);
  ELEMENT(Button, btn_wjbutton);
  ELEMENT(Button, btn_zmbutton);
  ELEMENT(Button, btn_open);

 public:
  explicit MainDownIconsUIView(Hidden hidden);
  void fold(bool folded, bool animate = true);
  void foldRow();  // and never the column from now on

 private:
  // Along the bottom or up the side. Buttons that are hidden leave no gap.
  struct Line {
    bool across;
    std::vector<Button*> buttons;  // the last one is nearest to the corner
    float nearest, step;           // its place, and the way from one to the one before
    float folded;                  // where they all go
    void move(Button& button, float place, float alpha, milliseconds time) const;
  };

  void leadToFeatures();
  void showOpenOnes();
  bool isOpenToPlayer(const Button& button) const;
  void sort(const Line& line, bool animate = false);
  void announce(const OpenFunctionIcon& opened);
  void point(const OpenGuid& guid);
  void show(const OpenRemind& remind);

  Hidden hidden_;  // until they open to the player here
  const Line bottom_, right_;
  bool folded_ = false, keepsColumn_ = false;
  Ref<Node> remind_;
  NewFunctions& newFunctions_ = add<NewFunctions>();
};
